/*
 * Keeps the names of the save files in one place, so that writing and reading use the same string.
 * A name is also what finds the file of an existing installation: after a change here, the game
 * would no longer find what was saved under the old one.
 */
#pragma once

/// The files in the documents folder that hold the player's game. Two more are named after their
/// managers: `Player::getAllFileToSaveName`.
namespace SaveFile {

// The use of capitals differs from name to name and has to stay as it is, since on a
// case-sensitive file system another spelling is another file. `inline` gives all sources that
// include this header one shared constant.
inline constexpr const char* kPlayer = "PlayerSaveData.dat";
inline constexpr const char* kTutorials = "allTutorialSave.dat";
inline constexpr const char* kEvents = "allEventLog.dat";
inline constexpr const char* kBrand = "brandInfoData.dat";
inline constexpr const char* kReputation = "reputationData.dat";
inline constexpr const char* kCarsBuilt = "carBuiltData.dat";
inline constexpr const char* kBuildQueue = "carToBuildPool.dat";
// Constant and file name don't always match, as here, so a search for one may miss uses of the
// other.
inline constexpr const char* kModelLocks = "CarLockSaveData.dat";
// Written by Player::getPlayerAvatarDic as soon as a face has been drawn.
inline constexpr const char* kAvatar = "playerAvatarDic.dat";
inline constexpr const char* kCollection = "collectionData.dat";
inline constexpr const char* kMysteryCards = "mysteryCardPool.dat";
inline constexpr const char* kCarCollection = "carCollectionPool.dat";
inline constexpr const char* kCommercialLine = "commercialLineToSave.dat";
inline constexpr const char* kDemand = "demandSaveData.dat";
inline constexpr const char* kFriendWorkers = "friendsWorkerPool.dat";
inline constexpr const char* kItems = "itemPool.dat";
inline constexpr const char* kSkills = "skillPool.dat";
inline constexpr const char* kRelics = "relicPool.dat";
inline constexpr const char* kQualityChanges = "qualityPool.dat";
inline constexpr const char* kPendingConstruction = "pendingConstructionData.dat";
inline constexpr const char* kProductionLine = "productionLineToSave.dat";
inline constexpr const char* kQuests = "QuestSaveData.dat";
inline constexpr const char* kResearch = "ResearchSaveData.dat";
inline constexpr const char* kWorkerLine = "workerLine.dat";
inline constexpr const char* kWorkerReveals = "workerRevealPool.dat";
inline constexpr const char* kCampaigns = "campaignData.dat";
inline constexpr const char* kRecipes = "RecipeSave.dat";
inline constexpr const char* kGacha = "GachaSave.dat";
// Ends in ".plist" where the others end in ".dat", so code that picks out saves by their ending
// has to allow for both.
inline constexpr const char* kRaces = "RacingSaveData.plist";
inline constexpr const char* kOutbox = "outbox.dat";
inline constexpr const char* kBoughtCash = "boughtCash.dat";
inline constexpr const char* kOffersBeingBought = "offersBeingBought.dat";

} // namespace SaveFile

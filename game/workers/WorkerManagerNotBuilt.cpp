#include "workers/WorkerManager.h"

#include "base/GxLog.h"
#include "ext/GxLabelOptions.h"

WorkerManager* WorkerManager::create() {
    GX_NOT_BUILT();
    return {};
}

void WorkerManager::cleanupOnExit() {
    GX_NOT_BUILT();
}

bool WorkerManager::init() {
    GX_NOT_BUILT();
    return {};
}

void WorkerManager::saveData() {
    GX_NOT_BUILT();
}

void WorkerManager::loadData() {
    GX_NOT_BUILT();
}

void WorkerManager::checkIfWorkerDataAreAvailableOnServer() {
    GX_NOT_BUILT();
}

GxArray* WorkerManager::getWorkerModels() const {
    GX_NOT_BUILT();
    return {};
}

int WorkerManager::getNumberOfDifferentWorkerModel() const {
    GX_NOT_BUILT();
    return {};
}

int WorkerManager::getMaxNumberOfWorkerPerCategory(int modelIndex) const {
    GX_NOT_BUILT();
    return {};
}

int WorkerManager::getWorkerIndex(const RHDict& description) const {
    GX_NOT_BUILT();
    return {};
}

int WorkerManager::getCharacterIndex(int modelIndex) const {
    GX_NOT_BUILT();
    return {};
}

GxString* WorkerManager::getLocalizedLevelName(int level) const {
    GX_NOT_BUILT();
    return {};
}

GxString* WorkerManager::getShortDicForRandomGift() const {
    GX_NOT_BUILT();
    return {};
}

GxString* WorkerManager::getShortDicForWorkAtMyFactory() const {
    GX_NOT_BUILT();
    return {};
}

GxString* WorkerManager::getShortDicForReferalCodeGift() const {
    GX_NOT_BUILT();
    return {};
}

std::string WorkerManager::getShortDicForInvitationGift() const {
    GX_NOT_BUILT();
    return {};
}

void WorkerManager::addWorkerByData(GxDictionary* record, bool reveal) {
    GX_NOT_BUILT();
}

void WorkerManager::addWorkerByIndex(int modelIndex, bool reveal) {
    GX_NOT_BUILT();
}

void WorkerManager::workerAdded(Worker* worker, bool reveal) {
    GX_NOT_BUILT();
}

void WorkerManager::eraseWorker(Worker* worker) {
    GX_NOT_BUILT();
}

void WorkerManager::checkIfNeedToEraseTempWorker() {
    GX_NOT_BUILT();
}

void WorkerManager::eraseAllTempWorker() {
    GX_NOT_BUILT();
}

void WorkerManager::toggleWorkerToRest(Worker* worker) {
    GX_NOT_BUILT();
}

void WorkerManager::putWorkerToWork(Worker* worker) {
    GX_NOT_BUILT();
}

void WorkerManager::putWorkerToRest(Worker* worker) {
    GX_NOT_BUILT();
}

Worker* WorkerManager::hasWorker(const std::string& name) const {
    GX_NOT_BUILT();
    return {};
}

bool WorkerManager::hasWorker(const Worker* worker) const {
    GX_NOT_BUILT();
    return {};
}

int WorkerManager::countWorker(const std::string& name, const std::function<bool(Worker*)>& counts) const {
    GX_NOT_BUILT();
    return {};
}

int WorkerManager::getNumberOfWorkerSameCategory(int modelIndex) const {
    GX_NOT_BUILT();
    return {};
}

bool WorkerManager::isUserIdWorkerAtFactory(const std::string& id) const {
    GX_NOT_BUILT();
    return {};
}

bool WorkerManager::isUserIDWorkerAtShop(const std::string& id) const {
    GX_NOT_BUILT();
    return {};
}

int WorkerManager::transformWorkerInDonuts(GxDictionary* record) const {
    GX_NOT_BUILT();
    return {};
}

void WorkerManager::setWorkerClicked(Worker* worker) {
    GX_NOT_BUILT();
}

int WorkerManager::computeWfForData(const RHDict& model) {
    GX_NOT_BUILT();
    return {};
}

int WorkerManager::computeWfForData(const RHDict& data, int level) {
    GX_NOT_BUILT();
    return {};
}

int WorkerManager::computeWfForWorker(const Worker* worker) {
    GX_NOT_BUILT();
    return {};
}

int WorkerManager::computeWfForWorkerPool() const {
    GX_NOT_BUILT();
    return {};
}

HDLabelTTF* WorkerManager::getWfLabelForValue(int score) {
    GX_NOT_BUILT();
    return {};
}

HDLabelTTF* WorkerManager::getWfLabelForValue(int score, GxLabelOptions options) {
    GX_NOT_BUILT();
    return {};
}

void WorkerManager::addItemQuantity(const RHDict& item, const RHArray& pool) {
    GX_NOT_BUILT();
}

void WorkerManager::addItemToItemPool(GxDictionary* item) {
    GX_NOT_BUILT();
}

void WorkerManager::addSkillToSkillPool(GxDictionary* skill) {
    GX_NOT_BUILT();
}

void WorkerManager::addRelicToRelicPool(const RHDict& relic) {
    GX_NOT_BUILT();
}

void WorkerManager::addItemByIndex(int index) {
    GX_NOT_BUILT();
}

void WorkerManager::addSkillByIndex(int index) {
    GX_NOT_BUILT();
}

void WorkerManager::addRelicByIndex(int index) {
    GX_NOT_BUILT();
}

void WorkerManager::addRandomItem() {
    GX_NOT_BUILT();
}

void WorkerManager::addRandomSkill() {
    GX_NOT_BUILT();
}

void WorkerManager::addRandomRelic() {
    GX_NOT_BUILT();
}

void WorkerManager::removeItemQuantityAtIndex(int index, const RHArray& pool) {
    GX_NOT_BUILT();
}

void WorkerManager::removeItemPoolAtIndex(int index) {
    GX_NOT_BUILT();
}

void WorkerManager::removeSkillPoolAtIndex(int index) {
    GX_NOT_BUILT();
}

void WorkerManager::removeRelicPoolAtIndex(int index) {
    GX_NOT_BUILT();
}

void WorkerManager::compressAllItemPool() {
    GX_NOT_BUILT();
}

void WorkerManager::compressItemPool(const RHArray& pool) {
    GX_NOT_BUILT();
}

int WorkerManager::getQuantityOfItemInPool(const RHArray& pool) {
    GX_NOT_BUILT();
    return {};
}

GxSprite* WorkerManager::getSpriteForSkillItemIndex(int index) const {
    GX_NOT_BUILT();
    return {};
}

GxString* WorkerManager::getLocalizedNameForSkillItemIndex(int index) const {
    GX_NOT_BUILT();
    return {};
}

GxNode* WorkerManager::getAllItemSpriteInArray(GxArray* items) {
    GX_NOT_BUILT();
    return {};
}

void WorkerManager::applyItemConsequence(GxDictionary* item, Worker* worker) {
    GX_NOT_BUILT();
}

void WorkerManager::applySpecialTrigger(int trigger, Worker* worker, int unusedSeconds) {
    GX_NOT_BUILT();
}

float WorkerManager::getTargetScaleForSpecialTrigger(int trigger) {
    GX_NOT_BUILT();
    return {};
}

GxDictionary* WorkerManager::computeAllModificatorInOne(GxArray* effects) {
    GX_NOT_BUILT();
    return {};
}

GxNode* WorkerManager::getAllConsequenceLabel(GxDictionary* consequence) {
    GX_NOT_BUILT();
    return {};
}

HDLabelTTF* WorkerManager::makeConsequenceLabelForString(const std::string& text, int value, bool permanent) {
    GX_NOT_BUILT();
    return {};
}

GxSprite* WorkerManager::getRandomWorkerSpriteForRace(const std::string& race) {
    GX_NOT_BUILT();
    return {};
}

void WorkerManager::showNeedThisWorker(GxDictionary* description, GxNode* parent) {
    GX_NOT_BUILT();
}

int WorkerManager::searchWorkerInDungeonWorld(const std::string& name) const {
    GX_NOT_BUILT();
    return {};
}

bool WorkerManager::isBattleWorkerAssigned(int slot) const {
    GX_NOT_BUILT();
    return {};
}

Worker* WorkerManager::getAssignedWorkerAtIndex(int slot) const {
    GX_NOT_BUILT();
    return {};
}

void WorkerManager::assignBattleWorker(Worker* worker, int slot) {
    GX_NOT_BUILT();
}

void WorkerManager::resetAllBattleWorker() {
    GX_NOT_BUILT();
}

void WorkerManager::autoAssignBattleWorker() {
    GX_NOT_BUILT();
}

void WorkerManager::assignBestWorkerToIndex(int slot) {
    GX_NOT_BUILT();
}

GxArray* WorkerManager::getBattleTeamArray() const {
    GX_NOT_BUILT();
    return {};
}

int WorkerManager::computeTeamDataForString(const std::string& stat) const {
    GX_NOT_BUILT();
    return {};
}

int WorkerManager::getTeamSpeed() const {
    GX_NOT_BUILT();
    return {};
}

int WorkerManager::getTeamStamina() const {
    GX_NOT_BUILT();
    return {};
}

int WorkerManager::getTeamQuality() const {
    GX_NOT_BUILT();
    return {};
}

int WorkerManager::getTeamWP() const {
    GX_NOT_BUILT();
    return {};
}

int WorkerManager::getTeamWF() const {
    GX_NOT_BUILT();
    return {};
}

int WorkerManager::computeBattleForce(const RHDict& record) {
    GX_NOT_BUILT();
    return {};
}

int WorkerManager::computeTeamBattleForce(int count) const {
    GX_NOT_BUILT();
    return {};
}

int WorkerManager::computeAverageTeamBattleForce(int count) const {
    GX_NOT_BUILT();
    return {};
}

GxSprite* WorkerManager::getBattleWorkerBox(int slot) {
    GX_NOT_BUILT();
    return {};
}

GxArray* WorkerManager::analyzeWorld(GxArray* pageElements) {
    GX_NOT_BUILT();
    return {};
}

GxArray* WorkerManager::analyzeBattleDic(GxDictionary* battle) {
    GX_NOT_BUILT();
    return {};
}

/*
 * Chooses between ad networks by edition and decides whether the player should see an ad. The
 * publisher edition uses MopubService for interstitials and FyberService for rewarded videos, and
 * has no banner; the other edition uses AdinCubeService for all three. Permission comes from an
 * "active" switch, a minimum interval for interstitials, and rule sets tested against the player.
 * The time of the last interstitial links showing, closing and the interval check.
 */
#include "platform/AdsService.h"

#include "ext/GxThreadExecutor.h"
#include "ext/StringUtils.h"
#include "graphics/GxTextureCache.h"
#include "platform/AdinCubeService.h"
#include "platform/FyberService.h"
#include "platform/MopubService.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"
#include "storage/DiskDataManager.h"

namespace {

// The position gives the tier number, index 0 being tier 1. The constructor reads one file for
// each element of countriesByTier_, so the two arrays must keep the same length.
constexpr const char* kTierFiles[] = {"countriesTier1.plist", "countriesTier2.plist", "countriesTier3.plist"};
constexpr float kTextureReloadDelay = 1;

// Shared by opposite tests: the defaults of package1 use it in mustNotBeOfAnyGroup, those of
// package2 and package1and2 in mustBeOfAnyGroup. A change here therefore affects both kinds of
// package.
constexpr const char* kAdTolerantGroups =
    "attributionNetwork:IronSource,attributionNetwork:Unity,attributionNetwork:Google,attributionNetwork:Chartboost,"
    "attributionNetwork:Facebook,countryTier2,countryTier3";

// ruleSet is a string_view so that comparing it with the requested key compares the text, not
// pointers.
struct DefaultRule {
    std::string_view ruleSet;
    const char* list;
    const char* criteria;
};

// Used for a rule set that has no entries in the player's parameters. A single entry there
// replaces all the defaults of that set; the two are not merged.
constexpr DefaultRule kDefaultRules[] = {
    {"package1", "mustNotBeOfAnyGroup", kAdTolerantGroups},
    {"package1", "mustBeGroups", "countryTier1,maxDaysSincePay7"},
    {"package2", "mustBeGroups", "maxDaysSincePay7"},
    {"package2", "mustBeOfAnyGroup", kAdTolerantGroups},
    {"package1and2", "mustBeGroups", "maxDaysSincePay7"},
    {"package1and2", "mustBeOfAnyGroup", kAdTolerantGroups},
    {"conditions", "mustBeGroups", "maxDaysSincePay7"},
};

/// The lists of a rule set, in the order in which they are tested.
constexpr std::pair<const char*, bool (Player::*)(const std::string&)> kCriteriaLists[] = {
    {"mustNotBeGroups", &Player::mustNotBeGroups},
    {"mustNotBeOfAnyGroup", &Player::mustNotBeOfAnyGroup},
    {"mustBeGroups", &Player::mustBeGroups},
    {"mustBeOfAnyGroup", &Player::mustBeOfAnyGroup},
};

bool isPublisherEdition() {
    return PlatformInterface::isCarVarnixVersion();
}

const char* asText(bool answer) {
    return answer ? "true" : "false";
}

} // namespace

// The pointer is stored before init() runs, so a call of get() from within init() finds this
// instance. The constructor runs before that, so code called from there must not use get().
AdsService* AdsService::get() {
    static AdsService* instance = nullptr;
    if (!instance) {
        instance = new AdsService();
        instance->init();
    }
    return instance;
}

AdsService::AdsService() {
    for (std::size_t i = 0; i < countriesByTier_.size(); ++i) {
        countriesByTier_[i].resetDict(DiskDataManager::loadTable(kTierFiles[i]));
    }
}

// Calling get() is enough to build the networks early. Only those of the current edition are
// built, and the edition checks in the other methods keep it that way.
void AdsService::init() {
    if (isPublisherEdition()) {
        FyberService::get();
        MopubService::get();
    } else {
        AdinCubeService::get();
    }
}

// A player passes when no list with criteria fails, so the lists are joined by "and". Without
// server rules, "conditions" comes down to one test, mustBeGroups with "maxDaysSincePay7". A key
// with neither server rules nor defaults has nothing to fail and gives true.
bool AdsService::getRulesResult(const std::string& ruleSetKey) const {
    Player* player = Player::get();
    const RHDict rules = RHDict(player->getInterstitialParameters()).getDictionary(ruleSetKey);
    if (rules.count() == 0) {
        for (const DefaultRule& rule : kDefaultRules) {
            if (rule.ruleSet == ruleSetKey)
                rules.setString(rule.list, rule.criteria);
        }
    }
    for (const auto& [list, passes] : kCriteriaLists) {
        const std::string criteria = rules.getString(list);
        // Empty criteria set no condition, so that list is skipped.
        if (!criteria.empty() && !(player->*passes)(criteria))
            return false;
    }
    return true;
}

int AdsService::getCountryTier() const {
    const std::string code = PlatformInterface::getUserCountryCode();
    // Both sides are compared as int hashes, so the table keys must be spelled exactly as the code
    // that was hashed, including upper and lower case.
    const int hash = static_cast<int>(PlatformInterface::getUserCountryCodeHash());
    gxLog("Country code: %s, hash: %d", code.c_str(), hash);
    for (std::size_t i = 0; i < countriesByTier_.size(); ++i) {
        for (const std::string& country : countriesByTier_[i].getAllKeys()) {
            // The first match wins, so a country listed in tiers 1 and 3 counts as tier 1. Index 0
            // gives 1, which leaves 0 free for "not found".
            if (StringUtils::hashCode(country) == hash)
                return static_cast<int>(i) + 1;
        }
    }
    return 0;
}

void AdsService::setUserParam(const std::string& key, const std::string& value) {
    if (isPublisherEdition()) {
        FyberService::get()->setUserParam(key, value);
        MopubService::get()->setUserParam(key, value);
    } else {
        AdinCubeService::get()->setUserParam(key, value);
    }
}

void AdsService::requestInterstitialVideo(const std::string& placement) {
    // The standard edition's network fetches them unasked.
    if (isPublisherEdition() && !isInterstitialLoaded())
        MopubService::get()->requestInterstitial(placement);
}

bool AdsService::isInterstitialLoaded() const {
    return isPublisherEdition() ? MopubService::get()->isInterstitialLoaded()
                                : AdinCubeService::get()->isInterstitialLoaded();
}

// Checks run from the switch through the edition and the interval to the rule sets, and the first
// refusal ends them. A package number other than the two constants gives false.
bool AdsService::isShowInterstitialPackage(int package) const {
    const Player* player = Player::get();
    // A missing switch counts as on, so ads stop only when the parameters say so.
    if (!RHDict(player->getInterstitialParameters()).getBool("active", true))
        return false;
    if (isPublisherEdition() && package == kExtraPackage) {
        gxLog("Disabled car varnix extra ads");
        return false;
    }
    const double elapsed = PlatformInterface::getCurrentTime() - lastShowInterstitialTime_;
    const int interval = player->getInterstitialVideosInterval();
    // With an interval of 180, an elapsed time of 179.5 is refused and 180 is accepted.
    if (elapsed < interval) {
        gxLog("Too early to show interstitial ads (%.2f/%d sec)", elapsed, interval);
        return false;
    }

    // "package1and2" opens either package by itself: if it passes, the regular package shows even
    // when "package1" fails. If it fails, each package depends on its own set.
    const bool regular = getRulesResult("package1");
    const bool extra = getRulesResult("package2");
    const bool both = getRulesResult("package1and2");
    const bool show =
        (package == kRegularPackage && (both || regular)) || (package == kExtraPackage && (both || extra));
    gxLog("Need show interstitial ads: %s, package: %d", asText(show), package);
    return show;
}

// The standard edition hands the call on even when nothing is loaded. The publisher edition then
// requests an ad instead, so that call shows nothing and leaves the time unchanged.
void AdsService::showInterstitial(const std::string& placement) {
    if (isInterstitialLoaded()) // Nobody may ask for another before this one is closed.
        lastShowInterstitialTime_ = PlatformInterface::getCurrentTime();
    if (!isPublisherEdition())
        AdinCubeService::get()->showInterstitial(placement);
    else if (isInterstitialLoaded())
        MopubService::get()->showInterstitial(placement);
    else
        MopubService::get()->requestInterstitial(placement);
}

void AdsService::onInterstitialAdClosed() {
    // Replaces the time set at showing, so the interval counts from the close. Shown at 1000 and
    // closed at 1030 with an interval of 120, the next one is allowed from 1150.
    lastShowInterstitialTime_ = PlatformInterface::getCurrentTime();
    requestInterstitialVideo("");
    const auto reloadTextures = [] {
        gxLog("Android black images bug fix. Reload all textures.");
        GxTextureCache::get()->reloadAllTextures();
    };
    // The lambda captures nothing, so it doesn't depend on any object still existing when it runs
    // after the delay.
    GxThreadExecutor::get()->runOnMainThread(reloadTextures, kTextureReloadDelay);
}

void AdsService::requestRewardedVideo(const std::string& placement) {
    // Reads the flag and clears it in one step, even when a video is already available and no
    // request follows. The analysis below thus runs at most once per instance.
    const bool isFirst = std::exchange(firstRewardedRequest_, false);
    if (!isRVAvailable()) {
        if (isPublisherEdition())
            FyberService::get()->requestRewardedVideo(placement);
        else
            AdinCubeService::get()->requestRewardedVideo(placement);
    }
    if (isPublisherEdition() && isFirst)
        FyberService::get()->logTestSuiteAnalysis();
}

bool AdsService::isRVAvailable() const {
    return isPublisherEdition() ? FyberService::get()->isRVAvailable() : AdinCubeService::get()->isRVAvailable();
}

void AdsService::showRewardedVideo(const std::string& placement) {
    if (!isPublisherEdition())
        AdinCubeService::get()->showRewardedVideo(placement);
    else if (isRVAvailable())
        FyberService::get()->showRewardedVideo(placement);
    else
        FyberService::get()->requestRewardedVideo(placement);
}

bool AdsService::isShowBanner() const {
    if (!RHDict(Player::get()->getBannerParameters()).getBool("active", true))
        return false;
    const bool show = getRulesResult("conditions");
    gxLog("Need show banner ads: %s", asText(show));
    return show;
}

bool AdsService::isLoadedBanner() const {
    return !isPublisherEdition() && AdinCubeService::get()->isLoadedBanner();
}

bool AdsService::isBannerShown() const {
    return !isPublisherEdition() && AdinCubeService::get()->isBannerShown();
}

void AdsService::showBanner(bool show, int xShift, int yShift) {
    if (isPublisherEdition())
        return;
    // An unfinished tutorial turns a show into a hide, which is still passed on, so a banner
    // already on screen goes away.
    show = show && Player::get()->isTutorialFinished("firstCar");
    AdinCubeService::get()->showBanner(show);
    // The shift matters only for a visible banner, so hiding leaves the last one in place.
    if (show)
        AdinCubeService::get()->setBannerShift(xShift, yShift);
}

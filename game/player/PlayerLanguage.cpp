/*
 * Picks texts and sizes that depend on the player's language: the language's own name, a font
 * factor for a category, a random tip and a random worker's name. The methods are const and don't
 * call each other. Where data are missing they answer with a neutral value, such as a factor of 1,
 * an empty name or a standard label.
 */
#include "player/Player.h"

#include "base/GxRandom.h"
#include "base/GxText.h"
#include "ext/GxLocalize.h"
#include "ext/RHArray.h"
#include "workers/Worker.h"

namespace {

constexpr std::pair<const char*, const char*> kLanguageNames[] = {
    {"en", "lbl_custom_offer_event_language_page_english"},
    {"fr", "lbl_custom_offer_event_language_page_french"},
    {"it", "lbl_custom_offer_event_language_page_italian"},
    {"es", "lbl_custom_offer_event_language_page_spanish"},
    {"de", "lbl_custom_offer_event_language_page_german"},
    {"vn", "lbl_custom_offer_event_language_page_vietnamese"},
    {"ar", "lbl_custom_offer_event_language_page_arabic"},
    {"cn", "lbl_custom_offer_event_language_page_chinese"},
    {"id", "lbl_custom_offer_event_language_page_indonesian"},
    {"jp", "lbl_custom_offer_event_language_page_japanese"},
    {"kr", "lbl_custom_offer_event_language_page_korean"},
    {"nl", "lbl_custom_offer_event_language_page_dutch"},
    {"pt", "lbl_custom_offer_event_language_page_portuguese"},
    {"ru", "lbl_custom_offer_event_language_page_russian"},
    {"th", "lbl_custom_offer_event_language_page_thai"},
    {"tr", "lbl_custom_offer_event_language_page_turkish"},
    {"tw", "lbl_custom_offer_event_language_page_taiwanese"},
};

const char* sentenceForTips(const std::string& category) {
    if (category == "labWarning")
        return "msg_tips_warning";
    return category == "missions" ? "msg_tips_missions" : "msg_tips_string";
}

// Both limits are exclusive: a factor of exactly 0.2 or 5 counts as out of range and gives 1,
// while 1.5 is used as it is.
constexpr float kSmallestFontFactor = 0.2f;
constexpr float kLargestFontFactor = 5;

} // namespace

std::string Player::getLocalizedLanguage() const {
    // The code must match exactly; a language that isn't in the table gets an empty string.
    for (const auto& [code, name] : kLanguageNames) {
        if (language_ == code)
            return GxLocalize(name);
    }
    return {};
}

float Player::getFontSizeMultiplier(const std::string& category) const {
    const RHDict factors = RHDict(getFontScaleData()).getObject<GxDictionary>(category);
    if (factors.isNull()) {
        gxLog("%s : no localized scale category for  %s", __func__, category.c_str());
        return 1;
    }
    // The text is looked at first, so that a language without an entry is logged rather than read
    // as a number.
    if (factors.getString(language_).empty()) {
        gxLog("%s : no localized scale for  %s/%s", __func__, category.c_str(), language_.c_str());
        return 1;
    }
    const auto factor = static_cast<float>(factors.getDouble(language_));
    // Without a size there would be no label, and its window expects one.
    return factor > kSmallestFontFactor && factor < kLargestFontFactor ? factor : 1;
}

GxString* Player::getLocalizedTipsStringForCategory(const std::string& category) const {
    const RHDict categories = getTipsPool();
    // The pool may hold the category under its plain key or under a localized one; either is
    // enough.
    if (!categories.hasObject(category) && !categories.hasObject(GxLocalizedKey(category)))
        return GxString::create(GxLocalize("msg_none"));
    const RHArray tips = categories.getLocalizedArray(category);
    const GxString* tip = tips.getLocalizedStringAt(static_cast<int>(gxRandomBelow(tips.count())));
    // The translated sentence is the format and the tip is its argument.
    return GxString::create(gxFormatText(GxLocalize(sentenceForTips(category)), tip->getText()));
}

GxString* Player::getLocalizedRandomWorkerName() const {
    const std::size_t count = getWorkerPool()->count();
    // With fewer than two workers index 0 is used without drawing. A null worker and one without a
    // name both lead to the standard label.
    const auto* worker = getWorkerPool()->at<Worker>(count > 1 ? gxRandomBelow(count) : 0);
    const std::string name = worker ? RHDict(worker->getWorkerData()).getLocalizedString("name") : "";
    return GxString::create(name.empty() ? GxLocalize("lbl_customer_data_catman") : name);
}

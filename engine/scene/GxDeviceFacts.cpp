#include "scene/GxDeviceFacts.h"

#include "base/GxSettings.h"
#include "scene/GxView.h"

#include <algorithm>
#include <cctype>
#include <string_view>

namespace {

constexpr int kPhoneInches = 5;
constexpr int kTabletInches = 8;

/// The first match holds. The names of the resource folders ("jp", "tw"...) are understood too.
constexpr std::pair<std::string_view, GxLanguage> kLocales[] = {{"zh_tw", GxLanguage::ChineseTraditional},
                                                                {"zh_hk", GxLanguage::ChineseTraditional},
                                                                {"tw", GxLanguage::ChineseTraditional},
                                                                {"zh", GxLanguage::ChineseSimplified},
                                                                {"cn", GxLanguage::ChineseSimplified},
                                                                {"fr", GxLanguage::French},
                                                                {"it", GxLanguage::Italian},
                                                                {"de", GxLanguage::German},
                                                                {"es", GxLanguage::Spanish},
                                                                {"nl", GxLanguage::Dutch},
                                                                {"ru", GxLanguage::Russian},
                                                                {"ko", GxLanguage::Korean},
                                                                {"kr", GxLanguage::Korean},
                                                                {"ja", GxLanguage::Japanese},
                                                                {"jp", GxLanguage::Japanese},
                                                                {"hu", GxLanguage::Hungarian},
                                                                {"pt", GxLanguage::Portuguese},
                                                                {"vi", GxLanguage::Vietnamese},
                                                                {"vn", GxLanguage::Vietnamese},
                                                                {"th", GxLanguage::Thai},
                                                                {"tr", GxLanguage::Turkish},
                                                                {"id", GxLanguage::Indonesian},
                                                                {"ar", GxLanguage::Arabic}};

} // namespace

GxLanguage GxDeviceFacts::getLanguage() {
    std::string locale = GxSettings::get("lang") + '_';
    std::transform(locale.begin(), locale.end(), locale.begin(),
                   [](unsigned char letter) { return std::isalpha(letter) ? std::tolower(letter) : '_'; });
    for (const auto& [prefix, language] : kLocales) {
        if (locale.compare(0, prefix.size(), prefix) == 0 && locale[prefix.size()] == '_')
            return language;
    }
    return GxLanguage::English;
}

int GxDeviceFacts::getDPI() {
    const int inches = GxSettings::get("device") == "tablet" ? kTabletInches : kPhoneInches;
    return static_cast<int>(GxView::get()->getFrameSize().width) / inches;
}

// How the game fits itself to the device's screen and language.

#include "app/AppDelegate.h"

#include "addons/DeviceInfo.h"
#include "files/GxFileUtils.h"
#include "player/Player.h"
#include "player/SaveFileNames.h"
#include "scene/GxDeviceFacts.h"
#include "scene/GxView.h"
#include "storage/DiskDataManager.h"

#include <algorithm>

namespace {

// Both design sizes are minimums: `stretchToShape` lengthens one side and shortens neither.
constexpr GxSize kPhoneDesignSize{480, 320};
constexpr GxSize kTabletDesignSize{560, 420};
// A screen of 1920 x 1080 at 400 DPI has 4.8 x 2.7 = 12.96 square inches and is a phone; 2048 x
// 1536 at 264 DPI has about 45 and is a tablet.
constexpr float kTabletSquareInches = 20;

struct Language {
    GxLanguage device;
    const char* code;
};

constexpr const char* kEnglish = "en";
// A code is compared with the one in the save file and also serves as a folder name, so a changed
// code no longer matches older saves or its folder. Not all of them are ISO codes: Japanese is
// "jp" and Korean "kr".
constexpr Language kLanguages[] = {
    {GxLanguage::English, kEnglish},
    {GxLanguage::French, "fr"},
    {GxLanguage::Italian, "it"},
    {GxLanguage::Spanish, "es"},
    {GxLanguage::German, "de"},
    {GxLanguage::Vietnamese, "vn"},
    {GxLanguage::Arabic, "ar"},
    {GxLanguage::ChineseSimplified, "cn"},
    {GxLanguage::Indonesian, "id"},
    {GxLanguage::Japanese, "jp"},
    {GxLanguage::Korean, "kr"},
    {GxLanguage::Dutch, "nl"},
    {GxLanguage::Portuguese, "pt"},
    {GxLanguage::Russian, "ru"},
    {GxLanguage::Thai, "th"},
    {GxLanguage::Turkish, "tr"},
    {GxLanguage::ChineseTraditional, "tw"},
};

/// The design size, made wider or higher until it has the frame's shape.
GxSize stretchToShape(GxSize design, GxSize frame) {
    // A frame that is no wider in shape than the design keeps the width: 480 x 320 on a frame of
    // 1024 x 768 becomes 480 x 360.
    if (frame.width / frame.height <= design.width / design.height)
        return {design.width, design.width / frame.width * frame.height};
    // A wider frame keeps the height: 480 x 320 on 1920 x 1080 becomes about 569 x 320.
    return {design.height / frame.height * frame.width, design.height};
}

} // namespace

void AppDelegate::enableMultiresolutionByNormalizationToPhoneOrTablet() {
    const auto dpi = static_cast<float>(getDPI());
    const GxSize frame = GxView::get()->getFrameSize();
    const float squareInches = (frame.width / dpi) * (frame.height / dpi);
    gxLog("%s : Device DPI = %f, screen square = %f inches. If square > %f, tablet normalization applied.", __func__,
          dpi, squareInches, kTabletSquareInches);

    // Exactly 20 square inches already count as a tablet.
    const bool isPhone = squareInches < kTabletSquareInches;
    DeviceInfo::setDeviceType(isPhone ? DeviceInfo::Phone : DeviceInfo::Tablet);
    GxView::get()->setDesignResolutionSize(stretchToShape(isPhone ? kPhoneDesignSize : kTabletDesignSize, frame));
}

void AppDelegate::enableMultiresolutionByNormalizationToIPhone() {
    GxView::get()->setDesignResolutionSize(stretchToShape(kPhoneDesignSize, GxView::get()->getFrameSize()));
}

double AppDelegate::getDPI() {
    return GxDeviceFacts::getDPI();
}

std::string AppDelegate::getSavedLanguage() {
    // Reads the save file itself, so launch can ask for the language before the player is
    // initialized.
    const std::string path = DiskDataManager::getEncryptedDocumentPath(SaveFile::kPlayer);
    return RHDict(DiskDataManager::createWithContentsOfEncryptedFile(path)).getString("language");
}

std::string AppDelegate::getDeviceLanguage() {
    const GxLanguage device = GxDeviceFacts::getLanguage();
    for (const Language& language : kLanguages) {
        if (language.device == device)
            return language.code;
    }
    return kEnglish;
}

std::string AppDelegate::getPlayerLanguage() {
    return Player::get()->getLanguage();
}

bool AppDelegate::isGrantLanguage(const std::string& code) {
    return std::any_of(std::begin(kLanguages), std::end(kLanguages),
                       [&](const Language& language) { return code == language.code; });
}

void AppDelegate::setLanguageSearchPaths() {
    std::vector<std::string> folders;
    // English is not listed twice, and a code outside the table adds no folder: "fr" gives fr and
    // en, while "en" gives en alone. English stands in for files that the translation lacks.
    if (const std::string language = getPlayerLanguage(); language != kEnglish && isGrantLanguage(language))
        folders.push_back(language);
    folders.push_back(kEnglish);
    GxFileUtils::get()->setSearchPaths(folders);
}

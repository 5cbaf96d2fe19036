#pragma once

enum class GxLanguage {
    English,
    ChineseSimplified,
    French,
    Italian,
    German,
    Spanish,
    Dutch,
    Russian,
    Korean,
    Japanese,
    Hungarian,
    Portuguese,
    Vietnamese,
    Thai,
    Turkish,
    ChineseTraditional,
    Indonesian,
    Arabic
};

/// What the window passes for. The host fills in both settings.
class GxDeviceFacts {
public:
    GxDeviceFacts() = delete;

    /// By the setting `lang`: a locale such as "fr" or "zh_TW.UTF-8". English when it is none of the above.
    static GxLanguage getLanguage();
    /// Makes the window 5 inches wide, or 8 when the setting `device` is "tablet".
    static int getDPI();
};

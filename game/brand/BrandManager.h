#pragma once

#include "app/FrameBufferOwner.h"
#include "base/GxWeakRef.h"
#include "ext/RHDict.h"
#include "storage/BrandManagerRecord.h"
#include "storage/ManagerInterface.h"

#include <string>

class GxSprite;

/// The player's brand: its name and logo, the quality of its products and its image.
class BrandManager : public ManagerInterface, public BrandManagerRecord, public FrameBufferOwner {
public:
    static constexpr int kMonthsPerYear = 12;

    static BrandManager* get();
    bool init() override;
    static GxDictionary* getInitialBrandInfo();

    void saveData() override;
    void loadData() override;

    std::string getBrandName() const;
    /// The table of logo symbols.
    GxDictionary* getAllBrandData() const { return allBrandData_; }
    void setAllBrandData(GxDictionary* dictionary) { allBrandData_ = dictionary; }

    // The image: five values from 0 to 100
    void applyConsequenceOnImage(const RHDict& consequence);
    /// The image doesn't move demand.
    float getImageBoostForImage(const RHDict& image) const { return 0; }
    void reduceImageOverTime();

    // Quality
    void addQualityValue(int quality);
    /// The average over all products; while there are none it stays as it is.
    void computeCurQuality();
    int getTotalCarBuilt() const;

    // Reports (BrandManagerReports.cpp). Each "make" builds one, and shows it while popups are on.
    void makeCurrentBrandReport();
    void buildNewBrandReport();
    /// Oldest first; null outside the list.
    GxDictionary* getBrandReportIndex(int index) const;
    /// Also lowers the image.
    void makeCurrentAnnualReport();
    void buildNewAnnualReport();
    /// Of the brand's month, which counts the reports.
    std::string getCurrentDateInString() const;
    /// The year that the device's clock shows.
    static int getFirstYearOfGame();
    // A tip at random, and a key of one; empty without any.
    static std::string getRecommandationString();
    static std::string getReferencedRecommandationString();

    // Logo and paints (BrandManagerLogo.cpp). Logos come scaled, so that they show at that size in points.
    GxSprite* getLogoItem(int item, int color1, int color2, int width, int height) const;
    GxSprite* getCurrentBrandLogo(int width, int height) const;
    GxSprite* getCurrentBrandLogo(GxSize size) const;
    /// A logo that `refreshTexture` keeps up to date for as long as it lives.
    GxSprite* getRetainedBrandLogo(int width, int height);
    void refreshTexture() override;
    /// Black for a number that the table lacks.
    GxColor3B getPaintColor(int number) const;
    int getCountPaintColors() const;

private:
    static constexpr std::size_t kMaxSavedReports = 100;

    struct Design {
        int item, background, symbol;
    };

    struct LiveLogo {
        GxWeakRef<GxSprite> sprite;
        int width, height;
        float pixelsPerPoint;
    };

    RHDict info() const { return currentBrandInfo_; }
    Design getCurrentDesign() const;
    GxSprite* drawLogo(const Design& design, int width, int height, float pixelsPerPoint) const;

    GxPointer<GxDictionary> allBrandData_;
    GxPointer<GxDictionary> paintColorData_;
    std::vector<LiveLogo> allSpriteBrandLogo_;
};

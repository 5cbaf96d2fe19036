#pragma once

#include "brand/WorldMapBrush.h"
#include "storage/ManagerInterface.h"

#include <string>

class GxSprite;
class HDLabelTTF;

/// The brand's fans, and how they spread over the world map. Places are in points of the map's picture.
class ReputationManager : public ManagerInterface {
public:
    static constexpr int kMapWidth = 284;
    static constexpr int kMapHeight = 241;

    static ReputationManager* get();
    bool init() override;

    /// Writes nothing while there is only the first fan.
    void saveData() override;
    void loadData() override;

    // Fans
    void increaseReputation(int amount);
    /// Back to one fan, and one blot on the factory.
    void resetReputation();
    /// The map begins anew with one blot on the factory. Its fan joins the others, as no gain.
    void beginMapAtFactory();
    double getGeneralReputation() const { return fame_.generalReputation; }
    void setGeneralReputation(double fans) { fame_.generalReputation = fans; }
    bool getHasSent100kFans() const { return fame_.hasSent100kFans; }
    void setHasSent100kFans(bool sent) { fame_.hasSent100kFans = sent; }
    bool getHasSent1Mfans() const { return fame_.hasSent1Mfans; }
    void setHasSent1Mfans(bool sent) { fame_.hasSent1Mfans = sent; }
    bool getHasSent10Mfans() const { return fame_.hasSent10Mfans; }
    void setHasSent10Mfans(bool sent) { fame_.hasSent10Mfans = sent; }

    // The map
    /// Spreads that many more fans, without marking anything for saving. The result has "cloudPositionX" and
    /// "cloudPositionY" for each new blot; it is null when there is none.
    GxArray* increaseReputationForWorldMap(int step);
    /// The fans that the map shows already.
    double getLastUpdatedGeneralReputation() const { return fame_.lastUpdatedGeneralReputation; }
    void setLastUpdatedGeneralReputation(double fans) { fame_.lastUpdatedGeneralReputation = fans; }
    const std::vector<WorldMapBrush>& getAllSpot() const { return fame_.allSpot; }
    /// Draws a new picture.
    GxSprite* getWorldMap() const;
    static GxSprite* makeBrushSprite();
    GxPoint getMapUserPosition() const { return mapUserPosition_; }
    void setMapUserPosition(GxPoint position) { mapUserPosition_ = position; }
    /// 0 until the factory is placed.
    float getFactoryPositionX() const { return fame_.factoryPosition.x; }
    void setFactoryPositionX(float x) { fame_.factoryPosition.x = x; }
    float getFactoryPositionY() const { return fame_.factoryPosition.y; }
    void setFactoryPositionY(float y) { fame_.factoryPosition.y = y; }

    // Display
    /// The number with the fans' symbol to its right; anchored at the number's lower right corner.
    static HDLabelTTF* getReputationLabel(double value, int fontSize);
    /// Groups by threes from the right: "1234567" gives "1 234 567".
    static std::string returnAmericanString(std::string digits);

private:
    /// What is saved.
    struct Fame {
        double generalReputation = 1;
        double lastUpdatedGeneralReputation = 1;
        GxPoint factoryPosition;
        bool hasSent100kFans = false;
        bool hasSent1Mfans = false;
        bool hasSent10Mfans = false;
        std::vector<WorldMapBrush> allSpot;
    };

    void addFirstBlot();
    GxPoint findPlaceForBlot() const;

    Fame fame_;
    GxPoint mapUserPosition_;
};

#pragma once

#include "shops/CommercialShop.h"

#include <map>

class DinoPuppet;

/// A shop whose products are live dinosaurs: they stroll about their spots, and carry their buyers away.
class DinoCommercialShop : public CommercialShop {
public:
    static DinoCommercialShop* create(int buildingIndex, bool restoring);

    void loadBg() override;
    void generateStaticSprite(int model, int color, const std::string& spotKey) override;
    void spawnCarToSell(int model, int color, CommercialShop* shop, GxArray* buyers) override;
    void validateDisplayDetails() override;

private:
    GxPoint getArrowPosition(const GxNode& figure, GxSize arrow) const override;
    bool isFigureHit(GxNode& figure, const GxTouch& touch) override;
    GxSprite* beginPress(const std::string& spotKey) override;
    void removeFigure(const std::string& spotKey) override;
    void setFiguresResting(bool resting) override;

    DinoPuppet* getPuppet(const std::string& spotKey) const;
    void hideSelectedPuppet();

    /// By spot: the hidden picture that stands in for a puppet while it is pressed.
    std::map<std::string, GxWeakRef<GxSprite>> staticSprites_;
};

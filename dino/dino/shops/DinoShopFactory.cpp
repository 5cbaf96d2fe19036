/*
 * Chooses a decor class by the file name of a building's picture, creates it and has it fill
 * itself in. The local classes differ only in their initWithParams, which first lets DinoShop add
 * the picture and then puts trees and extras on top. Callers get a DinoShop whose background is
 * already set, and needn't know which class is behind it.
 */
#include "dino/shops/DinoShopFactory.h"

#include "actions/GxActions.h"
#include "dino/shops/DinoShopWash.h"
#include "ui/Layout.h"

#include <map>

namespace {

class DinoSmallShop : public DinoShop {
    void initWithParams(const std::string& gfxFile) override {
        DinoShop::initWithParams(gfxFile);
        addTrees("dino/shop/small_shop/trees.plist",
                 {{"dinoDealerTronc1.png", "dinoDealerArbre1.png"}, {"dinoDealerTronc2.png", "dinoDealerArbre2.png"}});
    }
};

class DinoMediumShop : public DinoShop {
    void initWithParams(const std::string& gfxFile) override {
        DinoShop::initWithParams(gfxFile);
        addTrees("dino/shop/medium_shop/trees.plist", {{"bigDinoDealerTronc1.png", "bigDinoDealerArbre1.png"},
                                                       {"bigDinoDealerTronc2.png", "bigDinoDealerArbre2.png"}});
        // Added after the trees, so that this part of the building comes in front of them.
        initSprite(GxSprite::createOrEmpty("bigDinoDealer.png"));
    }
};

class DinoRiddingSchoolShop : public DinoShop {
    void initWithParams(const std::string& gfxFile) override {
        DinoShop::initWithParams(gfxFile);
        addTrees("dino/shop/ridding_school/trees.plist", {{"ridingSchoolTronc1.png", "ridingSchoolArbre1.png"}});
        // Each swing takes half a second. The first goes from 0 to -10 degrees, and after that the
        // angle runs between -10 and 10, a full round each second.
        GxAction* rock = GxSequence::create({GxRotateTo::create(0.5f, -10), GxRotateTo::create(0.5f, 10)});
        // The rotation acts on an empty node, so the dinosaur rocks about (142, 75) and not about
        // its own anchor. Its picture sits at an offset of (30, 7) from that point.
        GxNode* pivot = addAt(this, GxNode::create(), {142, 75}).run(GxRepeatForever::create(rock));
        addSprite(pivot, "dino/shop/ridding_school/ridingSchoolDino.png", {30, 7});
    }
};

class FlyingDome : public DinoShop {
    void initWithParams(const std::string& gfxFile) override {
        DinoShop::initWithParams(gfxFile);
        addTrees("dino/shop/flying_dome/trees.plist", {{"funFlyingTronc1.png", "funFlyingArbre1.png"}});
    }
};

class Toysaurus : public DinoShop {
    void initWithParams(const std::string& gfxFile) override {
        DinoShop::initWithParams(gfxFile);
        addTrees("dino/shop/toysaurus/toysaurus.plist", {{"toysaurusTronc.png", "toysaurusArbre.png"}});
        // Five frames of 0.1 seconds make a pass of half a second, followed by five seconds of
        // rest.
        addAnimation({"toysaurusEyes01.png", "toysaurusEyes02.png", "toysaurusEyes03.png", "toysaurusEyes02.png",
                      "toysaurusEyes01.png"},
                     0.1f, /*pause*/ 5);
    }
};

// Gives each decor class a creating function of one common type, so that a single map can hold
// them all.
template <class Decor>
DinoShop* create() {
    return gxCreate<Decor>();
}

} // namespace

DinoShop* DinoShopFactory::createDinoShop(const std::string& gfxFile) {
    static const std::map<std::string, DinoShop* (*)()> decors = {{"shopCarWash.png", create<DinoShopWash>},
                                                                  {"smallShop.png", create<DinoSmallShop>},
                                                                  {"newShopLayout.png", create<DinoRiddingSchoolShop>},
                                                                  {"mediumShop.png", create<DinoMediumShop>},
                                                                  {"shopArcade.png", create<Toysaurus>},
                                                                  {"fuelStation.png", create<FlyingDome>}};
    // The whole name has to match. One that isn't in the map gets a plain DinoShop, which shows
    // the picture and nothing else.
    const auto found = decors.find(gfxFile);
    DinoShop* decor = found != decors.end() ? found->second() : create<DinoShop>();
    // Called on the finished object, so that the override of the chosen class runs.
    decor->initWithParams(gfxFile);
    return decor;
}

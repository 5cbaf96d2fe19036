#pragma once

#include "store/CardPrice.h"
#include "store/ShopCardInterface.h"
#include "ui/Layout.h"

/// What most cards are made of: a frame that carries everything else, and a buy button with a price.
/// Frames are 108 x 150 points, or half that and shown at scale 2.
class ShopCard : public ShopCardInterface {
public:
    GxSprite* getCardSprite() const override { return cardSprite_; }
    int getTextureWidth() const override;
    int getTextureHeight() const override;
    bool isItemLocked() const override { return false; }
    /// Lays the confirmation bar over the buy button.
    void displayConfirmationButtonWithSender(GxNode* sender, GxMethod<GxObject*> selector) override;
    int getPriceInCoins() const override { return price_.coins; }
    int getPriceInCash() const override { return price_.cash; }

protected:
    static constexpr GxColor3B kTitleColor{255, 207, 22};
    static constexpr float kSecondsOfFlight = 2;

    /// A name's first word, and the others, each with a blank after it.
    struct NameLines {
        std::string first, second;
    };
    static NameLines splitName(const std::string& name);
    /// For the player's language.
    static float titleFontSize(float size);

    // The face. Sizes and positions are the frame's own, whatever its scale.
    void addFrame(const std::string& picture = "shopCardCar.png");
    /// Takes the place of the frame before, and of all that it carried.
    void setFrame(GxSprite* frame, float scale, int zOrder = 0, int tag = kNoTag);
    /// Takes the place of the button before. On a frame of half size the scale is 1.
    GxSprite* addBuyButton(Place place, int zOrder = 1, float scale = 2);
    // On the face of a prize: its two lines at the top, and the button that collects it.
    void addLines(const std::string& first, const std::string& second, float firstSize = 10);
    /// The title at the top of the frame. Its second line, if there is one, is golden.
    void addNameLines(const std::string& first, const std::string& second, float fontSize = 10);
    void addUseButton(const std::string& text);
    /// Writes on the buy button, with the symbol to the left; an empty symbol gives none.
    HDLabelTTF* addPriceLabel(const std::string& text, const std::string& symbol);
    /// Places a label of one's own as a price, `across` the buy button's width.
    void putOnBuyButton(HDLabelTTF* label, float across = 0.6f);
    // Both do nothing without a discount. The side is "left" or "right".
    void addDiscountMarks(const std::string& side);
    void strikeOutOldPrice(HDLabelTTF* priceLabel);
    /// Around the card, whatever frame it has.
    void addSparkles();
    /// Swings the card into view.
    void turnIn(float fromDegrees = 90);
    /// It spins up out of sight and comes down in a flash of light, where `showFace` turns it over.
    void toss(std::function<void()> showFace);

    // After a purchase
    static void playPurchaseSound();
    /// The dip and glow of a press; null is skipped.
    static void press(GxSprite* sprite);
    /// On the menu's clock, since the end of a sale draws its cards anew. Nothing happens when it has closed by then.
    void later(RHMenuInterface* menu, float seconds, std::function<void()> task);
    void closeLater(RHMenuInterface* menu, float seconds);

    GxWeakRef<GxSprite> cardSprite_;
    GxWeakRef<GxSprite> buyButton_;
    GxSize size_;
    CardPrice price_;
};

/// A green arrow that bobs, pointing down at a card.
Placed<GxSprite> addPointingArrow(GxNode* parent, Place place);

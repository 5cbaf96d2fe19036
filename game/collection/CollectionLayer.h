#pragma once

#include "collection/CollectionRows.h"
#include "quests/TutorialMenuDelegate.h"
#include "ui/Window.h"

#include <deque>

class GxScene;
class HDLabelTTF;
class TutorialMenu;

/// The album: a card for every model, in rows that are stacked upwards, with a reward bar above each row.
/// The opener pushes the scene, which pops itself.
class CollectionLayer : public MenuScreen, public TutorialMenuDelegate {
public:
    // ---- Its life, scrolling and alerts (CollectionLayer.cpp)

    static GxScene* scene();
    ~CollectionLayer() override;
    bool init() override;
    void exitMenu() override;
    void cleanup() override;
    void performTutorialActionByName(const std::string& action) override;
    void performTutorialEnding() override;

    bool onTouchBegan(const GxTouch& touch) override;
    void onTouchMoved(const GxTouch& touch) override;
    void onTouchEnded(const GxTouch& touch) override;
    void onTouchCancelled(const GxTouch& touch) override;

protected:
    static GxScene* sceneWith(CollectionLayer* layer);
    /// Draws the model's picture into its card.
    virtual GxSprite* initCarSprite(GxSprite* card, int carIndex, int colorIndex);

private:
    enum class AlertType { NewModel, CompletedLine };

    /// Points at a height of the content.
    struct Alert {
        AlertType type;
        float y;

        bool operator==(const Alert& other) const { return type == other.type && y == other.y; }
    };

    /// Where the next card goes.
    struct CarDrawingContext {
        int nextModel = 1;
        int row = 1;
        int cardsInRow = 0;
        int cardsSinceTitle = 0;
        int discoveredSinceTitle = 0;
    };

    void generateBackgroundTexture();
    void showTutorial(const char* name, int zOrder);
    void displayPlayerHasCollected72car();

    void scrollTo(float y);
    /// Not beyond the first and the last row.
    float keepInBounds(float y) const;
    void initScrollBar();
    void setScrollBarDragged(bool dragged);
    void updateScrollBar();
    void checkWhoIsOnScreen();

    void addAlertType(AlertType type, const GxNode* node);
    void viewAllAlert();
    void displayAlertButton();
    void viewNextAlert();
    void removeAlert(Alert alert);

    // ---- The header, the cards and the titles (CollectionLayerCards.cpp)

    /// The top edge of a row's cards.
    float getRowTop(int row) const;
    int countTitlesUpTo(int row) const;
    void drawHeader(int discovered);
    void displayNextCar();
    void drawCard(int carIndex, const RHDict& entry);
    void markAsNew(GxSprite* card);
    void finishRow();
    void displaySetTitleWithString(const std::string& title, float y, int discovered, int total);
    void validateCard(GxSprite* card);

    // ---- The reward bars (CollectionLayerRewards.cpp)

    void drawCompleteToReceive();
    HDLabelTTF* drawObjective(int row, const GxSprite* bar);
    void collectRewardForCar(int row, GxSprite* bar, HDLabelTTF* objective);
    void displayLineCompleteForRow(float y);

    CollectionRows rows_;
    CarDrawingContext cursor_;
    GxSize cardSize_;
    float barHeight_ = 0;
    float maxScroll_ = 0;
    bool isDraggingScrollBar_ = false;

    /// Those far off the screen have no parent.
    std::vector<GxPointer<GxSprite>> cards_;
    std::deque<Alert> alerts_;
    GxWeakRef<GxNode> content_;
    GxWeakRef<GxSprite> closeButton_, alertButton_, scrollTrack_, scrollKnob_;
    GxWeakRef<TutorialMenu> tutorial_;
};

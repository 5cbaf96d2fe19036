#pragma once

#include "ext/RHDict.h"
#include "gacha/BallPit.h"
#include "ui/Window.h"

class GxScene;
class OnlineEventWindow;

/// The capsule machine of an event (docs/events.md). A paid turn of the crank drops the lowest ball into the chute,
/// and a tap opens it. What was paid for is granted once, at the latest when the screen closes.
class PhysicGatcha : public MenuScreen {
public:
    static constexpr int kTag = 100;

    // ---- The machine (PhysicGatcha.cpp)

    static GxScene* scene(GxDictionary* machine);
    PhysicGatcha();
    ~PhysicGatcha() override;
    using MenuScreen::init;
    bool init(GxDictionary* machine);

    void exitMenu() override;
    void onTouchEnded(const GxTouch& touch) override;
    void displayMessage();

    int countBalls() const { return pit_.count(); }

private:
    /// From `kOwesBall` on, a ball of the entry that is counted from there.
    enum Owed { kOwesNothing, kOwesTurn, kOwesBall };

    struct Prices {
        int cash = 0, donuts = 0, fuel = 0, coins = 0;
    };

    // PhysicGatcha.cpp
    void drawGacha();
    void useGatchaDic(GxDictionary* machine);
    void readPrices();
    int readPrice(const std::string& currency) const;
    void customizeGacha();
    void displaySuperPrize();
    void addInfoButton();
    RHDict getVariables() const;
    /// A turn is saved as owed from its payment to its prize. If the game ends in between, it comes back as a free try,
    /// or, once the player has seen his ball, as that ball.
    void setOwed(int what);
    void returnWhatIsOwed();
    void refreshGatchaWheel();
    bool isIdle() const;
    void rotateMolette();
    bool payInCash();
    void payInCashAndTurn();
    void rotateMoletteOkay();

    // PhysicGatchaBalls.cpp
    void createGatchaShape();
    void loadAllBall();
    void addMysteryBallByData(const RHDict& entry, int index);
    void tick(float seconds) { pit_.step(seconds); }
    void getABall();
    void dropIntoChute(const GxPointer<GxSprite>& ball);
    void makeABallSelected(const GxSprite& ball);
    RHDict getLoot(const GxNode& ball) const;
    void collectBall();
    void displayInnerItem();
    /// Waits so many seconds at most for the prize's picture.
    void refreshItemToDisplay(int secondsLeft);
    void collectInnerItem();
    /// The consequence that a paid turn still owes, if any. It is owed no longer.
    RHDict takeOwedPrize();

    RHDict machineDictionary_;
    std::string gachaId_;
    Prices prices_;
    BallPit pit_;
    /// From the payment until the ball is opened.
    bool turnInProgress_ = false;

    GxWeakRef<GxNode> machineNode_;
    GxWeakRef<GxSprite> gachaBottom_, gachaMiddle_, gachaTop_, molette_, metalPart_, banner_;
    GxWeakRef<GxNode> wheelLabel_;
    GxWeakRef<GxSprite> selectedBall_;
    GxWeakRef<GxNode> darkBackground_;

    GxWeakRef<OnlineEventWindow> eventWindow_;
};

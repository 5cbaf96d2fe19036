#pragma once

#include "app/FrameBufferOwner.h"
#include "ext/NotificationListener.h"
#include "ui/Window.h"

class GxScene;
class HDLabelTTF;
class SimpleCar;

/// The scene that presents a newly obtained model: it drives in, gets its name, and can be shared for a reward.
/// The opener pushes the scene, which pops itself.
class CarReveal : public MenuScreen, public FrameBufferOwner {
public:
    /// Seconds.
    static constexpr float ENTRY_DURATION = 2.2f;

    static GxScene* scene(int carIndex);
    static CarReveal* create();
    CarReveal();
    bool init() override;
    void makeCarEnter(int carIndex);
    void exitMenu() override;
    void refreshTexture() override;
    bool onTouchBegan(const GxTouch& touch) override;

protected:
    static constexpr float kSecondsPerStep = 3;

    static GxScene* sceneWith(CarReveal* layer, int carIndex);
    virtual void createCar(int carIndex, int colorIndex);
    /// Puts the figure left of the screen and lets it go that share of the screen's width.
    void letFigureEnter(SimpleCar* figure, float way);
    virtual void displayName();
    void drawNameAndLogo();
    void displayButton();

private:
    void drawBackground();
    void sweepBanner();
    void makeSparkles();
    GxSize getBrandLogoSize() const;
    void displayEngine();
    void displayStars();
    void share();
    void postOnFB();

    int carIndex_ = 0;
    GxWeakRef<SimpleCar> figure_;
    GxWeakRef<HDLabelTTF> nameLabel_;
    GxWeakRef<GxSprite> brandLogo_, plainButton_, shareButton_;
    /// The buttons stand as for a player who isn't logged in.
    bool awaitsLogin_ = false;
    NotificationListener loginListener_;
};

#pragma once

#include "app/AppDelegate.h"
#include "base/GxGeometry.h"
#include "player/Player.h"
#include "support/LogCapture.h"

#include <gtest/gtest.h>

/// The whole application on the Java host, with the built resources and an empty documents folder. Nothing is drawn.
/// A test may set up the device and the files before it launches.
class GameFixture : public testing::Test {
protected:
    GameFixture();

    static AppDelegate& application() { return *AppDelegate::get(); }
    static Player& player() { return *Player::get(); }
    static MainGameLayer& factory() { return *player().getMainGameLayer(); }
    static std::string document(const std::string& name);

    /// Returns before the first frame.
    static void launch();
    /// Launches unless that has happened, and steps until the factory is the running scene.
    /// Unless asked for, the factory's first tutorials count as finished and no level-up screen comes.
    static void startFactory(bool withTutorials = false);
    /// Saves, forgets the game, and makes a new factory from the files, as a restore from the cloud does.
    static void reloadFactory();
    /// How many lines of Java's journal hold the text.
    static int journalCount(const std::string& text);

    LogCapture log;
};

#pragma once

#include "ext/RHDict.h"
#include "player/Player.h"
#include "support/LogCapture.h"

#include <gtest/gtest.h>

/// A real player in a new game that saves itself: Java host, built resources, an empty documents folder.
/// There is no scene and no factory.
class PlayerFixture : public testing::Test {
protected:
    explicit PlayerFixture(const std::string& language = "en");

    static Player& player() { return *Player::get(); }
    static RHDict record(std::initializer_list<std::pair<const char*, std::string>> texts);
    static std::string document(const std::string& name);
    /// What the file in the documents folder holds once the pending writes are done; null when it can't be read.
    static GxDictionary* saved(const std::string& name);

    /// Seconds of play, a frame each, on the device's clock too.
    static void play(int seconds);
    /// The game dies without a last save, and a new player object loads what is on disk after the time away.
    static void restart(double secondsAway = 0);
    /// The two halves of `restart`, for tests that touch the files or the clock in between.
    static void kill();
    static void launch();

    LogCapture log;

private:
    static inline std::string language_;
};

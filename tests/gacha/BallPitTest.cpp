/*
 * Checks that takeAny() removes one ball and favours none, whatever its height in the pit.
 */
#include "gacha/BallPit.h"

#include "base/GxRandom.h"
#include "graphics/GxSprite.h"

#include <gtest/gtest.h>

TEST(BallPit, ChanceDrawsAnyBallWhereverItLies) {
    constexpr int kBalls = 5;
    gxSeedRandom(1);
    int draws[kBalls] = {};
    for (int turn = 0; turn < 500; ++turn) {
        BallPit pit;
        for (int ball = 0; ball < kBalls; ++ball) {
            GxSprite* sprite = GxSprite::create();
            sprite->setPosition({0, 100.0f * static_cast<float>(ball)});
            sprite->setTag(ball);
            pit.add(sprite);
        }
        ++draws[pit.takeAny()->getTag()];
        EXPECT_EQ(pit.count(), kBalls - 1);
    }
    // 500 turns over 5 balls average 100 each, with a usual spread of about 9.
    for (int ball = 0; ball < kBalls; ++ball)
        EXPECT_NEAR(draws[ball], 100, 40) << ball;
}

#pragma once

#include <condition_variable>
#include <functional>
#include <mutex>
#include <string>

/// Lets a story be written straight through although the game must run between its moves. The story has a thread of
/// its own, but it and its caller take turns, so that only one of them ever runs.
class Turns {
public:
    /// The story never ends, so neither may this object.
    explicit Turns(std::function<void()> story);

    /// For the caller: lets the story go on until its next move.
    std::string nextMove();
    /// For the story: returns when the next move is asked for.
    void make(std::string move);

private:
    void awaitTurn(bool ofStory);
    void giveTurn(bool toStory);

    std::mutex mutex_;
    std::condition_variable turnChanged_;
    bool isStorysTurn_ = false;
    std::string move_;
};

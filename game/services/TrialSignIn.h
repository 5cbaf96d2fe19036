#pragma once

/// A sign-in to the social network for linking the game. Until the player has decided, the game doesn't know of it. It
/// is taken back when this dies, or at the next login after a kill, unless it is kept.
class TrialSignIn {
public:
    /// Call before it begins.
    TrialSignIn();
    TrialSignIn(const TrialSignIn&) = delete;
    TrialSignIn& operator=(const TrialSignIn&) = delete;
    ~TrialSignIn();

    void keep();
    static void endLeftover();

private:
    bool isOpen_;
};

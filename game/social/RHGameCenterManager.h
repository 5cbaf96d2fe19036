#pragma once

#include <functional>

/// The platform's game service: sign-in, achievements and leaderboards.
class RHGameCenterManager {
public:
    static void signInGameCenter(std::function<void()> done, bool flag);
};

#pragma once

#include "base/GxWeakRef.h"
#include "quests/TutorialMenuDelegate.h"

/// A tutorial's action, kept for the end of a button's press. It is dropped when its screen has gone by then.
class DelegateCaller : public GxObject {
public:
    static DelegateCaller* create(TutorialMenuDelegate* delegate, std::string action) {
        return gxAutorelease(new DelegateCaller(delegate, std::move(action)));
    }

    void performAction() {
        if (delegate_)
            delegate_->performTutorialActionByName(action_);
    }

private:
    DelegateCaller(TutorialMenuDelegate* delegate, std::string action)
        : delegate_(delegate), action_(std::move(action)) {}

    GxWeakRef<TutorialMenuDelegate> delegate_;
    std::string action_;
};

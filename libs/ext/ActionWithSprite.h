#pragma once

#include "actions/GxInstantActions.h"

class GxSprite;

/// An instant action that calls a plain function with a sprite, which it keeps alive.
class ActionWithSprite : public GxActionInstant {
public:
    using Function = void (*)(GxSprite*);

    static ActionWithSprite* create(GxSprite* sprite, Function function);
    ActionWithSprite();
    ~ActionWithSprite() override;
    bool init(GxSprite* sprite, Function function);

    void update(float progress) override { execute(); }
    virtual void execute();
    ActionWithSprite* copy() const override;

private:
    ActionWithSprite(const ActionWithSprite& other);

    GxPointer<GxSprite> sprite_;
    Function function_ = nullptr;
};

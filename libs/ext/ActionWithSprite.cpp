#include "ext/ActionWithSprite.h"

#include "graphics/GxSprite.h"

ActionWithSprite::ActionWithSprite() = default;
ActionWithSprite::ActionWithSprite(const ActionWithSprite&) = default;
ActionWithSprite::~ActionWithSprite() = default;

ActionWithSprite* ActionWithSprite::create(GxSprite* sprite, Function function) {
    return gxCreate<ActionWithSprite>(sprite, function);
}

bool ActionWithSprite::init(GxSprite* sprite, Function function) {
    sprite_ = sprite;
    function_ = function;
    return true;
}

void ActionWithSprite::execute() {
    function_(sprite_);
}

ActionWithSprite* ActionWithSprite::copy() const {
    return new ActionWithSprite(*this);
}

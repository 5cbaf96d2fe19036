#include "scene/GxDirector.h"

#include "actions/GxActionManager.h"
#include "audio/GxAudio.h"
#include "graphics/GxRenderer.h"
#include "graphics/GxSpriteFrameCache.h"
#include "graphics/GxTextureCache.h"
#include "net/GxHttpClient.h"
#include "scene/GxScheduler.h"
#include "scene/GxTouchDispatcher.h"
#include "scene/GxView.h"

#include <algorithm>
#include <cmath>

namespace {

void forEachIn(GxNode* tree, void (GxNode::*task)()) {
    if (!tree)
        return;
    (tree->*task)();
    for (GxNode* child : tree->getChildren())
        forEachIn(child, task);
}

/// From the call for another scene on: what still opened in the old one would be unseen, and on top.
void rest(GxScene* scene) {
    forEachIn(scene, &GxNode::pauseSchedulerAndActions);
}

} // namespace

GxDirector* GxDirector::get() {
    static auto* director = new GxDirector;
    return director;
}

GxSize GxDirector::getWinSize() const {
    return GxView::get()->getDesignResolutionSize();
}

GxPoint GxDirector::convertToGL(GxPoint viewPoint) const {
    return {viewPoint.x, getWinSize().height - viewPoint.y};
}

void GxDirector::setClearColor(GxColor4F color) {
    const auto bounded = [](float part) { return std::clamp(part, 0.0f, 1.0f); };
    clearColor_ = {bounded(color.r), bounded(color.g), bounded(color.b), bounded(color.a)};
}

void GxDirector::pushScene(GxScene* scene, float fadeSeconds) {
    if (!scene)
        return;
    rest(runningScene_);
    stack_.emplace_back(scene);
    nextFadeSeconds_ = fadeSeconds;
}

void GxDirector::replaceScene(GxScene* scene, float fadeSeconds) {
    if (!scene)
        return;
    popScene();
    pushScene(scene, fadeSeconds);
}

void GxDirector::popScene() {
    if (stack_.empty())
        return;
    rest(runningScene_);
    dropped_.push_back(std::move(stack_.back()));
    stack_.pop_back();
    nextFadeSeconds_ = 0;
}

void GxDirector::resume() {
    if (std::exchange(paused_, false))
        setNextDeltaTimeZero();
}

void GxDirector::startAnimation() {
    if (!std::exchange(animating_, true))
        setNextDeltaTimeZero();
}

void GxDirector::runFrame() {
    const auto now = std::chrono::steady_clock::now();
    frame(std::chrono::duration<float>(now - std::exchange(lastFrameTime_, now)).count(), true);
}

void GxDirector::stepFrame(float seconds) {
    frame(seconds, false);
}

void GxDirector::frame(float seconds, bool toScreen) {
    if (ending_)
        shutDown();
    if (ended_ || !animating_)
        return;
    GxTouchDispatcher::get()->beginFrame(seconds);
    GxHttpClient::get()->dispatchResponses();
    deltaTime_ = std::exchange(nextDeltaIsZero_, false) || paused_ ? 0 : seconds;
    if (!paused_) {
        GxActionManager::get()->update(deltaTime_);
        GxScheduler::get()->update(deltaTime_);
    }
    changeScene();
    drawScenes(toScreen);
    GxAutoreleasePool::drain();
    ++totalFrames_;
}

void GxDirector::changeScene() {
    GxScene* next = getComingScene();
    if (fade_) {
        fade_->elapsed += deltaTime_;
        if (fade_->elapsed >= fade_->duration || next != runningScene_)
            finishFade();
        return;
    }
    if (next == runningScene_) {
        if (!dropped_.empty()) // Another scene was called for and dropped again.
            forEachIn(runningScene_, &GxNode::resumeSchedulerAndActions);
        cleanUpDroppedScenes();
        return;
    }
    if (!next) {
        end();
        return;
    }

    const GxPointer<GxScene> entering = next;
    if (runningScene_)
        runningScene_->onExit(); // It is drawn for half of a fade, but it doesn't go on.
    if (const float fadeSeconds = std::exchange(nextFadeSeconds_, 0); fadeSeconds > 0 && runningScene_) {
        fade_ = Fade{std::exchange(runningScene_, entering), fadeSeconds};
        entering->onEnter();
        return;
    }
    cleanUpDroppedScenes();
    runningScene_ = entering;
    entering->onEnter();
    GxTouchDispatcher::get()->sceneHasChanged();
    entering->onEnterTransitionDidFinish();
}

void GxDirector::finishFade() {
    fade_.reset();
    cleanUpDroppedScenes();
    GxTouchDispatcher::get()->sceneHasChanged();
    runningScene_->onEnterTransitionDidFinish();
}

void GxDirector::cleanUpDroppedScenes() {
    for (const GxPointer<GxScene>& scene : std::exchange(dropped_, {})) {
        if (std::find(stack_.begin(), stack_.end(), scene) != stack_.end())
            continue;
        if (scene->isRunning())
            dropped_.push_back(scene);
        else
            scene->cleanup();
    }
}

void GxDirector::drawScenes(bool toScreen) {
    GxRenderer* renderer = GxRenderer::get();
    renderer->beginFrame(clearColor_, toScreen);
    if (fade_) {
        const float progress = std::min(fade_->elapsed / fade_->duration, 1.0f);
        (progress < 0.5f ? fade_->from : runningScene_)->visit({});
        renderer->fillScreen({0, 0, 0, static_cast<std::uint8_t>(255 * (1 - std::abs(2 * progress - 1)))});
    } else if (runningScene_) {
        runningScene_->visit({});
    }
    if (overlay_)
        overlay_->visit({});
    renderer->endFrame();
}

void GxDirector::shutDown() {
    ending_ = false;
    ended_ = true;
    if (fade_)
        finishFade();
    if (runningScene_)
        runningScene_->onExit();
    while (!stack_.empty())
        popScene();
    cleanUpDroppedScenes();
    runningScene_ = nullptr;
    overlay_ = nullptr;
    GxTouchDispatcher::get()->removeAllDelegates();
    GxActionManager::get()->removeAllActions();
    GxScheduler::get()->unscheduleAll();
    GxHttpClient::get()->shutDown();
    GxAudio::get()->shutDown();
    GxSpriteFrameCache::get()->removeSpriteFrames();
    GxTextureCache::get()->removeAllTextures();
    GxAutoreleasePool::drain();
}

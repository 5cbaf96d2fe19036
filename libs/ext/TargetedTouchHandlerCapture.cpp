#include "ext/TargetedTouchHandlerCapture.h"

#include "base/GxWeakRef.h"
#include "scene/GxLayer.h"
#include "scene/GxTouchDispatcher.h"

/// Stands in for the delegate at the dispatcher, which would keep any registered object alive.
class TargetedTouchComponent : public GxObject, public GxTouchDelegate {
public:
    void startTouches(GxTouchDelegate* delegate, int priority, bool swallows) {
        target_ = delegate;
        layer_ = dynamic_cast<GxLayer*>(delegate);
        GxTouchDispatcher::get()->addDelegate(this, priority, swallows);
    }

    void stopTouches() {
        target_ = nullptr;
        // Usually it is the layer itself that stops its touches, so it must outlive this call.
        if (layer_) {
            layer_->retain();
            layer_->autorelease();
        }
        layer_ = nullptr;
        GxTouchDispatcher::get()->removeDelegate(this);
    }

    bool onTouchBegan(const GxTouch& touch) override { return forward(&GxTouchDelegate::onTouchBegan, touch); }
    void onTouchMoved(const GxTouch& touch) override { forward(&GxTouchDelegate::onTouchMoved, touch); }
    void onTouchEnded(const GxTouch& touch) override { forward(&GxTouchDelegate::onTouchEnded, touch); }
    void onTouchCancelled(const GxTouch& touch) override { forward(&GxTouchDelegate::onTouchCancelled, touch); }

private:
    template <class Answer>
    Answer forward(Answer (GxTouchDelegate::*step)(const GxTouch&), const GxTouch& touch) {
        GxTouchDelegate* target = target_;
        if (!target)
            return Answer();
        const GxPointer<const GxObject> keptAlive = gxObjectOf(target);
        return (target->*step)(touch);
    }

    GxWeakRef<GxTouchDelegate> target_;
    GxPointer<GxLayer> layer_;
};

TargetedTouchHandlerCapture::TargetedTouchHandlerCapture(GxTouchDelegate* delegate, int priority, bool swallows)
    : component_(GxPointer<TargetedTouchComponent>::adopt(new TargetedTouchComponent())), delegate_(delegate),
      priority_(priority), swallows_(swallows) {
    if (!delegate)
        gxLogError("ASSERTION FAILURE IN %s: '%s'", __PRETTY_FUNCTION__, "delegate == nullptr");
}

TargetedTouchHandlerCapture::~TargetedTouchHandlerCapture() {
    release();
}

void TargetedTouchHandlerCapture::capture() {
    component_->startTouches(delegate_, priority_, swallows_);
}

void TargetedTouchHandlerCapture::capture(int priority, bool swallows) {
    priority_ = priority;
    swallows_ = swallows;
    capture();
}

void TargetedTouchHandlerCapture::release() {
    component_->stopTouches();
}

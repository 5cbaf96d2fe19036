// Shows what the finger, the keys and the keyboard did, and holds one of each kind of target.

#include "ext/StringUtils.h"
#include "graphics/GxTextField.h"
#include "probe/PlayValue.h"
#include "probe/TestScreen.h"
#include "screens/TestButton.h"

#include "base/GxLog.h"
#include "scene/GxDirector.h"

namespace {

// Counts on without a reset, so a span of time is the difference of two readings.
int frames = 0;
// Sums the length of each move of the latest touch, not the distance between its ends: 30 to the
// right and 30 back make 60.
float pathLength = 0;

class Coin : public GxSprite {};

class InputLayer : public GxLayer, public GxTextFieldDelegate {
public:
    bool init() override {
        report_ = addCaption(this, "Nothing yet", {240, 290});
        TestButton::add(this, "Twin", {80, 40}, [this] { report("Left twin"); });
        TestButton::add(this, "Twin", {200, 40}, [this] { report("Right twin"); });
        addField();
        addCoins();
        addSentence();
        addUnseenCaptions();
        setTouchPriority(1);
        setTouchEnabled(true);
        setKeypadEnabled(true);
        scheduleUpdate();
        return true;
    }

    void update(float seconds) override { ++frames; }

    // Claims each touch it is offered, wherever it lies, and keeps the frame number and an empty
    // path for the moves and the end to build on.
    bool onTouchBegan(const GxTouch& touch) override {
        frameOfTouch_ = frames;
        pathLength = 0;
        return true;
    }

    void onTouchMoved(const GxTouch& touch) override { pathLength += touch.getDelta().length(); }

    // The frame count is the difference since onTouchBegan: a touch that began at frame 120 and
    // ended at 135 reports "in 15 frames".
    void onTouchEnded(const GxTouch& touch) override {
        report(StringUtils::format("From %.0f,%.0f to %.0f,%.0f in %d frames", touch.startLocation.x,
                                   touch.startLocation.y, touch.location.x, touch.location.y, frames - frameOfTouch_));
    }

    void keyBackClicked() override { report("Back"); }

    bool onTextFieldDetach(GxTextField* field) override {
        report("Typed " + field->getString());
        return false;
    }

private:
    // The caption holds just the latest report, while the log keeps the earlier ones too.
    void report(const std::string& text) {
        report_->setString(text);
        gxLog("%s", text.c_str());
    }

    void addField() {
        GxTextField* field = GxTextField::create("Your name", {200, 24}, GxTextAlignment::Center, kGxDefaultFont, 16);
        field->setPosition({240, 250});
        field->setDelegate(this);
        addChild(field);
        // The action holds a plain pointer. That works because the field and the button are
        // children of the same layer.
        TestButton::add(this, "Rename", {400, 40}, [field] { field->attachKeyboard(); });
    }

    void addCoins() {
        for (GxPoint position : {GxPoint(100, 120), GxPoint(400, 120)}) {
            auto* coin = gxAutorelease(new Coin());
            coin->initWithPicture("JumpingCoin.png");
            coin->setPosition(position);
            addChild(coin);
        }
    }

    // The parent has no position of its own, so the words keep the layer's coordinates: one row,
    // 50 apart, in two labels.
    void addSentence() {
        GxNode* sentence = GxNode::create();
        addCaption(sentence, "Two", {215, 200});
        addCaption(sentence, "words", {265, 200});
        addChild(sentence);
    }

    // Each caption is hidden by another means: its flag, its opacity, a place left of the screen,
    // or its parent's scale. The shrunk label itself is visible, opaque and of normal size, so
    // looking at the label alone doesn't tell that it can't be seen.
    void addUnseenCaptions() {
        addCaption(this, "Unseen: invisible", {240, 160})->setVisible(false);
        addCaption(this, "Unseen: faded", {240, 160})->setOpacity(0);
        addCaption(this, "Unseen: outside", {-200, 160});
        GxNode* shrunk = GxNode::create();
        shrunk->setScale(0);
        addCaption(shrunk, "Unseen: shrunk", {240, 160});
        addChild(shrunk);
    }

    GxPointer<GxLabel> report_;
    int frameOfTouch_ = 0;
};

const TestScreen screen("Input", [] { return gxCreate<InputLayer>(); });
const PlayValue values[] = {
    {"inputFrames", [] { return frames; }},
    {"inputPathLength", [] { return pathLength; }},
    {"inputWidth", [] { return GxDirector::get()->getWinSize().width; }},
};

} // namespace

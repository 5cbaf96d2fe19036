#pragma once

#include "ext/RHArray.h"
#include "ext/TargetedTouchHandlerCapture.h"
#include "graphics/GxTextField.h"
#include "ui/RHMenuNode.h"

#include <optional>
#include <string>
#include <vector>

class GxSprite;
enum StoreCategory : int;

/// Shows one page of an event: its elements stacked from top to bottom, and the pool's other events at the left.
/// Another page is another window. The format is in docs/events.md. Each topic names the source file that holds it.
class OnlineEventWindow : public RHMenuNode, public GxTextFieldDelegate, public GxTouchDelegate {
public:
    // ---- Life (OnlineEventWindow.cpp)

    /// Makes the event the current one, and the window the player's. An empty identifier means the event's own.
    static OnlineEventWindow* createForData(const RHDict& event, const std::string& pageName, bool unused,
                                            const std::string& identifier, bool offersOnly);
    static OnlineEventWindow* createForBody(const RHDict& event) { return createForData(event, {}, false, {}, false); }
    static OnlineEventWindow* createForBodyAndHideButton(const RHDict& event) { return createForBody(event); }
    OnlineEventWindow();
    bool initForData(const RHDict& event, bool unused, const std::string& pageName, const std::string& identifier,
                     bool offersOnly);
    /// Draws the page anew, at the place it is scrolled to.
    void drawBody();
    /// The same as soon as it disturbs nobody, for what has changed by itself. It pays nothing again.
    void redrawSoon();
    /// If that picture, which has just been downloaded, belongs to the page.
    void showDownloaded(const std::string& picture);
    /// Makes this the player's window and its event the current one: when it opens, and when what it led to has ended.
    void becomeCurrent();
    void hideCloseButton();
    bool canExit() override { return !closeDisabled_; }
    /// Safe to repeat, and before the window has reached the stage.
    void exitMenu() override;

    void onEnter() override;
    void onExit() override;
    void cleanup() override;

    /// From 0 to 99, drawn once for the window: audiences can test it.
    int getCurrentRandomNumber() const;
    GxDictionary* getEventData() const { return eventData_; }
    void setEventData(GxDictionary* event) { eventData_ = event; }
    std::string getCurrentEventIdentifier() const { return currentEventIdentifier_; }
    void setCurrentEventIdentifier(std::string identifier) { currentEventIdentifier_ = std::move(identifier); }
    // What was current when this window was made
    GxDictionary* getOldCurrentOnlineEvent() const { return oldCurrentOnlineEvent_; }
    void setOldCurrentOnlineEvent(GxDictionary* event) { oldCurrentOnlineEvent_ = event; }
    OnlineEventWindow* getOldWindow() const { return oldWindow_; }
    void setOldWindow(OnlineEventWindow* window) { oldWindow_ = window; }
    /// Carries the page.
    GxNode* getMainNode() const { return mainNode_; }
    void setMainNode(GxNode* node) { mainNode_ = node; }

    // ---- What buttons do (OnlineEventWindowActions.cpp)

    /// While the event has this key, its buttons with a reward do nothing.
    static constexpr const char* kRewardTakenKey = "rewardTaken";
    /// The event has it once the player has opened it. What opened by itself gets it when he closes it, so that a page
    /// which the end of the game has closed comes again.
    static constexpr const char* kSeenKey = "isNotNew";

    /// Runs the button that was pressed last.
    void executeDicAction();
    /// Opens the page again, where it is scrolled to.
    void refreshPage();
    /// Takes the whole action, "openPage:name".
    void openPage(const std::string& action);
    void verifyPassword();
    void verifyReferalCode();
    void addFriendCode();
    void closeFriendCode();
    void exitDungeon();
    void applyChangeVariable(const RHDict& changes);
    /// Shows the reward that was just granted, and with "applyAnim" moves on.
    void actionApplyConsequence(const RHDict& actionData);
    /// What finishes a tutorial is given once, and ends the event. Whether this was such a gift.
    bool endAfterGift(const RHDict& button);
    void openShopOnCategory(StoreCategory category);

    // ---- Touches and typing (OnlineEventWindowInput.cpp)

    bool onTouchBegan(const GxTouch& touch) override;
    void onTouchMoved(const GxTouch& touch) override;
    void onTouchEnded(const GxTouch& touch) override;
    /// Presses the only button of a page that can't be closed.
    void keyBackClicked() override;
    /// Opens the keyboard for the zone that was pressed last.
    void editTextZone(GxSprite* unused, const RHDict& zone);
    bool onTextFieldDetach(GxTextField* field) override;

    // ---- Pictures (OnlineEventWindowElements.cpp)

    void loadAllImageFromWeb();

private:
    /// A text on its piece of the window. The nodes stay out of the dictionary, which is saved with its event.
    struct TextZone {
        RHDict dic;
        GxWeakRef<GxSprite> bgSprite;
        /// Null without a text.
        GxWeakRef<GxNode> textNode;
        /// The gradient or picture.
        GxWeakRef<GxNode> bgImageSprite;
        GxWeakRef<GxNode> barBgSprite;
    };

    struct TouchTarget {
        GxWeakRef<GxSprite> sprite;
        RHDict dic;
        /// Of a zone to type into.
        TextZone zone = {};
    };

    // OnlineEventWindow.cpp
    void adoptEvent(const RHDict& event, const std::string& identifier);
    bool isEventInPool() const;
    void showPage(const std::string& name);
    void applyForcePage();
    void checkIfNeedToDisableCloseButton();
    void addCloseButton();
    void playPageSound() const;
    void resetElements();
    void appendAnalysis();
    bool isShownAfterControl(const RHDict& element) const;
    void redrawUnasked();
    void drawElement(const RHDict& element);
    void placePage();
    void letGo();

    // OnlineEventWindowElements.cpp
    /// A piece that takes 2 * height points of the page.
    GxSprite* drawWindowBgForHeight(int height);
    void setPositionOfSpriteonLastY(GxSprite* sprite);
    void increaseLastY(const GxSprite* sprite);
    GxSprite* drawImage(const RHDict& element);
    void drawRanking(const RHDict& element);
    /// Without a rank, the question failed.
    void showRank(const TextZone& zone, std::optional<int> rank);
    static void checkSpecialOffer(const RHDict& element);
    static void playSound(const std::string& file);
    void drawOtherEventButton();
    GxSprite* drawIconForDic(const RHDict& event);
    void validateOtherEventButton();

    // OnlineEventWindowTexts.cpp
    TextZone drawTextZone(const RHDict& element);
    TextZone getTextZoneForDic(const RHDict& dic, GxSprite* piece);
    void redrawTextZone(TextZone& zone);
    std::string getTextOf(const RHDict& zone) const;
    /// Whether the text is one that asks the player to type.
    static bool isPrompt(const std::string& text);

    // OnlineEventWindowTimers.cpp
    void drawTimer(const RHDict& element);
    std::string getStringForTimer(const RHDict& zone) const;
    void refreshAllTimer();

    // OnlineEventWindowButtons.cpp
    void drawButtons(const RHDict& row);
    GxSprite* drawRowBackground(const RHDict& row);
    /// The index counts from 1.
    void drawButton(const RHDict& button, GxPoint slot, float captionSize);

    // OnlineEventWindowActions.cpp
    void runButton(const RHDict& button);
    void switchToPage(std::string name);
    void showNewVersion();
    void showReward(const RHDict& consequence) const;
    void endEvent();
    void lockInputUntil(void (OnlineEventWindow::*next)());

    // OnlineEventWindowInput.cpp
    void tapPage(const GxTouch& touch);
    /// Or to the nearer end of the page.
    void scrollPageTo(float height);
    void press(const TouchTarget& target);
    void tapOtherEvents(const GxTouch& touch);
    void updateTextZone();
    void stopTyping();

    GxPointer<GxDictionary> oldCurrentOnlineEvent_ = GxDictionary::create();
    RHDict eventData_ = GxDictionary::create();
    std::string currentEventIdentifier_;
    GxWeakRef<OnlineEventWindow> oldWindow_;
    int currentRandomNumber_ = 0;
    bool offersOnly_ = false;
    bool shownFromPool_ = false;
    bool closed_ = false;

    // The page
    std::string pageName_;
    /// A copy for drawing. The buttons in it are the event's own, and so is what the player types into.
    RHArray pageBody_;
    std::vector<TextZone> timerZones_;
    long long lastSecondsLeft_ = 0;
    GxWeakRef<GxNode> mainNode_;
    /// Where the next piece goes.
    int lastY_ = 0;
    /// Of the main node, unless it was dragged.
    float restingHeight_ = -1;
    /// Of the top of a page that is higher than the screen, and of the end of one that is scrolled.
    static constexpr float kDepthOfLongPage = 20;

    // Around the page
    GxWeakRef<GxSprite> closeButton_;
    bool closeDisabled_ = false;
    GxWeakRef<GxNode> otherEventNode_;
    /// How far the column must go up to show its last icon.
    float columnScroll_ = 0;
    struct OtherEvent {
        GxWeakRef<GxSprite> icon;
        std::string identifier;
    };
    std::vector<OtherEvent> otherEvents_;
    bool otherEventsHidden_ = true;
    std::string selectedOtherEvent_;

    // Input
    TargetedTouchHandlerCapture touchCapture_;
    std::vector<TouchTarget> touchTargets_;
    RHDict pressedDic_;
    GxWeakRef<GxSprite> pressedSprite_;
    /// The piece and the label of a pressed zone to type into.
    TextZone pressedZone_;
    bool scrollingDisabled_ = false;
    /// While a reward is shown.
    bool inputLocked_ = false;
    bool isRedrawnUnasked_ = false;
    RHDict editedZone_;
    /// Stays until something is typed.
    std::string textBeforeTyping_;
    GxWeakRef<GxTextField> textField_;
    GUILevelLocker typingLocker_{/*lockNow*/ false};
};

/*
 * Draws the two faces of a prize card. init shows the machine's picture and title; revealCard
 * tosses the card, and the toss's callback swaps the frame and draws the prize according to its
 * type. A worker gets his name, a value label and a sprite that GachaResult later lifts off the
 * card. Every other type, even an empty prize, goes through drawGoods and gets the button that
 * GachaResult looks for before it lets a tap close the screen.
 */
#include "gacha/GachaResultCard.h"

#include "actions/GxActions.h"
#include "audio/GxAudio.h"
#include "customers/CustomerManager.h"
#include "ext/GxCallLambda.h"
#include "ext/GxLabelTTFUtil.h"
#include "ext/GxLocalize.h"
#include "gacha/Gacha.h"
#include "player/Player.h"
#include "storage/DiskDataManager.h"
#include "ui/WebSprite.h"
#include "workers/WorkerManager.h"
#include "workers/WorkerPortrait.h"

namespace {

// Equal to kHammerTag without a clash: the hammer is looked up only among the children of the
// worker's arm.
constexpr int kFaceTag = 15;
constexpr int kArmTag = 11;
constexpr int kHammerTag = 15;

} // namespace

bool GachaResultCard::init(Gacha* machine, const RHDict& prize) {
    result_ = prize;
    DiskDataManager::addSpriteFramesWithEncryptedFile("mysteryCardAnimation.plist");
    const std::string picture = machine->getCardGFX();
    // A machine without a picture of its own gets the bundled one; otherwise the player's online
    // sprite for that name is used.
    setFrame(picture.empty() ? GxSprite::createOrEmpty("mysteryCard1.png") : Player::get()->getOnlineSprite(picture),
             2 * getScaleFactor(), /*zOrder*/ 1, kFaceTag);
    HDLabelTTF* title =
        GxLabelTTFUtil::createUpscaled(machine->getTitle(), {size_.width - 20, 30}, GxTextAlignment::Center,
                                       GxVerticalTextAlignment::Center, 4, /*upscale*/ 2);
    addAt(cardSprite_, title, ofParent(0.5f, 1) + GxPoint{0, -8}).shadow({0.5f, -0.5f});
    addSparkles();
    return true;
}

void GachaResultCard::revealCard() {
    // The new face is drawn from the toss's callback, so until then getBuyButton and
    // getWorkerSprite stay null.
    toss([this] { changeTextureToRevealTexture(); });
}

void GachaResultCard::changeTextureToRevealTexture() {
    const bool isWorker = Gacha::typeOf(result_) == Gacha::ResultType::Worker;
    setFrame(GxSprite::createOrEmpty(isWorker ? "shopCardWorker.png" : "shopCardCar.png"), 1.2f, /*zOrder*/ 1,
             kFaceTag);
    // An empty text becomes a single space, so that drawGoods gets a non-empty string for both
    // lines, just as it does for a prize of nothing.
    const auto lineOf = [&](const char* key) {
        const std::string line = result_.getLocalizedString(key);
        return line.empty() ? " " : line;
    };
    switch (Gacha::typeOf(result_)) {
    case Gacha::ResultType::Worker:
        return drawWorker();
    case Gacha::ResultType::Donuts:
        return drawGoods(std::to_string(result_.getInt("donuts")), GxLocalize("msg_donuts"),
                         GxSprite::createOrEmpty(Gacha::getPictureForDonuts(result_.getInt("donuts"))));
    case Gacha::ResultType::Consequence:
        return drawGoods(lineOf("line1"), lineOf("line2"), WebSprite::create(result_.getString("revealGfx")));
    case Gacha::ResultType::Nothing:
        // Blank lines and no picture, but still the button; without it the player could not tap
        // the screen away.
        return drawGoods(" ", " ", nullptr);
    }
}

void GachaResultCard::drawWorker() {
    WorkerManager& workers = *WorkerManager::get();
    const RHDict model = workers.getWorkerByName(result_.getString("worker"));
    const auto [first, second] = readWorkerNameLines(model);
    addNameLines(first, second);
    // The stats may lie in a nested dictionary; a model without one carries them itself.
    const RHDict stats = model.hasObject("workerModelData") ? model.getDictionaryEx("workerModelData") : model;
    addAt(cardSprite_, WorkerManager::getWfLabelForValue(WorkerManager::computeWfForData(stats)),
          {std::floor(0.8f * size_.width - 6), std::floor(0.75f * size_.height)})
        .z(10);

    // One of the story's characters has his own look; a random one of his race would show somebody else.
    workerSprite_ =
        model.hasObject("spriteDic") ? workers.generateWorkerSpriteForDic(model.getDictionary("spriteDic"))
        : model.hasObject("characterIndex")
            ? workers.getWorkerSpriteForCharacterIndex(model.getInt("characterIndex"))
            : workers.generateWorkerSpriteForDic(workers.getARandomWorkerDicForRace(model.getString("Name")));
    // Without a sprite the card keeps its name and value, and GachaResult finds no worker to lift
    // off.
    if (!workerSprite_)
        return;
    // Read before addAt sets the new scale, and used for the hammer too, so that both grow alike.
    const float scale = 2 * workerSprite_->getScale();
    addAt(cardSprite_, workerSprite_.data(), ofParent(0.5f, 0.48f) + GxPoint{0, 16}).scale(scale).z(4);
    const GxNode* arm = workerSprite_->getChildByTag(kArmTag);
    // The hammer moves from the arm to the right edge of the card, behind the worker (z 2 against
    // 4). It is then the card's child, so it stays there when transitionToReveal takes the worker
    // away. The strong pointer holds it during the move.
    if (const GxPointer<GxNode> hammer = arm ? arm->getChildByTag(kHammerTag) : nullptr) {
        hammer->removeFromParentAndCleanup(false);
        addAt(cardSprite_, hammer.data(), ofParent(0.95f, 0.38f)).anchor(1, 0).scale(scale).z(2);
    }
}

void GachaResultCard::drawGoods(const std::string& line1, const std::string& line2, GxSprite* picture) {
    addLines(line1, line2);
    addAt(cardSprite_, picture, ofParent(0.5f, 0.26f)).anchor(0.5f, 0);
    // Drawn for goods only; drawWorker adds no button, because a worker's screen leaves on a
    // timer.
    addUseButton(GxLocalize("btn_shop_mystery_collect"));
}

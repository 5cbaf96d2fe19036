/*
 * Paints a look's body parts onto one canvas and cuts the result into an upper body with two legs
 * as children. Painting and cutting are separate steps that must agree on the same two box sizes,
 * because the legs are painted in cells of their own at the canvas's top. A small cache keeps
 * painted textures together with their looks: the texture serves for cutting further sprites
 * cheaply, the look for painting it again when the app returns to the foreground.
 */
#include "customers/CustomerManager.h"

#include "base/GxNumbers.h"
#include "base/GxRandom.h"
#include "base/GxSafeName.h"
#include "customers/FigureParts.h"
#include "ext/GxForeach.h"
#include "ext/RHDict.h"
#include "graphics/GxRenderTexture.h"
#include "player/Player.h"
#include "shops/CommercialShop.h"
#include "storage/DiskDataManager.h"
#include "storage/SharedManager.h"
#include "ui/Layout.h"

namespace {

// Counted over all shops together, not for each shop.
constexpr std::size_t kMaxCustomers = 100;

/// The upper body lies at the canvas's bottom; the two leg cells lie side by side along its top.
struct CanvasLayout {
    GxPoint box;
    GxPoint legBox;

    // Where the leg cells begin. The default boxes give 56 - 8 = 48, so scaled(9, 1) stays {9, 1}.
    // Boxes twice as large give 112 - 16 = 96, and the same point becomes {18, 2}.
    float legsY() const { return box.y - legBox.y; }
    /// Where a point of the default canvas lies on this one.
    GxPoint scaled(float x, float y) const { return {box.x * (x / 32), legsY() * (y / 48)}; }
};

/// Null for an entry that names nothing. A picture that has yet to be downloaded shows as the stand-in, and a part
/// without a stand-in can't be a download.
GxSprite* makeBodyPart(const RHDict& entry, const char* standIn) {
    // A frame of a loaded sprite sheet takes precedence over an image file, so setting "frameName"
    // on an entry is enough to replace its picture.
    if (const std::string frame = entry.getString("frameName"); !frame.empty())
        return GxSprite::create(frame);
    const std::string image = entry.getString("imageName");
    if (image.empty() || !standIn)
        return nullptr;
    GxSprite* downloaded = CustomerManager::makeDownloadedPart(image);
    return downloaded ? downloaded : GxSprite::create(standIn);
}

void visitCustomerBodyPart(GxRenderTexture* canvas, const RHDict& entry, const char* standIn, GxPoint position) {
    GxSprite* part = makeBodyPart(entry, standIn);
    if (!part)
        return;
    // Positions mean the part's lower left corner. The entry's own offset is added after scaling,
    // so it counts in canvas units whatever the size of the box.
    part->setAnchorPoint({0, 0});
    part->setPosition(position + entry.getPoint("offset"));
    canvas->draw(part);
}

void drawBodyParts(GxRenderTexture* canvas, const RHDict& look, const CanvasLayout& layout) {
    // A look without an entry for the right leg gets the "legs" entry in both cells.
    const bool hasRightLeg = look.getDictionaryEx("rightLegs").count() > 0;
    const float legWidth = layout.legBox.x;
    // By default this is 50, two above the bottom of the leg cells at 48, which leaves room for
    // the shoes.
    const float trousersY = layout.scaled(0, 50).y;
    // The order is the painting order: a later part covers an earlier one, so the shoes must
    // follow the trousers of their cell. A man's second shoe starts at 8 * 9 / 8 = 9 instead of 8,
    // one unit further right.
    const struct {
        const char* key;
        const char* standIn;
        GxPoint position;
    } backToFront[] = {
        {"head", "asianHead.png", layout.scaled(9, 1)},
        {"body", "workerHumanBody.png", layout.scaled(9, 0)},
        {"beard", "beard1.png", layout.scaled(14, 7)},
        {"hair", "hair1.png", layout.scaled(10, 19)},
        {"eyes", "eyes1.png", layout.scaled(13, 15)},
        {"frontItem", nullptr, layout.scaled(10, 10)},
        {"legs", "legJeans1.png", {0, trousersY}},
        {"shoes", "shoes1.png", {0, layout.legsY()}},
        {hasRightLeg ? "rightLegs" : "legs", "legJeans1.png", {legWidth, trousersY}},
        {"shoes", "shoes1.png", {CustomerManager::isMale(look) ? legWidth * 9 / 8 : legWidth, layout.legsY()}},
    };
    for (const auto& [key, standIn, position] : backToFront)
        visitCustomerBodyPart(canvas, look.getObject<GxDictionary>(key), standIn, position);
}

// On the canvas texture y runs up from the bottom, while a sprite takes the first row as its top.
// Hence the flip, and rectangles that count from the canvas's bottom.
GxSprite* cutUpright(GxTexture* canvas, const GxRect& rect) {
    GxSprite* sprite = GxSprite::createWithTexture(canvas, rect);
    sprite->setFlipY(true);
    return sprite;
}

} // namespace

CustomerManager* CustomerManager::get() {
    return SharedManager<CustomerManager>::get();
}

CustomerManager* CustomerManager::create() {
    return gxCreate<CustomerManager>();
}

void CustomerManager::cleanupOnExit() {
    SharedManager<CustomerManager>::release();
}

bool CustomerManager::init() {
    // The sheet has to be loaded before any figure is painted, since parts are looked up by frame
    // name.
    DiskDataManager::addSpriteFramesWithEncryptedFile("customerSpriteSheet_default.plist");
    const RHDict data = DiskDataManager::loadTable("customerData.plist");
    customerData_ = data.data();
    spriteData_ = data.getDictionary("sprite");
    dialogs_ = data.getDictionary("dialog");
    // Painted textures have no file from which they could be loaded again, so they are redrawn
    // from their looks.
    foregroundListener_.beginListen("event_come_to_foreground", [this] { redrawCache(); });
    return true;
}

// Drawing

GxSprite* CustomerManager::generateCustomerFrame(const RHDict& look) {
    const CanvasLayout layout{look.getPoint("renderBox", kDefaultRenderBox),
                              look.getPoint("legRenderBox", kDefaultLegBox)};
    // A close-up gets twice the pixels, not a larger box, so the layout stays the same and the
    // picture is sharper.
    const int density = GxRenderTexture::getArtDensity() * (look.getBool("closeUp") ? 2 : 1);
    GxRenderTexture* canvas =
        GxRenderTexture::create(gxSaturatedInt(layout.box.x), gxSaturatedInt(layout.box.y), density);
    if (!canvas)
        return nullptr;
    // The zero alpha keeps the ground between the parts transparent.
    canvas->beginWithClear(1, 1, 1, 0);
    drawBodyParts(canvas, look, layout);
    canvas->end();
    return finalizeCustomerFrame(canvas->getTexture(), layout.box, layout.legBox, /*withLegs*/ true, isMale(look));
}

// Only for textures painted with the default boxes, such as the cache's: random looks carry no
// boxes of their own.
GxSprite* CustomerManager::finalizeCustomerFrame(GxTexture* texture, bool withLegs, bool isMale) {
    return finalizeCustomerFrame(texture, kDefaultRenderBox, kDefaultLegBox, withLegs, isMale);
}

GxSprite* CustomerManager::finalizeCustomerFrame(GxTexture* texture, GxPoint renderBox, GxPoint legRenderBox,
                                                 bool withLegs, bool isMale) {
    // By default the body is 56 - 2 * 8 = 40 high. The strip from 40 to 48, between the body and
    // the leg cells, belongs to no sprite, so whatever is painted there isn't seen.
    GxSprite* body = cutUpright(texture, {0, 0, renderBox.x, renderBox.y - 2 * legRenderBox.y});
    // The leg hangs by the middle of its upper edge, so it turns about the hip. With the default
    // boxes the left hip is at {15, 3} for a man and {16, 3} for a woman. The negative orders put
    // both legs behind the body, the right one behind the left, and the tags let reloadTexture
    // find them.
    const auto addLeg = [&](int cell, float hipX, int zOrder, int tag) {
        const GxRect rect{cell * legRenderBox.x, renderBox.y - legRenderBox.y, legRenderBox.x, legRenderBox.y};
        const GxPoint hip{renderBox.x * (isMale ? hipX : hipX + 1) / 32, legRenderBox.y * 3 / 8};
        addAt(body, cutUpright(texture, rect), hip).anchor(0.5f, 1).z(zOrder).tag(tag);
    };
    if (withLegs) {
        addLeg(0, 15, -1, FigurePart::kLeftLeg);
        addLeg(1, 20, -3, FigurePart::kRightLeg);
    }
    return body;
}

void CustomerManager::reloadTexture(GxSprite* picture, const RHDict& look) {
    // The new sprite is made only for its texture. If there is no picture or look, or the painting
    // fails, the old texture stays.
    const GxSprite* fresh = picture && !look.isNull() ? generateCustomerFrame(look) : nullptr;
    if (!fresh)
        return;
    picture->setTexture(fresh->getTexture());
    for (const int tag : {FigurePart::kLeftLeg, FigurePart::kRightLeg}) {
        if (auto* leg = dynamic_cast<GxSprite*>(picture->getChildByTag(tag)))
            leg->setTexture(fresh->getTexture());
    }
}

GxSprite* CustomerManager::getASpecificCustomerSprite(int characterIndex) {
    return generateCustomerFrame(generateDictionaryForCharacterIndex(characterIndex));
}

GxSprite* CustomerManager::getArandomZombieSprite() {
    return generateCustomerFrame(generateRandomZombie());
}

GxSprite* CustomerManager::makeDownloadedPart(const std::string& file) {
    // The name is checked before it is used for a path or a download.
    if (!gxIsPlainPath(file))
        return nullptr;
    if (const std::string path = DiskDataManager::getFullPathForFile(file); !path.empty())
        return GxSpriteExt::useAliasTexParams(GxSprite::create(path));
    Player::get()->addImageToLoadingQue(file);
    return nullptr;
}

// The cache

GxSprite* CustomerManager::getCachedCustomerSprite(int index) {
    // The cast makes negative indices usable too: -1 becomes 4294967295, which falls into slot 7.
    CachedPicture& slot = cache_[static_cast<unsigned>(index) % kCacheSize];
    if (!slot.texture) {
        GxDictionary* look = generateRandomCustomerDictionary();
        const GxSprite* picture = generateCustomerFrame(look);
        if (!picture)
            return nullptr;
        // The slot is filled only after a successful painting, so a failure is tried again at the
        // next call.
        slot = {picture->getTexture(), look};
    }
    return finalizeCustomerFrame(slot.texture, /*withLegs*/ true, isMale(slot.look));
}

GxSprite* CustomerManager::getARandomCustomerSprite() {
    // A fraction of 0.99 gives 7, the last slot. The modulo in the callee would bring an 8 back to
    // slot 0.
    return getCachedCustomerSprite(static_cast<int>(gxRandomFraction() * kCacheSize));
}

void CustomerManager::redrawCache() {
    for (CachedPicture& slot : cache_) {
        // Slots not used yet stay empty, and a failed painting keeps the old texture. Sprites cut
        // earlier hold on to the texture that they have.
        if (const GxSprite* picture = slot.texture ? generateCustomerFrame(slot.look) : nullptr)
            slot.texture = picture->getTexture();
    }
}

// The street

bool CustomerManager::canSpawnMoreCustomer() const {
    std::size_t total = 0;
    for (const CommercialShop* shop : GxForeach<CommercialShop>(Player::get()->getCommercialShopLine()))
        total += shop->getCustomerLine()->count();
    return total < kMaxCustomers;
}

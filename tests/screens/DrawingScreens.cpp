// What only an eye can judge. "Texts" sets four scripts in three alignments; "Pictures" shows bands, glows, a walking
// figure, and a drawing that went off screen, into a file and back.

#include "base/GxWeakRef.h"
#include "files/GxFileUtils.h"
#include "graphics/GxRenderTexture.h"
#include "probe/PlayValue.h"
#include "probe/TestScreen.h"
#include "screens/TestButton.h"
#include "skeleton/GxSkeleton.h"

namespace {

constexpr GxColor3B kNight{30, 40, 70};

// Weak, because the scene owns the skeleton while the play value below can be asked for at any
// time. Once the skeleton is gone this tests as false.
GxWeakRef<GxSkeleton> walker;

// Returns the node with its own type, so that a caller can go on to set a colour, a scale or a
// flip.
template <class Node>
Node* add(GxNode* parent, Node* node, GxPoint position) {
    node->setPosition(position);
    parent->addChild(node);
    return node;
}

// Takes the area by its lower left corner but places the sprite by its centre: {0, 130, 120, 140}
// puts it at (60, 200). The picture is white, so the tint comes out as the given colour.
void addBand(GxNode* parent, const GxRect& area, GxColor3B color) {
    add(parent, GxSprite::create("whiteSquare.png", {{}, area.size}), area.center())->setColor(color);
}

// Lays out one row for each text and one column for each alignment, 480 by 320 in all.
GxNode* makeTexts() {
    constexpr const char* kTexts[] = {
        "Élevez des dinosaures à l'œil vif, et vendez-les aux clients pressés !",
        "قم بتربية الديناصورات في مصنعك ثم بعها للزبائن مقابل 250 عملة.",
        "เลี้ยงไดโนเสาร์ในโรงงานของคุณแล้วขายให้กับลูกค้าที่กำลังรออยู่",
        "工場で恐竜を育てて、待っているお客さんに売りましょう。",
    };
    constexpr GxSize kCell{160, 80}, kBox{150, 70};
    GxNode* root = GxNode::create();
    // Starts at the top edge, 4 * 80 = 320. Each row steps down before it is used, so the first
    // has its lower edge at 240 and its first cell centred on (80, 280).
    GxPoint corner(0, kCell.height * std::size(kTexts));
    for (const char* text : kTexts) {
        corner = {0, corner.y - kCell.height};
        for (const auto alignment : {GxTextAlignment::Left, GxTextAlignment::Center, GxTextAlignment::Right}) {
            const GxPoint middle = corner + kCell.center();
            addBand(root, {middle - kBox.center(), kBox}, kNight);
            // The label is as wide as its band, 150, so the alignment can be judged against the
            // band's edges.
            add(root, GxLabel::create(text, kGxDefaultFont, 13, {kBox.width, 0}, alignment), middle);
            corner.x += kCell.width;
        }
    }
    return root;
}

GxSkeleton* makeDinosaur() {
    return GxSkeleton::create("dino/species/trex/adult.json", "dino/species/trex/adult.atlas");
}

void addGlows(GxNode* root) {
    addBand(root, {0, 130, 120, 140}, kNight);
    // The band ends at x = 120, so the first glow lies on the dark and the second beside it, which
    // shows how additive blending depends on what is behind.
    for (const float x : {60, 180}) {
        GxSprite* glow = add(root, GxSprite::create("rayOfLight.png"), {x, 200});
        // Makes the glow 110 wide whatever the picture's size; a picture 220 wide would get the
        // scale 0.5.
        glow->setScale(110 / glow->getContentSize().width);
        glow->setColor({255, 160, 40});
        glow->setBlendFunc(kGxBlendAdditive);
    }
}

void addOffScreenDrawing(GxNode* root) {
    GxRenderTexture* canvas = GxRenderTexture::create(100, 100);
    GxNode* drawing = GxNode::create();
    add(drawing, makeDinosaur(), {50, 5});
    addCaption(drawing, "Top", {50, 88});
    // Clears to zero alpha, so the scene shows through around the figure. Drawing belongs between
    // this call and end(), and the file is saved after both.
    canvas->beginWithClear(1, 1, 1, 0);
    canvas->draw(drawing);
    canvas->end();

    const std::string file = GxFileUtils::get()->getWritablePath() + "drawing.png";
    canvas->saveToFile(file);
    add(root, GxSprite::createOrEmpty(file), {80, 75});
    // The same texture is shown flipped and unflipped, so its row order can be compared with the
    // picture read back from the file.
    add(root, GxSprite::createWithTexture(canvas->getTexture()), {240, 75})->setFlipY(true);
    add(root, GxSprite::createWithTexture(canvas->getTexture()), {400, 75});
    addCaption(root, "File", {80, 12});
    addCaption(root, "Texture, flipped", {240, 12});
    addCaption(root, "Texture", {400, 12});
}

GxNode* makePictures() {
    GxNode* root = GxNode::create();
    addBand(root, {10, 280, 460, 30}, kGxWhite);
    addGlows(root);
    walker = add(root, makeDinosaur(), {360, 135});
    walker->setScale(2);
    walker->setAnimation("walk", true);
    addOffScreenDrawing(root);
    return root;
}

const TestScreen texts("Texts", makeTexts);
const TestScreen pictures("Pictures", makePictures);
// Changes while the walk plays, which lets a probe tell that the animation runs. It gives 0 when
// there is no walker, and otherwise needs a bone named "hindLeg".
const PlayValue legAngle("legAngle", [] { return walker ? walker->findBone("hindLeg")->animated.rotation : 0; });

} // namespace

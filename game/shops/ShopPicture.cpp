/*
 * Slices one texture into sprites side by side, so that a shop gets its picture as a parent column
 * with the rest hung from it.
 */
#include "shops/ShopPicture.h"

#include "graphics/GxSprite.h"
#include "ui/Layout.h"

namespace {

constexpr int kColumnWidth = 90;
/// These repeat the picture's right edge.
constexpr int kExtraColumns = 3;

} // namespace

GxSprite* makeShopPicture(const std::string& file) {
    const GxSprite* whole = GxSprite::createOrEmpty(file);
    const GxSize size = whole->getContentSize();
    const auto cut = [&](int column) {
        return GxSprite::createWithTexture(whole->getTexture(), {kColumnWidth * column, 0, kColumnWidth, size.height});
    };

    GxSprite* first = cut(0);
    first->setAnchorPoint({0, 0});
    first->setPosition(kShopPictureCorner);
    // At a width of 200, 200 / 90 gives 2, so columns 1 to 5 join the first.
    for (int column = 1; column <= static_cast<int>(size.width / kColumnWidth) + kExtraColumns; ++column)
        addAt(first, cut(column), {kColumnWidth * column, 0}).anchor(0, 0).z(-1);
    return first;
}

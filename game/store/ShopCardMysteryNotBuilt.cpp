/*
 * Gives four ShopCardMystery methods bodies that only invoke GX_NOT_BUILT(), with createForNeed
 * returning null; ShopCardMystery.cpp defines them too, so a program can link only one of the two.
 */
#include "store/ShopCardMystery.h"

#include "base/GxLog.h"

ShopCardMystery* ShopCardMystery::createForNeed(int needType) {
    GX_NOT_BUILT();
    return {};
}

void ShopCardMystery::setIndexInsideMysteryCardPool(int position) {
    GX_NOT_BUILT();
}

void ShopCardMystery::checkIsRevealed() {
    GX_NOT_BUILT();
}

void ShopCardMystery::setAsRecruitNewPlayer() {
    GX_NOT_BUILT();
}

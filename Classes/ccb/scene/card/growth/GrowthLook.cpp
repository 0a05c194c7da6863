/*
 * Sets captions, levels and prices for the growth screens, and judges a price by the coins in the
 * stored player, so the warning on a label and canPay() agree.
 */
#include "ccb/scene/card/growth/GrowthLook.h"

#include "ccb/obj/card/ThumbnailStyle.h"
#include "ccb/parts/base/Labels.h"
#include "ccb/scene/base/CCBSceneLayer.h"
#include "engine/core/Text.h"
#include "save/StoredPlayer.h"

using namespace engine;

void CaptionedButton::setEnabled(bool on) const
{
    button->setEnabled(on);
    showCaption(caption, on);
}

void showLevel(BitmapLabel* label, int level, bool isGolden)
{
    showNumber(label, level);
    label->setColor(isGolden ? ccLimitBreakLv : WHITE);
}

bool canPay(int price)
{
    // Having exactly the price is enough: 500 coins pay for 500.
    return storedPlayer().coin >= price;
}

void showPrice(BitmapLabel* label, int price)
{
    showNumber(label, price);
    showWarning(label, !canPay(price));
}

/*
 * Fills a fixed row of icons from a card's counts or sets them all to blank; each sprite is made
 * when its slot is first shown and afterwards only changes its picture, so one object can serve
 * card after card.
 */
#include "ccb/obj/card/LimitBreakCountObj.h"

#include "ccb/LayoutClass.h"
#include "engine/core/Text.h"
#include "save/CharacterParameter.h"

using namespace engine;

LAYOUT_CLASS(LimitBreakCountObj);

static constexpr char ADDED[] = "images/limitbreakico/soul_icon_on.png";
static constexpr char POSSIBLE[] = "images/limitbreakico/soul_icon_off.png";

int LimitBreakCountObj::getIconNumber(int rarity)
{
    if (rarity <= 1)
        return 2;
    if (rarity <= 3)
        return 3;
    if (rarity <= 5)
        return 4;
    return rarity <= 7 ? 5 : 1;
}

std::string LimitBreakCountObj::getIconStr(int rarity)
{
    return format("images/limitbreakico/soul_icon%02d.png", getIconNumber(rarity));
}

void LimitBreakCountObj::initializeParameter(CharacterParameter* card, int added)
{
    // A card whose flag is off counts as complete and shows its maximum as done.
    const int done = card->getIsLimitBreakAbleFlag() ? card->getLimitBreak() : card->getLimitBreakMax();
    const std::string doneIcon = getIconStr(card->getRarity());
    // With done 2 and added 1, slots 0 and 1 get the done icon, slot 2 ADDED and slot 3 POSSIBLE.
    // Counts beyond the row are cut off by the loop.
    for (int slot = 0; slot < static_cast<int>(m_icons.size()); slot++)
        show(slot, slot < done ? doneIcon : slot < done + added ? ADDED : POSSIBLE);
}

void LimitBreakCountObj::initializeParameterByAllBlank()
{
    for (int slot = 0; slot < static_cast<int>(m_icons.size()); slot++)
        show(slot, POSSIBLE);
}

void LimitBreakCountObj::show(int slot, const std::string& picture)
{
    static constexpr float DISTANCE = 14;

    Ref<Sprite>& icon = m_icons[slot];
    if (!icon) {
        icon = Sprite::create();
        icon->setX(DISTANCE * slot);
        addChild(icon);
    }
    icon->setFile(picture);
}

/*
 * Takes cards, items and coins from the beaten enemy to the player, with update() as a small state
 * machine for each. It returns while a layout or movement is still running, then starts the next
 * step, and calls finish() after the last. Cards and items share the flight to the counter; coins
 * only open and close their chest.
 */
#include "puzzle/view/popup/PuzzleRewardObjs.h"

#include "ccb/CCBSoundNames.h"
#include "ccb/obj/battle/CCBPuzzleObjs.h"
#include "common/QNCommon.h"
#include "engine/action/Actions.h"
#include "engine/core/Text.h"
#include "engine/draw/Texture.h"
#include "puzzle/view/PuzzleZ.h"

using namespace engine;

static constexpr int CHEST_TAG = 15, ITEM_TAG = 16, CARD_TAG = 18;
// Limits the number in the card's layout names: a rarity of 10 uses 8, a negative one 0.
static constexpr int RAREST = 8;

// Seen from the counter: where the way to it ends and a hook into it begins.
struct Hook {
    Point start, bend1, bend2;
};

// A swing away from the counter, the way there, and the hook.
static Action* wayToStock(Point from, Point stock, const Hook& hook)
{
    static constexpr float RATE = 0.66f;

    // Takes 0.1 + 0.38 + 0.18 = 0.66 seconds. The hook is relative to the stock: with a start of
    // (-5, 5) and a stock at (200, 400), the straight part ends at (195, 405) and the last curve
    // at the stock itself.
    return sequence(
        {together({easeOut(bezierTo(0.1f, from + Point{30, 5}, from + Point{40, 15}, from + Point{45, 25}), RATE),
             easeOut(rotateTo(0.1f, 315), RATE)}),
            easeOut(moveTo(0.38f, stock + hook.start), RATE),
            easeOut(bezierTo(0.18f, stock + hook.bend1, stock + hook.bend2, stock), RATE)});
}

// Cards

PuzzleCardObj::PuzzleCardObj(Node& field, Point place, int rarity, Point stock)
    : m_number(std::clamp(rarity, 0, RAREST)),
      m_stock(stock),
      m_soul(field, format("obj/CCBPuzzleCharacterSoulObj%02d", m_number), place, puzzleZ::CARD_SOUL, CARD_TAG)
{
    m_soul.play("SoulIn");
}

void PuzzleCardObj::update(float)
{
    if (m_soul.isPlaying() || m_soul.isMoving() || (m_shine && m_shine->isPlaying()))
        return;
    switch (m_step) {
    case Step::appearing:
        // The shine is a layout of its own beside the soul, put where the soul is now.
        m_shine.emplace(*m_soul->parent(), format("obj/CCBPuzzleSoulMove%02d", m_number), m_soul->position(),
            puzzleZ::CARD_SOUL, CARD_TAG);
        m_step = Step::shining;
        return;
    case Step::shining:
        return gotoStock();
    case Step::flying:
        return finish();
    }
}

void PuzzleCardObj::gotoStock()
{
    // The shine does not move with the soul, so it goes before the flight starts.
    m_shine.reset();
    m_soul.play("SoulOut");
    m_soul.move(wayToStock(m_soul->position(), m_stock - Point{8, 0}, {{-5, 5}, {-10, 5}, {-15, 30}}));
    m_step = Step::flying;
}

// Items

PuzzleItemObj::PuzzleItemObj(Node& field, Point place, const std::string& pictureId, Point stock, const bool& held)
    : m_stock(stock),
      m_held(held),
      m_item(field, "obj/CCBPuzzleItemObj", place, puzzleZ::ITEM, ITEM_TAG)
{
    Sprite* const sprite = m_item.widget<CCBPuzzleItemObj>()->spriteItem;
    // Without a picture the sprite keeps what the layout gave it.
    if (Texture* const spirit = picture(pictureId))
        sprite->showWhole(spirit);
    sprite->setScale(0.3f);
    playSe("se/se_00003");
    m_item.play("ITEMOBJ_IN");
}

Texture* PuzzleItemObj::picture(const std::string& pictureId)
{
    return TextureCache::shared().load(QNCommon::getItemLFileNameFormSerialId(QNCommon::withoutKind(pictureId)));
}

void PuzzleItemObj::update(float)
{
    if (m_item.isPlaying())
        return;
    // m_held is a reference and is read anew in each update, so the item leaves in the first one
    // that finds it cleared after the entrance.
    if (m_step == Step::shown && !m_held) {
        m_item.play("ITEMOBJ_OUT");
        playSe("se/se_02035");
        m_step = Step::leaving;
    } else if (m_step == Step::leaving) {
        // From here only the light inside the layout moves, which m_item does not track. The end
        // of the flight is therefore read from the light's own action count.
        gotoStock();
    } else if (m_step == Step::flying && m_item.widget<CCBPuzzleItemObj>()->spriteWhiteCircle->actionCount() == 0) {
        finish();
    }
}

void PuzzleItemObj::gotoStock()
{
    Sprite* const light = m_item.widget<CCBPuzzleItemObj>()->spriteWhiteCircle;
    // The light moves in the item's space, so the item's position is subtracted: a stock at (300,
    // 440) and an item at (160, 300) give (135, 140) after the 5 points to the left.
    light->run(
        wayToStock(light->position(), m_stock - m_item->position() - Point{5, 0}, {{-5, -5}, {-10, -5}, {-5, 15}}));
    m_step = Step::flying;
}

// Coins

PuzzleTresureObj::PuzzleTresureObj(Node& field, Point place, int coins)
    : m_chest(field, "obj/CCBPuzzleTresureObj", place, puzzleZ::TREASURE, CHEST_TAG)
{
    m_chest.widget<CCBPuzzleTresureObj>()->money->setText("+" + std::to_string(coins));
    m_chest.play("In");
}

void PuzzleTresureObj::update(float)
{
    if (m_chest.isPlaying())
        return;
    // The first pass after the entrance sets the flag and plays "Out"; the next, once that is
    // over, finishes.
    if (std::exchange(m_leaving, true))
        return finish();
    playSe("se/se_02023");
    m_chest.play("Out");
}

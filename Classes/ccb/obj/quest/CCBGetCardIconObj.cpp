/*
 * Builds a won card or item as an icon, slides it in and turns it over. The initWith methods
 * choose picture and rarity first, then takePlace() positions the icon and adds it to its parent.
 * startInAction() moves it relative to that place, so it has to come later. The end of the
 * timeline that openAction() runs comes back through completedAnimationSequenceNamed() and goes on
 * to the delegate.
 */
#include "ccb/obj/quest/CCBGetCardIconObj.h"

#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/parts/base/CardLook.h"
#include "common/MasterRows.h"
#include "engine/action/Actions.h"
#include "engine/core/Text.h"
#include "records/PuzzleReward.h"

using namespace engine;

LAYOUT_CLASS(CCBGetCardIconObj);

static constexpr char CARD_OPEN[] = "CardOpen";
static constexpr float SLIDE_SECONDS = 0.3f, SLIDE_RATE = 0.3f;

CCBGetCardIconObj* CCBGetCardIconObj::readObjFile()
{
    return as<CCBGetCardIconObj>(LayoutReader::read("interface/obj/CCBGetCardIconObj.ccbi"));
}

void CCBGetCardIconObj::bindLayout(LayoutBindings& layout)
{
    layout.member("m_ccbCard", m_ccbCard);
    layout.member("m_ccbThumbnail", m_ccbThumbnail);
    layout.member("m_ccbNewNode", m_ccbNewNode);
    layout.timeline(CARD_OPEN);
}

// ---- What it shows, and where

void CCBGetCardIconObj::initWithCharacterData(
    const std::string& serialId, Node* parent, int index, int count, bool isNew)
{
    m_isItem = false;
    setCharacterImage(serialId);
    takePlace(parent, index, count, isNew, 245);
}

void CCBGetCardIconObj::initWithCharacterData(PuzzleAddCharacter* card, Node* parent, int index, int count, bool isNew)
{
    // Of the initWith forms, just this one and its twin for items set the record; those with a
    // serial id leave m_record as it was.
    m_record = card;
    initWithCharacterData(card->getSerialId(), parent, index, count, isNew);
}

void CCBGetCardIconObj::initWithItemData(
    const std::string& serialId, Node* parent, int index, int count, bool isNew, int cardCount)
{
    m_isItem = true;
    setItemImage(serialId);
    // Items start 80 below the last row of cards: at 165 for 1 to 5 cards, at 114 for 6 to 10,
    // whose second row stands at 194. No cards give 165 too, since -1 / 5 is 0.
    takePlace(parent, index, count, isNew, 165 - ROW_HEIGHT * ((cardCount - 1) / PER_ROW));
}

void CCBGetCardIconObj::initWithItemData(
    PuzzleAddItem* item, Node* parent, int index, int count, bool isNew, int cardCount)
{
    m_record = item;
    initWithItemData(item->getSerialId(), parent, index, count, isNew, cardCount);
}

// A screen's width to the right of where it will stand.
void CCBGetCardIconObj::takePlace(Node* parent, int index, int count, bool isNew, int firstRowY)
{
    static constexpr int GAPS[PER_ROW] = {0, 25, 19, 13, 7}, WIDTH = 50, MIDDLE = 505;

    m_index = index;
    m_isNew = isNew;
    m_ccbNewNode->setVisible(isNew);
    // The fuller the row, the narrower the gap. Five icons have a step of 57 and span 5 * 57 - 7 =
    // 278, so the first stands at 505 - 139 = 366; three have a step of 69 and start at 505 - 94 =
    // 411. A count over 5 gives every row the spacing of a full one.
    const int inRow = std::clamp(count, 1, PER_ROW), gap = GAPS[inRow - 1], step = WIDTH + gap;
    setPosition(
        MIDDLE + step * (index % PER_ROW) - (inRow * step - gap) / 2, firstRowY - ROW_HEIGHT * (index / PER_ROW));
    parent->addChild(this);
}

void CCBGetCardIconObj::setCharacterImage(const std::string& serialId)
{
    const MasterCharacterData* const card = findMasterCard(serialId);
    // A card without master data counts as rarity 0, which also picks the picture of its back.
    m_rarity = card ? card->rarity : 0;
    m_ccbCard->setFile(format("images/card/GetCardicon%d.png", m_rarity));
    showPicture(cardPicture(serialId, "icon"));
}

void CCBGetCardIconObj::setItemImage(const std::string& serialId)
{
    m_rarity = masterItem(serialId).rarity;
    showPicture(itemPicture(serialId));
    // An item shows its face at once, without waiting for openAction().
    m_ccbCard->setVisible(false);
    m_ccbThumbnail->setVisible(true);
}

void CCBGetCardIconObj::showPicture(const std::string& file)
{
    static constexpr float SCALE = 0.78f;
    m_ccbThumbnail->setFile(file);
    m_ccbThumbnail->setScale(SCALE);
}

// ---- How it moves

float CCBGetCardIconObj::startInAction()
{
    // Each further icon starts 0.02 seconds later: number 10 waits 0.2 seconds and stands after
    // 0.5.
    const float wait = 0.02f * m_index;
    run(sequence({delay(wait), easeIn(moveBy(SLIDE_SECONDS, {-320, 0}), SLIDE_RATE)}));
    return wait + SLIDE_SECONDS;
}

float CCBGetCardIconObj::endOutAction()
{
    run(easeIn(moveBy(SLIDE_SECONDS, {400, 0}), SLIDE_RATE));
    return SLIDE_SECONDS;
}

void CCBGetCardIconObj::openAction(bool withSound)
{
    Timelines::of(this)->run(CARD_OPEN);
    if (withSound)
        playOpenSound();
}

void CCBGetCardIconObj::playOpenSound() const
{
    playSe(m_rarity > 3 ? "se/se_05016" : "se/se_05015");
}

void CCBGetCardIconObj::completedAnimationSequenceNamed(std::string_view timeline)
{
    // The ends of other timelines arrive here too and must not count as a turned icon.
    if (timeline != CARD_OPEN || !m_delegate)
        return;
    if (m_isNew)
        m_delegate->getNewCharacter(this);
    else if (m_isItem)
        m_delegate->compItemOpen(this);
    else
        m_delegate->compCharacterOpen(this);
}

/*
 * Fills the rows of the ring exchange and keeps their look in step with the player's rings. For
 * the two card rows, createRingInfo first copies the offer into the row, then draws the card, and
 * ends with updateRingInfo, which compares the price with the rings owned. updateRingInfo can be
 * called again by itself after the rings change. A press goes through the base class to
 * m_ringDelegate with the row itself, from which the receiver can read the offer.
 */
#include "ccb/parts/shop/CCBScenePartsButtonRing.h"

#include "ccb/CCBTimelineNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/parts/base/CardLook.h"
#include "ccb/parts/base/Labels.h"
#include "common/MasterRows.h"
#include "common/QNCommon.h"
#include "engine/core/Text.h"
#include "engine/io/Files.h"
#include "engine/layout/Timelines.h"
#include "protocol/Ids.h"
#include "records/GachaCounterData.h"
#include "records/GachaLayoutData.h"
#include "save/StoredPlayer.h"

#include <bit>

using namespace engine;

LAYOUT_CLASS(CCBScenePartsButtonRingRareCard);
LAYOUT_CLASS(CCBScenePartsButtonRingCommonCard);
LAYOUT_CLASS(CCBScenePartsButtonRingHeader);
LAYOUT_CLASS(CCBScenePartsButtonRingBanner);

int ownedRings()
{
    return storedPlayer().ring;
}

void CCBScenePartsButtonRing::bindLayout(LayoutBindings& layout)
{
    layout.optional("m_ccbOffsetNode", m_ccbOffsetNode);
    layout.control("pressedTrade:", &CCBScenePartsButtonRing::pressedTrade);
}

void CCBScenePartsButtonRing::takeOffer(const Dictionary& content)
{
    // The values are copied into the row, so a later press or updateRingInfo needs neither the
    // dictionary nor the list.
    const RingData::CardData& offer = RingData::cardList.at(content.integer("index"));
    m_itemNo = offer.key;
    m_serialId = offer.serialid;
    m_ringNum = offer.ring_num;
}

bool CCBScenePartsButtonRing::enableIfAffordable(Button* exchange)
{
    // Owning exactly the price is enough: 30 rings pay for an offer of 30, while 29 play "shadow".
    // takeOffer must have run before, as m_ringNum starts at 0 and would make the row look
    // affordable.
    const bool affordable = ownedRings() >= m_ringNum;
    if (exchange)
        exchange->setEnabled(affordable);
    runAnimationsForSequenceNamed(affordable ? CCB_TIMELINE_SCENEIDLE : "shadow");
    return affordable;
}

void CCBScenePartsButtonRing::pressedTrade(Object*, unsigned)
{
    if (m_ringDelegate)
        m_ringDelegate->pressedTrade(this);
}

// ---- A rare card

void CCBScenePartsButtonRingRareCard::bindLayout(LayoutBindings& layout)
{
    CCBScenePartsButtonRing::bindLayout(layout);
    layout.optional("_ccbCard", m_ccbCard);
    layout.member("_ccb_ExchangeButton", m_ccbExchangeMark);
    layout.member("_ccbCharacterName", m_ccbCharacterName);
    layout.member("_ccbCrownName", m_ccbCrownName);
    for (int i = 0; i < std::ssize(m_attributeMarks); ++i)
        layout.member(format("_ccb_Elem%02d", i + 1), m_attributeMarks[i]);
    layout.member("m_ccbButtonText", m_ccbButtonText);
    layout.member("m_ccbButtonChallenge", m_ccbButtonChallenge);
    layout.member("_ccbCharaCardSmall", m_ccbCharaCardSmall);
    layout.member("_ccb_HP", m_values[0]);
    layout.member("_ccb_Attack", m_values[1]);
    layout.member("_ccb_Heal", m_values[2]);
    layout.member("_ccb_Rare", m_rarityMarks[0]);
    layout.member("_ccb_HighRare", m_rarityMarks[1]);
    layout.member("_ccb_SuperRare", m_rarityMarks[2]);
    layout.member("ring_tibi", m_figurePlace);
}

void CCBScenePartsButtonRingRareCard::createRingInfo(const Dictionary& content)
{
    takeOffer(content);
    const MasterCharacterData card = masterCard(m_serialId);
    showMarks(card.rarity, card.region);
    QNCommon::reloadSpritePixelFormat(m_ccbCharaCardSmall, cardPicture(m_serialId, "card"), PixelFormat::rgba8888);
    showText(m_ccbCharacterName, card.name);
    showText(m_ccbCrownName, card.crown_word == NO_ID ? "" : card.crown_word);
    showText(m_ccbButtonText, format("%dリングで交換する", m_ringNum));
    showAwakenedValues();
    showIdleFigure();
    updateRingInfo();
}

// Two rarities share a mark, and the lowest two have none.
void CCBScenePartsButtonRingRareCard::showMarks(int rarity, int attributes)
{
    // The lowest set bit picks the mark: 4 gives 2, the third mark. With no bit set the count is
    // the full width of the type, past the five marks, and the first one is shown instead.
    const int first = std::countr_zero(static_cast<unsigned>(attributes));
    showOnly(m_attributeMarks, first < std::ssize(m_attributeMarks) ? first : 0);
    // Rarities 2 and 3 give 0, 4 and 5 give 1, 6 and 7 give 2, while 0 and 1 give -1, which
    // matches no mark.
    showOnly(m_rarityMarks, rarity / 2 - 1);
}

// Of the card that it awakens into, with all limits broken.
void CCBScenePartsButtonRingRareCard::showAwakenedValues()
{
    static constexpr int LEVELS_BEYOND = 40;

    MasterCompositionData recipe;
    MasterCharacterData awakened;
    // The second lookup depends on the recipe filled in by the first, so their order matters. If
    // either fails, the three values are left blank and the level below goes unused.
    const bool awakens = master().getCompositionData(m_serialId, &recipe)
                         && master().getCharacterData(recipe.evo_character_id, &awakened);
    const std::string& id = recipe.evo_character_id;
    // An awakened card with a top level of 70 is shown at level 110.
    const int level = awakened.max_level + LEVELS_BEYOND;
    // The kinds 0, 1 and 2 follow the order in which bindLayout fills m_values: HP, attack, heal.
    for (int kind = 0; kind < std::ssize(m_values); ++kind) {
        const int value =
            awakens ? QNCommon::calcStatusParameter(id, level, QNCommon::getLimitBreakCount(id), kind) : 0;
        showText(m_values[kind], awakens ? std::to_string(value) : "");
    }
}

void CCBScenePartsButtonRingRareCard::showIdleFigure()
{
    if (!m_figurePlace)
        return;
    // Filling the row a second time replaces the figure and does not add another.
    m_figurePlace->removeAllChildren();
    if (Node* const figure = createIdleFigure(m_serialId))
        m_figurePlace->addChild(figure);
}

void CCBScenePartsButtonRingRareCard::updateRingInfo()
{
    const bool affordable = enableIfAffordable(m_ccbButtonChallenge);
    showNode(m_ccbExchangeMark, affordable);
}

// ---- A common card

void CCBScenePartsButtonRingCommonCard::bindLayout(LayoutBindings& layout)
{
    CCBScenePartsButtonRing::bindLayout(layout);
    layout.member("_ccbCard", m_ccbCard);
    layout.member("_ccbCharacterName", m_ccbCharacterName);
    layout.member("_ccbRingNum", m_ccbRingNum);
    layout.member("m_ccbButtonChallenge", m_ccbButtonChallenge);
    layout.optional("_ccb_NumOfRingsAbleToExchange", m_ccbNumOfRingsAbleToExchange);
}

void CCBScenePartsButtonRingCommonCard::createRingInfo(const Dictionary& content)
{
    takeOffer(content);
    QNCommon::reloadSpritePixelFormat(m_ccbCard, cardPicture(m_serialId, "icon"), PixelFormat::rgba8888);
    showText(m_ccbCharacterName, cardTitle(masterCard(m_serialId)));
    // Both labels get the price; the second one is optional in the layout.
    showNumber(m_ccbRingNum, m_ringNum);
    showNumber(m_ccbNumOfRingsAbleToExchange, m_ringNum);
    updateRingInfo();
}

// ---- Rows without a card

void CCBScenePartsButtonRingHeader::bindLayout(LayoutBindings& layout)
{
    CCBScenePartsButtonRing::bindLayout(layout);
    layout.member("_ccbRingNum", m_ccbRingNum);
}

void CCBScenePartsButtonRingHeader::updateRingInfo()
{
    showNumber(m_ccbRingNum, ownedRings());
}

void CCBScenePartsButtonRingBanner::bindLayout(LayoutBindings& layout)
{
    CCBScenePartsButtonRing::bindLayout(layout);
    layout.member("_ccbBannerNode", m_ccbBannerNode);
}

void CCBScenePartsButtonRingBanner::createRingInfo(const Dictionary& content)
{
    // The picture is fetched before the node is emptied, so a missing one leaves the banner that
    // was there.
    Sprite* const banner =
        GachaLayoutElementData::getLayoutImageFromKey(RingData::layoutId, content.text("bannerName"), 0);
    if (!banner || !m_ccbBannerNode)
        return;
    m_ccbBannerNode->removeAllChildren();
    m_ccbBannerNode->addChild(banner);
}

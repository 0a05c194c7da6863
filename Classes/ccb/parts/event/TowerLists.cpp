/*
 * Shows the tower event's exchange offers and distance rewards as two scrolling lists over one
 * base. The base makes a content entry for each offer or reward, works out the height and places
 * the rows, while the subclasses say how many entries there are and fill a row by its index. The
 * entries lie in the static lists of the two tower scenes, which must be filled before these lists
 * load. Rows are kept and filled again on a reload, so a row's show must set everything that can
 * differ between entries.
 */
#include "ccb/parts/event/TowerLists.h"

#include "ccb/LayoutClass.h"
#include "ccb/parts/base/Labels.h"
#include "ccb/scene/event/TowerScreens.h"
#include "engine/layout/Timelines.h"
#include "records/EventQuestInfo.h"

using namespace engine;

LAYOUT_CLASS(CCBTowerChangeObj);
LAYOUT_CLASS(CCBTowerDistanceObj);
LAYOUT_CLASS(CCBScenePartsListTowerChange);
LAYOUT_CLASS(CCBScenePartsListTowerDistance);

// ---- Rows

static void shade(Node* row, bool inShadow)
{
    // A row without timelines keeps its look.
    if (Timelines* const timelines = Timelines::of(row))
        timelines->run(inShadow ? "shadow" : "Default Timeline");
}

// The part that both kinds of row share; the names must match those in their layouts.
void TowerRowFace::bind(LayoutBindings& layout)
{
    layout.member("m_ccbThumbnail", thumbnail);
    layout.member("_ccbProdctUnit", name);
    layout.member("_ccbNumMoney", number);
}

void TowerRowFace::show(const EventPrize& prize, const std::string& text, int64_t value) const
{
    if (thumbnail)
        thumbnail->setFrame(prize.picture());
    showText(name, text);
    showNumber(number, value);
}

void CCBTowerChangeObj::bindLayout(LayoutBindings& layout)
{
    m_face.bind(layout);
    layout.member("m_ccbButtonObj", m_ccbButtonObj);
    layout.member("_icon_orb", m_iconOrb);
    layout.member("_ccbNumExchange", m_ccbNumExchange);
    layout.member("_text_money_count", m_textMoneyCount);
    layout.member("_text_exchange_togo", m_textExchangeTogo);
    layout.member("_text_exchange_tim", m_textExchangeTim);
    layout.member("m_ccbAfterGetText", m_ccbAfterGetText);
    layout.member("m_ccbShyOfText", m_ccbShyOfText);
    layout.control("pressedButton:", &CCBTowerChangeObj::pressedButton);
}

void CCBTowerChangeObj::show(const TowerExchangeEntry& offer, int64_t points)
{
    // Widened before the subtraction, so that it is done in 64 bits. With a limit of 5 and 3
    // received, 2 are left.
    const int64_t left = int64_t{offer.limit} - offer.received_num;
    // Three cases follow: sold out, too few points, or available. With 2 left at a price of 150,
    // 100 points are too few and 150 are enough. A count below zero is sold out as well.
    const bool isSoldOut = left < 1, isAvailable = !isSoldOut && points >= offer.num;
    m_face.show(offer.prize, offer.name, offer.num);
    showNumber(m_ccbNumExchange, left);
    shade(this, !isAvailable);
    if (m_ccbButtonObj) {
        m_ccbButtonObj->setEnabled(isAvailable);
        m_ccbButtonObj->setTouchEnabled(isAvailable);
    }
    // The price stays visible while the player is short of points, and goes when nothing is left
    // to buy.
    for (Node* const price : std::initializer_list<Node*>{m_textMoneyCount, m_face.number, m_iconOrb})
        showNode(price, !isSoldOut);
    // The number left, with its words, is shown only when the offer can be taken; otherwise one of
    // the two texts below appears instead.
    for (Node* const stock : std::initializer_list<Node*>{m_textExchangeTogo, m_textExchangeTim, m_ccbNumExchange})
        showNode(stock, isAvailable);
    showNode(m_ccbAfterGetText, isSoldOut);
    showNode(m_ccbShyOfText, !isSoldOut && !isAvailable);
}

void CCBTowerDistanceObj::show(const TowerDistanceEntry& reward)
{
    m_face.show(reward.prize, reward.text, reward.reaching);
    // Only a received reward is darkened; whether the distance has been reached makes no
    // difference here.
    shade(this, reward.received);
}

// ---- Lists

void TowerList::contentMakeData()
{
    for (size_t index = 0; index < countEntries(); ++index) {
        Dictionary* const content = Dictionary::create();
        // The entry holds no more than its index; fillRow takes the data itself from the scene's
        // list.
        content->set("id", static_cast<int>(index));
        m_contentArray->append(content);
    }
}

void TowerList::reloadContentSize()
{
    static constexpr float ABOVE = 60; // lies under the title bar

    // Three offers with a pitch of 60 need 3 * 60 + 60 = 240.
    setHeight(m_rows.pitch * static_cast<float>(m_contentCount) + ABOVE);
}

void TowerList::createAllCell()
{
    // Rows are tagged with their index. When a list shrinks from 5 to 3, rows 3 and 4 are removed,
    // and the search stops at the first tag without a row.
    for (int surplus = m_contentCount; child(surplus); ++surplus)
        removeChild(surplus);
    for (int index = 0; index < m_contentCount; ++index) {
        // A row from an earlier load is used again; only missing ones are read.
        if (!child(index))
            addChild(LayoutReader::readOrEmpty(m_rows.layout), 0, index);
        Node* const row = child(index);
        // Heights count from the bottom, so the first entry gets the highest place. With three
        // offers, a pitch of 60 and a drop of 25, the rows stand at 155, 95 and 35, and the strip
        // that reloadContentSize adds stays free above them.
        row->setPosition(
            contentSize().width / 2, m_rows.pitch * static_cast<float>(m_contentCount - index) - m_rows.drop);
        fillRow(row, index);
    }
}

CCBScenePartsListTowerChange::CCBScenePartsListTowerChange()
    : TowerList({.layout = "interface/obj/CCBTowerChangeObj.ccbi", .pitch = 60, .drop = 25})
{}

size_t CCBScenePartsListTowerChange::countEntries() const
{
    return CCBSceneQuestTowerChange::m_ExchangeList.size();
}

void CCBScenePartsListTowerChange::fillRow(Node* row, int index)
{
    if (auto* const offer = as<CCBTowerChangeObj>(row)) {
        offer->setDelegate(this);
        // Gives the pressed row its content entry, whose "id" tells which offer it is.
        offer->setUserInfo(content(index));
        // The points are read at each fill, so after an exchange the rows must be filled again to
        // show what can still be afforded.
        offer->show(CCBSceneQuestTowerChange::m_ExchangeList.at(index), TowerQuestInfo::pt);
    }
}

void CCBScenePartsListTowerChange::pressedListButton(CCBScenePartsListButton* row)
{
    // The row itself is passed on, with the user info that fillRow gave it.
    if (m_delegate)
        m_delegate->pressedListButton(row);
}

CCBScenePartsListTowerDistance::CCBScenePartsListTowerDistance()
    : TowerList({.layout = "interface/obj/CCBTowerDistanceObj.ccbi", .pitch = 74, .drop = 32})
{}

size_t CCBScenePartsListTowerDistance::countEntries() const
{
    return CCBSceneQuestTowerDistance::m_RewardList.size();
}

void CCBScenePartsListTowerDistance::fillRow(Node* row, int index)
{
    // These rows get neither a delegate nor user info; they only show their reward.
    if (auto* const reward = as<CCBTowerDistanceObj>(row))
        reward->show(CCBSceneQuestTowerDistance::m_RewardList.at(index));
}

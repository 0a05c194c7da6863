/*
 * Gives list screens a back button, a sort button and the handling of the chosen order. A screen
 * with a list of players calls beginSorting() first, because sortBy() writes through the pointer
 * stored there. A press on the sort button then either steps on with orderAfter() or opens a
 * dialog whose buttons are answered by answerSortButton(), and both ways end in sortBy(), which
 * keeps the list, the label and the kept order in step. The label names and the table of choices
 * are indexed by the order's number, so they must change together.
 */
#include "ccb/scene/base/CCBSceneButtonList.h"

#include "ccb/CCBSoundNames.h"
#include "ccb/dialog/DialogObj.h"
#include "ccb/parts/base/Labels.h"
#include "ccb/parts/friend/PlayerList.h"
#include "ccb/scene/base/ChoiceDialog.h"
#include "ccb/scene/card/CCBSceneStatus.h"
#include "save/StoredPlayer.h"

using namespace engine;

void CCBSceneButtonList::bindLayout(LayoutBindings& layout)
{
    // The position in this array is the order's number, by which setSortImage() picks the label.
    static constexpr const char* LABELS[ORDERS] = {"_ccbSpriteSortOkini", "_ccbSpriteSortRogin",
        "_ccbSpriteSortTouroku", "_ccbSpriteSortSeiryoku", "_ccbSpriteSortHp", "_ccbSpriteSortAtk",
        "_ccbSpriteSortHeal", "_ccbSpriteSortRarity", "_ccbSpriteSortCharatype"};

    FooterScreen::bindLayout(layout);
    layout.optional("_ccbButtonBack", m_ccbButtonBack);
    layout.optional("_ccbSortButton", m_ccbSortButton);
    for (int order = 0; order < ORDERS; ++order)
        layout.optional(LABELS[order], m_sortLabels[order]);
}

void CCBSceneButtonList::bindList(LayoutBindings& layout, const char* scrollView)
{
    layout.member(scrollView, m_ccbScrollView);
    layout.member("m_ccbScrollBar", m_ccbScrollBar);
}

void CCBSceneButtonList::setInputEnabled(bool on)
{
    // The list and both buttons may be unbound on a given screen, hence the tests for null.
    if (m_ccbScrollView)
        m_ccbScrollView->setTouchEnabled(on);
    for (Control* const button : {m_ccbButtonBack.get(), m_ccbSortButton.get()}) {
        if (button)
            button->setTouchEnabled(on);
    }
}

void CCBSceneButtonList::showLeaderOf(const Dictionary& player)
{
    visitStatus(CCBSceneStatus::createParameterFromLeader(player, getSceneName()));
}

// ---- The order

// By SortTargetButtonList.
static const std::vector<DialogBtnSeting> SORTS = {{"お気に入り", "dialog_sort_okini"},
    {"最終ログイン", "dialog_sort_login"}, {"登録順", "dialog_sort_touroku"}, {"属性順", "dialog_sort_region"},
    {"HP順", "dialog_sort_hp"}, {"攻撃力順", "dialog_sort_atk"}, {"回復力順", "dialog_sort_heal"},
    {"レアリティ", "dialog_sort_rarity"}, {"武器順", "dialog_sort_charaType"}};

void CCBSceneButtonList::beginSorting(SortTargetButtonList& keptOrder)
{
    m_keptOrder = &keptOrder;
    sortBy(keptOrder);
}

void CCBSceneButtonList::sortBy(SortTargetButtonList target)
{
    *m_keptOrder = m_sortTarget = target;
    // The container must be a PlayerList. The base's own getScrollViewContainer() gives null, so a
    // screen that sorts has to override it.
    as<PlayerList>(getScrollViewContainer())->sortList(target);
    setSortImage(target);
}

void CCBSceneButtonList::pressedSoat(Object*, unsigned)
{
    playSe(SE_PAGE);
    if (saveStore().getSaveOptionData()->listArrangement == 1)
        openSortDialog();
    else
        sortBy(orderAfter(m_sortTarget));
}

std::vector<SortTargetButtonList> CCBSceneButtonList::offeredOrders() const
{
    // Follows orderAfter() from favourite until it comes round again, so a screen that skips
    // orders also offers fewer in the dialog. An override must lead back to favourite, or this
    // loop does not end.
    std::vector<SortTargetButtonList> orders{SortTargetButtonList::favourite};
    while (orderAfter(orders.back()) != orders.front())
        orders.push_back(orderAfter(orders.back()));
    // Steps of 0, 6, 3 and back to 0 become {0, 3, 6}; the binary search in getSortTargetIndex()
    // needs this ascending order.
    std::ranges::sort(orders);
    return orders;
}

// The place among the offered orders, not the order's number: with {0, 3, 6} on offer, order 3 has
// index 1.
int CCBSceneButtonList::getSortTargetIndex() const
{
    const std::vector<SortTargetButtonList> orders = offeredOrders();
    return static_cast<int>(std::ranges::lower_bound(orders, m_sortTarget) - orders.begin());
}

void CCBSceneButtonList::openSortDialog()
{
    std::vector<DialogBtnSeting> choices;
    for (const SortTargetButtonList order : offeredOrders())
        choices.push_back(SORTS[static_cast<int>(order)]);
    m_sortDialog = choiceDialog::build(this, choices, getSortTargetIndex(), choiceDialog::SORT_CLOSE);
    openOwnDialog(m_sortDialog, choiceDialog::SORT_CLOSE);
}

bool CCBSceneButtonList::answerSortButton(const std::string& name)
{
    if (name == choiceDialog::SORT_CLOSE) {
        playSe(SE_BACK);
        closeOwnDialog();
        return true;
    }

    const auto order = std::ranges::find(SORTS, name, &DialogBtnSeting::name);
    if (order == SORTS.end())
        return false;
    // The dialog stays open after a choice. sortBy() must run before the mark is moved, since the
    // index is taken from the new order.
    playSe(SE_TAP);
    sortBy(static_cast<SortTargetButtonList>(order - SORTS.begin()));
    choiceDialog::mark(*m_sortDialog, getSortTargetIndex());
    return true;
}

void CCBSceneButtonList::setSortImage(SortTargetButtonList target)
{
    showOnly(m_sortLabels, static_cast<int>(target));
}

// Wraps from 8 to 0. Numbers outside 0 to 8 give none.
SortTargetButtonList CCBSceneButtonList::getSortTargetNext(SortTargetButtonList target)
{
    const int order = static_cast<int>(target);
    return order < 0 || order >= ORDERS ? SortTargetButtonList::none
                                        : static_cast<SortTargetButtonList>((order + 1) % ORDERS);
}

// ---- Touches

static bool isOn(const Node* node, const Touch* touch)
{
    // The bounding box is in the parent's coordinates, so the touch is converted to those and not
    // to the node's own.
    return node && node->boundingBox().contains(node->parent()->toNode(touch->point()));
}

bool CCBSceneButtonList::isTouchSortButton(const Touch* touch) const
{
    return isOn(m_ccbSortButton, touch);
}

bool CCBSceneButtonList::isTouchBackButton(const Touch* touch) const
{
    return isOn(m_ccbButtonBack, touch);
}

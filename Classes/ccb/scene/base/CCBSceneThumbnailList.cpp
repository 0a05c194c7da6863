/*
 * Gives list screens their sort order and their filter by attribute. Depending on the saved
 * option, a press either steps to the next choice or opens a dialog with all of them. Both ways
 * end in the grid from getScrollView, and the target it returns decides which label is visible.
 * The tables of choices tie a target to its label, its title and its dialog button, and the
 * dialog's mark is read back from the save options.
 */
#include "ccb/scene/base/CCBSceneThumbnailList.h"

#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/dialog/DialogObj.h"
#include "ccb/dialog/item/DialogItemButtonGroupObj.h"
#include "ccb/dialog/item/DialogItemTextObj.h"
#include "ccb/scene/base/ChoiceDialog.h"
#include "save/StoredPlayer.h"

#include <algorithm>

using namespace engine;

LAYOUT_CLASS(CCBSceneThumbnailList);

// ---- The choices

namespace {

// One row of a table: member is the label's name in the layout, title the text in the dialog, and
// button the name that a press reports.
template <class Target>
struct Choice {
    Target target;
    const char *member, *title, *button;
    // True binds the label as a required member, false as an optional one.
    bool isInEveryLayout = false;
};

using Sort = SortTarget;

}

// The dialog takes its sequence from ordersFor, not from these rows. Every order that ordersFor
// can return needs a row here, because openSortDialog uses the result of the search without a
// test.
static constexpr Choice<SortTarget> ORDERS[] = {
    {Sort::favourite, "_ccbSpriteSortFavorite", "お気に入り", "dialog_sort_okini", true},
    {Sort::acquisition, "_ccbSpriteSortGet", "入手順", "dialog_sort_get", true},
    {Sort::attribute, "_ccbSpriteSortRegion", "属性順", "dialog_sort_region"},
    {Sort::hp, "_ccbSpriteSortHp", "HP順", "dialog_sort_hp", true},
    {Sort::attack, "_ccbSpriteSortAtk", "攻撃力順", "dialog_sort_atk", true},
    {Sort::heal, "_ccbSpriteSortHeal", "回復力順", "dialog_sort_heal", true},
    {Sort::rarity, "_ccbSpriteSortRarity", "レアリティ", "dialog_sort_rarity"},
    {Sort::type, "_ccbSpriteSortCharatype", "武器順", "dialog_sort_heisyu"},
    {Sort::itemsFirst, "_ccbSpriteSortItem", "精霊優先", "dialog_sort_item"},
    {Sort::experience, "_ccbSpriteSortExp", "経験値量順", "dialog_sort_experience"},
    {Sort::awakeningMaterial, "_ccbSpriteSortEvolutionMaterial", "覚醒可能優先", "dialog_sort_evolutionMaterial"},
    {Sort::limitBreaks, "_ccbSpriteSortLimitBreak", "限界突破数順", "dialog_sort_limitbreak"},
    {Sort::sellPrice, "_ccbSpriteSortPrice", "売却価格順", "dialog_sort_sell"},
};

// In the order of their dialog.
static constexpr Choice<RefinementTarget> REFINEMENTS[] = {
    {RefinementTarget::all, "_ccbSpriteOptAll", "全属性", "dialog_ref_all"},
    {RefinementTarget::gi, "_ccbSpriteOptGi", "水", "dialog_ref_gi"},
    {RefinementTarget::go, "_ccbSpriteOptGo", "火", "dialog_ref_go"},
    {RefinementTarget::syoku, "_ccbSpriteOptShoku", "森", "dialog_ref_syoku"},
    {RefinementTarget::kan, "_ccbSpriteOptKan", "闇", "dialog_ref_kan"},
    {RefinementTarget::gun, "_ccbSpriteOptGun", "聖", "dialog_ref_gun"},
    {RefinementTarget::items, "_ccbSpriteOptItem", "精霊", "dialog_ref_item"},
};

// Both the content and the sequence of the sort dialog. getSortTargetIndex counts positions in the
// same list, so the two stay in step.
static std::vector<SortTarget> ordersFor(SortTargetMode mode)
{
    std::vector<SortTarget> usual{Sort::favourite, Sort::acquisition, Sort::attribute, Sort::hp, Sort::attack,
        Sort::heal, Sort::rarity, Sort::type};
    switch (mode) {
    // The first three modes put one order of their own behind the usual eight, at index 8.
    case SortTargetMode::box:
        usual.push_back(Sort::itemsFirst);
        return usual;
    case SortTargetMode::powerUpMaterial:
        usual.push_back(Sort::experience);
        return usual;
    case SortTargetMode::limitBreakBase:
        usual.push_back(Sort::limitBreaks);
        return usual;
    // From here on the list is written out in full, because these modes drop some of the usual
    // orders.
    case SortTargetMode::awakeningBase:
        return {Sort::favourite, Sort::acquisition, Sort::attribute, Sort::rarity, Sort::type, Sort::awakeningMaterial};
    case SortTargetMode::limitBreakMaterial:
        return {Sort::favourite, Sort::acquisition, Sort::hp, Sort::attack, Sort::heal, Sort::limitBreaks};
    case SortTargetMode::selling:
        return {Sort::acquisition, Sort::attribute, Sort::hp, Sort::attack, Sort::heal, Sort::rarity, Sort::type,
            Sort::itemsFirst, Sort::sellPrice};
    default:
        return usual;
    }
}

// Returns a pointer into the table itself, so it stays valid and can be turned into an index by
// subtraction; null if no row fits.
template <class Rows, class Is>
static auto findRow(const Rows& rows, const Is& is)
{
    const auto found = std::find_if(std::begin(rows), std::end(rows), is);
    return found == std::end(rows) ? nullptr : &*found;
}

// ---- The layout

void CCBSceneThumbnailList::bindLayout(LayoutBindings& layout)
{
    FooterScreen::bindLayout(layout);
    // Indexing the map makes an entry for each target, so a label that the layout lacks is present
    // but null. The loops over the labels have to expect that.
    for (const auto& order : ORDERS) {
        if (order.isInEveryLayout)
            layout.member(order.member, m_sortLabels[order.target]);
        else
            layout.optional(order.member, m_sortLabels[order.target]);
    }
    for (const auto& refinement : REFINEMENTS)
        layout.optional(refinement.member, m_refinementLabels[refinement.target]);
    layout.optional("_ccbSortButton", m_ccbSortButton);
    layout.optional("_ccbDialogNode", m_ccbDialogNode);
    layout.control("pressedSort:", &CCBSceneThumbnailList::pressedSort);
    layout.control("pressedRefinement:", &CCBSceneThumbnailList::pressedRefinement);
}

void CCBSceneThumbnailList::enter()
{
    FooterScreen::enter();
    // Read on entering, so a change of the option takes effect the next time the screen is
    // entered. Zero means stepping by presses, other values the dialog.
    m_isArrangeList = saveStore().getSaveOptionData()->listArrangement != 0;
}

void CCBSceneThumbnailList::setTouchEnabled(bool on)
{
    CCBSceneLayer::setTouchEnabled(on);
    // The button is optional in the layout and may be null.
    if (m_ccbSortButton)
        m_ccbSortButton->setTouchEnabled(on);
}

// Shows the label of the target and hides the others. A target without a label hides them all.
template <class Labels, class Target>
static void showLabelOf(const Labels& labels, Target target)
{
    for (const auto& [named, label] : labels) {
        if (label)
            label->setVisible(named == target);
    }
}

void CCBSceneThumbnailList::setToggleImage(SortTarget target)
{
    showLabelOf(m_sortLabels, target);
}

void CCBSceneThumbnailList::setToggleRefinementImage(RefinementTarget target)
{
    showLabelOf(m_refinementLabels, target);
}

void CCBSceneThumbnailList::setToggleTutorialMode()
{
    for (const auto& [target, label] : m_sortLabels) {
        // The limit break label keeps its colour; labels that can't be tinted are passed over.
        if (auto* const tinted = as<Tinted>(label); tinted && target != SortTarget::limitBreaks)
            tinted->setColor(GREY);
    }
}

// ---- Choosing

void CCBSceneThumbnailList::pressedSort(Object*, unsigned)
{
    // Without a grid the press has no effect, not even a sound.
    ThumbnailGrid* const grid = getScrollView();
    if (!grid)
        return;
    playSe(SE_PAGE);
    // Here the grid moves on by itself and returns the new order for the label.
    if (m_isArrangeList)
        openSortDialog();
    else
        setToggleImage(grid->toggleList());
}

void CCBSceneThumbnailList::pressedRefinement(Object*, unsigned)
{
    ThumbnailGrid* const grid = getScrollView();
    if (!grid)
        return;
    playSe(SE_PAGE);
    if (m_isArrangeList) {
        openRefinementDialog();
        return;
    }
    const RefinementTarget target = grid->toggleRefinementList();
    setToggleRefinementImage(target);
    // A filter changes which entries belong to the list, so it is built again, while sorting just
    // needs the new label here.
    recreateList(target);
}

// Expects a grid. The press that opens the dialog has checked for one.
void CCBSceneThumbnailList::selectSortList(SortTarget target)
{
    setToggleImage(getScrollView()->selectSortList(target));
}

void CCBSceneThumbnailList::selectRefinementList(RefinementTarget target)
{
    // The label and the list follow what the grid returns, not what was asked for.
    const RefinementTarget chosen = getScrollView()->selectRefinementList(target);
    setToggleRefinementImage(chosen);
    recreateList(chosen);
}

// The position to mark in the sort dialog, from the saved order and the list of the current mode.
int CCBSceneThumbnailList::getSortTargetIndex()
{
    // Counted from zero: the place right behind the usual eight.
    static constexpr int NINTH = 8;

    const std::vector<SortTarget> orders = ordersFor(getScrollView()->getSortTargetMode());
    const SortTarget target = saveStore().getSaveOptionData()->sortTarget;
    const auto found = std::find(orders.begin(), orders.end(), target);
    if (found != orders.end())
        return static_cast<int>(found - orders.begin());
    // Behind the usual eight stands the order that only this screen has, for those of all others.
    const bool hasUsual = orders.front() == Sort::favourite && orders.size() >= NINTH;
    // With limitBreaks saved and the box open, the search fails, but the list has nine orders and
    // starts with favourite, so the result is 8, itemsFirst. With itemsFirst saved,
    // limitBreakMaterial has just six orders and gives 0. The comparison relies on how SortTarget
    // numbers its values.
    return hasUsual && target >= Sort::itemsFirst && target <= Sort::limitBreaks ? NINTH : 0;
}

int CCBSceneThumbnailList::getRefinementTargetIndex() const
{
    const RefinementTarget target = saveStore().getSaveOptionData()->refinementTarget;
    const auto* const row = findRow(REFINEMENTS, [=](const auto& choice) { return choice.target == target; });
    // The distance from the start of the table is the position in the dialog, because
    // openRefinementDialog lists the rows unchanged. An unknown value marks the first row, all.
    return row ? static_cast<int>(row - REFINEMENTS) : 0;
}

// ---- The dialogs

void CCBSceneThumbnailList::openSortDialog()
{
    std::vector<DialogBtnSeting> choices;
    for (const SortTarget target : ordersFor(getScrollView()->getSortTargetMode())) {
        // Not tested for null, so a new order in ordersFor must get its row in ORDERS at the same
        // time.
        const auto* const order = findRow(ORDERS, [=](const auto& choice) { return choice.target == target; });
        choices.push_back({order->title, order->button});
    }
    openListDialog(choices, getSortTargetIndex(), choiceDialog::SORT_CLOSE);
}

void CCBSceneThumbnailList::openRefinementDialog()
{
    std::vector<DialogBtnSeting> choices;
    for (const auto& refinement : REFINEMENTS)
        choices.push_back({refinement.title, refinement.button});
    // answerDialogButton compares with the same text to recognise the closing button.
    openListDialog(choices, getRefinementTargetIndex(), "dialog_refinement_close");
}

void CCBSceneThumbnailList::openListDialog(
    const std::vector<DialogBtnSeting>& choices, int selected, const char* closeButton)
{
    // A dialog still open is taken away first, so there is one at a time.
    if (m_listDialog)
        m_listDialog->removeFromParent();
    m_listDialog = choiceDialog::build(this, choices, selected, closeButton);
    (m_ccbDialogNode ? m_ccbDialogNode.get() : getEtoENode())->addChild(m_listDialog);
    // Holds the screen's input until closeListDialog releases it.
    holdInput(true);
    m_listDialog->open();
}

// Needs an open dialog; both callers test m_listDialog before.
void CCBSceneThumbnailList::closeListDialog()
{
    playSe(SE_BACK);
    m_listDialog->removeFromParent();
    m_listDialog = nullptr;
    holdInput(false);
}

bool CCBSceneThumbnailList::answerDialogButton(const std::string& name)
{
    // The base class goes first, so the buttons of error dialogs are answered even while a list is
    // open.
    if (CCBSceneLayer::answerDialogButton(name))
        return true;
    // The branches below use m_listDialog without a test, and the names of the choices mean
    // nothing without it.
    if (!m_listDialog)
        return false;
    const auto isPressed = [&](const auto& choice) { return choice.button == name; };
    if (name == choiceDialog::SORT_CLOSE || name == "dialog_refinement_close") {
        closeListDialog();
    } else if (const auto* const order = findRow(ORDERS, isPressed)) {
        playSe(SE_TAP);
        selectSortList(order->target);
        // The dialog stays open after a choice and just moves its mark. The index is read from the
        // save options, so the grid must have stored the new order by now.
        choiceDialog::mark(*m_listDialog, getSortTargetIndex());
    } else if (const auto* const refinement = findRow(REFINEMENTS, isPressed)) {
        playSe(SE_TAP);
        selectRefinementList(refinement->target);
        choiceDialog::mark(*m_listDialog, getRefinementTargetIndex());
    } else {
        // pressedDialogButtonName then passes the name on to answerButton.
        return false;
    }
    return true;
}

void CCBSceneThumbnailList::pressedBack(Object*, unsigned event)
{
    // Other touch events also arrive here and must not leave the screen.
    if (event != TOUCH_UP_INSIDE)
        return;
    // The first press closes the dialog and the next one leaves the screen. closeListDialog plays
    // the sound itself, so the return also avoids a second one.
    if (m_listDialog) {
        closeListDialog();
        return;
    }
    playSe(SE_BACK);
    backScene();
}

#include "ccb/scene/base/CCBSceneButtonList.h"

using namespace engine;

void CCBSceneButtonList::bindLayout(LayoutBindings& layout)
{
    static constexpr const char* LABELS[ORDERS] = {"_ccbSpriteSortOkini", "_ccbSpriteSortRogin",
        "_ccbSpriteSortTouroku", "_ccbSpriteSortSeiryoku", "_ccbSpriteSortHp", "_ccbSpriteSortAtk",
        "_ccbSpriteSortHeal", "_ccbSpriteSortRarity", "_ccbSpriteSortCharatype"};

    CCBSceneLayer::bindLayout(layout);
    layout.optional("_ccbButtonBack", m_ccbButtonBack);
    layout.optional("_ccbSortButton", m_ccbSortButton);
    for (int order = 0; order < ORDERS; ++order)
        layout.optional(LABELS[order], m_sortLabels[order]);
}

void CCBSceneButtonList::setSortImage(SortTargetButtonList target)
{
    for (int order = 0; order < ORDERS; ++order) {
        if (m_sortLabels[order])
            m_sortLabels[order]->setVisible(order == static_cast<int>(target));
    }
}

SortTargetButtonList CCBSceneButtonList::getSortTargetNext(SortTargetButtonList target)
{
    const int order = static_cast<int>(target);
    return order < 0 || order >= ORDERS ? SortTargetButtonList::none
                                        : static_cast<SortTargetButtonList>((order + 1) % ORDERS);
}

static bool isOn(const Node* node, const Touch* touch)
{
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

/*
 * Supplies the content and the look of the lists in the other menu. contentMakeData decides which
 * entries there are, and dressRow later reads the same keys back from an entry, so the two must
 * agree on them.
 */
#include "ccb/parts/etc/EtcLists.h"

#include "ccb/LayoutClass.h"
#include "ccb/scene/etc/CCBSceneEtc.h"
#include "ccb/scene/etc/CCBSceneEtcAdvice.h"

using namespace engine;

LAYOUT_CLASS(CCBScenePartsListEtc);
LAYOUT_CLASS(CCBScenePartsListEtcAdvice);
LAYOUT_CLASS(CCBScenePartsListEtcOption);

// ---- The menu

void CCBScenePartsListEtc::contentMakeData()
{
    for (int index = 0; index < CCBSceneEtc::ENTRIES; ++index) {
        // Entries not offered leave no gap, so a row's position isn't its menu index. If entry 1
        // is left out, the second row carries "menuIndex" 2.
        if (!CCBSceneEtc::isOffered(index))
            continue;
        Dictionary* const entry = addEntry();
        entry->set("menuIndex", index);
        entry->set("name", CCBSceneEtc::getEtcContentName(index));
    }
}

void CCBScenePartsListEtc::dressRow(CCBScenePartsButtonEtc& row, const Dictionary& entry)
{
    const int index = entry.integer("menuIndex");
    row.setCaption(entry.text("name"));
    row.showIcon(CCBSceneEtc::getEtcContentIcon(index));
    if (index == CCBSceneEtc::FRIENDS)
        row.setFriendCount();
}

// ---- The help

// The contest has a help screen of its own.
void CCBScenePartsListEtcAdvice::contentMakeData()
{
    addTopics(CCBSceneEtcAdvice::m_advices, "marathon_event");
}

void CCBScenePartsListEtcAdvice::dressRow(CCBScenePartsButtonEtc& row, const Dictionary& entry)
{
    EtcButtonList::dressRow(row, entry);
    // A list looks the same when its button is disabled, while a page turns dark.
    if (entry.integer("islist") == 1)
        row.setBackground("images/layout/button_big.png", "images/layout/button_big.png");
    else
        row.setBackground("images/layout/button_big_2.png", "images/layout/button_big_2_dark.png");
}

// ---- The options

void CCBScenePartsListEtcOption::enter()
{
    CCBScenePartslListContainer::enter();
    // Only once the node is entered is its parent there to be asked. A parent of another type
    // gives null.
    m_scrollView = as<ScrollView>(parent());
}

/*
 * Loads a row's layout and adds it under its tag, centred on the scroll view's content or, without
 * one, on the list itself; an unreadable layout gives null and adds nothing.
 */
#include "ccb/parts/quest/QuestList.h"

#include "ccb/CCBSceneManager.h"
#include "ccb/CCBTimelineNames.h"
#include "ccb/parts/base/CCBScenePartsListScrollView.h"

using namespace engine;

Node* QuestList::addRowNode(std::string_view layout, int tag, float y)
{
    Node* const row = CCBSceneManager::readCCBFromFile("interface/sceneparts/" + std::string(layout));
    if (!row)
        return nullptr;
    row->setPosition((m_scrollView ? m_scrollView->contentSize() : contentSize()).width / 2, y);
    addChild(row, 0, tag);
    return row;
}

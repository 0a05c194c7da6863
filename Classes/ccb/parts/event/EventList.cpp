/*
 * Builds the event lists: entering the stage or calling createList empties the list and lets the
 * subclass's createRows fill it again.
 */
#include "ccb/parts/event/EventList.h"

#include "ccb/parts/event/CCBScenePartsListEventRanking.h"
#include "engine/layout/LayoutReader.h"

using namespace engine;

void EventList::enter()
{
    Layer::enter();
    createList();
}

void EventList::createList()
{
    // Without this a second build, as after changeList, would put its rows below the old ones.
    clear();
    createRows();
}

Node* EventList::readNode(const std::string& layout)
{
    return LayoutReader::readOrEmpty("interface/sceneparts/" + layout + ".ccbi");
}

void EventList::createCaption(const std::string& text)
{
    append(CCBScenePartsEventRankingCaption::readObjFile(text));
}

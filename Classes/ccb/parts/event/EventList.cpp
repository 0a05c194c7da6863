#include "ccb/parts/event/EventList.h"

#include "ccb/parts/event/CCBScenePartsListEventRanking.h"
#include "engine/layout/LayoutReader.h"

using namespace engine;

void EventList::bindLayout(LayoutBindings& layout)
{
    layout.member("m_ccbContent", m_ccbContent);
}

void EventList::enter()
{
    Layer::enter();
    createList();
}

void EventList::createList()
{
    if (!m_ccbContent)
        return;
    m_ccbContent->removeAllChildren();
    m_height = 0;
    createRows();
    setContentSize({contentSize().width, m_height});
    m_ccbContent->setY(m_height);
}

Node* EventList::readNode(const std::string& layout)
{
    return LayoutReader::readOrEmpty("interface/sceneparts/" + layout + ".ccbi");
}

void EventList::append(Node* row, float room)
{
    row->setY(-m_height - row->contentSize().height / 2);
    m_ccbContent->addChild(row);
    m_height += room;
}

void EventList::createCaption(const std::string& text)
{
    if (auto* const caption = readRow<CCBScenePartsEventRankingCaption>("CCBScenePartsEventRankingCaption")) {
        caption->setText(text);
        append(caption);
    }
}

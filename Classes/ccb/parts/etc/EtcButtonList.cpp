/*
 * Turns the content's entries into a column of buttons and passes their taps on. Each row carries
 * its entry as user information, which dressRow uses to fill it before it is added. The height and
 * the row positions rest on the same pitch and have to change together.
 */
#include "ccb/parts/etc/EtcButtonList.h"

#include "ccb/CCBTimelineNames.h"
#include "common/Json.h"
#include "engine/layout/LayoutReader.h"

using namespace engine;

static constexpr float PITCH = 60;

void EtcButtonList::addTopics(const picojson::object& topics, std::string_view ignoredKey)
{
    for (const auto& [id, value] : topics) {
        const picojson::object& topic = json::object(value);
        // A topic with a title is a list, even if it has a subtitle too; with a subtitle alone it
        // is a page, and with neither it is left out.
        const bool isList = json::has(topic, "title");
        // An empty ignoredKey leaves no topic out on account of its key.
        const bool isIgnored = !ignoredKey.empty() && json::text(topic, "key") == ignoredKey;
        if (isIgnored || !(isList || json::has(topic, "subtitle")))
            continue;
        Dictionary* const entry = addEntry();
        entry->set("id", id);
        entry->set("title", json::text(topic, isList ? "title" : "subtitle"));
        entry->set("islist", isList ? 1 : 0);
    }
}

void EtcButtonList::reloadContentSize()
{
    // One pitch more than the rows need: three rows give 240.
    setHeight(PITCH * (m_contentCount + 1));
}

// Rows are made anew, so that none keeps an icon or a badge of its last entry.
void EtcButtonList::createAllCell()
{
    static constexpr char ROW[] = "interface/sceneparts/CCBScenePartsButtonEtc.ccbi";
    static constexpr float LOWERED = 25;

    // m_rows is emptied before the old rows are removed, and other children of the list stay.
    for (const auto& row : std::exchange(m_rows, {}))
        removeChild(row);
    for (int index = 0; index < m_contentCount; ++index) {
        auto* const row = as<CCBScenePartsButtonEtc>(LayoutReader::readOrEmpty(ROW));
        if (!row)
            return;
        // The first entry is at the top: of three rows, the first is at 180 - 25 = 155 and the
        // last at 35. The list must already have a parent, whose width centres the rows.
        row->setPosition(parent()->contentSize().width / 2, PITCH * (m_contentCount - index) - LOWERED);
        row->setDelegate(this);
        row->setUserTag(index);
        row->setUserInfo(content(index));
        dressRow(*row, *row->getUserInfo());
        addChild(row, 0, index);
        m_rows.push_back(row);
    }
}

void EtcButtonList::dressRow(CCBScenePartsButtonEtc& row, const Dictionary& entry)
{
    row.setCaption(entry.text("title"));
}

void EtcButtonList::setMenuControlEnable(bool enabled)
{
    for (const auto& row : m_rows)
        row->getButtonObj()->setEnabled(enabled);
}

void EtcButtonList::pressedListButton(CCBScenePartsListButton* row)
{
    // The list is the delegate of its rows and hands on their taps; without a delegate of its own
    // they are dropped.
    if (m_delegate)
        m_delegate->pressedListButton(row);
}

void EtcButtonList::menuSceneInAnimetion(Node*, Object* entry)
{
    // An entry may have no row, as createAllCell stops when the layout can't be loaded.
    if (CCBScenePartsListButton* const row = rowOf(entry))
        row->runAnimationsForSequenceNamed(CCB_TIMELINE_SCENEIN);
}

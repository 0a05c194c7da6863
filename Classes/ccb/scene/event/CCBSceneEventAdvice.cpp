/*
 * Reads the event's topics from the tips document into the static m_advices and shows them as a
 * list; a tap looks its topic up there by id and opens the page in a dialog. readTopics runs
 * before the list reloads, and onExit empties the topics again. setInputEnabled keeps list, scroll
 * bar and subtitle in step with the dialog.
 */
#include "ccb/scene/event/CCBSceneEventAdvice.h"

#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/parts/base/Labels.h"
#include "ccb/parts/etc/EtcButtonList.h"
#include "common/Json.h"
#include "master/TipsData.h"

#include <algorithm>

using namespace engine;

LAYOUT_CLASS(CCBSceneEventAdvice);

CCBSceneEventAdvice::CCBSceneEventAdvice() : EventScreen({.marquee = "MQ003911"})
{
    // m_backScene is initialised after the base class, so it can be handed over only in the body.
    // It copies m_backSceneName at construction, so a caller has to set that name before the scene
    // is created.
    m_style.backTo = m_backScene.c_str();
}

void CCBSceneEventAdvice::bindLayout(LayoutBindings& layout)
{
    EventScreen::bindLayout(layout);
    layout.member("_ccbScrollView", m_ccbScrollView);
    layout.member("_subtitle", m_subtitle);
    layout.control("pressedDebug:", &CCBSceneEventAdvice::pressedDebug);
}

void CCBSceneEventAdvice::onEntry()
{
    readTopics();
    if (auto* const topics = list<EtcButtonList>()) {
        topics->setDelegate(this);
        topics->reloadContainer();
    }
    showText(m_subtitle, m_heading);
    showListFromTop();
}

// All tips serve when none is the event's.
void CCBSceneEventAdvice::readTopics()
{
    // Held by value, so the tips outlast the release that follows.
    const picojson::object document = json::object(TipsData::createTipsData()->getDataValue());
    TipsData::releaseTipsData();
    // The tips lie one level down, in the document's first value. An empty document has no first
    // value and stands in as its own empty set.
    const picojson::object& tips = document.empty() ? document : json::object(document.begin()->second);
    const auto own = std::ranges::find_if(
        tips, [](const auto& entry) { return json::text(json::object(entry.second), "key") == "marathon_event"; });
    // With an entry of its own the event shows that entry's subitem under its title; otherwise the
    // heading stays empty.
    m_advices = own == tips.end() ? tips : json::object(json::object(own->second), "subitem");
    m_heading = own == tips.end() ? "" : json::text(json::object(own->second), "title");
}

void CCBSceneEventAdvice::pressedListButton(CCBScenePartsListButton* row)
{
    if (!isChoice())
        return;
    playSe(SE_TAP);
    const picojson::object& topic = json::object(m_advices, row->getUserInfo()->text("id"));
    const std::string page = withLineBreaks(json::text(topic, "description"));
    showText(m_subtitle, json::text(topic, "subtitle"));
    openOwnDialog(
        ScreenNotice{json::text(topic, "subtitle"), {page}, ScreenNotice::ok("_dialog_message_ok")}.leftAligned());
    if (isDateChanged())
        openDateChanged();
}

// An open page takes the list's place.
void CCBSceneEventAdvice::setInputEnabled(bool on)
{
    EventScreen::setInputEnabled(on);
    showNode(list<Node>(), !hasOwnDialog());
    showScrollBar(isListLong() && !hasOwnDialog());
    // The subtitle that pressedListButton took from the topic lasts until the input is next
    // switched on.
    if (on)
        showText(m_subtitle, m_heading);
}

/*
 * Walks a tree of help topics read from JSON, with m_path as the stack of levels from the root to
 * the one on show. Each change of level runs in two halves: CHANGE_IN plays, its end lets
 * showLevel() swap the contents, and CHANGE_OUT follows. The topics on show are copied to the
 * static m_advices, where a pressed row's id is looked up. A topic without sub-items opens as a
 * dialog over the hidden list, and closing it takes the same two halves back to the list.
 */
#include "ccb/scene/etc/CCBSceneEtcAdvice.h"

#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/dialog/DialogObj.h"
#include "ccb/parts/card/CardLabels.h"
#include "ccb/parts/etc/EtcButtonList.h"
#include "common/Json.h"
#include "common/QNCommon.h"
#include "master/TipsData.h"

using namespace engine;

LAYOUT_CLASS(CCBSceneEtcAdvice);

// The old list goes, the new one comes.
static constexpr char CHANGE_IN[] = "SceneChangeIn", CHANGE_OUT[] = "SceneChangeOut";
static constexpr char MESSAGE_OK[] = "_dialog_message_ok";

// CHANGE_OUT stands here because changeLevel() takes the readiness away and no other line of this
// class gives it back.
CCBSceneEtcAdvice::CCBSceneEtcAdvice()
    : PageScreen({.marquee = "MQ002811", .readyAfter = {CCB_TIMELINE_SCENEIN, CHANGE_OUT}, .backTo = SCENE_ETC})
{}

void CCBSceneEtcAdvice::bindLayout(LayoutBindings& layout)
{
    PageScreen::bindLayout(layout);
    layout.member("_ccbScrollView", m_ccbScrollView);
    layout.member("_subtitle", m_subtitle);
    layout.control("pressedDebug:", &CCBSceneEtcAdvice::pressedDebug);
    layout.timeline(CHANGE_IN);
}

void CCBSceneEtcAdvice::onEntry()
{
    // A copy, so the topics outlive the release of the tips data on the next line.
    const picojson::object document = json::object(TipsData::createTipsData()->getDataValue());
    TipsData::releaseTipsData();
    // The root's topics are the value of the document's first key. An empty document becomes a
    // root without topics, since begin() of an empty map must not be dereferenced.
    m_path = {{"ヘルプ", document.empty() ? document : json::object(document.begin()->second)}};
    m_list = as<EtcButtonList>(m_ccbScrollView->container());
    m_list->setDelegate(this);
    showLevel();
}

void CCBSceneEtcAdvice::onExit()
{
    // The static would otherwise keep the topics after the screen is gone.
    m_advices.clear();
}

// ---- Levels

void CCBSceneEtcAdvice::showLevel()
{
    const Level& level = m_path.back();
    m_advices = level.topics;
    m_subtitle->setText(level.title);
    m_list->reloadContainer();
    m_list->setVisible(true);
    showScrollBar();
    // A level just opened has no offset yet. One returned to has the offset saved when its topic
    // was pressed.
    if (level.offset)
        m_ccbScrollView->setOffset(*level.offset);
}

void CCBSceneEtcAdvice::changeLevel()
{
    setReady(false);
    run(CHANGE_IN);
}

void CCBSceneEtcAdvice::completedAnimationSequenceNamed(std::string_view timeline)
{
    PageScreen::completedAnimationSequenceNamed(timeline);

    if (timeline == CHANGE_IN) {
        showLevel();
        run(CHANGE_OUT);
    }
}

void CCBSceneEtcAdvice::pressedListButton(CCBScenePartsListButton* row)
{
    if (!isChoice())
        return;
    playSe(SE_TAP);
    // Has to come before the push_back below, after which back() is the new level.
    m_path.back().offset = m_ccbScrollView->offset();
    // The reference points into m_advices, which showLevel() overwrites, so it is good only until
    // the next level is shown.
    const picojson::object& topic = json::object(m_advices, row->getUserInfo()->text("id"));
    if (json::has(topic, "subitem")) {
        m_path.push_back({json::text(topic, "title"), json::object(topic, "subitem")});
        changeLevel();
    } else {
        openMessageDialog(json::text(topic, "subtitle"), json::text(topic, "description"));
    }
    if (isDateChanged())
        openDateChanged();
}

void CCBSceneEtcAdvice::pressedBack(Object* sender, unsigned event)
{
    // With a page open on the second level, the first press closes the page, the second climbs to
    // the root and the third leaves the screen.
    if (!hasOwnDialog() && m_path.size() == 1) {
        PageScreen::pressedBack(sender, event);
        return;
    }
    playSe(SE_BACK);
    if (hasOwnDialog())
        closeOwnDialog();
    else
        m_path.pop_back();
    // Needed after a closed page too, though the path is the same: showLevel() makes the list
    // visible again.
    changeLevel();
}

// ---- Pages

void CCBSceneEtcAdvice::openMessageDialog(const std::string& subtitle, std::string description)
{
    static constexpr int LINES_FOR_CHART = 4;
    static constexpr Point CHART{0, -20};

    ScreenNotice page{subtitle, {withLineBreaks(std::move(description))}, ScreenNotice::ok(MESSAGE_OK)};
    const bool hasChart = subtitle == "属性の優劣";
    // The blank lines make the dialog taller, which leaves room for the chart added below.
    if (hasChart)
        page.texts.insert(page.texts.end(), LINES_FOR_CHART, {" "});
    DialogObj* const dialog = page.leftAligned().build(this);
    if (Sprite* const chart = hasChart ? Sprite::create("images/layout/zokusei.png") : nullptr) {
        chart->setPosition(CHART);
        dialog->addChild(chart, 1);
    }
    m_subtitle->setText(subtitle);
    m_list->setVisible(false);
    showScrollBar(false);
    openOwnDialog(dialog);
}

void CCBSceneEtcAdvice::answerButton(const std::string& name)
{
    if (name != MESSAGE_OK)
        return;
    playSe(SE_TAP);
    closeOwnDialog();
    changeLevel();
}

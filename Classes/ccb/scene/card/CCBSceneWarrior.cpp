/*
 * Runs the menu from which the other unit and team screens are opened. A press in the list arrives
 * as a button whose tag is an index into ENTRIES, and that row gives the scene to open and the
 * parameter it gets. While the tutorial step matches a row of LESSONS, the list is locked except
 * for one entry, and pressing that entry moves the step on. The campaign banner hangs on the
 * power-up entry and is brought up to date in update().
 */
#include "ccb/scene/card/CCBSceneWarrior.h"

#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/navi/TutorialGuide.h"
#include "ccb/obj/base/CCBScrollbarObj.h"
#include "ccb/obj/card/growth/CCBPowerUpCampaignObj.h"
#include "ccb/parts/base/CCBScenePartsListScrollView.h"
#include "ccb/parts/card/CCBScenePartsListWarrior.h"
#include "ccb/scene/card/LocalTeams.h"
#include "ccb/scene/gacha/CCBSceneGacha.h"
#include "common/QNCommon.h"
#include "engine/core/Text.h"
#include "records/CampaignDataList.h"

using namespace engine;

LAYOUT_CLASS(CCBSceneWarrior);

namespace {

struct Entry {
    const char *name, *scene;
    int parameter = 0; // tells the screen that it begins afresh; 0 for none
};
// The order of the rows is a contract: pressedListButton() uses the button's tag as an index
// without a check, and LESSONS names entries by the same constants.
constexpr Entry ENTRIES[WARRIOR_CONTENTS] = {
    {"部隊編成", SCENE_TEAM, 1},
    {"ユニット強化", SCENE_POWER_UP_BASE_SELECT, 2},
    {"限界突破", SCENE_LIMIT_BREAK_BASE_SELECT},
    {"覚醒", SCENE_EVOLUTION_BASE_SELECT},
    {"ユニット･精霊一覧", SCENE_WARRIOR_BOX},
    {"売却", SCENE_WARRIOR_SELL, 1},
};

// At a step of the tutorial only one entry is open, and its press leads to the next step.
struct Lesson {
    int step, entry, nextStep;
};
// A row's position also picks its arrow in m_tutorialArrows, which holds three. A fourth lesson
// needs a larger array and one more arrow node in the layout.
constexpr Lesson LESSONS[] = {{LESSON_DRAWN, WARRIOR_TEAM, LESSON_TEAM},
    {LESSON_TEAM_SAVED, WARRIOR_POWER_UP, LESSON_POWER_UP},
    {LESSON_AWAKENING, WARRIOR_EVOLUTION, LESSON_CHOOSE_SLEEPER}};

}

CCBSceneWarrior::CCBSceneWarrior()
    : FooterScreen({.marquee = "MQ000411",
        .background = BACKGROUND_MENU,
        .readyAfter = {CCB_TIMELINE_SCENEIN, CCB_TIMELINE_SCENEINQUEST, CCB_TIMELINE_SCENEIDLE}})
{}

const char* CCBSceneWarrior::getWarriorContentName(int index)
{
    // An index out of range gives an empty text, not null.
    return index >= 0 && index < WARRIOR_CONTENTS ? ENTRIES[index].name : "";
}

void CCBSceneWarrior::bindLayout(LayoutBindings& layout)
{
    FooterScreen::bindLayout(layout);
    layout.member("m_ccbScrollView", m_ccbScrollView);
    layout.member("m_ccbScrollBar", m_ccbScrollBar);
    // The layout counts its arrows from 1, so index 0 binds _ccbNodeTutorialArrow1.
    for (size_t i = 0; i < m_tutorialArrows.size(); ++i)
        layout.member(format("_ccbNodeTutorialArrow%zu", i + 1), m_tutorialArrows[i]);
    for (const char* timeline :
        {CCB_TIMELINE_SCENEIN, CCB_TIMELINE_SCENEINQUEST, CCB_TIMELINE_SCENEOUT, CCB_TIMELINE_SCENEOUTQUEST})
        layout.timeline(timeline);
}

void CCBSceneWarrior::onEntry()
{
    CCBSceneGacha::downloadCountClear();
    m_bViewBox = true;
    LocalTeams::initTeamData();

    // m_list must be set before initTutorial() and the banner, which both reach into it.
    m_list = as<CCBScenePartsListWarrior>(m_ccbScrollView->container());
    m_list->setDelegate(this);
    m_list->reloadContainer();
    m_ccbScrollBar->follow(m_ccbScrollView);
    m_ccbScrollBar->setVisible(m_ccbScrollView->smallestOffset().y < 0);
    initTutorial();

    m_campaignBanner = CCBPowerUpCampaignObj::addTo(m_list->getMenuCampaignObjNodeType(WARRIOR_POWER_UP));
    scheduleUpdate();
}

void CCBSceneWarrior::initTutorial()
{
    const Lesson* const lesson = std::ranges::find(LESSONS, getTutorialStep(), &Lesson::step);
    if (lesson == std::end(LESSONS))
        return;
    m_ccbScrollView->setTouchLockFlag(true);
    // First all entries are disabled, then the lesson's own is opened again; the other way round
    // it would end up closed too.
    m_list->setMenuControlEnable(false);
    m_list->setMenuControlEnableType(lesson->entry, true);
    showFinger(m_tutorialArrows[lesson - LESSONS]);
    lockFooter(true);
}

void CCBSceneWarrior::update(float)
{
    // Once the screen is leaving, the banner is left as it is.
    if (!m_campaignBanner || isLeaving())
        return;
    int64_t end = 0;
    const int type = CampaignDataList::checkPowerUpCampaignType(QNCommon::getServerClock(), &end);
    m_campaignBanner->onCampaingType(type);
    // Type -1 means that no campaign runs. The banner also goes off when updateCampaingTime()
    // reports false for the campaign's end.
    if (type == -1 || !m_campaignBanner->updateCampaingTime(end))
        m_campaignBanner->off();
}

void CCBSceneWarrior::pressedListButton(CCBScenePartsListButton* button)
{
    // A press is dropped while the list is moving, so that dragging it opens nothing.
    if (!takesInput() || m_ccbScrollView->getMoveFlag())
        return;
    const Entry& entry = ENTRIES[button->getUserTag()];
    playSe(SE_TAP);
    const Lesson* const lesson = std::ranges::find(LESSONS, getTutorialStep(), &Lesson::step);
    if (lesson != std::end(LESSONS)) {
        hideFinger(m_tutorialArrows[lesson - LESSONS]);
        // The step moves on before the scene change is asked for. From LESSON_DRAWN, the press on
        // the team entry sets LESSON_TEAM.
        setTutorialStep(lesson->nextStep);
    }
    // A parameter of 0 is passed as null: the team entry hands over an Integer of 1, the evolution
    // entry nothing.
    setSceneOut(entry.scene, {.parameter = entry.parameter ? Integer::create(entry.parameter) : nullptr});
}

void CCBSceneWarrior::onLeaving()
{
    m_list->callMenuSceneOut(CCBScenePartslListContainer::AT_ONCE);
}

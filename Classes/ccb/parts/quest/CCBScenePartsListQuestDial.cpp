/*
 * Shows the areas of a quest as rows stacked from the bottom up, and animates them in and out.
 * Rows are built hidden and appear through a scene-in, a change-in or, for an area that has just
 * opened, their own step animation. The list listens to the timelines of its rows and counts down
 * the ones still moving, so that its delegate is told once, at the end of the whole movement.
 * Presses on a row and on its story button reach the delegate by separate methods.
 */
#include "ccb/parts/quest/CCBScenePartsListQuestDial.h"

#include "ccb/CCBSoundNames.h"
#include "ccb/CCBTimelineNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/obj/quest/CCBQuestIcon.h"
#include "ccb/parts/base/Labels.h"
#include "common/QNCommon.h"
#include "engine/action/Actions.h"
#include "master/QuestData.h"
#include "save/StoredPlayer.h"

using namespace engine;

LAYOUT_CLASS(CCBScenePartsButtonQuestDial);
LAYOUT_CLASS(CCBScenePartsListQuestDial);

static constexpr char CHANGE_IN[] = "MenuChangeIn", CHANGE_OUT[] = "MenuChangeOut", STEP_IN[] = "StepAnimeIn";
static constexpr float ROW_HEIGHT = 60;

// ---- A row

void CCBScenePartsButtonQuestDial::bindLayout(LayoutBindings& layout)
{
    layout.member("m_ccbOffsetNode", m_ccbOffsetNode);
    layout.member("m_ccbButtonStory", m_ccbButtonStory);
    layout.member("m_ccbNewClear", m_ccbNewClear);
    layout.member("m_ccbHp", m_ccbHp);
    layout.optional("m_ccbCostsStamina", m_ccbCostsStamina);
    layout.optional("m_ccbCostsKey", m_ccbCostsKey);
    layout.member("m_ccbBattle", m_ccbBattle);
    layout.member("m_ccbAreaName", m_ccbAreaName);
    layout.member("_ccbButton", m_ccbButton);
    layout.control("pressedButton:", &CCBScenePartsButtonQuestDial::pressedButton);
    layout.control("pressedStoryButton:", &CCBScenePartsButtonQuestDial::pressedStoryButton);
    layout.callback("playSE_01028:", &CCBScenePartsButtonQuestDial::playOpeningSound);
    // The same four names are the ones completedAnimationSequenceNamed() of the list acts on; a
    // timeline missing in either place would leave its counters waiting.
    for (const char* timeline : {CCB_TIMELINE_SCENEIN, CHANGE_IN, CHANGE_OUT, STEP_IN})
        layout.timeline(timeline);
}

// The story button lies on the row's own.
void CCBScenePartsButtonQuestDial::enter()
{
    CCBScenePartsListButton::enter();
    if (m_ccbButton)
        m_ccbButton->setTouchPriority(2);
    if (m_ccbButtonStory)
        m_ccbButtonStory->setTouchPriority(1);
}

// The area is kept as user info first, because getSerialId(), getLocationId() and
// startStepAnimation() read it later.
void CCBScenePartsButtonQuestDial::showArea(Dictionary* area, int staminaMax)
{
    setUserInfo(area);
    setContentType(area->text("id"), area->integer("state"));
    setState(area->integer("state"), area->integer("missionState"));
    setStepAnimation(area->boolean("stepAnime"));
    const std::string quest = area->text("questId");
    // Event and tower quests both count as events here, so their rows show the key sign and no
    // stamina cost.
    setStamina(area->integer("stamina"), staminaMax, QNCommon::isEventQuest(quest) || QNCommon::isTowerQuest(quest));
    showText(m_ccbAreaName, area->text("name"));
    showNumber(m_ccbBattle, area->integer("battle"));
}

// The first story is offered once the area is no longer new, the second only when it is cleared,
// and each only if its scenario file exists. Either is enough to show the button.
void CCBScenePartsButtonQuestDial::setContentType(const std::string& areaId, int state)
{
    const bool hasFirstStory = state != QUEST_NEW && QuestData::isExistFirstScenarioFile(areaId);
    m_hasSecondStory = state == QUEST_CLEARED && QuestData::isExistSecondScenarioFile(areaId);
    showNode(m_ccbButtonStory, hasFirstStory || m_hasSecondStory);
}

// The mission state is accepted but has no effect on the row.
void CCBScenePartsButtonQuestDial::setState(int state, int)
{
    showQuestState(m_ccbNewClear, state);
}

void CCBScenePartsButtonQuestDial::setStamina(int cost, int staminaMax, bool isEvent)
{
    static constexpr Colour OUT_OF_REACH{255, 0, 0};

    // The signs are optional in the layout and are switched only as a pair; with one missing, the
    // other stays as the layout has it.
    if (m_ccbCostsStamina && m_ccbCostsKey) {
        m_ccbCostsStamina->setVisible(!isEvent);
        m_ccbCostsKey->setVisible(isEvent);
    }
    if (!m_ccbHp)
        return;
    m_ccbHp->setVisible(!isEvent);
    m_ccbHp->setText(std::to_string(cost));
    // Measured against the player's maximum, not the stamina left now: a cost of 30 is red with a
    // maximum of 25 and white with 30.
    m_ccbHp->setColor(staminaMax < cost ? OUT_OF_REACH : WHITE);
}

std::string CCBScenePartsButtonQuestDial::getSerialId() const
{
    return getUserInfo() ? getUserInfo()->text("id") : "";
}

std::string CCBScenePartsButtonQuestDial::getLocationId() const
{
    return getUserInfo() ? getUserInfo()->text("locationId") : "";
}

void CCBScenePartsButtonQuestDial::startStepAnimation()
{
    // Clearing the flag takes the row out of the waiting ones, so the list's nextToOpen() finds
    // the following area next time. An area that is still locked comes in with the ordinary change
    // animation; both timelines end in the list's didMenuInAnimation().
    m_stepAnimation = false;
    const bool isLocked = getUserInfo() && getUserInfo()->integer("state") == QUEST_LOCKED;
    runAnimationsForSequenceNamed(isLocked ? CHANGE_IN : STEP_IN);
    setVisible(true);
}

void CCBScenePartsButtonQuestDial::pressedStoryButton(Object*, unsigned)
{
    // Goes through the parent, so it works only while the row is a direct child of the list;
    // elsewhere the press is dropped.
    if (auto* const dial = as<CCBScenePartsListQuestDial>(parent()))
        dial->pressedStoryButton(this);
}

void CCBScenePartsButtonQuestDial::playOpeningSound(Node*)
{
    playSe("se/se_01028");
}

// ---- Building the list

void CCBScenePartsListQuestDial::exit()
{
    // Rows are cut off before the list leaves, so that no timeline reports to it afterwards.
    setAnimationDelegateNullButtons();
    QuestList::exit();
}

void CCBScenePartsListQuestDial::setAnimationDelegateNullButtons()
{
    for (const Row* row : rows<Row>())
        Timelines::of(row)->setListener(nullptr);
}

// Only remembered here; the rows change when contentMakeData() next runs.
void CCBScenePartsListQuestDial::setContentType(int storyType, int listKind)
{
    m_storyType = storyType;
    m_listKind = listKind;
}

void CCBScenePartsListQuestDial::resetContent()
{
    // Also cancels the delayed end calls that callMenuChangeIn() and callMenuChangeOut() start
    // when there are no rows. Otherwise one could reach the delegate in the middle of the new
    // build.
    stopActions();
    reloadContainer();
}

void CCBScenePartsListQuestDial::contentMakeData()
{
    QuestData::QuestList quests;
    if (m_listKind == 0)
        QuestData::createNormalData(quests, m_storyType);
    else if (m_listKind == 1)
        QuestData::createSpecialData(quests);
    else
        QuestData::createCharacterData(quests, false);
    m_contentArray = QuestData::getAreaContentData(quests, true);
}

void CCBScenePartsListQuestDial::reloadContentSize()
{
    // One row height more than the rows need: four areas give 300, with the rows at 35, 95, 155
    // and 215.
    setHeight(ROW_HEIGHT * (m_contentCount + 1));
}

void CCBScenePartsListQuestDial::createAllCell()
{
    static constexpr float LOWEST = 35;

    // The old rows lose their listener before they are removed, and the counters restart, so
    // nothing from the former build is counted against the new one.
    setAnimationDelegateNullButtons();
    removeAllChildren();
    m_inAnimationCount = m_outAnimationCount = 0;
    const SavePlayerData player = storedPlayer();
    for (int i = 0; i < m_contentCount; ++i) {
        Row* const row = addRow<Row>("CCBScenePartsButtonQuestDial.ccbi", i, LOWEST + ROW_HEIGHT * i);
        if (!row)
            return;
        // Stays hidden until bringIn() or the row's startStepAnimation() shows it.
        row->setVisible(false);
        row->setDelegate(this);
        row->showArea(content(i), player.staminaMax);
        Timelines::of(row)->setListener(this);
    }
}

// ---- Finding rows

CCBScenePartsButtonQuestDial* CCBScenePartsListQuestDial::getOpenTopButton() const
{
    const std::vector<Row*> all = rows<Row>();
    // Searches backwards. If only the last row is waiting to open, the one before it is returned.
    const auto found = std::find_if(all.rbegin(), all.rend(), [](const Row* row) { return !row->getStepAnimeFlag(); });
    return found == all.rend() ? nullptr : *found;
}

CCBScenePartsButtonQuestDial* CCBScenePartsListQuestDial::getButtonFromSerialId(const std::string& areaId) const
{
    const std::vector<Row*> all = rows<Row>();
    const auto found = std::ranges::find(all, areaId, &Row::getSerialId);
    return found == all.end() ? nullptr : *found;
}

// The first row that still has its step flag. Since starting the animation clears the flag,
// repeated calls walk through the waiting areas in order.
CCBScenePartsButtonQuestDial* CCBScenePartsListQuestDial::nextToOpen() const
{
    const std::vector<Row*> all = rows<Row>();
    const auto found = std::ranges::find_if(all, &Row::getStepAnimeFlag);
    return found == all.end() ? nullptr : *found;
}

// ---- Rows come and go

void CCBScenePartsListQuestDial::callMenuSceneIn(int pace)
{
    QuestList::callMenuSceneIn(pace);
    // Rows waiting for their step animation are left out, because bringIn() skips them and they
    // would never report an end. With five rows and two waiting, three ends are expected. With
    // none expected, the end is reported at once.
    m_inAnimationCount = m_contentCount - getStepAnimationCount();
    if (m_inAnimationCount <= 0)
        didMenuInAnimation();
}

void CCBScenePartsListQuestDial::callMenuChangeIn(int pace)
{
    static constexpr float WITHOUT_ROWS = 0.5f; // seconds

    m_inAnimationCount = m_contentCount - getStepAnimationCount();
    animateRows(pace, static_cast<RowAnimation>(&CCBScenePartsListQuestDial::menuChangeInAnimetion));
    // No timeline will finish in this case, so a delayed call stands in for it and the delegate
    // still gets its signal.
    if (m_inAnimationCount <= 0)
        run(sequence({delay(WITHOUT_ROWS), call(this, &CCBScenePartsListQuestDial::didMenuInAnimation)}));
}

void CCBScenePartsListQuestDial::callMenuChangeOut(int pace, int storyType)
{
    static constexpr float WITHOUT_ROWS = 1; // seconds

    // With no data built yet, the call does nothing: the story type is not taken over and the
    // delegate is not told.
    if (!m_contentArray)
        return;
    m_storyType = storyType;
    // Counts the waiting rows too, unlike the way in, since menuChangeOutAnimetion() plays on a
    // row whatever its step flag. The new story type serves the next build, not the rows now
    // leaving.
    m_outAnimationCount = m_contentCount;
    animateRows(pace, static_cast<RowAnimation>(&CCBScenePartsListQuestDial::menuChangeOutAnimetion));
    if (m_outAnimationCount <= 0)
        run(sequence({delay(WITHOUT_ROWS), call(this, &CCBScenePartsListQuestDial::didMenuOutAnimation)}));
}

void CCBScenePartsListQuestDial::bringIn(Object* element, std::string_view timeline)
{
    auto* const row = as<Row>(rowOf(element));
    // A waiting row must stay hidden here; showing it would spoil its own opening later.
    if (!row || row->getStepAnimeFlag())
        return;
    row->runAnimationsForSequenceNamed(timeline);
    row->setVisible(true);
}

void CCBScenePartsListQuestDial::menuSceneInAnimetion(Node*, Object* element)
{
    bringIn(element, CCB_TIMELINE_SCENEIN);
}

void CCBScenePartsListQuestDial::menuChangeInAnimetion(Node*, Object* element)
{
    bringIn(element, CHANGE_IN);
}

void CCBScenePartsListQuestDial::menuChangeOutAnimetion(Node*, Object* element)
{
    if (CCBScenePartsListButton* const row = rowOf(element))
        row->runAnimationsForSequenceNamed(CHANGE_OUT);
}

void CCBScenePartsListQuestDial::completedAnimationSequenceNamed(std::string_view timeline)
{
    // The three ways in share one counter, so they end in the same call to the delegate.
    if (timeline == CCB_TIMELINE_SCENEIN || timeline == CHANGE_IN || timeline == STEP_IN)
        didMenuInAnimation();
    else if (timeline == CHANGE_OUT)
        didMenuOutAnimation();
}

// Whether the row that has come to rest was the last that moved.
static bool wasLast(int& moving)
{
    // From 3 the answers are false, false, true. Stopping at 0 makes a call with nothing moving
    // answer true as well, which the paths without rows rely on to reach the delegate.
    moving = std::max(moving - 1, 0);
    return moving == 0;
}

void CCBScenePartsListQuestDial::didMenuInAnimation()
{
    if (wasLast(m_inAnimationCount) && m_delegate)
        m_delegate->didMenuInAnimation();
}

void CCBScenePartsListQuestDial::didMenuOutAnimation()
{
    if (wasLast(m_outAnimationCount) && m_delegate)
        m_delegate->didMenuOutAnimation();
}

// ---- Areas that have just opened

int CCBScenePartsListQuestDial::getStepAnimationCount() const
{
    return static_cast<int>(std::ranges::count_if(rows<Row>(), &Row::getStepAnimeFlag));
}

// Only looks: the area named here is the one the next startStepAnimation() will open.
std::optional<std::string> CCBScenePartsListQuestDial::getTopStepAnimationSerialId() const
{
    const Row* const row = nextToOpen();
    return row ? std::optional(row->getSerialId()) : std::nullopt;
}

std::optional<std::string> CCBScenePartsListQuestDial::startStepAnimation()
{
    Row* const row = nextToOpen();
    if (!row)
        return std::nullopt;
    row->startStepAnimation();
    // One row moves, so its end alone tells the delegate. This overwrites the count of rows still
    // coming in, so start a step only after they have come to rest, and the next one after
    // didMenuInAnimation().
    m_inAnimationCount = 1;
    return row->getSerialId();
}

// ---- Presses

void CCBScenePartsListQuestDial::pressedListButton(CCBScenePartsListButton* row)
{
    if (takesPress() && m_delegate)
        m_delegate->selectDialMenu(row);
}

// Called by the row itself through its parent, not by way of the row's delegate.
void CCBScenePartsListQuestDial::pressedStoryButton(CCBScenePartsListButton* row)
{
    if (takesPress() && m_delegate)
        m_delegate->selectStoryMenu(row);
}

/*
 * Runs the quest map as a chain of views: m_step says which view is there or on its way, and
 * m_nPhaseType whether the story's map or one of the two lists is meant. A tap starts a timeline
 * and moves the step on; completedAnimationSequenceNamed takes the end of that timeline as the cue
 * for the next view. setInputEnabled lets touches through by step. The chosen quest and area are
 * kept in DungeonSelect, while the statics of the class outlive the scene. onEntry has to take the
 * lists and build the pages before it shows a view.
 */
#include "ccb/scene/quest/CCBSceneQuest.h"

#include "ccb/CCBSceneManager.h"
#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/PictureCaches.h"
#include "ccb/obj/base/CCBScrollbarObj.h"
#include "ccb/obj/card/ThumbnailSprite.h"
#include "ccb/parts/base/CCBScenePartsFooter.h"
#include "ccb/parts/base/CCBScenePartsListScrollView.h"
#include "ccb/scene/event/CCBSceneQuestEventTop.h"
#include "ccb/scene/event/CCBSceneQuestTowerTop.h"
#include "ccb/scene/event/teams/CCBSceneMatchlessQuestTop.h"
#include "ccb/scene/gacha/CCBSceneGacha.h"
#include "ccb/scene/quest/ChosenQuest.h"
#include "ccb/scene/story/CCBSceneScenario.h"
#include "common/QNCommon.h"
#include "framework/QNResourceManager.h"
#include "master/QuestData.h"
#include "puzzle/PuzzleManager.h"
#include "records/DungeonSelect.h"
#include "records/EventQuestInfo.h"
#include "records/FriendList.h"
#include "save/StoredPlayer.h"

using namespace engine;

LAYOUT_CLASS(CCBSceneQuest);

namespace {

// The timelines of the world map and of the two lists, by phase.
struct PhaseTimelines {
    const char *in, *idle, *out, *toAreas;
};

}

// Indexed by Phase, so the order must stay story, special, character. The story can do without an
// idle timeline, because showList, which runs that entry, is reached only in the other two phases.
static constexpr PhaseTimelines PHASES[] = {
    {"SceneMapIn", nullptr, "SceneMapOut", "SceneChangeScenarioToArea"},
    {"SceneSpecialIn", "SceneSpecial", "SceneSpecialOut", "SceneChangeSpecialToArea"},
    {"SceneCharacterIn", "SceneCharacter", "SceneCharacterOut", "SceneChangeCharacterToArea"},
};
static constexpr char AREAS_IN[] = "SceneInArea", AREAS_IDLE[] = "SceneIdleArea", AREAS_OUT[] = "SceneOutArea";
static constexpr char AREAS_TO_WORLD[] = "SceneChangeAreaToScenario", TO_HELPERS[] = "SceneToFriendHelp";
static constexpr char OPENING_IN[] = "SceneReleaseInArea", OPENING_OUT[] = "SceneReleaseOutArea";
static constexpr char CHAPTER_OPENED[] = "SceneReleaseOutQuest";

// Defined here, where CCBScenePartsListScrollView and CCBScrollbarObj are complete types; the
// header only declares them, yet has members that refer to them.
CCBSceneQuest::CCBSceneQuest() = default;
CCBSceneQuest::~CCBSceneQuest() = default;

void CCBSceneQuest::bindLayout(LayoutBindings& layout)
{
    FooterScreen::bindLayout(layout);
    layout.member("m_ccbScrollView", m_ccbScrollView);
    layout.member("m_ccbWorldViewNode", m_ccbWorldViewNode);
    layout.member("m_ccbQuestName", m_ccbQuestName);
    layout.member("m_ccbBackButton", m_ccbBackButton);
    layout.member("m_ccbNodeTutorialArrow1", m_ccbNodeTutorialArrow1);
    layout.member("m_ccbStoryReleaseText", m_ccbStoryReleaseText);
    layout.member("m_ccbGuerrillaNode", m_ccbGuerrillaNode);
    layout.member("m_ccbGachaBannerNode", m_ccbGachaBannerNode);
    layout.member("m_ccbEventButton", m_ccbEventButton);
    layout.member("m_ccbExitButton", m_ccbExitButton);
    layout.member("m_ccbCharacterButton", m_ccbCharacterButton);
    layout.member("m_ccbSpecialButton", m_ccbSpecialButton);
    layout.member("m_ccbSpecialDungeonNode", m_special.node);
    layout.member("m_ccbSpecialScrollView", m_special.view);
    layout.member("m_ccbSpecialScrollBar", m_special.bar);
    layout.member("m_ccbCharacterDungeonNode", m_character.node);
    layout.member("m_ccbCharacterScrollView", m_character.view);
    layout.member("m_ccbCharacterScrollBar", m_character.bar);
    layout.member("_ccbBG", m_ccbBG);
    layout.member("_ccbArrowLeft", m_ccbArrowLeft);
    layout.member("_ccbArrowRight", m_ccbArrowRight);
    layout.control("pressedExit:", &CCBSceneQuest::pressedExit);
    layout.control("pressedCharacter:", &CCBSceneQuest::pressedCharacter);
    layout.control("pressedSpecial:", &CCBSceneQuest::pressedSpecial);
    layout.control("pressedArrowLeft:", &CCBSceneQuest::pressedArrowLeft);
    layout.control("pressedArrowRight:", &CCBSceneQuest::pressedArrowRight);
    layout.callback("playSE_01027:", &CCBSceneQuest::playReleaseSound);
    layout.callback("playSE_01028:", &CCBSceneQuest::playOpeningSound);
    for (const char* timeline : {CCB_TIMELINE_SCENEIDLE, CCB_TIMELINE_SCENEOUT, AREAS_IN, AREAS_IDLE, AREAS_OUT,
             AREAS_TO_WORLD, TO_HELPERS, OPENING_IN, OPENING_OUT, CHAPTER_OPENED})
        layout.timeline(timeline);
    for (const PhaseTimelines& phase : PHASES) {
        // The idle timeline is left out: it is null for the story, and
        // completedAnimationSequenceNamed waits for the end of none of them.
        for (const char* timeline : {phase.in, phase.out, phase.toAreas})
            layout.timeline(timeline);
    }
}

// ---- Coming

static int phaseOf(const std::string& questId)
{
    // The special test goes first, so an id that passed both tests would count as special. An id
    // that passes neither belongs to the story.
    if (QNCommon::isSpecialQuestId(questId))
        return CCBSceneQuest::PHASE_SPECIAL;
    return QNCommon::isAdvancedQuestId(questId) ? CCBSceneQuest::PHASE_CHARACTER : CCBSceneQuest::PHASE_STORY;
}

void CCBSceneQuest::onEntry()
{
    CCBSceneGacha::downloadCountClear();
    // The flag is cleared as it is read, so that only the opening that asked for it drops
    // pictures.
    if (std::exchange(m_removeNoUseResource, false))
        dropUnusedPictures();
    ThumbnailSprite::removeUnusedTexture();
    QNResourceManager::sharedSoundManager()->playSoundBgm(BGM_TITLE, true, false);

    // Reading the wish resets it, so that a later opening that asks for nothing shows the world.
    const int view = std::exchange(m_nStartViewMode, VIEW_WORLD);
    choosePhase(view);
    m_isTutorial = getTutorialStep() == LESSON_AWAKENED;
    // This overrides the chapter that choosePhase may have set, and must come before createWorld,
    // which builds the pages from m_nStoryType.
    if (m_isTutorial)
        m_nStoryType = 1;
    m_ccbBackButton->setEnabled(!m_isTutorial);

    takeLists();
    createWorld();
    checkGuerrillaQuestId();
    // update uses m_pages without a check, so it may be scheduled only after createWorld.
    scheduleUpdate();

    showFirstView(view);

    // The level is looked at only if the cost check answers false.
    if (!checkTeamCostOverQuest())
        checkPlayerLevel(storedPlayer().rank);
}

// For the areas, the quest in DungeonSelect decides the phase, so questId must be set before the
// scene opens. Only a story quest also changes the chapter; a quest from a list leaves
// m_nStoryType as it was, and the map behind the list keeps its page.
void CCBSceneQuest::choosePhase(int view)
{
    m_nPhaseType = view == VIEW_SPECIAL_LIST ? PHASE_SPECIAL : PHASE_STORY;
    if (view == VIEW_AREAS) {
        m_nPhaseType = phaseOf(DungeonSelect::questId);
        if (m_nPhaseType == PHASE_STORY)
            m_nStoryType = QuestData::getStoryType(DungeonSelect::questId);
    }
}

void CCBSceneQuest::takeLists()
{
    m_dial = as<CCBScenePartsListQuestDial>(m_ccbScrollView->container());
    m_dial->setDelegate(this);
    m_specialList = as<CCBScenePartsListQuestSpecial>(m_special.view->container());
    m_specialList->setDelegate(this);
    m_characterList = as<CCBScenePartsListQuestCharacter>(m_character.view->container());
    m_characterList->setDelegate(this);
}

void CCBSceneQuest::showFirstView(int view)
{
    if (view == VIEW_AREAS) {
        // Only the usual opening timeline is replaced. Another one, such as the one that
        // backToAreas names on the helper screen, runs on.
        if (getAnimationManager()->running() == CCB_TIMELINE_SCENEIN)
            run(AREAS_IN);
        // The step comes before showBackground, which shows the tower's ground only during
        // Step::toAreas.
        setStep(Step::toAreas);
        showBackground();
        fillAreas();
        m_dial->callMenuSceneIn(QuestList::STAGGERED);
    } else if (view == VIEW_SPECIAL_LIST) {
        showPhase();
    } else {
        // Nothing is started here; the end of CCB_TIMELINE_SCENEIDLE calls showWorld, which opens
        // the map for touches.
        setStep(Step::toWorld);
    }
}

void CCBSceneQuest::update(float)
{
    if (m_special.node->isVisible())
        m_specialList->myUpdate();
    if (CCBScenePartsWorld* const world = m_pages->world())
        world->myUpdate();
    updateGuerrillaQuest();
}

// ---- Steps and input

void CCBSceneQuest::setStep(Step step)
{
    // Stored before setReady, since setInputEnabled decides by m_step. The finger goes with each
    // change of step, so whoever wants it shown must call showFinger after setStep, as showWorld
    // does.
    m_step = step;
    hideFinger(m_ccbNodeTutorialArrow1);
    setReady(step == Step::world || step == Step::list || step == Step::areas);
}

void CCBSceneQuest::setInputEnabled(bool on)
{
    FooterScreen::setInputEnabled(on);
    // The pages are made last, after takeLists, so once they exist the dial and both lists used
    // below exist too.
    if (!m_pages)
        return;
    // At most one of the three is true. In Step::list, for example, the lists and the exit,
    // special and character buttons take touches, while the pages, arrows and areas do not. With
    // on false all three are false and everything is shut.
    const bool onWorld = on && m_step == Step::world, onList = on && m_step == Step::list;
    const bool onAreas = on && m_step == Step::areas;

    m_pages->setTouchEnabled(onWorld);
    m_pages->setIconsEnabled(onWorld);
    // turnPage refuses while this is set, so a page movement whose end was never reported can't
    // block the arrows after input changes.
    m_isPageMoving = false;
    for (Button* button : {m_ccbArrowLeft.get(), m_ccbArrowRight.get(), m_ccbEventButton->getButtonObj()})
        button->setTouchEnabled(onWorld && !m_isTutorial);
    for (Button* button : {m_ccbExitButton.get(), m_ccbSpecialButton.get(), m_ccbCharacterButton.get()})
        button->setTouchEnabled((onWorld || onList) && !m_isTutorial);

    m_special.view->setTouchEnabled(onList);
    m_character.view->setTouchEnabled(onList);
    m_specialList->setTouchButtonEnabled(onList);
    m_characterList->setTouchButtonEnabled(onList);

    m_ccbScrollView->setTouchEnabled(onAreas);
    m_dial->setTouchButtonEnabled(onAreas);
    m_ccbBackButton->setTouchEnabled(onAreas);
}

void CCBSceneQuest::completedAnimationSequenceNamed(std::string_view timeline)
{
    FooterScreen::completedAnimationSequenceNamed(timeline);
    // Once the scene is leaving, the end of a timeline must not bring in another view.
    if (isLeaving())
        return;

    const PhaseTimelines& phase = PHASES[m_nPhaseType];
    const bool isStory = m_nPhaseType == PHASE_STORY;
    // All phases are compared, not just the current one, because toggleList has already changed
    // m_nPhaseType when the old view's timeline ends. From the special list to the characters,
    // \"SceneSpecialOut\" ends while the phase is PHASE_CHARACTER, and showPhase then runs
    // \"SceneCharacterIn\".
    const auto endsPhase = [&](const PhaseTimelines& any) { return timeline == any.out; };
    // Coming back from the areas, a list has to be brought in again by showPhase. For the story
    // the end of AREAS_TO_WORLD does nothing here, and showWorld waits for CCB_TIMELINE_SCENEIDLE.
    if (std::ranges::any_of(PHASES, endsPhase) || (timeline == AREAS_TO_WORLD && !isStory)) {
        showPhase();
    } else if (timeline == phase.in) {
        isStory ? showWorld() : showList();
    } else if (timeline == CHAPTER_OPENED || (timeline == CCB_TIMELINE_SCENEIDLE && isStory)) {
        showWorld();
    } else if (timeline == phase.toAreas) {
        m_dial->callMenuChangeIn(QuestList::STAGGERED);
    } else if (timeline == AREAS_IDLE) {
        // This is one half of what showAreasWhenSettled waits for; didMenuInAnimation brings the
        // other. They may come in either order.
        m_isAreaViewIn = true;
        showAreasWhenSettled();
    } else if (timeline == OPENING_IN) {
        openNextArea();
    } else if (timeline == OPENING_OUT) {
        showAreas();
    }
}

// ---- The world map

void CCBSceneQuest::createWorld()
{
    static constexpr int TAG = -99;

    m_pages = engine::create<WorldPages>(m_nStoryType, m_isAllClear, this);
    m_pages->setDelegate(this);
    m_ccbWorldViewNode->addChild(m_pages, 0, TAG);
    // The first page is reported by hand like one that was scrolled to, so that the arrows, the
    // chapter and the neighbouring pages are right before the player scrolls.
    scrollLayerScrolledToPageNumber(m_pages, m_pages->getCurrentScreen());
    m_ccbEventButton->setDelegate(this);
    m_ccbEventButton->setVisible(!m_isTutorial && EventQuestInfo::isOpen());
}

void CCBSceneQuest::showWorld()
{
    setStep(Step::world);
    if (m_isTutorial)
        showFinger(m_ccbNodeTutorialArrow1);
}

void CCBSceneQuest::turnPage(int way)
{
    // The target page isn't checked against the ends. That rests on the arrows, which
    // scrolledToPageNumber hides there: of 5 pages, page 0 has no left arrow and page 4 no right
    // one.
    if (isChoosingQuest() && !m_isPageMoving)
        m_pages->moveToPage(m_pages->getCurrentScreen() + way);
}

void CCBSceneQuest::scrollLayerScrollingStarted(PagedScrollLayer*)
{
    m_isPageMoving = true;
    // The icons are off while the page moves, so that a drag which ends on one doesn't choose its
    // quest.
    m_pages->setIconsEnabled(false);
}

void CCBSceneQuest::scrollLayerScrollingMoved(PagedScrollLayer* layer)
{
    scrollLayerScrollingStarted(layer);
    playSe(SE_PAGE);
}

void CCBSceneQuest::scrollLayerScrolledToPageNumber(PagedScrollLayer*, int page)
{
    m_nStoryType = m_pages->chapter();
    m_isPageMoving = false;
    m_pages->keepNeighbours();
    // A page may come to rest while input is held or another view is coming, so the icons return
    // only if the map itself takes touches.
    m_pages->setIconsEnabled(takesInput() && m_step == Step::world);
    m_ccbArrowLeft->setVisible(page > 0);
    m_ccbArrowRight->setVisible(page < m_pages->getTotalScreens() - 1);
}

void CCBSceneQuest::pressedExit(Object*, unsigned)
{
    if (m_nPhaseType != PHASE_STORY) {
        // Toggling the phase that is already open leads back to the story, so on a list this
        // button closes the list instead of leaving the screen.
        toggleList(m_nPhaseType);
    } else if (isChoosingQuest()) {
        playSe(SE_TAP);
        setSceneOut(SCENE_MYPAGE);
    }
}

void CCBSceneQuest::pressedQuestEventButton(CCBScenePartsButtonQuestEvent*)
{
    playSe(SE_TAP);
    leadBackToMap();
    EventQuestInfo::setEventTopParam(FROM_MAP, "");
    setSceneOut(SCENE_QUEST_EVENT_TOP);
}

// ---- The lists over it

// What shows goes out first; the end of that brings in what the phase says by then.
void CCBSceneQuest::toggleList(int phase)
{
    if (!isChoosingQuest())
        return;
    playSe(SE_TAP);
    setStep(Step::switching);
    // The timeline must be started before the phase changes, since it is the old view that goes
    // out. Pressing special on the special list then gives PHASE_STORY; pressing character there
    // gives PHASE_CHARACTER.
    run(PHASES[m_nPhaseType].out);
    m_nPhaseType = m_nPhaseType == phase ? PHASE_STORY : phase;
}

void CCBSceneQuest::showPhase()
{
    // Also keeps showBackground from choosing the tower's ground when questId still names a tower
    // quest.
    setStep(Step::switching);
    showBackground();
    run(PHASES[m_nPhaseType].in);
    if (m_nPhaseType == PHASE_STORY)
        return;
    // The special list is reset each time it comes in, the character list is filled once for each
    // scene. The story has returned above, which panel() relies on: it takes any phase but
    // PHASE_SPECIAL for the characters.
    if (m_nPhaseType == PHASE_SPECIAL)
        m_specialList->resetIcon();
    else if (!std::exchange(m_hasCharacterList, true))
        m_characterList->reloadContainer();
    panel(m_nPhaseType).bar->follow(panel(m_nPhaseType).view);
}

void CCBSceneQuest::updateSpecialList()
{
    m_specialList->resetIcon();
    m_special.bar->follow(m_special.view);
}

void CCBSceneQuest::showList()
{
    run(PHASES[m_nPhaseType].idle);
    setStep(Step::list);
}

// The lists and their areas have a ground of their own; the story's areas lie over the map.
void CCBSceneQuest::showBackground()
{
    const bool hasGround = m_nPhaseType != PHASE_STORY;
    // Needs both the step and the quest: questId keeps its value after the player has gone back,
    // so it alone doesn't say that the tower's areas are coming.
    const bool inTower = m_step == Step::toAreas && QNCommon::isTowerQuest(DungeonSelect::questId);
    m_ccbBG->setVisible(hasGround);
    m_ccbWorldViewNode->parent()->setVisible(!hasGround);
    if (hasGround) {
        // In rgb565 a pixel takes two bytes, half of what 32-bit colour needs, at the price of
        // having no alpha.
        QNCommon::reloadSpritePixelFormat(
            m_ccbBG, inTower ? BACKGROUND_TOWER : BACKGROUND_QUEST_LISTS, PixelFormat::rgb565);
    }
}

// ---- Choosing a quest

void CCBSceneQuest::selectIconMenu(CCBQuestIcon* icon)
{
    chooseQuest(*icon->getQuestData());
}

void CCBSceneQuest::selectCharacterMenu(CCBScenePartsButtonQuestCharacter* row)
{
    chooseQuest(*row->getQuestData());
}

// The quest may have closed while its list was open.
void CCBSceneQuest::selectSpecialMenu(CCBScenePartsButtonQuestSpecial* row)
{
    const Dictionary& quest = *row->getQuestData();
    // If the ticket check answers true, the tap ends here and the quest isn't chosen.
    if (checkTicket(*row))
        return;
    // The state is asked for anew by id, whereas chooseQuest goes by the releaseState in the row's
    // own data. A closed quest gets a dialog, and the list is refreshed.
    if (QNCommon::releaseQuestId(quest.text("id")) != QNCommon::QUEST_CLOSED) {
        chooseQuest(quest);
        return;
    }
    playSe(SE_TAP);
    openQuestTimeLimitErrorDialog();
    updateSpecialList();
}

void CCBSceneQuest::chooseQuest(const Dictionary& quest)
{
    const std::string id = DungeonSelect::questId = quest.text("id");
    const bool isLocked = quest.integer("state") == QUEST_LOCKED;
    playSe(isLocked ? SE_REFUSED : SE_TAP);
    // A locked quest has sounded refused; one that is merely not open sounds like a normal tap,
    // but goes no further either.
    if (isLocked || quest.integer("releaseState") != QNCommon::QUEST_OPEN)
        return;

    // For a quest that is neither an event's nor the tower's the flag makes no difference, as
    // leaveForEventTop finds no entrance for it.
    const bool skipsTop = QNCommon::isTowerQuest(id) ? CCBSceneQuestTowerTop::getQuestFirstShowFlag()
                                                     : CCBSceneQuestEventTop::getQuestFirstShowFlag();
    leadBackToMap();
    if (!skipsTop && leaveForEventTop({}))
        return;
    setStep(Step::toAreas);
    fillAreas();
    run(PHASES[m_nPhaseType].toAreas);
}

// An earlier visit to an event's entrance may have begun on my page and ended elsewhere.
void CCBSceneQuest::leadBackToMap()
{
    CCBSceneQuestEventTop::IsTransitioinFromHome = CCBSceneQuestTowerTop::IsTransitioinFromHome = false;
}

// The ranking event and the tower have an entrance of their own between the map and their areas.
bool CCBSceneQuest::leaveForEventTop(Way way)
{
    if (QNCommon::isEventQuest(DungeonSelect::questId)) {
        EventQuestInfo::setEventTopParam(FROM_QUEST, DungeonSelect::questId);
        setSceneOut(SCENE_QUEST_EVENT_TOP, way);
    } else if (QNCommon::isTowerQuest(DungeonSelect::questId)) {
        TowerQuestInfo::setTowerTopParam(FROM_QUEST, DungeonSelect::questId);
        setSceneOut(SCENE_QUEST_TOWER_TOP, way);
    }
    // Answers whether the scene is really leaving, not which branch was taken, so that callers go
    // on to their own view when no exit has begun.
    return isLeaving();
}

// ---- The areas

void CCBSceneQuest::fillAreas()
{
    // The name and the rows depend on the chosen quest, so questId, the phase and the chapter must
    // be set before this runs.
    m_ccbQuestName->setText(chosenQuest::name());
    m_ccbFooter->setMarqueeText("MQ000111");

    // Both marks are cleared before anything moves, or those of an earlier visit to the areas
    // would let touches in too soon.
    m_isAreaViewIn = m_isDialSettled = false;
    m_dial->setContentType(m_nStoryType, m_nPhaseType);
    m_dial->resetContent();

    // The dial starts at the area chosen last, unless it has no row here or its row still has a
    // step animation to come; then the top open one is taken. If there is none either, areaId
    // keeps its old value.
    const CCBScenePartsButtonQuestDial* start = m_dial->getButtonFromSerialId(DungeonSelect::areaId);
    if (!start || start->getStepAnimeFlag())
        start = m_dial->getOpenTopButton();
    if (start)
        DungeonSelect::areaId = start->getSerialId();
}

void CCBSceneQuest::didMenuInAnimation()
{
    m_isDialSettled = true;
    // The dial reports here both when its rows have come in and during Step::openingAreas, where
    // each report leads to the next opening.
    if (m_step == Step::openingAreas)
        openNextArea();
    else
        showAreasWhenSettled();
}

void CCBSceneQuest::showAreasWhenSettled()
{
    if (m_step != Step::toAreas || !m_isAreaViewIn || !m_isDialSettled)
        return;
    // With no row left to open, the areas take touches at once. Otherwise OPENING_IN, the step
    // animations and OPENING_OUT come first, and showAreas waits for the end of the last.
    if (m_dial->getStepAnimationCount() == 0) {
        showAreas();
        return;
    }
    setStep(Step::openingAreas);
    m_ccbFooter->setMenuItemShadowVisible(true);
    run(OPENING_IN);
}

void CCBSceneQuest::openNextArea()
{
    // Called once after OPENING_IN and again from didMenuInAnimation. If two animations are due,
    // the first two calls start them and the third gets false and runs OPENING_OUT.
    if (!m_dial->startStepAnimation())
        run(OPENING_OUT);
}

void CCBSceneQuest::showAreas()
{
    setStep(Step::areas);
    if (m_isTutorial)
        showNextHint();
}

void CCBSceneQuest::playReleaseSound(Node*)
{
    playSe("se/se_01027");
}

void CCBSceneQuest::playOpeningSound(Node*)
{
    playSe("se/se_01028");
}

void CCBSceneQuest::selectDialMenu(CCBScenePartsListButton* row)
{
    const Dictionary& area = *row->getUserInfo();
    const int state = area.integer("state");
    playSe(state == QUEST_LOCKED ? SE_REFUSED : SE_TAP);
    if (state == QUEST_LOCKED)
        return;

    // The wish is noted before the stamina check, so that it is still known when a refill has been
    // bought. DungeonSelect::areaId changes only once the stamina suffices.
    m_wantedAreaId = area.text("id");
    m_wantedStamina = area.integer("stamina");
    // If both files exist, a new area asks for both scenarios, one that is neither new nor cleared
    // only for the second, and a cleared one for none.
    DungeonSelect::requestPlayFirstScenario = state == QUEST_NEW && QuestData::isExistFirstScenarioFile(m_wantedAreaId);
    DungeonSelect::requestPlaySecondScenario =
        state != QUEST_CLEARED && QuestData::isExistSecondScenarioFile(m_wantedAreaId);
    if (checkStaminaShortageDialog(m_wantedStamina))
        return;
    DungeonSelect::areaId = m_wantedAreaId;
    const bool hasThreeTeams = QNCommon::isMatchLessQuest(DungeonSelect::questId);
    setSceneOut(hasThreeTeams ? SCENE_MATCHLESS_QUEST_TOP : SCENE_QUEST_FRIEND_HELP);
}

void CCBSceneQuest::selectStoryMenu(CCBScenePartsListButton* button)
{
    const auto* const row = as<CCBScenePartsButtonQuestDial>(button);
    const std::string areaId = row->getSerialId();
    playSe(SE_TAP);
    // The last argument names the scene that follows. With a second story the first leads to
    // SCENE_SCENARIO again and the second to the quest map; without one the first leads straight
    // back.
    CCBSceneScenario::setScenario(areaId + "_first", false, row->hasSecondStory() ? SCENE_SCENARIO : SCENE_QUEST);
    if (row->hasSecondStory())
        CCBSceneScenario::setScenario(areaId + "_second", false, SCENE_QUEST);
    setSceneOut(SCENE_SCENARIO);
}

void CCBSceneQuest::pressedBack(Object*, unsigned)
{
    PuzzleManager::m_TransitionFlag = 0;
    // With a dialog of its own open, the screen may still be left, unless it is shielded or the
    // dialog asks for the review. Without one the usual test for input decides.
    const bool mayLeave = hasOwnDialog() ? !isShielded() && !m_asksForReview : takesInput();
    if (m_isCostOver) {
        // The cost dialog goes first: back counts as its \"ok\" and doesn't leave the areas.
        answerButton("ok");
    } else if (mayLeave && m_step == Step::areas && !m_isTutorial) {
        playSe(SE_BACK);
        closeOwnDialog();
        leaveAreas();
    }
}

void CCBSceneQuest::leaveAreas()
{
    m_dial->callMenuChangeOut(QuestList::AT_ONCE, m_nStoryType);
    // Quests with an entrance of their own go back to it, not to the map. The rows have been sent
    // out above, as both ways need that.
    if (leaveForEventTop({.out = AREAS_TO_WORLD}))
        return;
    setStep(Step::fromAreas);
    run(AREAS_TO_WORLD);
}

// ---- The tutorial

void CCBSceneQuest::showNextHint()
{
    // The number of a hint is also the navigator's face.
    static constexpr const char* HINTS[] = {
        "クエストの各エリアには、\nエリアごとの属性の優劣情報が\nあります。",
        "進軍前には優劣情報を確認し、\nなるべく有利な部隊を編成して\n臨むようにしましょう！",
    };

    // saidLast() must be -1 before the first hint. The calls then give 0 and 1, which are said,
    // and 2, which is past the end and closes the guide.
    const int next = m_guide.saidLast() + 1;
    // Input is held once, at the first hint, to match the single release in
    // completeNaviCharaControlerClose.
    if (next == 0)
        holdInput(true);
    if (next < std::ssize(HINTS))
        m_guide.say(this, this, HINTS[next], next, next);
    else
        m_guide.close();
}

void CCBSceneQuest::completeNaviCharaControlerClose(CCBNaviCharaControler*)
{
    holdInput(false);
    showFinger(m_ccbNodeTutorialArrow1);
}

// ---- Leaving

void CCBSceneQuest::pressedFooterMenu(Object* sender)
{
    PuzzleManager::m_TransitionFlag = 0;
    FooterScreen::pressedFooterMenu(sender);
}

std::string CCBSceneQuest::outTimeline(std::string_view file) const
{
    // The three-team screen shares the timeline of the helper screen. For other targets the step
    // decides, so it must still be Step::areas when the way out begins there.
    if (file == SCENE_QUEST_FRIEND_HELP || file == SCENE_QUEST || file == SCENE_MATCHLESS_QUEST_TOP)
        return TO_HELPERS;
    return m_step == Step::areas ? AREAS_OUT : CCB_TIMELINE_SCENEOUT;
}

void CCBSceneQuest::openNextScene()
{
    CCBSceneManager* const scenes = CCBSceneManager::sharedCCBSceneManager();
    const std::string& file = m_nextSceneFile;
    if (file == SCENE_MATCHLESS_QUEST_TOP) {
        // Set before the scene is opened, so that the new screen finds the request when it starts.
        CCBSceneMatchlessQuestTop::m_isRequestTeamsData = true;
        scenes->openScene(file, "SceneStartIdle");
    } else if (file == SCENE_QUEST_FRIEND_HELP || file == SCENE_QUEST) {
        // The helpers are shuffled before their screen opens, which may show the list it finds
        // without loading.
        FriendHelpList::shuffle();
        scenes->openScene(file);
    } else if (file == SCENE_SCENARIO || file == SCENE_MYPAGE) {
        scenes->openScene(file);
    } else if (file == SCENE_HOME) {
        scenes->openScene(file, {}, getSceneParameter());
    } else {
        scenes->openScene(file, CCB_TIMELINE_SCENEINQUEST);
    }
}

void CCBSceneQuest::onExit()
{
    // The phase is static and would outlive the scene. m_nStoryType is left alone, so the next
    // visit can open on the same chapter.
    m_nPhaseType = PHASE_STORY;
    unscheduleUpdate();
}

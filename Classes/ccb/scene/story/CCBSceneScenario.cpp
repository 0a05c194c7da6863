/*
 * Acts out a story on the layout. enter() takes the first waiting request and starts the player,
 * whose commands reach the screen as Scenario_ calls. Within a frame the player goes first, then
 * the text window, the light and the narration move on by one step. Reading, choosing and the
 * backlog share the touch controls, so updateInput() works out what may be touched when one of
 * them changes. The story ends in Scenario_end(), which a finished skip calls too, and which opens
 * the next scene.
 */
#include "ccb/scene/story/CCBSceneScenario.h"

#include "ccb/CCBSceneManager.h"
#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/obj/base/CCBScrollbarObj.h"
#include "ccb/parts/base/CCBScenePartsListScrollView.h"
#include "ccb/parts/story/CCBScenePartsButtonScenarioSelect.h"
#include "ccb/parts/story/CCBScenePartsListScenarioLog.h"
#include "ccb/parts/story/CCBScenePartsScenarioStage.h"
#include "ccb/scene/quest/CCBSceneQuest.h"
#include "framework/QNResourceManager.h"
#include "save/StoredPlayer.h"
#include "scenario/ScenarioLabelFont.h"

using namespace engine;

LAYOUT_CLASS(CCBSceneScenario);

// Indices into SCENE_ANIMES, so both have to keep the same order. The table goes on past the last
// name here: entries 7 to 12, from SceneFlash on, are reached by a number in a story command.
enum SceneAnime { IDLE, BLACK_SCREEN, FADE_IN, FADE_OUT, WHITE_SCREEN, WHITE_IN, WHITE_OUT };
static constexpr const char* SCENE_ANIMES[] = {CCB_TIMELINE_SCENEIDLE, "SceneBlack", CCB_TIMELINE_SCENEIN,
    CCB_TIMELINE_SCENEOUT, "SceneWhite", "SceneWhiteIn", "SceneWhiteOut", "SceneFlash", "SceneLayerFlash", "SceneQuake",
    "SceneLayerQuake", "SceneChangeIn", "SceneChangeOut"};

static constexpr float AT_ONCE = 1000; // characters a frame
static constexpr float LIGHT_SECONDS = 0.5f;
static constexpr int SKIP_FRAMES = 7;

bool CCBSceneScenario::setScenario(
    const std::string& story, bool fromWhite, const std::string& nextScene, Object* parameter)
{
    if (!ScenarioPlayer::isFileExist(story))
        return false;
    // Only queues the story. Opening the screen is up to the caller, and each time it is entered
    // it takes one request.
    m_requests.push_back({story, fromWhite, nextScene, parameter});
    return true;
}

float CCBSceneScenario::getTextSize(Story::TextSize size)
{
    if (size == Story::TextSize::large)
        return 20;
    return size == Story::TextSize::medium ? 18 : 15;
}

// Defined here and not in the header, where the classes held by some of the Refs are only
// declared; their definitions are included above.
CCBSceneScenario::CCBSceneScenario() = default;
CCBSceneScenario::~CCBSceneScenario() = default;

void CCBSceneScenario::bindLayout(LayoutBindings& layout)
{
    CCBSceneLayer::bindLayout(layout);
    layout.member("_ccbPartsScenarioBG", m_ccbPartsScenarioBG);
    layout.member("_ccbCharacterNode", m_ccbCharacterNode);
    layout.member("_ccbPartsScenarioCharacter0", m_figures[0]);
    layout.member("_ccbPartsScenarioCharacter1", m_figures[1]);
    layout.member("_ccbTouchArea", m_ccbTouchArea);
    layout.member("_ccbTalkNode", m_ccbTalkNode);
    layout.member("_ccbFontText", m_ccbFontText);
    layout.member("_ccbFontName", m_ccbFontName);
    layout.member("_ccbNamePlate", m_ccbNamePlate);
    layout.member("_ccbNarrationNode", m_ccbNarrationNode);
    layout.member("_ccbPageButton", m_ccbPageButton);
    layout.member("_ccbSelectNode", m_ccbSelectNode);
    layout.member("_ccbSelect0", m_answers[0]);
    layout.member("_ccbSelect1", m_answers[1]);
    layout.member("_ccbSkipButton", m_ccbSkipButton);
    layout.member("_ccbLogNode", m_ccbLogNode);
    layout.member("_ccbLogButton", m_ccbLogButton);
    layout.member("_ccbLogBackButton", m_ccbLogBackButton);
    layout.member("m_ccbScrollView", m_ccbScrollView);
    layout.member("m_ccbScrollBar", m_ccbScrollBar);
    layout.member("_ccbBlack", m_ccbBlack);
    layout.member("_ccbWhite", m_ccbWhite);
    layout.control("pressedButton:", &CCBSceneScenario::pressedButton);
    layout.control("pressedSkipButton:", &CCBSceneScenario::pressedSkipButton);
    layout.control("pressedLogButton:", &CCBSceneScenario::pressedLogButton);
    for (const char* timeline : SCENE_ANIMES)
        layout.timeline(timeline);
}

// ---- Coming and going

// With no story waiting it plays none, which ends at once and leads home.
void CCBSceneScenario::enter()
{
    CCBSceneLayer::enter();
    setAnimationManager(Timelines::of(this), this);
    scheduleUpdate();
    for (const auto& answer : m_answers)
        answer->setDelegate(this);
    clearMessage();

    if (!m_requests.empty()) {
        m_request = std::move(m_requests.front());
        m_requests.pop_front();
        m_player.play(m_request.story, storedPlayer().name);
    }
    // Run directly and not through playSceneAnime(), so the opening cover doesn't count as a
    // running scene timeline that a story could wait for.
    getAnimationManager()->run(SCENE_ANIMES[m_request.fromWhite ? WHITE_SCREEN : BLACK_SCREEN]);
}

void CCBSceneScenario::update(float seconds)
{
    if (m_isOver)
        return;
    // During a skip the player stands still, so no new command can change the screen under the
    // rising cover. Narration goes on fading in either case.
    if (m_skipFrames > 0) {
        updateSkip();
    } else {
        m_player.update(seconds);
        updateMessage(seconds);
        updateLight(seconds);
    }
    updateNarration();
}

void CCBSceneScenario::Scenario_end()
{
    // Stops update() from driving the story any further while the next scene is being opened, and
    // makes a late press on skip do nothing.
    m_isOver = true;
    const bool toMap = m_request.nextScene == SCENE_QUEST;
    // The view is handed over in a static member, so it is set before the scene opens.
    if (toMap)
        CCBSceneQuest::m_nStartViewMode = CCBSceneQuest::VIEW_AREAS;
    CCBSceneManager::sharedCCBSceneManager()->openScene(
        m_request.nextScene, toMap ? "SceneInArea" : "", m_request.parameter);
}

void CCBSceneScenario::pressedSkipButton(Object*, unsigned)
{
    // A second press during the fade would otherwise set the count back to seven and start the
    // cover anew.
    if (m_skipFrames > 0 || m_isOver)
        return;
    playSe(SE_TAP);
    m_skipFrames = SKIP_FRAMES;
}

// The battle begins from white. The last frame repeats the full cover, so that it has been drawn.
void CCBSceneScenario::updateSkip()
{
    ColourLayer* const cover = m_request.nextScene == SCENE_PUZZLE ? m_ccbWhite : m_ccbBlack;
    --m_skipFrames;
    cover->setVisible(true);
    // Over the seven frames the count falls through 6, 5, 4, 3, 2, 1, 0 and the opacity is 43, 85,
    // 128, 170, 213, 255, 255. Without the max the last frame would come to 297, which wraps round
    // in a uint8_t.
    cover->setOpacity(static_cast<uint8_t>(255 - std::max(m_skipFrames - 1, 0) * 255 / (SKIP_FRAMES - 1)));
    if (m_skipFrames == 0)
        Scenario_end();
}

// ---- The whole screen

void CCBSceneScenario::playSceneAnime(int anime)
{
    // The number can come straight from a story command. One outside the table starts nothing and
    // leaves the running flag as it was, so it can't cause a wait that no timeline would end.
    if (anime < 0 || anime >= std::ssize(SCENE_ANIMES))
        return;
    m_isSceneAnimeRunning = true;
    getAnimationManager()->run(SCENE_ANIMES[anime]);
}

void CCBSceneScenario::completedAnimationSequenceNamed(std::string_view timeline)
{
    CCBSceneLayer::completedAnimationSequenceNamed(timeline);
    // Any timeline reported here clears the flag; the name isn't compared.
    m_isSceneAnimeRunning = false;
}

void CCBSceneScenario::Scenario_playSceneAnime(const Story::CommandSceneAnime& command)
{
    playSceneAnime(command.anime);
}

void CCBSceneScenario::Scenario_stopSceneAnime(const Story::CommandStopSceneAnime&)
{
    playSceneAnime(IDLE);
}

void CCBSceneScenario::Scenario_fadeIn()
{
    playSceneAnime(FADE_IN);
}

void CCBSceneScenario::Scenario_fadeOut()
{
    playSceneAnime(FADE_OUT);
}

void CCBSceneScenario::Scenario_whiteIn()
{
    playSceneAnime(WHITE_IN);
}

void CCBSceneScenario::Scenario_whiteOut()
{
    playSceneAnime(WHITE_OUT);
}

void CCBSceneScenario::Scenario_BG(const Story::CommandBG& command)
{
    m_ccbPartsScenarioBG->reloadTexture("images/scenario/" + command.picture + ".jpg");
}

void CCBSceneScenario::Scenario_talkMode()
{
    m_ccbPartsScenarioBG->setVisible(true);
    m_ccbTalkNode->setVisible(true);
}

void CCBSceneScenario::Scenario_narrationMode()
{
    m_ccbPartsScenarioBG->setVisible(false);
    m_ccbTalkNode->setVisible(false);
}

void CCBSceneScenario::Scenario_playBGM(const Story::CommandPlayBGM& command)
{
    QNResourceManager::sharedSoundManager()->playSoundBgm(command.sound, true, false);
}

void CCBSceneScenario::Scenario_playSE(const Story::CommandPlaySE& command)
{
    playSe(command.sound);
}

// ---- The figures

void CCBSceneScenario::Scenario_charaImage(const Story::CommandCharaImage& command)
{
    figure(command.slot)->reloadTexture("character/main/" + command.picture + ".png");
}

void CCBSceneScenario::Scenario_charaPosition(const Story::CommandCharaPosition& command)
{
    figure(command.slot)->setCharaPosition(command.position);
}

void CCBSceneScenario::Scenario_playCharaAnime(const Story::CommandCharaAnime& command)
{
    figure(command.slot)->playCharaAnimation(command.anime);
}

bool CCBSceneScenario::Scenario_isPlayingCharaAnime(const Story::CommandWaitCharaAnime& command)
{
    return figure(command.slot)->isPlayingCharaAnimation();
}

void CCBSceneScenario::Scenario_stopCharaAnime(const Story::CommandStopCharaAnime& command)
{
    figure(command.slot)->playCharaAnimation(Story::CharaAnime::idle);
}

void CCBSceneScenario::Scenario_charaFront(const Story::CommandCharaFront& command)
{
    figure(command.slot)->setZ(-1);
    otherFigure(command.slot)->setZ(-2);
}

void CCBSceneScenario::Scenario_charaColor(const Story::CommandCharaColor& command)
{
    figure(command.slot)->setCharaColor(command.tint);
}

void CCBSceneScenario::Scenario_charaActiveInstant(const Story::CommandCharaActiveInstant& command)
{
    Scenario_charaFront({command.slot});
    figure(command.slot)->setCharaColor(Story::CharaColor::normal);
    otherFigure(command.slot)->setCharaColor(Story::CharaColor::dim);
}

void CCBSceneScenario::Scenario_charaActive(const Story::CommandCharaActive& command)
{
    Scenario_charaFront({command.slot});
    // The slot is stored first because both colours are read through it. They are kept as the
    // start of the blend, also when an earlier move was cut short halfway.
    m_litSlot = command.slot;
    m_litFrom = figure(m_litSlot)->getCharaColor();
    m_dimmedFrom = otherFigure(m_litSlot)->getCharaColor();
    m_lightSecondsLeft = LIGHT_SECONDS;
}

// Blends each channel by part towards one grey value, with the fraction cut off. From 255 to 128
// at part 0.5 the step is -63.5, cut to -63, which gives 192; at part 1 the target is met exactly.
static Colour towardsGrey(Colour from, int grey, float part)
{
    const auto channel = [=](int start) {
        return static_cast<uint8_t>(start + static_cast<int>((grey - start) * part));
    };
    return {channel(from.r), channel(from.g), channel(from.b)};
}

void CCBSceneScenario::updateLight(float seconds)
{
    if (m_lightSecondsLeft <= 0)
        return;
    // Held at zero, so even a long frame ends with part at exactly 1 and the colours at 255 and
    // 128.
    m_lightSecondsLeft = std::max(m_lightSecondsLeft - seconds, 0.0f);
    const float part = 1 - m_lightSecondsLeft / LIGHT_SECONDS;
    figure(m_litSlot)->setCharaColor(towardsGrey(m_litFrom, 255, part));
    otherFigure(m_litSlot)->setCharaColor(towardsGrey(m_dimmedFrom, 128, part));
}

// ---- The text window

void CCBSceneScenario::Scenario_showText(const Story::CommandShowText& command, const ScenarioMessage& message)
{
    setMessage(message, command.size, command.speed);
    m_log.add({&message, command.size});
}

void CCBSceneScenario::setMessage(const ScenarioMessage& message, Story::TextSize size, Story::TextSpeed speed)
{
    static constexpr float SPEEDS[] = {1, 2, 0.5f};
    static constexpr Size CANVAS{320, 128};
    static constexpr float LINE_SPACING = 7, BEFORE_PAGE_MARK = 10, BEFORE_ANSWERS = 40;

    // Has to come first: it lowers m_hasMessage and sets m_revealed to zero, and the flag is
    // raised again at the end.
    clearMessage();
    m_ccbFontName->setText(message.speaker);
    m_ccbNamePlate->setVisible(!message.speaker.empty());
    m_ccbFontText->setFontSize(getTextSize(size));
    if (m_typewriter)
        m_typewriter->reset(message);
    else
        m_typewriter = ScenarioLabelFont::create(m_ccbFontText, message, CANVAS);
    m_typewriter->setLineSpacing(LINE_SPACING);

    const auto speedIndex = static_cast<size_t>(speed);
    m_speed = speedIndex < std::size(SPEEDS) ? SPEEDS[speedIndex] : AT_ONCE;
    // Depends on m_isChoosing, so a choice has to set that before it calls here. The 40 or 10
    // frames are about 0.67 or 0.17 seconds.
    m_pageTimer = m_isChoosing ? BEFORE_ANSWERS : BEFORE_PAGE_MARK;
    m_hasMessage = true;
}

void CCBSceneScenario::updateMessage(float seconds)
{
    // Turns seconds into sixtieths, so typing keeps its pace at other frame rates: at 30 frames a
    // second a step counts 2, and speed 1 reveals two characters.
    const float frames = seconds * 60;
    if (!m_hasMessage || m_pageTimer < 0)
        return;
    if (m_revealed < m_typewriter->length()) {
        m_revealed += frames * m_speed;
        if (m_typewriter->showString(static_cast<int>(m_revealed)))
            m_ccbFontText->setVisible(true);
        return;
    }
    m_pageTimer -= frames;
    if (m_pageTimer >= 0)
        return;
    (m_isChoosing ? m_ccbSelectNode : m_ccbPageButton)->setVisible(true);
    if (!m_isChoosing)
        Timelines::of(m_ccbPageButton)->run("loop");
}

void CCBSceneScenario::clearMessage()
{
    m_hasMessage = false;
    m_revealed = 0;
    m_ccbFontText->setVisible(false);
    m_ccbPageButton->setVisible(false);
}

// The first tap shows the rest of a text, the next one turns the page.
void CCBSceneScenario::pressedButton(Object*, unsigned)
{
    if (m_ccbPageButton->isVisible())
        clearMessage();
    else
        m_speed = AT_ONCE;

    // A tap also completes a narration that is fading in; the next updateNarration() finds all
    // lines at 255 and sets the state to still.
    if (m_narration != Narration::fadingIn)
        return;
    for (const Ref<Node>& line : m_ccbNarrationNode->children())
        as<TextLabel>(line)->setOpacity(255);
}

// ---- Choices

void CCBSceneScenario::Scenario_choice(const Story::CommandChoice&, const ScenarioMessage& prompt,
    const ScenarioMessage& choice1, const ScenarioMessage& choice2)
{
    // Forgets the last choice, whose answer Scenario_choise() would otherwise still report.
    m_answer = NO_ANSWER;
    m_isChoosing = true;
    setMessage(prompt, Story::TextSize::normal, Story::TextSpeed::normal);
    m_log.add({&prompt, Story::TextSize::normal, &choice1, &choice2});

    m_answers[0]->setText(choice1);
    m_answers[1]->setText(choice2);
    const int width = std::max(m_answers[0]->getTextWidth(), m_answers[1]->getTextWidth());
    for (const auto& answer : m_answers)
        answer->setButtonWidth(width);
    updateInput();
}

void CCBSceneScenario::pressedListButton(CCBScenePartsListButton* answer)
{
    // Only the first press during a choice counts: the flag is lowered at once, so a press on the
    // other button right after it can't change the answer.
    if (!std::exchange(m_isChoosing, false))
        return;
    playSe(SE_TAP);
    m_answer = answer == m_answers[0] ? 0 : 1;
    m_ccbSelectNode->setVisible(false);
    clearMessage();
    updateInput();
}

// ---- Narration

void CCBSceneScenario::Scenario_showNarration(
    const Story::CommandShowNarration& command, const ScenarioMessage& message)
{
    static constexpr float FONT_SIZE = 10;

    const Size window = Director::shared().size();
    TextLabel* const line = TextLabel::create(message.text, m_ccbFontText->font(), FONT_SIZE);
    line->setOpacity(0);
    // The story counts from the top and the node from the bottom: a fromTop of 100 in a window 480
    // high gives a y of 380.
    line->setPosition(window.width / 2, window.height - static_cast<float>(command.fromTop));
    m_ccbNarrationNode->addChild(line);
    m_narration = Narration::fadingIn;
}

void CCBSceneScenario::updateNarration()
{
    static constexpr int FADE_IN_STEP = 5, FADE_OUT_STEP = -10; // of opacity, a frame

    if (m_narration == Narration::still)
        return;
    const bool fadesIn = m_narration == Narration::fadingIn;
    bool isDone = true;
    for (const Ref<Node>& node : m_ccbNarrationNode->children()) {
        auto* const line = as<TextLabel>(node);
        // The clamp holds a line that has reached its goal, so older lines stay as they are while
        // a new one fades in. From 0 to 255 takes 51 frames, the way back 26.
        const int opacity = std::clamp(line->getOpacity() + (fadesIn ? FADE_IN_STEP : FADE_OUT_STEP), 0, 255);
        line->setOpacity(static_cast<uint8_t>(opacity));
        isDone = isDone && opacity == (fadesIn ? 255 : 0);
    }
    if (!isDone)
        return;
    if (!fadesIn)
        m_ccbNarrationNode->removeAllChildren();
    m_narration = Narration::still;
}

// ---- The backlog. The story goes on behind it, as far as it can without the reader.

void CCBSceneScenario::pressedLogButton(Object*, unsigned)
{
    const bool opens = !m_ccbLogNode->isVisible();
    playSe(SE_TAP);
    m_ccbLogNode->setVisible(opens);
    m_ccbLogBackButton->setVisible(opens);
    m_ccbLogButton->setVisible(!opens);
    updateInput();

    auto* const list = as<CCBScenePartsListScenarioLog>(m_ccbScrollView->container());
    if (!opens || !list)
        return;
    // The list is set up anew at each opening, since the log may have grown while it was closed.
    list->setLog(&m_log);
    list->resetContent();
    m_ccbScrollBar->follow(m_ccbScrollView);
}

// Derives the touch states from two facts, whether the backlog is open and whether a choice is
// pending, so it has to be called after either changes. While a choice is pending a tap can't turn
// the page, yet skip still works; with the backlog open neither these nor the answers respond.
void CCBSceneScenario::updateInput()
{
    const bool isReading = !m_ccbLogNode->isVisible();
    m_ccbTouchArea->setEnabled(isReading && !m_isChoosing);
    m_ccbSkipButton->setEnabled(isReading);
    for (const auto& answer : m_answers)
        answer->setTouchEnabled(isReading);
}

/*
 * Stages the passage through a battle: the run to each wave, the boss warning, the change of
 * decks, and victory or defeat. arrive() must come first, as it builds the scenery that
 * enterWave() moves. Each step starts its banner or animation at once and leaves later parts to
 * m_battle.after(), whose callbacks use this object. Callers can ask isBusy() whether a run, a
 * warning, a deck banner or the tips are still going on.
 */
#include "puzzle/view/dressing/Journey.h"

#include "ccb/navi/CCBNaviCharaTipsOBJ.h"
#include "ccb/navi/CCBNaviCharactor.h"
#include "ccb/obj/battle/CCBPuzzleChangeTeamObj.h"
#include "ccb/parts/base/CardLook.h"
#include "ccb/wave/CCBPuzzleWave.h"
#include "common/MasterRows.h"
#include "common/SoundNames.h"
#include "engine/action/Actions.h"
#include "engine/core/Text.h"
#include "engine/sound/Sound.h"
#include "framework/QNResourceManager.h"
#include "master/TipsData.h"
#include "protocol/Ids.h"
#include "puzzle/PuzzleManager.h"
#include "puzzle/view/PuzzleStage.h"
#include "puzzle/view/PuzzleZ.h"
#include "save/CharacterParameter.h"

using namespace engine;

Journey::Journey(PuzzleManager& battle, const PuzzleStage& stage)
    : m_battle(battle),
      m_stage(stage),
      m_word("interface/cutin/CCBPuzzleWave.ccbi", stage.field, puzzleZ::WAVE_BANNER),
      m_bossWarning("interface/obj/CCBPuzzleBossWarningObj.ccbi", stage.field, puzzleZ::BOSS_WARNING, {0, 420}),
      m_nextDeck("interface/obj/CCBPuzzleChangeTeamObj.ccbi", stage.field, puzzleZ::DECK_BANNER),
      m_gameOver("interface/obj/CCBPuzzleGameOverObj.ccbi", stage.front, puzzleZ::GAME_OVER)
{}

Journey::~Journey() = default;

bool Journey::isBusy() const
{
    // The speaker's banner and the game over banner are not counted, so they hold nothing up.
    // m_tips stays null until a victory, and also when no balloon could be made.
    return m_isRunning || m_bossWarning.isPlaying() || m_nextDeck.isPlaying() || (m_tips && m_tips->isVisible());
}

void Journey::arrive()
{
    m_scenery.emplace(m_stage.backdrop, m_battle.area().area_bg_id);
    m_scenery->restAt(m_battle.getBattleCnt());
    showWaveNumber();
}

void Journey::showWaveNumber()
{
    // The battle count starts at 0: with 3 battles the first reads "Battle 1/3".
    m_stage.waveLabel->setText(format("Battle %d/%d", m_battle.getBattleCnt() + 1, m_battle.getBattleCntMax()));
}

// Waves

// They take turns: the leader, the helper, then the others.
const CharacterParameter* Journey::nextSpeaker()
{
    static constexpr int ORDER[] = {PuzzleMyTeam::LEADER, PuzzleMyTeam::HELPER, 1, 2, 3};

    // m_nextSpeaker is kept between calls, so each search goes on after the last speaker. Members
    // whose flag is not set are passed over: if that is so for the helper, a counter of 1 moves on
    // to 3 and member 1 speaks. One full round without a hit gives null.
    for (int tried = 0; tried < PuzzleMyTeam::MEMBERS; ++tried) {
        const PuzzleMyChr* const member =
            m_battle.getMyTeam()->getMyChr(ORDER[m_nextSpeaker++ % PuzzleMyTeam::MEMBERS]);
        if (member->getIsFlag())
            return member->getCharaParam();
    }
    return nullptr;
}

void Journey::showSpeaker()
{
    auto* const banner = m_word.widget<CCBPuzzleWave>();
    // The turn is used up even when the banner's layout is missing.
    const CharacterParameter* const speaker = nextSpeaker();
    if (!banner || !speaker)
        return;
    banner->labelMessageInfoName->setText(speaker->getName());
    banner->setWords(speaker->getWords());
    banner->spriteChr->setFile(cardPicture(speaker->getSerialId()));
    m_word.play("Default Timeline");
}

void Journey::enterWave(int wave, bool boss)
{
    static constexpr float RUN = 4; // seconds, as the scenery's timelines

    // The first wave differs in two ways: the members run in from the side, and the march is heard
    // after 1 s instead of 0.5 s.
    const bool isFirst = wave == 0;
    if (boss)
        announceBoss();
    else
        showSpeaker();
    showWaveNumber();
    if (isFirst)
        runIn();
    m_scenery->runTo(wave);
    m_battle.getMyTeam()->setMyIconAnim("run_start");
    m_battle.view().fadeBoard(true);
    // Keeps isBusy() true until stop() clears it after RUN seconds. stop() also undoes the run
    // animation and the fading of the board set here.
    m_isRunning = true;
    m_battle.after(
        isFirst ? 1 : 0.5f, [this, isFirst] { m_battle.view().playSe(isFirst ? SE_FIRST_MARCH : SE_MARCH); });
    m_battle.after(RUN, [this] { stop(); });
}

void Journey::runIn()
{
    static constexpr float SECONDS = 1.5f, WAY = 200;

    for (Node* place : m_stage.places) {
        // The place jumps aside and runs back by the same distance, so it ends where the layout
        // had it: one at x 60 starts from 260 and is at 60 again after 1.5 s.
        place->setX(place->x() + WAY);
        place->run(moveBy(SECONDS, {-WAY, 0}));
    }
}

void Journey::stop()
{
    m_isRunning = false;
    m_battle.getMyTeam()->setMyIconAnim("run_end");
    m_battle.view().fadeBoard(false);
}

// The music falls silent for the warning. It goes on unheard: the waves of a three-team quest may share a track.
void Journey::announceBoss()
{
    static constexpr float UNTIL_WARNING = 0.5f, SILENCE = 3;

    m_battle.view().playSe(SE_BOSS_WARNING);
    sound::setMusicVolume(0);
    // The sound effect starts at 0 s, the banner, the boss's voice and the board's surprise follow
    // at 0.5 s, and the boss music at 3 s, while the run still has a second to go.
    m_battle.after(UNTIL_WARNING, [this] {
        m_bossWarning.play("BossWarning_IN");
        m_battle.getEnemyTeam()->playBossVoice();
        m_battle.getUnitManager()->setSurpriseAnimation();
    });
    m_battle.after(SILENCE, [this] {
        QNResourceManager::sharedSoundManager()->settingSound();
        m_battle.playBossBGM();
    });
}

// Decks

static std::string skillVoiceOf(const std::string& serialId)
{
    MasterCharacterData card;
    MasterVoiceSetData voices;
    // The order matters: the second lookup needs the voice that the first one has filled in. Any
    // failure, or a set without a skill voice, gives an empty string, and changeDeck() then plays
    // none.
    const bool speaks = master().getCharacterData(serialId, &card) && master().getVoiceSetData(card.voice, &voices)
                        && voices.skill_voice_1 != NO_ID;
    return speaks ? "voice/" + voices.skill_voice_1 : "";
}

void Journey::changeDeck(int deck)
{
    static constexpr float UNTIL_VOICE = 0.4f;

    // The leader is read from the team as it stands in the battle, so the new deck must already be
    // in place. deck counts from 0, the banner from 1.
    const CharacterParameter* const leader = m_battle.getMyTeam()->getTeamParam()->getLeaderParameter();
    const std::string serialId = leader ? leader->getSerialId() : "";
    if (auto* const banner = m_nextDeck.widget<CCBPuzzleChangeTeamObj>())
        banner->setResource(serialId, deck + 1);
    m_nextDeck.play("Change_IN");
    if (const std::string voice = skillVoiceOf(serialId); !voice.empty())
        m_battle.after(UNTIL_VOICE, [this, voice] { m_battle.view().playVoice(voice); });
}

// The end

void Journey::showVictory()
{
    QNResourceManager::sharedSoundManager()->stopSoundBgm();
    m_battle.view().playSe("jingle/jg_00002");
    Node* const clear = LayoutReader::readOrEmpty("interface/obj/CCBPuzzleClearObj.ccbi");
    m_stage.front->addChild(clear, puzzleZ::CLEAR);
    Timelines::of(clear)->run("ClearObjSceneIn");
    // While this balloon is visible isBusy() stays true, so the victory lasts until the player has
    // closed the tips.
    m_tips = openTipsDialog(m_stage.front, m_battle.getTutorialNo());
}

void Journey::showDefeat()
{
    static constexpr float SHOWN = 4; // seconds

    QNResourceManager::sharedSoundManager()->stopSoundBgm();
    m_battle.view().playSe("jingle/jg_00003");
    m_gameOver.play("gameover_SceneIn");
    // Both timelines belong to the same banner. If the first ends before the 4 s are over, the
    // banner is hidden until the second starts.
    m_battle.after(SHOWN, [this] { m_gameOver.play("gameover_SceneOut"); });
}

CCBNaviCharaTipsOBJ* Journey::openTipsDialog(Node* parent, int tutorialNo)
{
    static constexpr int BASICS = 1, BEFORE_TUTORIAL_TIPS = 2;
    // Points. The navigator stands on the window, and leaves the victors in sight unless the tip needs all the board.
    static constexpr float LOW_TOP = 212, BOARD_TOP = 256;
    static constexpr float USUAL_TOP = 0.6f; // of the screen's height

    std::string title, text;
    // The title and text are copied into local strings, so they stay valid after the release; tips
    // itself must not be used from there on. A tutorial gets a fixed tip, number 1 asking for
    // entry 3 of group 1, and every other battle a random one.
    const TipsData* const tips = TipsData::createTipsData();
    if (tutorialNo > 0)
        tips->getSubTitle(BASICS, BEFORE_TUTORIAL_TIPS + tutorialNo, title, text);
    else
        tips->getRandSelectSubTitle(title, text, "marathon_event");
    TipsData::releaseTipsData();
    std::erase(text, '\0');

    auto* const balloon =
        CCBNaviCharaTipsOBJ::createNaviObj(parent, puzzleZ::NAVIGATOR, CCBNaviCharactor::FACE_NORMAL, title, text);
    if (!balloon)
        return nullptr;
    // Moves the balloon so that its top, usually at 0.6 of the height, comes to the wanted line.
    // With a height of 480 the top is at 288, so y becomes -76 for LOW_TOP and -32 for BOARD_TOP.
    balloon->setY((balloon->isLarge() ? BOARD_TOP : LOW_TOP) - USUAL_TOP * balloon->contentSize().height);
    balloon->open();
    return balloon;
}

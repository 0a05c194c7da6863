/*
 * Puts the battle on the screen. It makes the figures for drops, members, HP bar and enemies, and
 * passes waves, dialogs, banners and sounds on to helpers, many of which work on the nodes of the
 * same stage. Calls such as shake() or enterWave() start something, and update() carries the
 * running effects on frame by frame. What is shown about HP, targets and members is read from the
 * battle at the moment it is needed.
 */
#include "puzzle/view/CCBPuzzleView.h"

#include "ccb/CCBSoundNames.h"
#include "ccb/dialog/DialogObj.h"
#include "framework/QNResourceManager.h"
#include "puzzle/PuzzleManager.h"
#include "puzzle/view/PuzzleZ.h"
#include "puzzle/view/figure/CCBPuzzleEnemyFigure.h"
#include "puzzle/view/figure/CCBPuzzleMyChrFigure.h"
#include "puzzle/view/figure/CCBPuzzleMyHpBarFigure.h"
#include "puzzle/view/figure/CCBUnitFigure.h"

#include <cmath>
#include <numbers>

using namespace engine;

CCBPuzzleView::CCBPuzzleView(PuzzleManager& battle, const PuzzleStage& stage)
    : m_battle(battle),
      m_stage(stage),
      m_decorations(battle, stage.field),
      m_journey(battle, m_stage),
      m_guide(battle, m_stage),
      m_dialogs(stage.field),
      m_boardShade(stage.field, puzzleZ::BOARD_FADE, UnitTile::ROWS * UnitTile::SIZE),
      m_screenShade(stage.field, puzzleZ::SCREEN_FADE),
      m_leaderSkill("interface/obj/CCBPuzzleLeaderSkillInfo_R.ccbi", stage.field, puzzleZ::SKILL_INFO, {160, 325}),
      m_helperSkill("interface/obj/CCBPuzzleLeaderSkillInfo_L.ccbi", stage.field, puzzleZ::SKILL_INFO, {160, 305}),
      m_timeStop("interface/obj/CCBPuzzleSkill13.ccbi", stage.field, puzzleZ::TIME_STOP)
{}

CCBPuzzleView::~CCBPuzzleView() = default;

void CCBPuzzleView::arrive()
{
    // The counter starts from the treasure count that the team has at this moment.
    m_treasure.emplace(m_stage.treasureLabel, m_battle.getMyTeam()->getTreasureCnt(), m_stage.coinLabel);
    m_journey.arrive();
}

bool CCBPuzzleView::readAhead()
{
    // Each call reads one share, which spreads the loading. Counted from 0, the first two return
    // false; the third reads the decks and the enemies and returns true.
    switch (m_sharesRead++) {
    case 0:
        PuzzleEffectNodes::readAhead();
        return false;
    case 1:
        ReadAhead::layouts();
        return false;
    default:
        m_readAhead.decks(m_battle);
        m_readAhead.wave(*m_battle.getEnemyTeam()); // a resumed battle has one
        return true;
    }
}

void CCBPuzzleView::update(PuzzleManager&, float seconds)
{
    // m_bodies comes into being with the first unitFigure() and is shared by the drops, so one
    // drop has to exist before the first update.
    m_bodies->update(seconds);
    m_decorations.update();
    m_guide.update(seconds);
    m_boardShade.update(seconds);
    m_screenShade.update(seconds);
    updatePopUps(seconds);
    updatePinch();
    updateShake(seconds);
}

// A dialog that is closing closes all the same.
void CCBPuzzleView::pause(bool paused)
{
    for (const Node* layer : {m_stage.field.get(), m_stage.backdrop.get()}) {
        // The children are paused one by one and not through their layer, which makes it possible
        // to leave the dialogs out.
        for (Node* node : layer->children()) {
            if (!paused)
                node->resume();
            else if (!as<DialogObj>(node))
                node->pause();
        }
    }
}

bool CCBPuzzleView::isBusy() const
{
    return m_cutIn || m_journey.isBusy() || m_timeStop.isPlaying();
}

// Figures

Ref<UnitFigure> CCBPuzzleView::unitFigure(Unit& unit)
{
    if (!m_bodies)
        m_bodies.emplace(m_stage.field);
    return made<CCBUnitFigure>(unit, *m_bodies);
}

Ref<PuzzleMyChrFigure> CCBPuzzleView::memberFigure(PuzzleMyChr& member)
{
    // Places are handed out in the order of the calls and are not given back here, so there may be
    // no more calls than m_stage.places has entries.
    return made<CCBPuzzleMyChrFigure>(member, m_stage.places[m_placesTaken++]);
}

Ref<PuzzleMyHpBarFigure> CCBPuzzleView::hpBarFigure(PuzzleMyHpBar& bar)
{
    return made<CCBPuzzleMyHpBarFigure>(bar, m_stage.hpBar, m_stage.hpLabel, m_stage.field);
}

Ref<PuzzleEnemyFigure> CCBPuzzleView::enemyFigure(PuzzleEnemyChr& enemy)
{
    return made<CCBPuzzleEnemyFigure>(enemy, m_stage.field);
}

// Marks and texts

void CCBPuzzleView::markTarget(int enemy)
{
    // An index without an enemy gives null, and the marker is hidden.
    const PuzzleEnemyChr* const target = m_battle.getEnemyTeam()->getEnemyMonsFromIndex(enemy);
    m_stage.targetMarker->setVisible(target != nullptr);
    if (target)
        m_stage.targetMarker->setPosition(target->figure().targetPos());
}

void CCBPuzzleView::showLeaderSkill(bool helper, const std::string& text)
{
    Banner& banner = helper ? m_helperSkill : m_leaderSkill;
    // Without such a widget the banner still plays, only with no new text.
    if (auto* const info = banner.widget<CCBPuzzleLeaderSkillInfo>())
        info->setText(text);
    banner.play(helper ? "in_skill_info_l" : "in_skill_info_r");
}

// The field's edges glow red below a third of the HP.
void CCBPuzzleView::updatePinch()
{
    const PuzzleMyTeam& team = *m_battle.getMyTeam();
    // Exactly a third does not count yet: of 900 HP, 300 is normal and 299 glows.
    const bool isInPinch = team.getHp() < team.getHpMax() / 3;
    // exchange() stores the new state and yields the old one, so a timeline starts only on a
    // change.
    if (std::exchange(m_isInPinch, isInPinch) != isInPinch)
        Timelines::of(m_stage.pinch)->run(isInPinch ? "SceneIn" : "SceneOut");
}

void CCBPuzzleView::shake(float seconds, Point frequency, Point amplitude)
{
    // A shake that is still running goes on, and a new one is dropped meanwhile.
    if (!m_shake)
        m_shake = Shake{seconds, 0, frequency, amplitude, {}};
}

void CCBPuzzleView::updateShake(float seconds)
{
    static constexpr float WIDEST = 24; // points

    if (!m_shake)
        return;
    Shake& shake = *m_shake;
    shake.elapsed += seconds;
    // Fades evenly: with an amplitude of 1 the widest swing is 24 points at the start, 12 after
    // half the length and 0 at the end.
    const float strength = WIDEST * std::max(1 - shake.elapsed / shake.length, 0.0f);
    // One full turn for each second, so the frequency is in swings per second.
    const float angle = 2 * std::numbers::pi_v<float> * shake.elapsed;
    const Point offset{strength * shake.amplitude.x * std::sin(angle * shake.frequency.x),
        strength * shake.amplitude.y * std::sin(angle * shake.frequency.y)};
    // The offset of the last frame is taken out before the new one goes in, so other movements of
    // the layers are not lost.
    for (Node* layer : {m_stage.field.get(), m_stage.backdrop.get()})
        layer->setPosition(layer->position() - shake.offset + offset);
    shake.offset = offset;
    // By now the strength is 0 and so is the offset, which leaves the layers where they would be
    // without the shake.
    if (shake.elapsed >= shake.length)
        m_shake.reset();
}

// Members

// The second lesson of the tutorial leaves no way but to use it.
void CCBPuzzleView::askSkillUse(int member)
{
    const bool isLesson = m_battle.getTutorialNo() == 2;
    m_dialogs.openSkillUseCheckDialog(*m_battle.getMyTeam()->getMyChr(member), !isLesson);
    if (isLesson)
        showFingerArrow({120, 108}, 0);
}

void CCBPuzzleView::openMemberStatus(int member)
{
    m_dialogs.openMyMonsStateDialog(*m_battle.getMyTeam()->getMyChr(member));
}

// Waves and decks

void CCBPuzzleView::enterWave(int wave, int, bool boss)
{
    // The new enemies have to be in the team already, since they are read ahead before the journey
    // sets out.
    m_readAhead.wave(*m_battle.getEnemyTeam());
    m_journey.enterWave(wave, boss);
}

void CCBPuzzleView::changeDeck(int deck)
{
    m_journey.changeDeck(deck);
}

// Sounds

void CCBPuzzleView::playSe(std::string_view name)
{
    ::playSe(name);
}

void CCBPuzzleView::playVoice(std::string_view name)
{
    QNResourceManager::sharedSoundManager()->playEffectVoice(name);
}

void CCBPuzzleView::playBgm(std::string_view name, bool force)
{
    QNResourceManager::sharedSoundManager()->playSoundBgm(name, true, force);
}

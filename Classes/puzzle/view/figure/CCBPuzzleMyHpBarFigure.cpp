/*
 * Shows the team's HP as a bar and a number that run after the real value, and the timer as a
 * gauge that shrinks and changes colour. The two counting numbers are placed on the layer over the
 * widget, and each tells the bar's model through its callback when it has finished counting.
 * update() moves the HP first, then the timer and the icons.
 */
#include "puzzle/view/figure/CCBPuzzleMyHpBarFigure.h"

#include "engine/core/Text.h"
#include "engine/layout/Timelines.h"
#include "puzzle/team/PuzzleMyHpBar.h"
#include "puzzle/team/PuzzleMyTeam.h"
#include "puzzle/view/PuzzleZ.h"

#include <algorithm>
#include <cmath>

static constexpr float MOVE_TIME = 0.5f; // seconds
static constexpr int RECOVERY_TAG = 25, DAMAGE_TAG = 26;

CCBPuzzleMyHpBarFigure::CCBPuzzleMyHpBarFigure(
    PuzzleMyHpBar& bar, CCBPuzzleMyHpBarObj* widget, engine::BitmapLabel* label, engine::Node* layer)
    : PuzzleMyHpBarFigure(bar),
      m_widget(widget),
      m_label(label),
      m_recovery(engine::create<PuzzleHpNumObj>(PuzzleHpNumObj::RECOVERY, [&bar] { bar.recoverCounted(); })),
      m_damage(engine::create<PuzzleHpNumObj>(PuzzleHpNumObj::DAMAGE, [&bar] { bar.damageCounted(); })),
      m_icons(bar.team(), layer)
{
    // The counter gets the address of the team's HP, not a copy, so the team has to outlive it.
    m_hp.init(&bar.team().getHp(), MOVE_TIME);
    m_recovery->setPosition(widget->position());
    m_damage->setPosition(widget->position());
    layer->addChild(m_recovery, puzzleZ::HP_RECOVERY, RECOVERY_TAG);
    layer->addChild(m_damage, puzzleZ::HP_DAMAGE, DAMAGE_TAG);
}

CCBPuzzleMyHpBarFigure::~CCBPuzzleMyHpBarFigure()
{
    // Both numbers are children of the layer, and their callbacks hold a reference to the model.
    // They must not stay on screen after this figure.
    m_recovery->removeFromParent();
    m_damage->removeFromParent();
}

void CCBPuzzleMyHpBarFigure::takeOverHp()
{
    // Starts the counter anew on the HP and draws it at once, with no time passed.
    m_hp.init(&m_bar.team().getHp(), MOVE_TIME);
    showHp(0);
}

void CCBPuzzleMyHpBarFigure::countDamage(int added)
{
    m_damage->setActionAddVal(added);
    engine::Timelines::of(m_widget)->run("damage");
}

void CCBPuzzleMyHpBarFigure::update(float seconds)
{
    showHp(seconds);
    showTime();
    m_icons.update();
}

void CCBPuzzleMyHpBarFigure::showHp(float seconds)
{
    m_hp.update(seconds);
    // The number stops at 0 for HP below it. With 1200 of 1000, the bar is just full while the
    // label reads "1200/1000"; a maximum of 0 leaves the bar empty instead of dividing by it.
    const int hp = std::max(m_hp.getValueDraw(), 0), whole = m_bar.team().getHpMax();
    // Skills recover beyond the maximum. Only the number tells how far.
    m_widget->spriteBar->setScaleX(whole > 0 ? std::min(static_cast<float>(hp) / static_cast<float>(whole), 1.0f) : 0);
    const std::string text = engine::format("%d/%d", hp, whole);
    // The text is the same in most frames, and the label is not set again for nothing.
    if (text != m_label->text())
        m_label->setText(text);
}

// From blue over green and yellow to red, in parts of the time
static engine::Colour colourAt(float used)
{
    static constexpr struct {
        float at, r, g, b;
    } STOPS[] = {{0, 0, 0, 255}, {0.25f, 0, 255, 64}, {0.75f, 255, 255, 0}, {1, 255, 0, 0}};

    // Leaves out the first and the last stop: there is a stop before the one found, and a value of
    // 1 or more falls to the last. At 0.5 the stops are 0.25 and 0.75, the part is 0.5 and the
    // colour is (127, 255, 32).
    const auto* next = std::ranges::find_if(STOPS + 1, std::end(STOPS) - 1, [&](const auto& s) { return used < s.at; });
    const auto& from = next[-1];
    const float part = (used - from.at) / (next->at - from.at);
    const auto between = [&](float a, float b) { return static_cast<uint8_t>(std::lerp(a, b, part)); };
    return {between(from.r, next->r), between(from.g, next->g), between(from.b, next->b)};
}

// It pulses, and flickers faster and faster in the second half.
void CCBPuzzleMyHpBarFigure::showTime()
{
    static constexpr float DARK = 160;

    engine::Sprite& gauge = *m_widget->timerGauge;
    if (!m_bar.isTimerGaugeMove()) {
        gauge.setVisible(false);
        return;
    }
    const float elapsed = m_bar.timerTotal() - m_bar.timerRest(), used = elapsed / m_bar.timerTotal();
    // Of 10 seconds, the first 5 are steady; then the gauge is on and off for 0.1 seconds each,
    // and from 7.5 on for 0.03.
    const float flicker = used < 0.75f ? 0.1f : 0.03f; // seconds
    gauge.setVisible(used < 0.5f || std::fmod(elapsed, 2 * flicker) < flicker);
    gauge.setScaleX(1 - used);
    gauge.setColor(colourAt(used));
    // Full at each whole second and down to 160 halfway between.
    gauge.setOpacity(static_cast<uint8_t>(std::lerp(DARK, 255, std::abs(1 - 2 * std::fmod(elapsed, 1.0f)))));
}

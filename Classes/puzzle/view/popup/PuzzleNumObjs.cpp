/*
 * Shows three kinds of running numbers: the damage of a hit, the change of the team's HP, and a
 * member's gathered attack. A hit plans its whole flight on creation and removes itself at the
 * end. The other two are reused: additions start a count, its end comes back through the delegate
 * and is passed on to m_counted, and setActionOut sends the number off.
 */
#include "puzzle/view/popup/PuzzleNumObjs.h"

#include "engine/action/Actions.h"
#include "engine/layout/LayoutReader.h"
#include "puzzle/view/PuzzleZ.h"

using namespace engine;

static constexpr float COUNT_TIME = 0.5f, FADE_TIME = 0.5f; // seconds

static CCBPuzzleDamageNumObj* addNumber(Node& parent)
{
    auto* const number = as<CCBPuzzleDamageNumObj>(LayoutReader::read("interface/obj/CCBPuzzleDamageNumObj.ccbi"));
    parent.addChild(number);
    return number;
}

// Hits

void PuzzleAttackNumObj::setActionAttackDamage(Node& field, const Show& show)
{
    field.addChild(engine::create<PuzzleAttackNumObj>(show), puzzleZ::EFFECTS, show.tag);
}

PuzzleAttackNumObj::PuzzleAttackNumObj(const Show& show) : m_show(show), m_number(addNumber(*this))
{
    setPosition(show.target);
    m_number->setVisible(false);
    m_number->setColor(BLACK);
    // way() runs now, while the sequence is built, and not after the delay. It leaves the final
    // number in the label, which appear() replaces once the delay is over.
    m_number->getBMPFontObj()->run(sequence({delay(show.delay), call(this, &PuzzleAttackNumObj::appear), way(),
        fadeOut(FADE_TIME), call(this, &PuzzleAttackNumObj::actionEnd)}));
}

Action* PuzzleAttackNumObj::way()
{
    static constexpr float STEP = 16, LIFT = 15, STRONG_SCALE = 1.3f, FIELD_WIDTH = 320;
    static constexpr float HIGHEST = 444; // below the header of the shortest screen

    const Point line = m_show.target - m_show.attacker;
    // 16 points along the line from attacker to target, or straight up when both are in one place,
    // which avoids a division by zero.
    const Point step = line.length() > 0 ? line * (STEP / line.length()) : Point{0, STEP};
    const Point lift{0, m_show.lift && m_show.tag == MAIN ? LIFT : 0};
    const bool strong = m_show.affinity > 0;
    Point flight = step * 3 + lift;
    // A target at y = 420 leaves 24 points, so a flight of 48 upwards is cut to 24.
    flight.y = std::min(flight.y, HIGHEST - y());
    // A strong hit goes on by 12 points and the lift, a weak one falls back by its whole flight,
    // and a neutral one stays.
    Point further = strong ? step * 0.75f + lift : m_show.affinity < 0 ? flight * -1 : Point{};

    BitmapLabel* const label = m_number->getBMPFontObj();
    label->setPosition(step * -1);
    m_number->setNumber(m_show.final);
    // Measured with the final number at its largest scale: 60 wide and strong gives 60 * 1.3 / 2 =
    // 39.
    const float half = label->contentSize().width * (strong ? STRONG_SCALE : 1) / 2;
    const auto fits = [&](float x) { return x - half >= 0 && x + half <= FIELD_WIDTH; };
    // If either end of the way would cross a side of the field, the number flies without any
    // sideways part. The start is then pushed inwards: with a half width of 39, x = 300 becomes
    // 281.
    if (!fits(x() + flight.x) || !fits(x() + flight.x + further.x))
        flight.x = further.x = 0;
    setX(std::min(std::max(x(), half), FIELD_WIDTH - half));

    // The number starts tilted and black, and gets its colour from settle() 0.15 seconds into the
    // flight, once it is upright.
    Action* const fly = together({easeIn(moveTo(m_show.flight, flight), m_show.flight),
        sequence({rotateTo(0, 315), delay(0.05f), rotateTo(0.1f, 0), call(this, &PuzzleAttackNumObj::settle)})});
    if (m_show.affinity == 0)
        return fly;
    return sequence({fly, call(this, &PuzzleAttackNumObj::countOn),
        together({easeIn(moveBy(COUNT_TIME, further), 0.5f),
            easeIn(scaleTo(COUNT_TIME, strong ? STRONG_SCALE : 1), 0.5f)})});
}

void PuzzleAttackNumObj::appear()
{
    m_number->setActionNumber(m_show.affinity == 0 ? m_show.final : m_show.base);
}

void PuzzleAttackNumObj::countOn()
{
    // Negative for a weak hit: from 200 to 100 it adds -100.
    m_number->setActionAddNumber(m_show.final - m_show.base, COUNT_TIME);
}

// The team's HP

PuzzleHpNumObj::PuzzleHpNumObj(HpMode mode, std::function<void()> counted)
    : m_mode(mode),
      m_counted(std::move(counted)),
      m_number(addNumber(*this))
{
    setVisible(false);
    m_number->setDelegate(this);
    m_number->setPlusShowFlag(mode == RECOVERY);
    m_number->setColor(mode == RECOVERY ? Colour{195, 248, 45} : Colour{255, 0, 0});
}

void PuzzleHpNumObj::setActionAddVal(int added)
{
    count(added);
    m_autoOut = false;
    setScale(2);
    run(scaleTo(COUNT_TIME, 1));
}

void PuzzleHpNumObj::setActionAddSkillRecoveryVal(int added)
{
    count(added);
    m_autoOut = true;
    setScale(1);
}

// A number that is leaving makes room for a new one.
void PuzzleHpNumObj::count(int added)
{
    // Only a number that was not active starts from nothing. While it is active, amounts add up:
    // 100 and then 50 count to 150.
    if (!std::exchange(m_active, true))
        m_number->clear();
    BitmapLabel* const label = m_number->getBMPFontObj();
    // Stops a departure that is under way, whose actionEnd would hide the new number. Place and
    // opacity are then restored, as the departure may have changed them.
    label->stopActions();
    label->setPosition({});
    label->setOpacity(255);
    stopActions();
    setVisible(true);
    m_number->setActionAddNumber(added, COUNT_TIME);
}

void PuzzleHpNumObj::CCBPazuleDamageNumObjCountUpEnd(CCBPuzzleDamageNumObj*)
{
    m_counted();
    if (m_autoOut)
        setActionOut();
}

void PuzzleHpNumObj::setActionOut()
{
    // A second call does nothing, so a departure that has begun is not started again.
    if (!std::exchange(m_active, false))
        return;
    Action* const leave =
        m_mode == RECOVERY
            ? fadeOut(FADE_TIME)
            : sequence({easeIn(moveBy(0.5f, {0, 30}), 0.5f), together({fadeOut(0.3f), moveBy(0.3f, {0, 4})})});
    m_number->getBMPFontObj()->run(sequence({leave, call(this, &PuzzleHpNumObj::actionEnd)}));
}

void PuzzleHpNumObj::actionEnd()
{
    setVisible(false);
}

// A member's attack

PuzzleDamageNumObj::PuzzleDamageNumObj(std::function<void()> counted)
    : m_counted(std::move(counted)),
      m_total(as<CCBPuzzleDamageAnimObj>(LayoutReader::read("interface/obj/CCBPuzzleDamageAnimObj.ccbi")))
{
    addChild(m_total);
    m_total->setDelegate(this);
    m_total->setOut();
}

void PuzzleDamageNumObj::setActionAddNumber(int region, int added)
{
    m_total->setAttribute(region);
    m_total->setActionAddNumber(added);
}

void PuzzleDamageNumObj::setActionOut()
{
    if (!m_total->isVisible())
        return;
    // m_counted is called for a total that was visible, whether or not its count had already
    // ended.
    m_total->setOut();
    m_counted();
}

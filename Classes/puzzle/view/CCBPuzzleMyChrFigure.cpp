/*
 * Draws one member of the team in a place that already exists on the battle screen. showCard()
 * fits picture, plates and breathing body to the member's card and can run again for another card,
 * while play() and playPlate() start timelines on these parts. update() compares the member's
 * state with what is shown and adds or removes the effects for a raised attack and for being
 * bound. The added parts hang in the place, and the figure takes them out again when it ends.
 */
#include "puzzle/view/CCBPuzzleMyChrFigure.h"

#include "common/QNCommon.h"
#include "engine/core/Text.h"
#include "engine/draw/Texture.h"
#include "engine/io/Files.h"
#include "engine/layout/LayoutReader.h"
#include "engine/layout/Timelines.h"
#include "engine/node/Label.h"
#include "puzzle/team/PuzzleMyChr.h"
#include "save/CharacterParameter.h"

#include <algorithm>

using engine::LayoutReader;
using engine::Timelines;

CCBPuzzleMyChrFigure::CCBPuzzleMyChrFigure(PuzzleMyChr& member, CCBPuzzleActiveUnit* place)
    : PuzzleMyChrFigure(member),
      m_place(place)
{
    Timelines::of(m_place)->setListener(&m_owner);
}

CCBPuzzleMyChrFigure::~CCBPuzzleMyChrFigure()
{
    // The listener is part of this figure, so the place must not keep it once the figure is gone.
    Timelines::of(m_place)->setListener(nullptr);
    for (engine::Node* part : {m_plate.get(), m_frontPlate.get(), m_idle.get(), m_bind.get(), m_attackUp.get()}) {
        if (part)
            part->removeFromParent();
    }
}

// The card

void CCBPuzzleMyChrFigure::showCard()
{
    m_place->setVisible(m_member.getIsFlag());
    putPlates();
    if (!m_member.getIsFlag())
        return;
    const std::string& card = m_member.getCharaParam()->getSerialId();
    // Drops the first two characters: "xx0012" gives "0012". The min() keeps substr() from
    // throwing on a shorter id.
    const std::string id = card.substr(std::min<size_t>(2, card.size()));
    engine::Texture* const picture = engine::TextureCache::shared().load("character/unit/ch_" + id + "_unit.png");
    for (engine::Sprite* pose : m_place->poses) {
        if (picture)
            pose->showWhole(picture);
    }
    // Some cards have a body that breathes. It takes the place of the picture.
    const std::string idle = "idle/ccb/ch_" + id + "_idle.ccbi";
    if (!engine::files::exists(idle))
        return;
    m_idle = LayoutReader::readOrEmpty(idle);
    m_place->idle->addChild(m_idle);
    // The poses stay where they are but lose their texture, so the still picture does not show
    // together with the body.
    for (engine::Sprite* pose : m_place->poses)
        pose->setTexture(nullptr);
}

void CCBPuzzleMyChrFigure::putPlates()
{
    // This clears the old body too, so showCard() has to call it before it loads a new one.
    for (engine::Ref<engine::Node>* part : {&m_plate, &m_frontPlate, &m_idle}) {
        if (*part)
            (*part)->removeFromParent();
        *part = nullptr;
    }
    if (!m_member.getIsFlag())
        return;
    // An id of 1 leads to layout 00 and 3 to 02; max() sends an id of 0 to 00 as well.
    const int attribute = std::max(QNCommon::getRegionIdFromRegion(m_member.getCharaParam()->getRegion()) - 1, 0);
    const std::string layout = engine::format("interface/obj/CCBPuzzlePlate%02d", attribute);
    m_plate = LayoutReader::readOrEmpty(layout);
    m_frontPlate = LayoutReader::readOrEmpty(layout);
    m_place->plate->addChild(m_plate);
    m_place->plateF->addChild(m_frontPlate);
    Timelines::of(m_plate)->setListener(&m_owner);
    playPlate("pl_wait");
}

engine::Rect CCBPuzzleMyChrFigure::touchArea() const
{
    static constexpr engine::Size BODY{57, 47.31f}; // hangs from the place

    // The place is the middle of the upper edge: at (100, 80) the area reaches from 71.5 to 128.5
    // across and from 32.69 to 80 in height.
    return {m_place->x() - BODY.width / 2, m_place->y() - BODY.height, BODY.width, BODY.height};
}

// What it does

void CCBPuzzleMyChrFigure::play(std::string_view timeline)
{
    Timelines::of(m_place)->run(timeline);
    if (m_idle && timeline == "idle")
        Timelines::of(m_idle)->run(timeline);
}

void CCBPuzzleMyChrFigure::playPlate(std::string_view timeline)
{
    if (!m_plate)
        return;
    Timelines::of(m_plate)->run(timeline);
    // Only pl_skill_back has a counterpart in front. With any other timeline the front plate goes
    // back to its default.
    Timelines::of(m_frontPlate)->run(timeline == "pl_skill_back" ? "pl_skill_front" : "Default Timeline");
}

void CCBPuzzleMyChrFigure::update(float seconds)
{
    PuzzleMyChrFigure::update(seconds);
    updateBind(seconds);

    const bool isStronger = m_member.isSkillAttackUp() || !m_member.skillAtkUpWithSerialIds.empty();
    // Built only when the state changes, so the entrance does not start anew on each frame.
    if (isStronger && !m_attackUp) {
        m_attackUp = LayoutReader::readOrEmpty("interface/obj/CCBPuzzleSkill16");
        m_place->addChild(m_attackUp, 1);
        Timelines::of(m_attackUp)->run("skillobj_in");
    } else if (!isStronger && m_attackUp) {
        m_attackUp->removeFromParent();
        m_attackUp = nullptr;
    }
}

// Bound by an enemy

void CCBPuzzleMyChrFigure::bind(bool entering)
{
    static constexpr float ENTRANCE = 1.5f; // seconds, without the turns

    if (m_bind)
        m_bind->removeFromParent();
    m_bind = LayoutReader::readOrEmpty("interface/obj/CCBEnemySkill0070");
    m_place->addChild(m_bind, 1);
    Timelines::of(m_bind)->run("start");
    // updateBind() counts this down and shows the number of turns from 0 on, so without an
    // entrance it appears at the next update.
    m_untilBindTurns = entering ? ENTRANCE : 0;
}

void CCBPuzzleMyChrFigure::unbind()
{
    // This only starts the end. updateBind() removes the node when that timeline is over.
    if (m_bind)
        Timelines::of(m_bind)->run("end");
}

void CCBPuzzleMyChrFigure::updateBind(float seconds)
{
    if (!m_bind)
        return;
    if (Timelines::of(m_bind)->lastCompleted() == "end") {
        m_bind->removeFromParent();
        m_bind = nullptr;
        return;
    }
    m_untilBindTurns -= seconds;
    if (auto* const turns = m_bind->child<engine::TextLabel>(1)) {
        turns->setText(std::to_string(m_member.getBindTurn()));
        turns->setVisible(m_untilBindTurns <= 0);
    }
}

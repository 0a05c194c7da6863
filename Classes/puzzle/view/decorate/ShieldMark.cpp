/*
 * Plays a shield layout on an enemy's picture and lights a copy of that picture in it. With an
 * entrance the glow waits until update() sees "SceneIn" completed; without one it starts in the
 * constructor.
 */
#include "puzzle/view/decorate/ShieldMark.h"

#include "engine/layout/Timelines.h"
#include "puzzle/view/decorate/PictureCopy.h"

using engine::Timelines;

ShieldMark::ShieldMark(const CCBPuzzleEnemyChrBaseObj& figure, bool entering)
    : m_picture(figure.spriteChr),
      m_layout(*m_picture, "obj/CCBEnemySkill0130", {m_picture->contentSize().width / 2, 0}, 1)
{
    m_layout.play(entering ? "SceneIn" : "loop");
    if (!entering)
        glow();
}

void ShieldMark::update()
{
    // m_glows keeps the copy from being set up again on every later frame, as "SceneIn" may stay
    // the last completed timeline.
    if (!m_glows && Timelines::of(m_layout.root())->lastCompleted() == "SceneIn")
        glow();
}

void ShieldMark::glow()
{
    m_glows = true;
    engine::Sprite* const copy = showPictureIn(m_layout.root(), m_picture);
    if (!copy)
        return;
    copy->setAnchor({0.5f, 0});
    copy->setBlend(engine::BLEND_ADD);
    copy->setVisible(true);
}

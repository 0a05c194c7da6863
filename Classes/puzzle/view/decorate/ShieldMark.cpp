#include "puzzle/view/decorate/ShieldMark.h"

#include "engine/layout/LayoutReader.h"
#include "engine/layout/Timelines.h"
#include "puzzle/view/decorate/PictureCopy.h"

using engine::Timelines;

ShieldMark::ShieldMark(const CCBPuzzleEnemyChrBaseObj& figure, bool entering)
    : m_picture(figure.spriteChr),
      m_node(engine::LayoutReader::readOrEmpty("interface/obj/CCBEnemySkill0130"))
{
    m_node->setPosition(m_picture->contentSize().width / 2, 0);
    m_picture->addChild(m_node, 1);
    Timelines::of(m_node)->run(entering ? "SceneIn" : "loop");
    if (!entering)
        glow();
}

void ShieldMark::update()
{
    if (!m_glows && Timelines::of(m_node)->lastCompleted() == "SceneIn")
        glow();
}

void ShieldMark::glow()
{
    m_glows = true;
    engine::Sprite* const copy = showPictureIn(m_node, m_picture);
    if (!copy)
        return;
    copy->setAnchor({0.5f, 0});
    copy->setBlend(engine::BLEND_ADD);
    copy->setVisible(true);
}

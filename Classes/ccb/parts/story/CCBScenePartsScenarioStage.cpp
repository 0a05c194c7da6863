/*
 * Binds a story's background and figures to their layouts and turns the script's codes for place,
 * animation and tint into table lookups, where a code beyond the table is ignored. A figure notes
 * its layout position on entering, and setCharaPosition() counts from there. Starting an animation
 * raises a flag that the end of a timeline lowers, so a caller can poll for it.
 */
#include "ccb/parts/story/CCBScenePartsScenarioStage.h"

#include "ccb/LayoutClass.h"
#include "common/QNCommon.h"

using namespace engine;

LAYOUT_CLASS(CCBScenePartsScenarioBG);
LAYOUT_CLASS(CCBScenePartsScenarioCharacter);

// ---- The place

void CCBScenePartsScenarioBG::bindLayout(LayoutBindings& layout)
{
    layout.member("_ccbBg", m_ccbBg);
}

void CCBScenePartsScenarioBG::reloadTexture(const std::string& file)
{
    // The background gets a format without alpha, at two bytes a pixel; the figures need alpha and
    // take four.
    QNCommon::reloadSpritePixelFormat(m_ccbBg, file, PixelFormat::rgb565);
}

// ---- A figure

static constexpr char TO_LEFT[] = "SceneRfromL", TO_RIGHT[] = "SceneLfromR";
// The value of CharaAnime is the index into this table, so the order must match that enum.
static constexpr const char* ANIMATIONS[] = {CCB_TIMELINE_SCENEIDLE, CCB_TIMELINE_SCENEIN, CCB_TIMELINE_SCENEOUT,
    "SceneInvisible", TO_LEFT, TO_RIGHT, "SceneSurprise", "Scene!", "SceneWhite", "SceneAttackForL", "SceneAttackForR",
    "SceneQuake", "SceneAttacZan", "SceneDownOut"};

// A layout without the marker gives 0, and the figure then stays where it is.
static float offsetOf(const Node* marker)
{
    return marker ? marker->x() : 0;
}

void CCBScenePartsScenarioCharacter::bindLayout(LayoutBindings& layout)
{
    layout.member("m_ccbCharacter", m_ccbCharacter);
    layout.member("_ccbCharaL", m_ccbCharaL);
    layout.member("_ccbCharaR", m_ccbCharaR);
    for (const char* timeline : ANIMATIONS)
        layout.timeline(timeline);
}

void CCBScenePartsScenarioCharacter::enter()
{
    ScenePart::enter();
    // Read before the figure is first moved, because the places left and right are offsets from
    // it.
    m_basePosition = position();
    playCharaAnimation(ScenarioCommand::CharaAnime::invisible);
}

void CCBScenePartsScenarioCharacter::exit()
{
    m_isPlayingCharaAnimation = false;
    if (m_ccbCharacter)
        TextureCache::shared().remove(m_ccbCharacter->texture());
    ScenePart::exit();
}

void CCBScenePartsScenarioCharacter::reloadTexture(const std::string& file)
{
    QNCommon::reloadSpritePixelFormat(m_ccbCharacter, file, PixelFormat::rgba8888);
}

void CCBScenePartsScenarioCharacter::setCharaPosition(ScenarioCommand::CharaPosition position)
{
    // Counted from the base, so repeated calls do not add up: with the base at 320 and the left
    // marker at -150, left is 170 each time.
    const float offsets[] = {0, offsetOf(m_ccbCharaL), offsetOf(m_ccbCharaR)};
    if (const auto index = static_cast<size_t>(position); index < std::size(offsets))
        setPosition(m_basePosition + Point{offsets[index], 0});
}

void CCBScenePartsScenarioCharacter::playCharaAnimation(ScenarioCommand::CharaAnime anime)
{
    // A negative code becomes a huge index and fails the range test too.
    const auto index = static_cast<size_t>(anime);
    if (index >= std::size(ANIMATIONS) || !getAnimationManager())
        return;
    getAnimationManager()->run(ANIMATIONS[index]);
    m_isPlayingCharaAnimation = true;
}

// A walk moves only the picture. At its end the part follows, and the picture stands in its middle again.
void CCBScenePartsScenarioCharacter::completedAnimationSequenceNamed(std::string_view timeline)
{
    // Lowered before the idle timeline starts below, which raises it again.
    m_isPlayingCharaAnimation = false;
    if (timeline != TO_LEFT && timeline != TO_RIGHT)
        return;
    // Relative to the present place, unlike setCharaPosition(): with a left marker at -150, a walk
    // to the left from 470 ends at 320.
    setX(x() + offsetOf(timeline == TO_LEFT ? m_ccbCharaL : m_ccbCharaR));
    playCharaAnimation(ScenarioCommand::CharaAnime::idle);
}

Colour CCBScenePartsScenarioCharacter::getCharaColor() const
{
    if (!m_ccbCharacter)
        return WHITE;
    // tint() puts the bottom colour into the first corner.
    const ColourAlpha corner = m_ccbCharacter->corners().front();
    return {corner.r, corner.g, corner.b};
}

void CCBScenePartsScenarioCharacter::setCharaColor(ScenarioCommand::CharaColor kind)
{
    static constexpr Colour HALF{128, 128, 128}, DARK{0, 0, 0};
    static constexpr struct {
        Colour bottom, top;
    } TINTS[] = {{WHITE, WHITE}, {HALF, HALF}, {DARK, DARK}, {WHITE, DARK}, {WHITE, WHITE}};

    if (const auto index = static_cast<size_t>(kind); index < std::size(TINTS))
        tint(TINTS[index].bottom, TINTS[index].top);
}

void CCBScenePartsScenarioCharacter::tint(Colour bottom, Colour top)
{
    if (!m_ccbCharacter)
        return;
    // The corners carry alpha as well, so the present opacity is passed on and a tint does not
    // undo a fade.
    const uint8_t alpha = m_ccbCharacter->getOpacity();
    const ColourAlpha below{bottom.r, bottom.g, bottom.b, alpha}, above{top.r, top.g, top.b, alpha};
    m_ccbCharacter->setCorners({below, below, above, above});
}

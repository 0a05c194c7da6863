/*
 * Plays the gacha scene from the pull of a lever to the last soul. Touches drag the lever; at its
 * lowest point it triggers once and starts the main timeline. The layout's callbacks start the
 * sounds, the fires and the leaps of the souls. makeJumpSoul() has to fill m_souls from the drawn
 * results before startJumpSoul() sends them off one by one, and after the last flight the delegate
 * is told.
 */
#include "ccb/obj/gacha/CCBGachaObj.h"

#include "ccb/CCBPictureNames.h"
#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/parts/base/Labels.h"
#include "common/MasterRows.h"
#include "common/QNCommon.h"
#include "engine/action/Actions.h"
#include "engine/core/Text.h"
#include "engine/layout/Timelines.h"
#include "engine/node/ParticleSystem.h"
#include "records/GachaLayoutData.h"
#include "records/GachaResultData.h"

#include <algorithm>

using namespace engine;

LAYOUT_CLASS(CCBGachaObj);

static constexpr char SE_LEVER[] = "se/se_01007", SE_SOUL[] = "se/se_01010";

// A null node or one without timelines is passed over, so callers needn't check the optional
// members.
static void runTimeline(const Node* root, std::string_view name)
{
    if (Timelines* const timelines = root ? Timelines::of(root) : nullptr)
        timelines->run(name);
}

template <int number>
void CCBGachaObj::playSE(Node*)
{
    // A layout callback receives just the node, so the number comes in as a template argument:
    // 1008 gives "se/se_01008".
    playSe(format("se/se_%05d", number));
}

template <int index>
void CCBGachaObj::stertfireObj(Node*)
{
    runTimeline(m_fires[index], "loop");
}

void CCBGachaObj::bindLayout(LayoutBindings& layout)
{
    layout.optional("m_ccbShitaAgo", m_ccbShitaAgo);
    layout.optional("m_ccbNoboriSprite", m_ccbNoboriSprite);
    layout.optional("m_FireObj_1", m_fires[0]);
    layout.optional("m_FireObj_2", m_fires[1]);
    layout.optional("m_FireObj_3", m_fires[2]);
    layout.optional("m_ccbParticleNode", m_ccbParticleNode);
    layout.optional("_ccbSpriteBg", m_ccbSpriteBg);
    layout.optional("_ccbSpriteBgGacha", m_ccbSpriteBgGacha);
    layout.optional("_ccbSpriteBgGachaBlur", m_ccbSpriteBgGachaBlur);
    layout.callback("startJumpSoul:", &CCBGachaObj::startJumpSoul);
    layout.callback("playSE_01008:", &CCBGachaObj::playSE<1008>);
    layout.callback("playSE_01009:", &CCBGachaObj::playSE<1009>);
    layout.callback("playSE_01011:", &CCBGachaObj::playSE<1011>);
    layout.callback("playSE_01013:", &CCBGachaObj::playSE<1013>);
    layout.callback("playSE_01014:", &CCBGachaObj::playSE<1014>);
    layout.callback("playSE_01015:", &CCBGachaObj::playSE<1015>);
    layout.callback("playSE_01019:", &CCBGachaObj::playSE<1019>);
    layout.callback("stertFireParticle:", &CCBGachaObj::stertFireParticle);
    layout.callback("endFireEffect:", &CCBGachaObj::endFireEffect);
    // The layout counts the fires from 1, m_fires from 0.
    layout.callback("stertfireObj_1:", &CCBGachaObj::stertfireObj<0>);
    layout.callback("stertfireObj_2:", &CCBGachaObj::stertfireObj<1>);
    layout.callback("stertfireObj_3:", &CCBGachaObj::stertfireObj<2>);
}

void CCBGachaObj::enter()
{
    Node::enter();
    QNCommon::reloadSpritePixelFormat(m_ccbSpriteBg, BACKGROUND_GACHA, PixelFormat::rgb565);
    QNCommon::reloadSpritePixelFormat(m_ccbSpriteBgGacha, "images/gacha/bg_gacha_00000.png", PixelFormat::rgb565);
    QNCommon::reloadSpritePixelFormat(
        m_ccbSpriteBgGachaBlur, "images/gacha/bg_gacha_00000_blur.png", PixelFormat::rgb565);
}

void CCBGachaObj::setNoboriFromButtonType(int type)
{
    const auto* const offer = GachaLayoutDataManager::sharedGachaLayoutManager()->findOnOffer(type);
    // Without an offer of this type, or without a flag below, the sprite keeps the picture it has.
    if (!offer || !m_ccbNoboriSprite)
        return;
    if (Texture* const flag = offer->getLayoutTextureFromKey(offer->layoutId, offer->config.flag_picture, 0))
        m_ccbNoboriSprite->showWhole(flag);
}

// ---- The lever

void CCBGachaObj::setArrow()
{
    static constexpr float HEIGHT = 44;

    // The arrow takes its x from the lever, so there is none without it. Its height is fixed and
    // doesn't follow the lever.
    if (!m_ccbShitaAgo)
        return;
    m_arrow = LayoutReader::readOrEmpty("interface/gacha/CCBGachaArrowAnimObj.ccbi");
    m_arrow->setPosition(m_ccbShitaAgo->x(), HEIGHT);
    addChild(m_arrow);
}

bool CCBGachaObj::touchCollisionChack(Point point) const
{
    static const Rect REACH{-201, -68, 280, 300}; // around the lever, however high the screen is
    return REACH.contains(toNode(point));
}

void CCBGachaObj::touchMoved(Point point)
{
    if (!m_touchEnabled || m_isTriggered || !m_ccbShitaAgo)
        return;
    // The reach matters only for the start of a drag; afterwards the finger may leave it. Taking
    // the touch's y here makes the first movement 0, so the lever doesn't jump to the finger.
    if (!m_isDragging && touchCollisionChack(point)) {
        playSe(SE_LEVER);
        m_lastTouchY = point.y;
        m_isDragging = true;
    }
    if (m_isDragging)
        setTriggerPostion(point);
}

void CCBGachaObj::touchEnded()
{
    // The drag ends in any case, but a lever that has triggered stays down.
    if (std::exchange(m_isDragging, false) && !m_isTriggered)
        releaseTrigger(true);
}

void CCBGachaObj::setTriggerPostion(Point point)
{
    // The lever moves by the finger's change in height: from 300 to 280 lowers it by 20. The last
    // height is updated even while the lever rests against an end, so it answers at once when the
    // finger turns back.
    const float raised = point.y - std::exchange(m_lastTouchY, point.y);
    m_leverHeight = std::clamp(m_leverHeight + raised, LEVER_DOWN, LEVER_UP);
    // Stops a bounce from an earlier release, which would otherwise go on moving the lever against
    // the finger.
    m_ccbShitaAgo->stopActions();
    // 1 for up, -1 for down, 0 for no movement. It must be worked out before setY() below, as it
    // compares with the sprite's present height. The sound comes only when the direction changes,
    // and a pause doesn't count as a change.
    const int direction = (m_leverHeight > m_ccbShitaAgo->y()) - (m_leverHeight < m_ccbShitaAgo->y());
    if (direction != 0 && direction != std::exchange(m_lastDirection, direction))
        playSe(SE_LEVER);
    m_ccbShitaAgo->setY(m_leverHeight);
    releaseTrigger(false);
}

void CCBGachaObj::releaseTrigger(bool released)
{
    static constexpr float MOMENT = 0.2f, LEVER_X = -41;

    // An exact comparison is enough, because std::clamp returns the bound itself.
    if (m_leverHeight == LEVER_DOWN) {
        // From here on touchMoved() does nothing, so a second pull can't start the scene again
        // during the delay.
        m_isTriggered = true;
        showNode(m_arrow, false);
        run(sequence({delay(MOMENT), call(this, &CCBGachaObj::triggerStart)}));
    } else if (released) {
        // The stored height is back at the top at once, while the sprite still needs its 0.2
        // seconds to get there.
        m_leverHeight = LEVER_UP;
        m_ccbShitaAgo->run(easeBounceOut(moveTo(MOMENT, {LEVER_X, LEVER_UP})));
    }
}

void CCBGachaObj::triggerStart()
{
    runTimeline(this, "BaseScene");
    if (m_stageNo == LAST_STAGE)
        lowerMusic(true);
}

// ---- The souls

// They leap to both sides in turn, and the last one up the middle.
static std::string soulFile(size_t index, size_t count, int rarity)
{
    if (count == 1)
        return format("interface/gacha/CCBGachaSoulMoveObj%02d.ccbi", rarity);
    if (index + 1 == count)
        return format("interface/gacha/CCBGachaMoveLastObj%02d.ccbi", rarity);
    // The comparison puts the soul before the last on the left whatever the count. Of 4 souls they
    // go left, right, left, last; of 5, right, left, right, left, last.
    if (index % 2 == count % 2)
        return format("interface/gacha/CCBGachaMoveLeftObj%02d.ccbi", rarity);
    return format("interface/gacha/CCBGachaMoveRightObj%02d.ccbi", rarity);
}

void CCBGachaObj::makeJumpSoul()
{
    // The total is needed before the first soul is made, since it decides which files are used.
    // The size of m_souls serves as the index, so the queue has to be empty at the start.
    const size_t count = GachaResultData::characterDataList.size() + GachaResultData::itemDataList.size();
    const auto add = [&](int rarity) {
        m_souls.push_back(LayoutReader::readOrEmpty(soulFile(m_souls.size(), count, rarity)));
    };
    for (const GachaCharacterData& drawn : GachaResultData::characterDataList)
        add(masterCard(drawn.serialid).rarity);
    for (const GachaItemData& drawn : GachaResultData::itemDataList)
        add(masterItem(drawn.serialid).rarity);
}

void CCBGachaObj::startJumpSoul(Node*)
{
    static constexpr float INTERVAL = 0.15f;

    m_isSilentSoul = m_souls.size() == 1 && m_stageNo == LAST_STAGE;
    // The delay of 0 keeps the sequence from being empty when there are no souls. Three souls leap
    // at 0, 0.15 and 0.3 seconds.
    std::vector<Action*> leaps{delay(0)};
    for (size_t i = 0; i < m_souls.size(); ++i)
        leaps.insert(leaps.end(), {call(this, &CCBGachaObj::jumpSoul), delay(INTERVAL)});
    run(sequence(std::move(leaps)));
}

void CCBGachaObj::jumpSoul()
{
    if (!m_isSilentSoul)
        playSe(SE_SOUL);
    // Read while the soul is still at the front of the queue. Only the last soul's duration is
    // used, to put off actionEnd() until it has landed.
    const float flight = Timelines::of(m_souls.front())->runningDuration();
    addChild(m_souls.front());
    m_souls.pop_front();
    if (m_souls.empty())
        run(sequence({delay(flight), call(this, &CCBGachaObj::actionEnd)}));
}

void CCBGachaObj::actionEnd()
{
    if (m_delegate)
        m_delegate->actionEnd(this);
    // Runs at every stage, though triggerStart() lowers the music only at the last one.
    lowerMusic(false);
}

// ---- The fires

void CCBGachaObj::stertFireParticle(Node*)
{
    ParticleSystem* const fire = ParticleSystem::create("effect/komainuFire.plist");
    if (!fire || !m_ccbParticleNode)
        return;
    fire->setRemoveWhenFinished(true);
    m_ccbParticleNode->addChild(fire);
    // Kept so that endFireEffect() can take the fire away before it has burnt out by itself.
    m_fireParticle = fire;
}

void CCBGachaObj::endFireEffect(Node*)
{
    if (m_fireParticle)
        m_fireParticle->removeFromParent();
    // Runs "start" on the three fires together; stertfireObj() switches each to "loop" by its own
    // callback.
    for (const Ref<Node>& fire : m_fires)
        runTimeline(fire, "start");
}

/*
 * Shows an enemy as a layout with its card's picture, and hangs the HP bar, status icons, affinity
 * marks and skill effects on it. The order is load(), build(), appear(), then an update each
 * frame. When the layout cannot be read, the node stays null and the methods either do nothing or
 * fall back on the base figure, so the battle goes on without a picture. What belongs to the node
 * is its child and goes with it; the icons and a lifted wait count are given to the layer instead.
 */
#include "puzzle/view/figure/CCBPuzzleEnemyFigure.h"

#include "ccb/parts/base/CardLook.h"
#include "ccb/parts/base/Labels.h"
#include "common/QNCommon.h"
#include "engine/core/Text.h"
#include "engine/draw/Texture.h"
#include "engine/layout/LayoutReader.h"
#include "engine/layout/Timelines.h"
#include "framework/VKResourceManager.h"
#include "puzzle/PuzzleManager.h"
#include "puzzle/view/PuzzleZ.h"
#include "puzzle/view/popup/PuzzleNumObjs.h"

using engine::LayoutReader;
using engine::Point;
using engine::Timelines;

static constexpr int Z = 100; // until its first frame

// By how many enemies there are, three or more first: their layout, and the part of the picture that is touched
static constexpr float TOUCHED[] = {0.3f, 0.35f, 0.5f};

static int sizeOf(const PuzzleEnemyChr& enemy)
{
    // One enemy gives 2, two give 1, three or more give 0. The result picks both the layout file
    // and the touched part of the picture.
    return std::clamp(3 - enemy.team().count(), 0, 2);
}

CCBPuzzleEnemyFigure::CCBPuzzleEnemyFigure(PuzzleEnemyChr& enemy, engine::Node* layer)
    : PuzzleEnemyFigure(enemy),
      m_layer(layer)
{}

CCBPuzzleEnemyFigure::~CCBPuzzleEnemyFigure()
{
    if (!m_node)
        return;
    // A lifted count is a child of the layer and would stay behind when the node goes. This must
    // come while the HP bar still exists, since the original count is shown again.
    lowerWaitCount();
    // The node may still be held elsewhere, and its timelines must not report to an owner that is
    // going away.
    Timelines::of(m_node)->setListener(nullptr);
    m_node->removeFromParent();
    VKResourceManager::getInstance()->freeResource(pictureFile()); // not before: the spirit that it leaves shows it too
}

// Pictures

std::string CCBPuzzleEnemyFigure::layout() const
{
    return engine::format("interface/obj/CCBPuzzleEnemyChr%02dObj.ccbi", sizeOf(m_enemy));
}

std::string CCBPuzzleEnemyFigure::pictureFile() const
{
    return cardPicture(m_enemy.data().base_id, "enemy");
}

void CCBPuzzleEnemyFigure::load()
{
    VKResourceManager* const loader = VKResourceManager::getInstance();
    loader->readResourceRequest(layout(), ResourceType::layout, ResourceGroup::enemies);
    loader->readResourceRequest(pictureFile(), ResourceType::image, ResourceGroup::enemies);
}

bool CCBPuzzleEnemyFigure::isLoaded() const
{
    // Asks for the whole group, not for this enemy's two files alone.
    return VKResourceManager::getInstance()->isReadedResource(ResourceGroup::enemies);
}

void CCBPuzzleEnemyFigure::build()
{
    m_node = engine::as<CCBPuzzleEnemyChrBaseObj>(LayoutReader::read(layout()));
    if (!m_node) // it fights unseen
        return;
    m_node->setPosition(m_enemy.home());
    // It stays hidden until appear(), which also starts the entrance.
    m_node->setVisible(false);
    m_layer->addChild(m_node, Z, m_enemy.getMonsIndex() + 2);
    Timelines::of(m_node)->setListener(&m_owner);

    showPicture();

    m_strong = LayoutReader::readOrEmpty("interface/obj/CCBPuzzleTargetUpperObj");
    m_weak = LayoutReader::readOrEmpty("interface/obj/CCBPuzzleTargetLowerObj");
    for (engine::Node* mark : {m_strong.get(), m_weak.get()}) {
        mark->setVisible(false);
        m_node->nodeMarkPosition->addChild(mark, 1);
    }
    // The bar and the icons are made only here, after the check of the node. Other methods rely on
    // this: where there is a node, they use both without asking.
    m_hpBar.emplace(m_enemy, m_node);
    m_icons.emplace(m_enemy, m_layer);
}

void CCBPuzzleEnemyFigure::showPicture()
{
    VKResourceManager* const loader = VKResourceManager::getInstance();
    engine::Texture* picture = loader->getTexture(pictureFile());
    // The picture may not have been loaded yet when a battle is resumed; then it is read on the
    // spot.
    if (!picture)
        picture = engine::TextureCache::shared().load(pictureFile());
    if (picture) {
        m_node->spriteChr->showWhole(picture);
        m_node->spriteChrWhite->showWhole(picture);
    }
    // The layout has the mark at the middle of an enemy that fills its picture.
    engine::Node* const mark = m_node->nodeMarkPosition;
    // An empty strip at the top of the picture moves the middle of the visible figure down by half
    // the strip. With 40 clear at a scale of 0.5, the mark goes down by 10.
    mark->setY(mark->y() - loader->getClearTop(pictureFile()) * m_node->spriteChr->scaleY() / 2);
    loader->freeResource(layout());

    const MasterCharacterData& card = m_enemy.getCharactorData();
    m_node->spriteShadow->setPosition(
        m_node->spriteShadow->position()
        + Point{static_cast<float>(card.offset_position_x), static_cast<float>(card.offset_position_y)});
}

void CCBPuzzleEnemyFigure::appear()
{
    if (!m_node)
        return;
    m_node->setVisible(true);
    Timelines::of(m_node)->run("IN");
    m_hpBar->frame().nodeWaitCountObj->actionIn();
}

// What it does

void CCBPuzzleEnemyFigure::play(std::string_view timeline)
{
    if (!m_node) {
        PuzzleEnemyFigure::play(timeline);
        return;
    }
    // A skill asked for during the entrance is remembered, and update() asks again each frame
    // until "IN" is over. Another timeline played in the meantime clears the flag, and the waiting
    // skill is dropped.
    m_skillWaits = timeline == "SKILL" && Timelines::of(m_node)->running() == "IN";
    if (!m_skillWaits)
        Timelines::of(m_node)->run(timeline);
}

void CCBPuzzleEnemyFigure::showDamage(int damage)
{
    PuzzleAttackNumObj::setActionAttackDamage(*m_layer, {.base = damage,
                                                            .final = damage,
                                                            .attacker = m_enemy.home(),
                                                            .target = targetPos(),
                                                            .colour = {228, 179, 255}});
}

void CCBPuzzleEnemyFigure::die(std::string_view timeline)
{
    // Comes before the check of the node, because without one the base figure still has to play
    // the timeline.
    play(timeline);
    if (!m_node)
        return;
    m_node->shadowNode->setVisible(false);
    m_hpBar->setActionOut();
    removeNode(m_effect);
    m_charge.reset();
    m_shield.reset();
}

void CCBPuzzleEnemyFigure::update(float seconds)
{
    if (!m_node) {
        PuzzleEnemyFigure::update(seconds);
        return;
    }
    if (m_skillWaits)
        play("SKILL");
    // An enemy lower on the screen stands in front of those above it: at a height of 120 it gets
    // ENEMIES - 120. This also replaces the z given in build().
    if (m_followsHeight)
        m_node->setZ(puzzleZ::ENEMIES - static_cast<int>(m_node->y()));
    m_hpBar->frame().nodeWaitCountObj->updateCount(seconds);
    showAdvantage();
    updateEffects();
    pausedUpdate(seconds);
}

// The part of the update that goes on during a pause: the bar and the icons move, while the wait
// count, marks and effects stand still. update() ends with it, so calling both in one frame would
// pass the time twice for the bar.
void CCBPuzzleEnemyFigure::pausedUpdate(float seconds)
{
    if (!m_node)
        return;
    m_hpBar->update(seconds);
    // The icons are given the layer, not the node, so their place is worked out anew each frame
    // and follows the enemy.
    if (m_node->isVisible())
        m_icons->update(m_node->position() + m_hpBar->frame().nodeSkillIcon->position());
}

void CCBPuzzleEnemyFigure::showAdvantage()
{
    const int held = Unit::getTouchUnitColor();
    const bool compares = held != UNIT_NONE && m_enemy.getHp() > 0;
    // With no drop held, or with a defeated enemy, both marks are normally hidden below. The stop
    // flag leaves them as they are instead.
    if (!compares && PuzzleEnemyChr::getAdvantageMarkStop())
        return;
    // Above zero shows the strong mark, below zero the weak one, and zero hides both.
    const int advantage = compares ? m_enemy.battle().isAffinityRegion(
                              QNCommon::getRegionFromDropColor(held), m_enemy.getCharactorRegion())
                                   : 0;
    m_strong->setVisible(advantage > 0);
    m_weak->setVisible(advantage < 0);
}

// Places

Point CCBPuzzleEnemyFigure::targetPos() const
{
    return m_node ? m_node->position() + m_node->nodeMarkPosition->position() : PuzzleEnemyFigure::targetPos();
}

engine::Rect CCBPuzzleEnemyFigure::touchArea() const
{
    static constexpr float UNSEEN = 60; // points; the tutorial waits until it is aimed at

    if (!m_node)
        return {targetPos().x - UNSEEN / 2, targetPos().y, UNSEEN, UNSEEN};
    // A picture 200 wide can be touched over 100 when the enemy is alone, 70 when there are two
    // and 60 when there are three.
    const engine::Size size = m_node->spriteChr->contentSize() * TOUCHED[sizeOf(m_enemy)];
    const Point middle = targetPos() + m_node->spriteChr->position();
    return {middle.x - size.width / 2, middle.y - size.height / 2, size.width, size.height};
}

void CCBPuzzleEnemyFigure::setZ(int z)
{
    // Otherwise the next update() would overwrite this z with the one from the height.
    // followHeight() turns that on again.
    m_followsHeight = false;
    if (m_node)
        m_node->setZ(z);
}

// The count inside the enemy's node is drawn with that node, so it cannot rise above the dark
// screen by itself. A second count is put on the layer at the given z, and the original is hidden
// until lowerWaitCount().
void CCBPuzzleEnemyFigure::liftWaitCount(int z)
{
    if (!m_node)
        return;
    m_liftedCount = engine::as<CCBPuzzleWaitCountObj>(LayoutReader::read("interface/obj/CCBPuzzleWaitCountObj"));
    if (!m_liftedCount)
        return;
    CCBPuzzleWaitCountObj* const count = m_hpBar->frame().nodeWaitCountObj;
    count->setVisible(false);
    // Goes through world coordinates, as the two counts have different parents; the copy lands
    // exactly on the original.
    m_liftedCount->setPosition(m_layer->toNode(count->toWorld({})));
    m_layer->addChild(m_liftedCount, z);
    m_liftedCount->labelCountDownNumber->setText(std::to_string(m_enemy.getRestAttackTurn()));
    // Some counts have no loop; then the copy stays still.
    if (const char* const loop = CCBPuzzleWaitCountObj::loopTimeline(m_enemy.getRestAttackTurn()))
        Timelines::of(m_liftedCount)->run(loop);
}

void CCBPuzzleEnemyFigure::lowerWaitCount()
{
    // May be called without a lift before it, as the destructor does.
    if (!m_liftedCount)
        return;
    removeNode(m_liftedCount);
    m_hpBar->frame().nodeWaitCountObj->setVisible(true);
}

// Skills

float CCBPuzzleEnemyFigure::playEffect(const std::string& layout, std::string_view timeline, std::optional<Point> place)
{
    removeNode(m_effect);
    if (!m_node)
        return 0;
    m_effect = LayoutReader::readOrEmpty("interface/obj/" + layout);
    // Without a place, the effect stays where its layout puts it. Places are relative to the
    // enemy's node.
    if (place)
        m_effect->setPosition(*place);
    m_node->addChild(m_effect, 1);
    Timelines::of(m_effect)->run(timeline);
    return Timelines::of(m_effect)->runningDuration();
}

void CCBPuzzleEnemyFigure::playTeamSkill(int effect)
{
    static constexpr int ABOVE = 17;

    if (!m_node)
        return;
    // This one effect starts at the upper edge of the picture, counted from the node; the others
    // play at the mark.
    const Point place =
        effect == ABOVE ? Point{0, m_node->spriteChr->boundingBox().size.height} : m_node->nodeMarkPosition->position();
    playEffect(engine::format("CCBPuzzleSkill%02d", effect), "skillobj_in", place);
}

void CCBPuzzleEnemyFigure::charge(bool entering)
{
    if (m_node)
        m_charge.emplace(m_enemy, *m_node, entering);
}

void CCBPuzzleEnemyFigure::shield(bool entering)
{
    if (m_node)
        m_shield.emplace(*m_node, entering);
}

void CCBPuzzleEnemyFigure::updateEffects()
{
    // An effect goes as soon as no timeline runs on it. The charge tells by its own update when it
    // is over, whereas the shield stays until endShield(), die() or a new one.
    if (m_effect && Timelines::of(m_effect)->running().empty())
        removeNode(m_effect);
    if (m_charge && !m_charge->update())
        m_charge.reset();
    if (m_shield)
        m_shield->update();
}

/*
 * Keeps the scene tree: children sorted by z, cached transforms, and the stage that each node is
 * in. Entering and leaving pass from a node down to its children, and since hooks may add or
 * remove nodes meanwhile, the loops work on held copies and look at the stage again before each
 * call. Drawing goes the same way down, each node building its transform on its parent's, so a
 * parent has to be visited first. What runs on a node lives in ActionList and Scheduler, which
 * this code only tells to stop, pause or resume.
 */
#include "engine/node/Node.h"

#include "engine/core/Log.h"
#include "engine/core/Scheduler.h"
#include "engine/core/Threads.h"
#include "engine/node/Action.h"
#include "engine/node/Tinted.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace engine {

// Calls game code for each child, which may add and remove children on the way.
template <class Call>
static void forEachChild(const Node& node, Call call)
{
    // The copy keeps the children alive and the loop valid. Children added on the way are not in
    // it; those taken out are skipped by the parent check.
    const std::vector<Ref<Node>> children = node.children();
    for (const Ref<Node>& child : children) {
        if (child->parent() == &node)
            call(*child);
    }
}

Node* Node::create()
{
    return engine::create<Node>();
}

Node::~Node()
{
    if (m_hasActions)
        ActionList::shared().stop(this);
    // Others may still hold a child, which must not point to a dead parent.
    for (const Ref<Node>& child : m_children)
        child->m_parent = nullptr;
}

void Node::setPosition(Point position)
{
    m_position = position;
    transformChanged();
}

void Node::setContentSize(Size size)
{
    m_size = size;
    transformChanged();
}

void Node::setAnchor(Point anchor)
{
    m_anchor = anchor;
    transformChanged();
}

void Node::setScale(float scale)
{
    m_scaleX = m_scaleY = scale;
    transformChanged();
}

void Node::setScale(float x, float y)
{
    // Through the virtual setters, so that a class that overrides them sees both values.
    setScaleX(x);
    setScaleY(y);
}

void Node::setScaleX(float scale)
{
    m_scaleX = scale;
    transformChanged();
}

void Node::setScaleY(float scale)
{
    m_scaleY = scale;
    transformChanged();
}

void Node::setRotation(float degrees)
{
    m_rotation = degrees;
    transformChanged();
}

void Node::setVisible(bool visible)
{
    m_visible = visible;
}

bool Node::isShown() const
{
    for (const Node* node = this; node; node = node->m_parent) {
        if (!node->m_visible)
            return false;
    }
    return true;
}

void Node::setZ(int z)
{
    // An equal z changes nothing, except that Z_TOP moves the node above the others that have it.
    if (z == m_z && z != Z_TOP)
        return;
    m_z = z;
    if (!m_parent)
        return;
    // The parent's reference may be the last one, and erasing it would destroy the node before it
    // is inserted again.
    const Ref<Node> held(this);
    std::erase(m_parent->m_children, held);
    m_parent->insert(this);
}

void Node::addChild(Node* node)
{
    addChild(node, 0);
}

void Node::addChild(Node* node, int z)
{
    addChild(node, z, node ? node->m_tag : TAG_NONE);
}

void Node::addChild(Node* node, int z, int tag)
{
    checkGlThread();
    if (!node || node->m_parent) {
        log(LogLevel::warning, "node", node ? "a child that has a parent already is ignored" : "no child to add");
        return;
    }
    node->m_z = z;
    node->m_tag = tag;
    node->m_parent = this;
    insert(node);
    // Before the hooks run, so that they find the tint in place.
    if (m_tint)
        m_tint->passOnTo(node);
    // Below a parent that is off the stage the child waits for the parent's enter().
    if (!isStaying())
        return;
    const Ref<Node> held(node);
    node->enter();
    // While the parent has only arrived, as during a fade, the child gets entered() together with
    // it. The child's stage is checked because its enter() may have taken it off again.
    if (m_stage == Stage::entered && node->m_stage == Stage::arrived)
        node->entered();
}

// Above its neighbours of the same z.
void Node::insert(Node* child)
{
    // The first place with a greater z: a child of z 0 added to 0, 0, 5 goes to index 2. This
    // relies on the list being sorted.
    const auto place = std::upper_bound(
        m_children.begin(), m_children.end(), child->m_z, [](int z, const Ref<Node>& other) { return z < other->m_z; });
    m_children.insert(place, child);
}

Node* Node::child(int tag) const
{
    for (const Ref<Node>& child : m_children) {
        if (child->m_tag == tag)
            return child;
    }
    return nullptr;
}

void Node::removeFromParent(bool cleanUp)
{
    if (m_parent)
        m_parent->removeChild(this, cleanUp);
}

void Node::removeChild(Node* node, bool cleanUp)
{
    if (node && node->m_parent == this)
        takeOut(node, cleanUp);
}

void Node::removeChild(int tag, bool cleanUp)
{
    removeChild(child(tag), cleanUp);
}

void Node::removeAllChildren(bool cleanUp)
{
    forEachChild(*this, [&](Node& child) { takeOut(&child, cleanUp); });
}

// The exit comes first, while the child still has its parent, then the clean-up, then the parting.
// A child that is already leaving gets no second exit.
void Node::takeOut(Node* child, bool cleanUp)
{
    const Ref<Node> held(child);
    if (child->isStaying())
        child->exit();
    if (cleanUp)
        child->cleanUp();
    if (child->m_parent != this)
        return; // Its own exit took it out.

    if (m_tint)
        Tinted::takeBack(child);
    child->m_parent = nullptr;
    std::erase(m_children, held);
    // Whoever is being called on this child, or looks at it, may do so to the end of the frame.
    Counting::retain(child);
    autorelease(child);
}

void Node::cleanUp()
{
    stopActions();
    unscheduleAll();
    forEachChild(*this, [](Node& child) { child.cleanUp(); });
}

void Node::enter()
{
    // Set before the children are called, so that a child added by a hook enters at once through
    // addChild(). The check below then passes over it.
    m_stage = Stage::arrived;
    resume();
    // A child's hook may take this node off again.
    forEachChild(*this, [this](Node& child) {
        if (m_stage == Stage::arrived && !child.isOnStage())
            child.enter();
    });
}

void Node::entered()
{
    m_stage = Stage::entered;
    forEachChild(*this, [this](Node& child) {
        if (m_stage == Stage::entered && child.m_stage == Stage::arrived)
            child.entered();
    });
}

void Node::exit()
{
    // Neither staying nor off: a child added now is not entered, and taking this node out does not
    // call exit() again.
    m_stage = Stage::leaving;
    forEachChild(*this, [](Node& child) {
        if (child.isStaying())
            child.exit();
    });
    m_stage = Stage::off;
}

void Node::visit()
{
    if (!m_visible)
        return;
    updateDrawTransform();

    // By index and without holding anybody: a child that is taken out lives to the end of the frame.
    size_t next = 0;
    // The list is sorted, so this stops at the first child that belongs above the node. With z -1,
    // 0, 2 the order is -1, the node, 0, 2.
    for (; next < m_children.size() && m_children[next]->m_z < 0; ++next)
        m_children[next]->visit();
    draw();
    for (; next < m_children.size(); ++next)
        m_children[next]->visit();
}

void Node::run(Action* action)
{
    ActionList::shared().run(this, action);
}

void Node::stopActions()
{
    if (m_hasActions)
        ActionList::shared().stop(this);
}

void Node::stopAction(int tag)
{
    ActionList::shared().stop(this, tag);
}

void Node::stopAction(Action* action)
{
    ActionList::shared().stop(this, action);
}

Action* Node::action(int tag) const
{
    return ActionList::shared().find(this, tag);
}

int Node::actionCount() const
{
    return ActionList::shared().count(this);
}

void Node::pause()
{
    m_paused = true;
    ActionList::shared().pause(this);
    Scheduler::shared().pause(this);
}

void Node::resume()
{
    // enter() comes here for each node, and most of the time there is nothing to wake.
    if (!m_paused)
        return;
    m_paused = false;
    ActionList::shared().resume(this);
    Scheduler::shared().resume(this);
}

// Covers the content size only; children that stick out do not count.
Rect Node::boundingBox() const
{
    return toParent().apply(Rect({}, m_size));
}

// Computed when first asked for after a change. The reference shows the cached member, so a later
// setter and call change what it refers to.
const Affine& Node::toParent() const
{
    if (!m_transformDirty)
        return m_local;
    m_transformDirty = false;

    float sine = 0, cosine = 1;
    if (m_rotation != 0) {
        const float angle = m_rotation * std::numbers::pi_v<float> / 180;
        sine = std::sin(angle);
        cosine = std::cos(angle);
    }
    // No translation yet: the next step applies this matrix to the anchor and needs only scale and
    // rotation.
    m_local = {cosine * m_scaleX, -sine * m_scaleX, sine * m_scaleY, cosine * m_scaleY, 0, 0};

    const Point anchor = anchorInPoints();
    // Moves the node so that its anchor lands on its position. Size 100 × 50, anchor (0.5, 0.5),
    // scale 2 and position (200, 100) give tx 100, ty 50. Standing by the corner gives 150 and 75,
    // and at scale 1 the anchor cancels out.
    const Point place = (m_byCorner ? m_position + anchor : m_position) - m_local.apply(anchor);
    m_local.tx = place.x;
    m_local.ty = place.y;
    return m_local;
}

// Built from the current values of all parents, so it is right before the next drawing too, unlike
// drawTransform(), which dates from the last visit().
Affine Node::toWorldTransform() const
{
    Affine transform = toParent();
    for (const Node* node = m_parent; node; node = node->m_parent)
        transform = node->toParent() * transform;
    return transform;
}

Point Node::toNode(Point world) const
{
    return toWorldTransform().inverse().apply(world);
}

Point Node::toWorld(Point point) const
{
    return toWorldTransform().apply(point);
}

Point Node::toNodeFromAnchor(Point world) const
{
    return toNode(world) - anchorInPoints();
}

}

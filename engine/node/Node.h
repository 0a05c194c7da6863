#pragma once

#include "engine/core/Object.h"
#include "engine/core/Values.h"
#include "engine/math/Geometry.h"

#include <climits>
#include <vector>

namespace engine {

class Action;
class Tinted;

// Always above its neighbours: setting it again moves a node above the others that have it. Dialogs come to the top so.
inline constexpr int Z_TOP = INT_MAX;
inline constexpr int TAG_NONE = -1;

// A place in the scene: a transform, children in drawing order, and what runs on it.
//
// A node is on the stage while it hangs below the running scene. Off the stage its actions, timelines and schedules
// stand still. Hiding a node stops none of them.
class Node : public Object {
public:
    static Node* create();
    Node() = default;
    ~Node() override;
    virtual bool init() { return true; }

    // Where it stands in its parent: by its anchor, or layers by their lower left corner.
    virtual void setPosition(Point position);
    void setPosition(float x, float y) { setPosition(Point{x, y}); }
    Point position() const { return m_position; }
    void setX(float x) { setPosition(Point{x, m_position.y}); }
    void setY(float y) { setPosition(Point{m_position.x, y}); }
    float x() const { return m_position.x; }
    float y() const { return m_position.y; }

    virtual void setContentSize(Size size);
    Size contentSize() const { return m_size; }
    void setAnchor(Point anchor); // parts of the size; scale and rotation turn about it
    Point anchor() const { return m_anchor; }
    Point anchorInPoints() const { return {m_anchor.x * m_size.width, m_anchor.y * m_size.height}; }

    virtual void setScale(float scale);
    void setScale(float x, float y);
    virtual void setScaleX(float scale);
    virtual void setScaleY(float scale);
    float scale() const { return m_scaleX; }
    float scaleX() const { return m_scaleX; }
    float scaleY() const { return m_scaleY; }
    virtual void setRotation(float degrees); // clockwise
    float rotation() const { return m_rotation; }

    virtual void setVisible(bool visible); // the own flag
    bool isVisible() const { return m_visible; }
    bool isShown() const; // it and all its parents are visible

    void setZ(int z);
    int z() const { return m_z; }

    // A null node, or one that has a parent, is logged and ignored.
    virtual void addChild(Node* node);
    virtual void addChild(Node* node, int z);
    virtual void addChild(Node* node, int z, int tag);
    Node* parent() const { return m_parent; }
    const std::vector<Ref<Node>>& children() const { return m_children; } // in drawing order
    int childCount() const { return static_cast<int>(m_children.size()); }
    Node* child(int tag) const; // the first one with it
    template <class T>
    T* child(int tag) const
    {
        return as<T>(child(tag));
    }

    // With clean-up, everything that runs on the subtree ends without a report. Without, it stands still and goes on
    // when the node is added again. Absent children are ignored.
    void removeFromParent(bool cleanUp = true);
    virtual void removeChild(Node* node, bool cleanUp = true);
    void removeChild(int tag, bool cleanUp = true);
    virtual void removeAllChildren(bool cleanUp = true);
    virtual void cleanUp();

    // Three separate slots. The user object of a layout's root is its Timelines; nobody replaces it.
    void setTag(int tag) { m_tag = tag; }
    int tag() const { return m_tag; }
    void setUserData(int data) { m_userData = data; }
    int userData() const { return m_userData; }
    void setUserObject(Object* object) { m_userObject = object; }
    Object* userObject() const { return m_userObject; }

    // A class calls its base first and finds its children entered. entered() follows once a fade is over.
    virtual void enter();
    virtual void entered();
    virtual void exit();
    bool isOnStage() const { return m_stage != Stage::off; }
    bool isLive() const override { return isOnStage(); }

    // Draws the children below z 0, the node itself, then the others; nothing when invisible.
    virtual void visit();
    virtual void draw() {}

    // Any number run side by side.
    void run(Action* action);
    void stopActions();
    void stopAction(int tag);
    void stopAction(Action* action);
    Action* action(int tag) const;
    int actionCount() const;

    // Holds what runs on this one node now. What is started afterwards runs. resume() or the next enter() lets it go
    // on.
    void pause();
    void resume();

    Rect boundingBox() const; // in the parent's space
    const Affine& toParent() const;
    Affine toWorldTransform() const;
    Point toNode(Point world) const;
    Point toWorld(Point point) const;
    Point toNodeFromAnchor(Point world) const;

protected:
    // Layers stand by their lower left corner, whatever their anchor.
    void standByCorner()
    {
        m_byCorner = true;
        transformChanged();
    }
    // For draw(): from this node's space to the design area, set by visit().
    const Affine& drawTransform() const { return m_world; }
    void reserveChildren(int count) { m_children.reserve(count); }
    // What visit() does first; for those that draw something before their children.
    void updateDrawTransform() { m_world = m_parent ? m_parent->m_world * toParent() : toParent(); }

private:
    enum class Stage : uint8_t { off, arrived, entered, leaving };

    void transformChanged() { m_transformDirty = true; }
    void insert(Node* child);
    void takeOut(Node* child, bool cleanUp);
    bool isStaying() const { return m_stage == Stage::arrived || m_stage == Stage::entered; }

    // What a frame reads comes first.
    Affine m_world;
    mutable Affine m_local;
    Point m_position, m_anchor;
    Size m_size;
    float m_scaleX = 1, m_scaleY = 1, m_rotation = 0;
    mutable bool m_transformDirty = true;
    bool m_visible = true, m_byCorner = false;
    Stage m_stage = Stage::off;
    // Spare the look-ups in the lists of what runs.
    bool m_hasActions = false, m_paused = false;
    int m_z = 0;
    Node* m_parent = nullptr;
    std::vector<Ref<Node>> m_children;
    Tinted* m_tint = nullptr; // this node's own, while it passes its tint on to its children
    int m_tag = TAG_NONE, m_userData = 0;
    Ref<Object> m_userObject;

    friend class ActionList;
    friend class Tinted;
};

}

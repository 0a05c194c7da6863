#pragma once

#include "engine/node/Node.h"

#include <string>
#include <string_view>

namespace engine {
class Action;
}

// A layout that stands in its parent as long as this object lives. Its owner asks each frame whether it is still busy
// and needs no listener; a missing layout is never busy, so that no battle waits for it.
class PlacedLayout {
public:
    // The name is one below "interface/", without its ending.
    PlacedLayout(engine::Node& parent, const std::string& name, engine::Point place, int z, int tag = 0);
    ~PlacedLayout();
    PlacedLayout(const PlacedLayout&) = delete;
    PlacedLayout& operator=(const PlacedLayout&) = delete;

    engine::Node* operator->() const { return m_root; }
    engine::Node* root() const { return m_root; }
    template <class Widget>
    Widget* widget() const
    {
        return engine::as<Widget>(m_root);
    }

    void play(std::string_view timeline);
    bool isPlaying() const; // a timeline, or one that followed it

    void move(engine::Action* way);
    bool isMoving() const;

private:
    engine::Ref<engine::Node> m_root;
};

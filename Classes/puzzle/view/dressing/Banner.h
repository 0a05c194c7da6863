#pragma once

#include "engine/layout/LayoutReader.h"

// A layout that is seen only while its timeline plays. It is read ahead, so that no frame of a wave waits for a file.
class Banner : private engine::TimelineListener {
public:
    Banner(std::string_view layout, engine::Node* parent, int z, engine::Point place = {});
    ~Banner() override;
    Banner(const Banner&) = delete;
    Banner& operator=(const Banner&) = delete;

    void play(std::string_view timeline);
    bool isPlaying() const { return m_node->isVisible(); }

    template <class Widget>
    Widget* widget() const // null when the layout is missing
    {
        return engine::as<Widget>(m_node.get());
    }

private:
    void completedAnimationSequenceNamed(std::string_view) override { m_node->setVisible(false); }

    engine::Ref<engine::Node> m_node;
};

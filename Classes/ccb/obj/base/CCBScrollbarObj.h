#pragma once

#include "engine/layout/LayoutBindings.h"
#include "engine/node/NineSlice.h"

namespace engine {
class ScrollView;
}

// The bar beside a scrolling list. Its owner calls init() once the list is built, and passes on every scroll.
class CCBScrollbarObj : public engine::Node, public engine::LayoutBound {
public:
    static CCBScrollbarObj* create();
    // Null when the layout is missing.
    static CCBScrollbarObj* createFromFile();
    static CCBScrollbarObj* createFromFileWithInit(engine::ScrollView* list);

    using Node::init;
    void init(engine::ScrollView* list); // measures the list and takes its place beside it
    void scrollViewDidScroll(engine::ScrollView* list);

    float getKnobPositionY(engine::ScrollView* list) const; // kept on the track while the list bounces
    float calcKnobPositionY(float offsetY) const;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    float trackLength() const { return m_viewHeight - m_topInset - m_bottomInset; }

    engine::Ref<engine::NineSlice> m_bar, m_knob;
    bool m_isReady = false;
    float m_viewHeight = 0, m_contentHeight = 0;
    float m_topInset = 0, m_bottomInset = 0; // of the bar; the track lies between them
    float m_knobLength = 0;
};

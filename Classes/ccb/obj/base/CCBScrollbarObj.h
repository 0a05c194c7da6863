#pragma once

#include "engine/layout/LayoutBindings.h"
#include "engine/node/NineSlice.h"
#include "engine/ui/ScrollView.h"

// The bar beside a scrolling list. It is as high as the list's window or, where other bars cover a part of that, as its
// layout says.
class CCBScrollbarObj : public engine::Node, public engine::LayoutBound, public engine::ScrollViewListener {
public:
    static CCBScrollbarObj* create();
    // Null when the layout is missing.
    static CCBScrollbarObj* createFromFile();
    static CCBScrollbarObj* createFromFileWithInit(engine::ScrollView* list);

    using Node::init;
    void init(engine::ScrollView* list);   // measures the list and takes its place beside it
    void follow(engine::ScrollView* list); // the same, and hears it scroll; again whenever its length has changed
    void scrollViewDidScroll(engine::ScrollView* list) override;

    float getKnobPositionY(engine::ScrollView* list) const; // kept on the track while the list bounces
    float calcKnobPositionY(float offsetY) const;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    float trackLength() const { return m_length - m_topInset - m_bottomInset; }

    engine::Ref<engine::NineSlice> m_bar, m_knob;
    bool m_isReady = false;
    float m_viewHeight = 0, m_contentHeight = 0;
    float m_length = 0;                      // of the bar
    float m_topInset = 0, m_bottomInset = 0; // of the bar; the track lies between them
    float m_knobLength = 0;
};

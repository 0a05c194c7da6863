#pragma once

#include "engine/layout/LayoutBindings.h"
#include "engine/node/NineSlice.h"

// The frame of a dialog. Its insets are the margins around the items.
class DialogFrameObj : public engine::Node, public engine::LayoutBound {
public:
    enum class FrameType { sharpScroll = 0, sharp = 1 };

    static DialogFrameObj* create();
    static DialogFrameObj* readFrameType(FrameType type); // null when the layout is missing

    engine::NineSlice* getFrameObj() const { return m_ccbFrame; }

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    engine::Ref<engine::NineSlice> m_ccbFrame;
};

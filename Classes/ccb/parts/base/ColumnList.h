#pragma once

#include "ccb/parts/base/ListTint.h"
#include "engine/input/Layer.h"
#include "engine/layout/LayoutBindings.h"

// The content of a scroll view whose rows hang one below the other from its top. It grows with them.
class ColumnList : public ListTint<engine::Layer>, public engine::LayoutBound {
protected:
    void bindLayout(engine::LayoutBindings& layout) override;

    void clear();
    // By its middle, at its own x; null is left out. It takes as much room as it is high, and the gap.
    void append(engine::Node* row, float gap = 0);
    void appendInRoom(engine::Node* row, float room); // whatever its height
    void leaveRoom(float room) { setHeight(contentSize().height + room); }

    engine::Ref<engine::Node> m_ccbContent; // holds the rows, and stands at the top

private:
    void setHeight(float height);
};

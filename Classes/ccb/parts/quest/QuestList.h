#pragma once

#include "ccb/parts/base/CCBScenePartsListButton.h"
#include "ccb/parts/base/CCBScenePartslListContainer.h"

#include <vector>

// What the three lists of the quest map share: a row for each dictionary of QuestData, tagged with its index, whose
// presses count only while the screen allows them.
class QuestList : public CCBScenePartslListContainer {
public:
    void setTouchButtonEnabled(bool enabled) { m_touchButtonEnabled = enabled; }

protected:
    bool takesPress() const { return m_touchButtonEnabled && !isDragged(); }

    // Reads a row from "interface/sceneparts/" and hangs it in the middle at this height. Null when it is missing.
    template <class Row>
    Row* addRow(std::string_view layout, int tag, float y)
    {
        return engine::as<Row>(addRowNode(layout, tag, y));
    }

private:
    engine::Node* addRowNode(std::string_view layout, int tag, float y);

    bool m_touchButtonEnabled = false;
};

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
    bool takesPress() const; // not the end of a drag
    engine::Dictionary* content(int index) const { return m_contentArray->at<engine::Dictionary>(index); }
    void setHeight(float height) { setContentSize({contentSize().width, height}); }

    // Reads a row from "interface/sceneparts/" and hangs it in the middle at this height. Null when it is missing.
    template <class Row>
    Row* addRow(std::string_view layout, int tag, float y)
    {
        return engine::as<Row>(addRowNode(layout, tag, y));
    }
    template <class Row>
    std::vector<Row*> rows() const
    {
        std::vector<Row*> found;
        for (const engine::Ref<engine::Node>& node : children()) {
            if (auto* const row = engine::as<Row>(node))
                found.push_back(row);
        }
        return found;
    }
    CCBScenePartsListButton* rowOf(engine::Object* element) const;

    void menuSceneOutAnimetion(engine::Node* list, engine::Object* element) override;

private:
    engine::Node* addRowNode(std::string_view layout, int tag, float y);

    bool m_touchButtonEnabled = false;
};

#pragma once

#include "ccb/parts/base/ListTint.h"
#include "engine/input/Layer.h"
#include "engine/layout/LayoutBindings.h"

// The base of the ranking event's lists: the content of a scroll view, whose rows hang one below the other. They are
// built anew whenever it enters the stage.
class EventList : public ListTint<engine::Layer>, public engine::LayoutBound {
public:
    void enter() override;
    void createList();

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    virtual void createRows() = 0;

    // A row of "interface/sceneparts/", by its layout's name; null when that is of another class.
    template <class Row = engine::Node>
    static Row* readRow(const std::string& layout)
    {
        return engine::as<Row>(readNode(layout));
    }
    // Below all others, with its middle on its place. It takes as much room as it is high, unless told otherwise.
    void append(engine::Node* row) { append(row, row->contentSize().height); }
    void append(engine::Node* row, float room);
    void leaveRoom(float room) { m_height += room; }
    void createCaption(const std::string& text);

    engine::Ref<engine::Node> m_ccbContent;

private:
    static engine::Node* readNode(const std::string& layout);

    float m_height = 0; // of the rows so far
};

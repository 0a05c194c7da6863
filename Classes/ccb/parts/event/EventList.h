#pragma once

#include "ccb/parts/base/ColumnList.h"

// The base of the ranking event's lists. They are built anew whenever they enter the stage.
class EventList : public ColumnList {
public:
    void enter() override;
    void createList();

protected:
    virtual void createRows() = 0;

    // A row of "interface/sceneparts/", by its layout's name; null when that is of another class.
    template <class Row = engine::Node>
    static Row* readRow(const std::string& layout)
    {
        return engine::as<Row>(readNode(layout));
    }
    void createCaption(const std::string& text);

private:
    static engine::Node* readNode(const std::string& layout);
};

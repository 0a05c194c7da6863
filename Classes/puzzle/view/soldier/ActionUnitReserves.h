#pragma once

#include "puzzle/PuzzleObj.h"
#include "puzzle/view/PlacedLayout.h"

#include <list>

// Soldiers with a body of their own. No weapon of today's cards calls them up.
class ActionUnitReserve : public PuzzleObj {
public:
    struct Order {
        int attribute = 0; // from 0
        int charge = 0;
        engine::Point from, goal;
    };

    void update(float seconds) override;

protected:
    ActionUnitReserve(engine::Node& field, const Order& order, int characterType, const char* finisher);

    virtual void beginStep(int step) = 0; // from 0, each when all that it has shown is over
    PlacedLayout& show(const std::string& name, engine::Point place);

    Order m_order;
    PlacedLayout m_body;

private:
    std::list<PlacedLayout> m_shows;
    int m_step = 0;
};

// A rider: sideways to the enemy's column, then along it.
class ActionUnitKihei : public ActionUnitReserve {
public:
    ActionUnitKihei(engine::Node& field, const Order& order) : ActionUnitReserve(field, order, 3, "Trooper") {}

private:
    void beginStep(int step) override;
};

// A tactician: it stays where it is and springs its traps on the enemy.
class ActionUnitShinsan : public ActionUnitReserve {
public:
    ActionUnitShinsan(engine::Node& field, const Order& order) : ActionUnitReserve(field, order, 4, "Sinsan") {}

private:
    void beginStep(int step) override;
};

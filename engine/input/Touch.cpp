/*
 * Turns the y-up design point of a touch into y-down.
 */
#include "engine/input/Touch.h"

#include "engine/draw/View.h"

namespace engine {

Point Touch::viewPoint() const
{
    return {m_point.x, View::shared().designSize().height - m_point.y};
}

}

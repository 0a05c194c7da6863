#include "puzzle/view/figure/PuzzleFigure.h"

#include <utility>

void PuzzleFigure::update(float)
{
    end(m_running);
}

void PuzzleFigure::end(std::string& running)
{
    if (running.empty())
        return;
    // The owner may play the next one from inside the call.
    m_owner.completedAnimationSequenceNamed(std::exchange(running, {}));
}

/*
 * Steps a stored seed through QNRandom's rule and returns the new seed.
 */
#include "puzzle/PuzzleRandom.h"

#include "util/QNRandom.h"

int32_t PuzzleRandom::next()
{
    m_seed = QNRandom::after(static_cast<int32_t>(m_seed));
    return static_cast<int32_t>(m_seed);
}

/*
 * Keeps one battle engine referenced until releaseInstance() or a replacement.
 */
#include "puzzle/PuzzleInstance.h"

#include "puzzle/PuzzleManager.h"

PuzzleManager* PuzzleInstance::createPuzzle()
{
    if (!m_instance)
        m_instance = engine::create<PuzzleManager>();
    return m_instance;
}

PuzzleManager* PuzzleInstance::getInstance()
{
    return m_instance;
}

void PuzzleInstance::setInstance(PuzzleManager* battle)
{
    m_instance = battle;
}

void PuzzleInstance::releaseInstance()
{
    // The battle clears itself while getInstance() still finds it, since its parts may ask for it
    // on the way.
    if (m_instance)
        m_instance->releaseBefore();
    m_instance = nullptr;
}

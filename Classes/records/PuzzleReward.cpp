/*
 * Creates the reward objects through engine::create, leaving their properties for the caller to
 * fill.
 */
#include "records/PuzzleReward.h"

PuzzleAddCharacter* PuzzleAddCharacter::create()
{
    return engine::create<PuzzleAddCharacter>();
}

PuzzleAddItem* PuzzleAddItem::create()
{
    return engine::create<PuzzleAddItem>();
}

PuzzleQuestReleaseReward* PuzzleQuestReleaseReward::create()
{
    return engine::create<PuzzleQuestReleaseReward>();
}

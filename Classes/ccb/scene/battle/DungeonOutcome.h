#pragma once

class PuzzleManager;
class PuzzleMyTeam;
class QNHttpResponseData;

// What the server answers at a battle's end, taken into DungeonClearInfo for the result screen and into the save store.

// Whether the reply to "dungeon/finish" has all that storeVictory() reads. Nothing is stored of one that has not.
bool isWholeVictory(const QNHttpResponseData& reply);
void storeVictory(const QNHttpResponseData& reply, PuzzleManager& battle);

void storeEscape(const QNHttpResponseData& reply, PuzzleMyTeam& team);
void storeContinue(const QNHttpResponseData& reply);

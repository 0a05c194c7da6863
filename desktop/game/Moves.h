#pragma once

#include "desktop/play/Script.h"

#include <vector>

// What the commands that play by themselves share.

// The middles of all buttons, menu items, thumbnails and panel buttons that a player could press now.
std::vector<engine::Point> pressablePlaces(const Script& script);

bool isBattleOpen();                     // on the screen, and neither won nor lost
Script::Step battleMove(Script& script); // a drag that makes combos, when it is the player's turn; else null
Script::Step leverMove(Script& script);  // a pull, on the screen of the gacha's lever; else null

// The next thing that a player does who only wants to get on: he agrees, fights, and taps through what is shown.
Script::Step goOn(Script& script);

Script::Step idle(Script& script, double seconds);
Script::Step tapAndLook(Script& script, engine::Point place); // a tap, and the time to see what comes of it

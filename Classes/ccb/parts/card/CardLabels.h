#pragma once

#include "ccb/parts/base/Labels.h"

#include <string>

class CharacterParameter;

// How the screens and parts of cards write what they know. All bear a node that their layout lacks.

inline constexpr engine::Colour CAPTION_OFF{166, 166, 166}; // on a button that can't be pressed

void showCaption(engine::Label* caption, bool enabled);
void showLevel(engine::BitmapLabel* label, const CharacterParameter& card); // gold from its first maximum on
void showWarning(engine::BitmapLabel* label, bool warns);                   // red and blinking, or white
void showCost(engine::BitmapLabel* label, int cost, int limit);
void showBoxCount(engine::Label* label);                          // what the box holds and may hold
void showThumbnail(engine::Node* place, engine::Node* thumbnail); // in place of the one that was there

std::string cardTitle(const CharacterParameter& card, const char* between = ""); // crown word and name
// A leader skill that is meant for certain quests reads as the one that stands in for it everywhere else.
void takeEverydayLeaderSkill(CharacterParameter& card);

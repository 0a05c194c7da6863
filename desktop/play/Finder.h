#pragma once

#include "engine/node/Node.h"

#include <functional>
#include <string>
#include <string_view>
#include <vector>

// Finds on the stage what a player would point at. Only what is shown counts; of several the one drawn last, or with
// "#2" behind the name or text the second from above.
namespace finder {

// By the name of the member that holds it, or of the selector that it calls.
engine::Node* named(std::string_view name);
engine::Node* withText(std::string_view text);
// Names that only the game knows: answers what to press when the node has that name, otherwise null.
void setGameNames(engine::Node* (*find)(engine::Node* node, std::string_view name));
// Whether something lies over the node that takes all touches, as only the game can tell.
bool isCovered(const engine::Node* node);
void setCoverTest(bool (*covers)(const engine::Node* handler));
void setDeafTest(bool (*ignoresPresses)(const engine::Node* parent)); // all that lies on it counts as covered
engine::Point middle(const engine::Node* node);                       // design area

void forEachShown(const std::function<void(engine::Node*)>& visit); // in drawing order

engine::Node* screenRoot();
std::string screen(); // its class
// By its class, or by the name of its layout with or without ".ccbi", which only the game knows.
bool isScreen(std::string_view name);
void setLayoutName(std::string (*nameOf)(engine::Node* root));
std::string lastTimeline(); // of the running screen, the one that ended last

std::vector<std::string> texts(); // of all labels, from the top
std::string tree();               // a line for each node: class, member, place

}

#pragma once

namespace engine {
class Node;
}

// The round badge that tells how much is new, on the node that marks its place; 99 at most, none for nothing.
void showCountBadge(engine::Node* place, int count);

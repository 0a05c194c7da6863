#pragma once

namespace engine {
class Sprite;
}

// Screens give the memory of their pictures back before a battle, and where a road ends.
void dropPicture(engine::Sprite* sprite); // from its parent and from the cache
void dropUnusedPictures();
void dropAllPictures(); // those on the screen stay until it lets them go

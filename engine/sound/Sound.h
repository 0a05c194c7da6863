#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace engine::sound {

// Music and effects. Names carry their ending. A missing, empty or damaged sound is silent and gives -1. Without a
// sound device everything answers as if it played.

void playMusic(std::string_view name, bool loop); // replaces what plays
void stopMusic();
void pauseMusic();
void resumeMusic();
bool isMusicPlaying();
float musicVolume();
void setMusicVolume(float volume); // 0 to 1

// Buffers are kept by full path. These two may be called on any thread.
int preload(std::string_view name); // 0, or -1
void unload(std::string_view name);

int play(std::string_view name, bool loop = false); // an id from 1 up; 32 sound at once, then the oldest ends
void stop(int id);
void stopAll();
void pauseAll();
void resumeAll();
float volume();
void setVolume(float volume);

void shutdown();

// What was played since the last call, for tests: "music NAME", "effect NAME".
std::vector<std::string> takePlayed();

}

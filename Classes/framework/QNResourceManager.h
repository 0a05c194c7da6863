#pragma once

#include <string>
#include <string_view>
#include <vector>

// The game's sounds, named without their ".ogg", under the player's sound options.
class QNResourceManager {
public:
    static QNResourceManager* sharedSoundManager();

    void preloadEffect(std::string_view name);
    void unloadEffect(std::string_view name);
    void preloadEffect(const std::vector<std::string>& names);
    void unloadEffect(const std::vector<std::string>& names);
    void preloadSystemEffect();
    void unloadSystemEffect();
    void preloadPuzzleEffect();
    void unloadPuzzleEffect();
    void preloadPuzzleResultEffect();
    void unloadPuzzleResultEffect();

    void settingSound(); // applies the volumes of the options

    // A looping track that plays already goes on, unless forced to start again.
    void playSoundBgm(std::string_view name, bool loop, bool force);
    void rePlaySoundBgm(); // the looping track started last
    void stopSoundBgm();
    bool isPlayingSoundBgm() const;

    // The effect's id, or -1 when effects are off or there is no name.
    int playEffectSe(std::string_view name);
    void forcePlayEffectSe(std::string_view name);
    bool isAblePlayVoice() const;
    void playEffectVoice(std::string_view name) {} // voices are silent on this platform

    static std::string convertSoundFileKey(std::string_view name);

private:
    std::string m_playBgmFileName; // of the looping track; empty when none
};

// The sound effects of the battle that are loaded ahead.
int GetPuzzleSECount();
std::string GetPuzzleSE(int index);

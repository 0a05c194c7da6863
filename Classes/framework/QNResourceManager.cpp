/*
 * Plays music and effects through engine::sound, turning bare names into file keys and applying
 * the player's options. Effects are loaded and unloaded in groups, for the system, the battle and
 * its result. The one piece of state is the name of the looping track, which tells a repeated
 * request from a new one and lets the track be started again later.
 */
#include "framework/QNResourceManager.h"

#include "engine/core/Text.h"
#include "engine/sound/Sound.h"
#include "framework/QNSaveDataManager.h"

namespace sound = engine::sound;

static const std::vector<std::string> g_systemSeTbl{
    "se/se_00001", "se/se_00002", "se/se_01001", "se/se_01002", "se/se_01003"};
// All that a battle plays: a sound that is decoded when it is first heard holds up its frame.
static const std::vector<std::string> g_puzzleSeTbl = [] {
    std::vector<std::string> names{"se/se_00003", "se/se_00004", "se/se_02001", "se/se_02005", "se/se_02013",
        "se/se_02014", "se/se_02015", "se/se_02016", "se/se_02023", "se/se_02024_22", "se/se_02024_29", "se/se_02025",
        "se/se_02031", "se/se_02035", "se/se_05017", "jingle/jg_00002", "jingle/jg_00003"};
    // The two loops add se_05001 to se_05010 and se_10000 to se_10019. With the 17 names above,
    // the table has 47 entries.
    for (int hit = 1; hit <= 10; ++hit)
        names.push_back(engine::format("se/se_050%02d", hit));
    for (int combo = 0; combo < 20; ++combo)
        names.push_back(engine::format("se/se_100%02d", combo));
    return names;
}();
static const std::vector<std::string> g_puzzleResultSeTbl{"jingle/jg_00004"};

static const SaveOptionData& options()
{
    // Asked for anew at each use, so that no reference outlives a purge of the save manager.
    return *QNSaveDataManager::sharedSaveDataManager()->getSaveOptionData();
}

QNResourceManager* QNResourceManager::sharedSoundManager()
{
    static QNResourceManager manager;
    return &manager;
}

std::string QNResourceManager::convertSoundFileKey(std::string_view name)
{
    return std::string(name) + ".ogg";
}

// ---- Effects ahead of their time

void QNResourceManager::preloadEffect(std::string_view name)
{
    sound::preload(convertSoundFileKey(name));
}

void QNResourceManager::unloadEffect(std::string_view name)
{
    sound::unload(convertSoundFileKey(name));
}

void QNResourceManager::preloadEffect(const std::vector<std::string>& names)
{
    for (const std::string& name : names)
        preloadEffect(name);
}

void QNResourceManager::unloadEffect(const std::vector<std::string>& names)
{
    for (const std::string& name : names)
        unloadEffect(name);
}

void QNResourceManager::preloadSystemEffect()
{
    preloadEffect(g_systemSeTbl);
}

void QNResourceManager::unloadSystemEffect()
{
    unloadEffect(g_systemSeTbl);
}

void QNResourceManager::preloadPuzzleEffect()
{
    preloadEffect(g_puzzleSeTbl);
}

// But for the jingles: the victory's may still sound, and an unloaded sound breaks off.
void QNResourceManager::unloadPuzzleEffect()
{
    for (const std::string& name : g_puzzleSeTbl) {
        if (!name.starts_with("jingle/"))
            unloadEffect(name);
    }
}

void QNResourceManager::preloadPuzzleResultEffect()
{
    preloadEffect(g_puzzleResultSeTbl);
}

void QNResourceManager::unloadPuzzleResultEffect()
{
    unloadEffect(g_puzzleResultSeTbl);
}

int GetPuzzleSECount()
{
    return static_cast<int>(g_puzzleSeTbl.size());
}

std::string GetPuzzleSE(int index)
{
    // Valid from 0 to GetPuzzleSECount() - 1; at() throws for anything else, a negative index
    // included.
    return g_puzzleSeTbl.at(index);
}

// ---- Music

static void applyMusicVolume()
{
    // The option is a percentage: 70 gives 0.7. Without the cast, the division of whole numbers
    // would give 0.
    sound::setMusicVolume(static_cast<float>(options().bgmVolume) / 100);
}

void QNResourceManager::settingSound()
{
    applyMusicVolume();
    // Effects have no volume option; seOn switches them on or off in playEffectSe().
    sound::setVolume(1);
}

void QNResourceManager::playSoundBgm(std::string_view name, bool loop, bool force)
{
    // Comes before the early return, so a changed volume also reaches a track that simply plays
    // on.
    applyMusicVolume();
    // Only looping tracks are remembered. A track played once leaves the name alone, so
    // rePlaySoundBgm() can bring the loop back after it.
    if (loop) {
        if (!force && !name.empty() && name == m_playBgmFileName)
            return;
        m_playBgmFileName = name;
    }
    sound::playMusic(convertSoundFileKey(name), loop);
}

void QNResourceManager::rePlaySoundBgm()
{
    // Passes a copy because playSoundBgm() assigns to this very member while it still uses the
    // view it was given.
    if (!m_playBgmFileName.empty())
        playSoundBgm(std::string(m_playBgmFileName), true, true);
}

void QNResourceManager::stopSoundBgm()
{
    // With the name cleared, the same track can be started again without force, and
    // rePlaySoundBgm() does nothing.
    m_playBgmFileName.clear();
    sound::stopMusic();
}

bool QNResourceManager::isPlayingSoundBgm() const
{
    return sound::isMusicPlaying();
}

// ---- Effects and voices

int QNResourceManager::playEffectSe(std::string_view name)
{
    if (name.empty() || options().seOn <= 0)
        return -1;
    return sound::play(convertSoundFileKey(name));
}

void QNResourceManager::forcePlayEffectSe(std::string_view name)
{
    // Leaves out the seOn test, so it sounds even when the player has switched effects off.
    if (!name.empty())
        sound::play(convertSoundFileKey(name));
}

bool QNResourceManager::isAblePlayVoice() const
{
    return options().voiceOn > 0;
}

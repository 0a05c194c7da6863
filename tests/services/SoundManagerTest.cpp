/*
 * Checks the sound manager by the names of the files it gets played. The fixture puts the same
 * silent recording under three names, so a test can tell tracks apart by path alone. takePlayed
 * hands over what was played since it was last asked and empties the list, so each expectation
 * covers just the calls since the one before.
 */
#include "engine/sound/Sound.h"
#include "framework/QNResourceManager.h"
#include "framework/QNSaveDataManager.h"
#include "tests/phone/Device.h"

using namespace engine;
using sound::takePlayed;
using testing::ElementsAre;

namespace {

class SoundManager : public OnDevice {
protected:
    SoundManager()
    {
        for (const char* name : {"bgm/a.ogg", "bgm/b.ogg", "se/a.ogg"})
            roots.put(roots.assets + name,
                files::read(std::filesystem::absolute("tests/services/silence.ogg").string()).value());
        // Empties the list, so that a test counts from its own first call.
        takePlayed();
    }
    ~SoundManager() override
    {
        manager->stopSoundBgm();
        sound::shutdown();
        // The reference leads into the shared save data, which outlives the test, so the defaults
        // have to be put back for the next one.
        options = {};
    }

    QNResourceManager* manager = QNResourceManager::sharedSoundManager();
    SaveOptionData& options = *QNSaveDataManager::sharedSaveDataManager()->getSaveOptionData();
};

}

TEST_F(SoundManager, ALoopingTrackGoesOnUnlessForced)
{
    options.bgmVolume = 20;
    manager->playSoundBgm("bgm/a", true, false);
    manager->playSoundBgm("bgm/a", true, false);
    EXPECT_THAT(takePlayed(), ElementsAre("music bgm/a.ogg"));
    // The option counts in percent: 20 becomes a volume of 0.2.
    EXPECT_FLOAT_EQ(0.2f, sound::musicVolume());
    manager->playSoundBgm("bgm/a", true, true);
    // This track does not loop, so the replay that follows goes back to bgm/a.
    manager->playSoundBgm("bgm/b", false, false);
    manager->rePlaySoundBgm();
    EXPECT_THAT(takePlayed(), ElementsAre("music bgm/a.ogg", "music bgm/b.ogg", "music bgm/a.ogg"))
        << "a track that plays once is not remembered";
    manager->stopSoundBgm();
    manager->rePlaySoundBgm();
    EXPECT_THAT(takePlayed(), ElementsAre());
}

TEST_F(SoundManager, EffectsFollowTheOption)
{
    EXPECT_GT(manager->playEffectSe("se/a"), 0);
    EXPECT_EQ(-1, manager->playEffectSe(""));
    options.seOn = 0;
    // Drops the effect played above; otherwise the expectation of silence below would fail.
    takePlayed();
    EXPECT_EQ(-1, manager->playEffectSe("se/a"));
    EXPECT_THAT(takePlayed(), ElementsAre());
    manager->forcePlayEffectSe("se/a");
    EXPECT_THAT(takePlayed(), ElementsAre("effect se/a.ogg"));
}

/*
 * Steps particle systems built from small descriptions through a stage's time, and checks how many
 * particles live, when a finished system leaves its parent and when a texture gets made. Time
 * before the system is added to the stage doesn't count, so the order of adding and stepping
 * matters.
 */
#include "engine/node/ParticleSystem.h"

#include "engine/io/Archive.h"
#include "tests/support/Stage.h"
#include "tests/support/TemporaryRoots.h"

#include <gtest/gtest.h>

using namespace engine;

static Ref<ParticleSystem> burst()
{
    Dictionary* description = Dictionary::create();
    description->set("duration", 0.5);
    description->set("maxParticles", 100);
    description->set("emissionRate", 20);
    description->set("life", 1);
    description->set("speed", 10);
    return ParticleSystem::create(description);
}

TEST(ParticleSystem, LastsItsDurationAndALifeOnTheStageAlsoWithoutAPicture)
{
    Stage stage;
    const Ref<ParticleSystem> system = burst();
    system->setRemoveWhenFinished(true);
    stage.seconds(1);
    EXPECT_EQ(0, system->particleCount());

    engine::srand48(1);
    stage.add(system);
    // 20 particles a second for 0.5 s make 10. The last one is born by 0.5 s and lives 1 s, so the
    // system still has its parent at 1.4 s and has lost it at 1.6 s.
    stage.seconds(0.6);
    EXPECT_EQ(10, system->particleCount());
    // This is the first number after seed 1, so ten particles have drawn nothing from this
    // generator.
    EXPECT_EQ(89400484, engine::lrand48()); // The game's numbers are its own.
    stage.seconds(0.8);
    EXPECT_TRUE(system->parent());
    stage.seconds(0.2);
    EXPECT_FALSE(system->parent());
}

TEST(ParticleSystem, TakesThePictureFromTheDescriptionWhenTheFileIsMissing)
{
    const TemporaryRoots roots;
    Dictionary* description = Dictionary::create();
    description->set("textureFileName", "spark.png");
    const int before = Texture::countAlive();
    const Ref<ParticleSystem> without = ParticleSystem::create(description);
    EXPECT_EQ(before, Texture::countAlive());
    description->set("textureImageData", base64Encode(deflate(Image::create(4, 4)->png())));
    const Ref<ParticleSystem> with = ParticleSystem::create(description);
    EXPECT_EQ(before + 1, Texture::countAlive());
    EXPECT_FALSE(ParticleSystem::create("missing.plist"));
}

/*
 * Exercises the resource loader, which reads files on a thread of its own and finishes their
 * textures when the game's thread updates it. The fixture writes small pictures and layouts,
 * requests them by name and runs frames until everything is reported as read. The tests cover
 * counting by path, files pulled in by layouts, unreadable files, and ending the loader or freeing
 * its textures while the thread may still be busy.
 */
#include "engine/draw/Texture.h"
#include "engine/layout/LayoutFile.h"
#include "framework/VKResourceManager.h"
#include "tests/phone/Device.h"
#include "tests/support/Errors.h"

#include <thread>

using namespace engine;
using Type = LayoutValue::Type;

namespace {

class ResourceLoader : public OnDevice {
protected:
    ResourceLoader()
    {
        for (const char* name : {"a.png", "b.png", "sheet.png", "images/other.png"})
            roots.put(path(name), Image::create(8, 8)->png());
    }
    ~ResourceLoader() override
    {
        // The loader ends before the cache is emptied; while still at work it could fill the cache
        // again.
        VKResourceManager::destroyInstance();
        TextureCache::shared().removeAll();
    }

    std::string path(const std::string& name) const { return roots.assets + name; }
    void request(const std::string& name, ResourceType type, ResourceGroup group = ResourceGroup::battleAssets)
    {
        EXPECT_TRUE(loader()->readResourceRequest(name, type, group));
    }
    // Until the thread has read everything and its textures are made.
    void settle()
    {
        stage.frames();
        // Naming one group is enough, since the answer covers the requests of all groups.
        EXPECT_TRUE(loader()->isReadedResource(ResourceGroup::enemies));
    }
    static VKResourceManager* loader() { return VKResourceManager::getInstance(); }

    void putLayout(const std::string& name, std::vector<LayoutProperty> properties)
    {
        LayoutFile file;
        file.root.properties = std::move(properties);
        roots.put(path(name), file.write());
    }
};

}

TEST_F(ResourceLoader, CountsRequestsByPath)
{
    // An empty name is refused and not queued.
    EXPECT_FALSE(loader()->readResourceRequest("", ResourceType::image, ResourceGroup::enemies));
    request("a.png", ResourceType::image);
    request("a.png", ResourceType::image, ResourceGroup::enemies);
    request("b.png", ResourceType::image, ResourceGroup::enemies);
    EXPECT_FALSE(loader()->isReadedResource(ResourceGroup::battleScene)) << "all groups count";
    settle();
    Texture* const texture = loader()->getTexture(path("a.png"));
    ASSERT_TRUE(texture);
    EXPECT_EQ(PixelFormat::rgba4444, texture->format());
    EXPECT_EQ(texture, TextureCache::shared().load("a.png")) << "the game finds it by its short name";

    // a.png was requested twice, so the first call takes its count from 2 to 1 and it stays; the
    // second takes it to 0 and also removes the texture from the cache.
    loader()->freeResource(path("a.png"));
    EXPECT_TRUE(loader()->isReadedResource(path("a.png")));
    loader()->freeResource(path("a.png"));
    EXPECT_FALSE(loader()->isReadedResource(path("a.png")));
    EXPECT_FALSE(TextureCache::shared().find("a.png"));

    request("b.png", ResourceType::image);
    // b.png now has a request from each of two groups, yet freeing one group with true removes it.
    loader()->freeResource(ResourceGroup::enemies, true);
    EXPECT_FALSE(loader()->isReadedResource(path("b.png")));
}

TEST_F(ResourceLoader, ReadsWhatLayoutsShow)
{
    // With no texture named inside, the sheet's picture is the file of the same name ending in
    // .png. The next one names other.png, which is sought beside the plist, in images.
    roots.put(path("sheet.plist"), "<plist><dict></dict></plist>");
    roots.put(path("images/named.plist"), "<plist><dict><key>metadata</key><dict><key>textureFileName</"
                                          "key><string>other.png</string></dict></dict></plist>");
    // Where a frame names a sheet, the sheet's picture is what gets loaded; x.png does not exist.
    // The inner layout is referred to as .ccb but read from the .ccbi file.
    putLayout("outer.ccbi", {{"picture", {.type = Type::frame, .file = "a.png"}},
                                {"picture", {.type = Type::frame, .text = "sheet.plist", .file = "x.png"}},
                                {"picture", {.type = Type::frame, .text = "images/named.plist", .file = "x.png"}},
                                {"layout", {.type = Type::layout, .file = "inner.ccb"}}});
    putLayout("inner.ccbi", {{"texture", {.type = Type::texture, .file = "b.png"}}});
    // The only request: all four pictures must come through the two layouts.
    request("outer.ccbi", ResourceType::layout);
    settle();
    for (const char* name : {"a.png", "b.png", "sheet.png", "images/other.png"})
        EXPECT_TRUE(loader()->getTexture(path(name))) << name;
}

TEST_F(ResourceLoader, WhatCannotBeReadIsDoneAllTheSame)
{
    roots.put(path("damaged.png"), "no picture");
    roots.put(path("damaged.ccbi"), "no layout");
    request("missing.png", ResourceType::image);
    request("damaged.png", ResourceType::image);
    request("damaged.ccbi", ResourceType::layout);
    request("missing.ogg", ResourceType::sound);
    // Passes only if failed reads count as finished; otherwise one bad file would keep the game
    // waiting.
    settle();
    EXPECT_FALSE(loader()->getTexture(path("damaged.png")));
    takeErrors();
}

TEST_F(ResourceLoader, EndsAndBeginsAnewAtAnyMoment)
{
    // The two remainders give every mix of freeing and running frames within six passes. At i = 0
    // neither happens, so the loader is destroyed right after the requests.
    for (int i = 0; i < 200; ++i) {
        request("a.png", ResourceType::image);
        request("b.png", ResourceType::image);
        if (i % 3)
            loader()->freeBattleResource();
        if (i % 2)
            stage.frames();
        VKResourceManager::destroyInstance();
    }
    request("a.png", ResourceType::image);
    settle();
    EXPECT_TRUE(loader()->getTexture(path("a.png")));
}

TEST_F(ResourceLoader, AMissingLayoutIsDoneWithoutAnError)
{
    request("none.ccbi", ResourceType::layout);
    settle();
    // Unlike a damaged layout, a missing one must not even record an error.
    EXPECT_THAT(takeErrors(), testing::IsEmpty());
}

// As the battle's set-up does.
TEST_F(ResourceLoader, FreesItsTexturesOnTheGlThreadHoweverSoon)
{
    // Many rounds, because the outcome depends on how the two threads happen to interleave.
    for (int round = 0; round < 2000; ++round) {
        request("a.png", ResourceType::image);
        // The pool lives as long as the loop, so references it holds are released before the count
        // below.
        for (const PoolScope pool; !loader()->getTexture(path("a.png")); std::this_thread::yield())
            loader()->update(0);
        const Ref<Texture> texture = loader()->getTexture(path("a.png"));
        loader()->freeResource(ResourceGroup::battleAssets, true);
        TextureCache::shared().removeAll();
        // With the loader and the cache emptied, only the local reference may be left. One held by
        // the loader's thread could be the last to go, and the texture would then be deleted on a
        // thread without the GL context.
        ASSERT_EQ(1, Counting::count(texture)) << "the loader's thread still holds it in round " << round;
    }
}

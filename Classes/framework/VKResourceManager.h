#pragma once

#include "engine/core/Object.h"
#include "engine/draw/Image.h"

#include <memory>
#include <string>

namespace engine {
class Texture;
}

enum class ResourceType { layout = 1, image = 2, sound = 3 };
enum class ResourceGroup { battleScene = 1, battleAssets = 2, enemies = 3, battleCharacters = 4 };

// Loads the battle's files on a thread of its own before the battle screen needs them: layouts with every picture they
// use, pictures, and sound effects. Requests are counted by full path, and freed one by one or by group.
class VKResourceManager : public engine::Object {
public:
    static VKResourceManager* getInstance();
    static void destroyInstance();
    ~VKResourceManager() override;

    // False only without a path. The format is that of pictures.
    bool readResourceRequest(const std::string& path, ResourceType type, ResourceGroup group,
        engine::PixelFormat format = engine::PixelFormat::rgba4444);
    void freeResource(const std::string& name);
    void freeResource(ResourceGroup group, bool force);
    bool isReadedResource(const std::string& name) const;       // requested, whatever its state
    bool isReadedResource(ResourceGroup group) const;           // everything is done, whatever its group
    engine::Texture* getTexture(const std::string& name) const; // null until it is made
    float getClearTop(const std::string& name) const; // of a picture: the height above all that it shows, in points

    void readBattleResource();
    void readBattleCharacterResource();
    void readBattleObjectResource();
    void readBattleSoundResource();
    void freeBattleResource();

    void update(float seconds) override; // makes textures of what the thread has read

private:
    VKResourceManager();

    static VKResourceManager* m_SharedResourceManager;

    struct Loader;
    std::unique_ptr<Loader> m_loader;
};

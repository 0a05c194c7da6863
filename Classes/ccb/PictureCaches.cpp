#include "ccb/PictureCaches.h"

#include "engine/core/Text.h"
#include "engine/node/Sprite.h"
#include "engine/text/BitmapFont.h"

using namespace engine;

void dropPicture(Sprite* sprite)
{
    if (!sprite)
        return;
    sprite->removeFromParent();
    TextureCache::shared().remove(sprite->texture());
}

void dropUnusedPictures()
{
    FrameCache::shared().removeUnused();
    BitmapFont::purge();
    TextureCache::shared().removeUnused();
}

void dropAllPictures()
{
    TextureCache::shared().removeAll();
    FrameCache::shared().removeAll();
    BitmapFont::purge();
}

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

// Not the fonts: the very next screen would read them again, which takes longer than all else that it does.
void dropUnusedPictures()
{
    FrameCache::shared().removeUnused();
    TextureCache::shared().removeUnused();
}

void dropAllPictures()
{
    TextureCache::shared().removeAll();
    FrameCache::shared().removeAll();
    BitmapFont::purge();
}

#pragma once

#include <memory>
#include <vector>

class ThumbnailSprite;

// Draws one kind of mark on a thumbnail. The node is made when a style first needs it.
class IDecorateSpriteBuilder {
public:
    virtual ~IDecorateSpriteBuilder() = default;
    virtual bool decorateSprite(ThumbnailSprite* thumbnail, int style) = 0; // false: there is nothing to show
    virtual void disableSprite(ThumbnailSprite* thumbnail) = 0;
};

// Dresses thumbnails that were made without a picture, when a list shows them or changes its order.
class ThumbnailSpriteFactory {
public:
    ThumbnailSpriteFactory();
    ~ThumbnailSpriteFactory();

    // Without a thumbnail it makes one of the owned card.
    ThumbnailSprite* createThumbnailSprite(int style, int inventoryId, ThumbnailSprite* thumbnail);

private:
    std::vector<std::unique_ptr<IDecorateSpriteBuilder>> m_builders; // in drawing order
};

#pragma once

#include "ccb/parts/card/CCBScenePartsThumbnailListView.h"

// The grids of the growth screens. None lists items, and all mark the members of teams as in use.
class GrowthList : public CCBScenePartsThumbnailListView {
protected:
    bool isCreateListItem() const override { return false; }
    void setThumbnailParts() override;
    void keepOnlySpareCards(); // neither favourites nor cards in use
};

// The cards that can still gain a level or a skill level.
class CCBScenePartsPowerUpBaseSelectList : public GrowthList {
public:
    static CCBScenePartsPowerUpBaseSelectList* create();

protected:
    void setThumbnailParts() override;
};

// The spare cards; for a base at its highest level only those that raise its skill.
class CCBScenePartsPowerUpMatSelectList : public GrowthList {
public:
    static CCBScenePartsPowerUpMatSelectList* create();

protected:
    int getBaseCard() const override;
    void setThumbnailParts() override;
};

// The cards that have a recipe, dark while a spirit is missing.
class CCBScenePartsEvolutionBaseSelectList : public GrowthList {
public:
    static CCBScenePartsEvolutionBaseSelectList* create();

protected:
    void createList(ThumbnailSpriteDelegate* delegate, bool removeList, int context) override;
    void setThumbnailParts() override;
};

// The cards that have a break left and something to break it with.
class CCBScenePartsLimitBreakBaseSelectList : public GrowthList {
public:
    static CCBScenePartsLimitBreakBaseSelectList* create();
    static bool isAbleLimitBreak(int inventoryId); // the player owns another card of its group, or a charm

protected:
    void setThumbnailParts() override;
};

// The spare cards of the base's group, and charms.
class CCBScenePartsLimitBreakMatSelectList : public GrowthList {
public:
    static CCBScenePartsLimitBreakMatSelectList* create();

protected:
    bool isListed(const ThumbnailSprite& card) const override;
    void setThumbnailParts() override;
};

#pragma once

#include "ccb/parts/card/CCBScenePartsThumbnailListView.h"

// Every card and item of the world by its library number: in colour what the player has owned, grey what he has only
// seen, and a question mark for the rest.
class CCBScenePartsListEtcReference : public CCBScenePartsThumbnailListView {
public:
    static CCBScenePartsListEtcReference* create();

    void initList(ThumbnailSpriteDelegate* delegate); // makes all tiles; refine() shows them
    void refine(RefinementTarget shown);
    // The same for the tiles of one choice alone, with their pictures at once. Any earlier ones have to be removed.
    void createListEx(ThumbnailSpriteDelegate* delegate, RefinementTarget shown);
    void removeListEx();

protected:
    ThumbnailStyle getStyle() const override { return THUMBNAIL_STYLE_NO; }

private:
    void addTiles(ThumbnailSpriteDelegate* delegate, RefinementTarget shown);
    void addCard(const std::string& serialId, ThumbnailSpriteDelegate* delegate);
    void addItem(const std::string& serialId, ThumbnailSpriteDelegate* delegate);
    void addTile(int kind, const std::string& serialId, ThumbnailSpriteDelegate* delegate, bool isOwned);

    std::vector<SortOrderValue> m_allTiles;
};

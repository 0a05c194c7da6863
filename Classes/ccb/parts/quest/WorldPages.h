#pragma once

#include "ccb/parts/quest/CCBScenePartsWorld.h"
#include "paged_scroll/PagedScrollLayer.h"

// The world map, a page for each chapter. Maps are large, so only the page that shows and its two neighbours hold one.
class WorldPages : public PagedScrollLayer {
public:
    // With everything cleared there is one more page, for the chapter to come.
    WorldPages(int chapter, bool allCleared, CCBScenePartsWorldDelegate* delegate);

    void exit() override;

    int chapter() const { return getCurrentScreen() + 1; }
    CCBScenePartsWorld* world() const { return worldOf(getCurrentScreen()); } // null when its layout is missing
    void keepNeighbours();                                                    // after the page has changed
    void setIconsEnabled(bool on);                                            // of the page that shows

private:
    CCBScenePartsWorld* worldOf(int page) const;
    void createWorldView(int page);
    void releaseWorldView(int page);

    CCBScenePartsWorldDelegate* m_worldDelegate;
    int m_highestChapter = 0; // that the player has reached
};

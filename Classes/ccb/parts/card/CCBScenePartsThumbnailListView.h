#pragma once

#include "ccb/obj/card/ThumbnailSprite.h"
#include "ccb/obj/card/ThumbnailSpriteFactory.h"
#include "ccb/parts/base/CCBScenePartsListScrollView.h"
#include "ccb/parts/card/CardOrder.h"
#include "ccb/scene/base/CCBSceneThumbnailList.h"

#include <functional>
#include <set>

// What a grid's cards are chosen for.
enum ListContext : int {
    LIST_TEAM = 100,
    LIST_GROWTH = 150, // the base of a power-up, and both choices of a limit break
    LIST_POWER_UP_MATERIAL = 200,
    LIST_AWAKENING = 250,
    LIST_SELLING = 300,
    LIST_THREE_TEAMS = 400,
    LIST_BOX = 500,
};

// The inventory id of the card that a player begins with, and keeps.
inline constexpr int FIRST_CARD = 0;

// The scrolling grid of the player's cards and items. A box holds hundreds: thumbnails get their pictures and marks
// only while they are in the window. Each screen's list derives from it and says what it leaves out and marks.
class CCBScenePartsThumbnailListView : public CCBScenePartsListScrollView, public ThumbnailGrid {
public:
    static CCBScenePartsThumbnailListView* create();

    // Builds, marks and sorts. Taps on thumbnails go straight to the delegate.
    void initList(ThumbnailSpriteDelegate* delegate, bool removeList, SortTargetMode mode, int context);
    void refreshThumbnail(); // after marks have changed

    // Thumbnails. Their tag is the order in which they were made.
    std::vector<ThumbnailSprite*> getThumbnailList() const; // those that are listed, in the order shown
    bool isEmpty() const { return m_sortOrderValues.empty(); }
    ThumbnailSprite* findCard(int inventoryId) const; // null unless it is listed
    void pointAtCard(int inventoryId);                // the tutorial's finger; no other card can be chosen

    // The order, which the options keep
    SortTarget sortList(); // by the stored target, or by what this list offers in its place
    void sortList(SortTarget target);
    SortTarget selectSortList(SortTarget target) override;
    SortTarget toggleList() override;
    RefinementTarget selectRefinementList(RefinementTarget target) override;
    RefinementTarget toggleRefinementList() override;
    SortTargetMode getSortTargetMode() const override { return m_sortTargetMode; }
    void setSortValueFavorite(bool enabled, int tag);

    // One card a row, with its awakening materials, instead of four.
    bool getIsEvolutionMaterialListView() const { return m_isEvolutionMaterialListView; }
    void setIsEvolutionMaterialListView(bool on) { m_isEvolutionMaterialListView = on; } // before initList()
    void executeEvolutionMaterialReCalcSortOrder(); // changes over, and keeps the order

    static constexpr float COVERED_BY_FOOTER = 40;              // of its lower end, which every list keeps free
    void setBottomVias(float height) { m_bottomVias = height; } // free below the last row, for a panel over the list

    void enter() override;
    void update(float seconds) override;
    void draw() override;

    // The looks of a thumbnail
    static constexpr engine::Colour DIMMED{128, 128, 128};
    static void setSelectable(ThumbnailSprite* thumbnail, bool selectable);        // white, or dimmed
    static void showBadge(ThumbnailSprite* thumbnail, const std::string& picture); // in place of the one it has
    static void removeBadge(ThumbnailSprite* thumbnail);

protected:
    // What a list has of its own, in the order of a build.
    virtual void createList(ThumbnailSpriteDelegate* delegate, bool removeList, int context);
    virtual bool isCreateListItem() const { return true; }
    virtual bool isListed(const ThumbnailSprite& card) const; // the mode's rule
    virtual int getBaseCard() const { return -1; }            // that the listed cards are materials for
    virtual void setThumbnailParts() {}                       // marks; favourites get theirs anyway
    virtual ThumbnailStyle getStyle() const;

    void addThumbnail(ThumbnailSprite* thumbnail, ThumbnailSpriteDelegate* delegate, SortPin pin = SortPin::none);
    bool isInSavedTeam(const ThumbnailSprite& thumbnail) const;
    // They stay the grid's, unseen. The list is back at its top.
    void eraseThumbnails(const std::function<bool(const ThumbnailSprite&)>& isErased);
    void eraseFavoritThumbnailSortOrderValue();
    void eraseUsingThumbnailSortOrderValue();
    void eraseHaveNextEvolutionThumbnailSortOrderValue(); // those that have none
    void eraseCanNotPowerUpThumbnailSortOrderValue();
    void ClearList();
    void removeThumbnails();
    void calcContentSize();
    void layOut(); // in the order of the values

    std::vector<SortOrderValue> m_sortOrderValues; // of the listed thumbnails

private:
    void addSlot(ThumbnailKind kind, ThumbnailSpriteDelegate* delegate, SortPin pin);
    void addCards(ThumbnailSpriteDelegate* delegate, int context);
    void addItems(ThumbnailSpriteDelegate* delegate);
    SortPin pinOf(int inventoryId, int context) const;

    int columnCount() const;
    ThumbnailSprite* thumbnailAt(int place) const { return m_thumbnails[m_sortOrderValues[place].tag]; }
    void calcCurrentVisibleArea();
    void showRange(int begin, int end);
    void dress(ThumbnailSprite* thumbnail);

    std::vector<engine::Ref<ThumbnailSprite>> m_thumbnails; // by tag
    ThumbnailSpriteFactory m_thumbnailFactory;
    std::set<int> m_savedMembers;
    SortTargetMode m_sortTargetMode = SortTargetMode::none;
    SortTarget m_sortTarget = SortTarget::acquisition;
    bool m_isEvolutionMaterialListView = false;
    float m_bottomVias = 0;

    int m_visibleBegin = 0, m_visibleEnd = 0; // places in the order
    float m_flashingTime = 0;                 // into the period, so that all thumbnails flash in step
    float m_lastOffset = 0, m_quietTime = 0;  // for the sound of scrolling
};

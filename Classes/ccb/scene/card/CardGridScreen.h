#pragma once

#include "ccb/parts/card/CCBScenePartsThumbnailListView.h"
#include "ccb/parts/card/StatusPopUp.h"
#include "ccb/scene/base/CCBSceneThumbnailList.h"

class CCBScrollbarObj;

// The road of every screen on which the player chooses from a grid of cards: it builds the grid, tells real taps from
// drags and from presses on the bars, opens a pop-up over it, visits a card's status screen and numbers picks. A screen
// says what it lists and what a tap does.
//
// Its layout is made of the includes cardGrid and cardGridBar.
class CardGridScreen : public CCBSceneThumbnailList, public CCBScenePartsPopStatusDelegate {
public:
    struct List {
        SortTargetMode mode = SortTargetMode::none;
        int context = LIST_GROWTH;
        bool hasRemoveSlot = false;
        size_t mostPicks = 0;
        const char *emptyTitle = nullptr, *emptyText = nullptr; // the notice over an empty list
    };

    // The style has the usual background and entry unless it names its own.
    CardGridScreen(Style style, List list);

    CCBScenePartsThumbnailListView* getScrollView() override { return m_ccbScrollView; }
    void backScene() override; // closes the screen's dialog, or leaves
    void thumbnailTapEvent(ThumbnailSprite* sender, engine::Touch* touch) override;
    void thumbnailLongTapEvent(ThumbnailSprite* sender, engine::Touch* touch) override;

    // The open pop-up's buttons. A screen has its own use for the top one.
    void pressedButtonTop(engine::Object* sender, unsigned event) override {}
    void pressedButtonMiddle(engine::Object* sender, unsigned event) override; // the status of the chosen card
    void pressedButtonBottom(engine::Object* sender, unsigned event) override; // closes
    void completedPopStatusAnimationSequenceNamed(std::string_view timeline) override;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    // A screen that overrides these calls them too.
    void onEntry() override; // builds the list
    void onLeaving() override;
    void setInputEnabled(bool on) override;

    virtual void buildList();
    virtual void tapped(ThumbnailSprite* thumbnail) = 0; // m_chosen already
    virtual void held(ThumbnailSprite* thumbnail);       // the status of a card
    virtual void pressedOK(engine::Object* sender, unsigned event) {}
    virtual void pressedClear(engine::Object* sender, unsigned event); // drops all picks
    void fitScrollBar();                                               // after the list has changed its length
    void lockForTutorial();                                            // the footer, and the back and sort buttons
    void markSeen(ThumbnailSprite* thumbnail);                         // it is new no more

    void showStatus(int inventoryId, bool isHeard = true);

    // Fill it first. Input is held until it has closed.
    void openPopUp(StatusPopUp* popUp, std::string_view timeline = CCB_TIMELINE_SCENEPOPIN);
    void closePopUp();

    // Picks carry their numbers and are dimmed, as are all others once no more can be picked.
    const std::vector<ThumbnailSprite*>& picks() const { return m_picks; }
    bool isPicked(const ThumbnailSprite* thumbnail) const;
    bool hasRoomForPick() const { return m_picks.size() < m_list.mostPicks; }
    void togglePick(ThumbnailSprite* thumbnail);        // with the sound of a tap
    void setPicks(std::vector<ThumbnailSprite*> picks); // without nulls and what is too many
    virtual void onPicksChanged() {}

    List m_list;
    engine::Ref<CCBScenePartsThumbnailListView> m_ccbScrollView;
    engine::Ref<engine::Button> m_ccbButtonBack, m_ccbButtonOK, m_ccbButtonClear; // the last two where there are picks
    ThumbnailSprite* m_chosen = nullptr;                                          // tapped last; the grid keeps it

private:
    bool isChoice(const engine::Touch* touch) const;
    void openEmptyNotice();

    engine::Ref<CCBScrollbarObj> m_ccbScrollBar;
    engine::Ref<engine::Node> m_ccbGridWindow; // what the bars leave open of the grid
    engine::Ref<engine::BitmapLabel> m_ccbLabelHaveCnt;
    engine::Ref<StatusPopUp> m_popUp; // from its opening until it has closed
    engine::Ref<DialogObj> m_emptyNotice;
    std::vector<ThumbnailSprite*> m_picks;
};

#pragma once

#include "ccb/obj/card/ThumbnailSprite.h"
#include "ccb/parts/card/CardOrder.h"
#include "ccb/scene/base/FooterScreen.h"
#include "engine/ui/Button.h"
#include "engine/ui/ScrollView.h"
#include "save/SaveOptionData.h"

#include <map>

// What the screen asks of its grid, CCBScenePartsThumbnailListView. The grid keeps the choice in the options and
// answers what is in force.
class ThumbnailGrid {
public:
    virtual ~ThumbnailGrid() = default;
    virtual SortTargetMode getSortTargetMode() const = 0;
    virtual SortTarget selectSortList(SortTarget target) = 0;
    virtual SortTarget toggleList() = 0; // the next order
    virtual RefinementTarget selectRefinementList(RefinementTarget target) = 0;
    virtual RefinementTarget toggleRefinementList() = 0;
};

// The base of the screens whose body is a grid of cards. Its two buttons choose the order and which attribute is shown:
// each press steps to the next one or, if the player likes it better, opens a dialog with all, which holds the input.
class CCBSceneThumbnailList : public FooterScreen, public ThumbnailSpriteDelegate {
public:
    static CCBSceneThumbnailList* create();
    using FooterScreen::FooterScreen;

    // For the screens
    virtual ThumbnailGrid* getScrollView() { return nullptr; } // without one the buttons do nothing
    // Where "back" leads. pressedBack() closes an open sort or refinement dialog first and only then asks for it.
    virtual void backScene() {}
    virtual void recreateList(RefinementTarget shown) {} // after another choice of cards
    void thumbnailTapEvent(ThumbnailSprite* sender, engine::Touch* touch) override {}
    void thumbnailLongTapEvent(ThumbnailSprite* sender, engine::Touch* touch) override {}

    virtual void pressedSort(engine::Object* sender, unsigned event);
    void pressedRefinement(engine::Object* sender, unsigned event);
    void selectSortList(SortTarget target);
    void selectRefinementList(RefinementTarget target);

    // The label in the layout that names the choice
    void setToggleImage(SortTarget target);
    void setToggleRefinementImage(RefinementTarget target);
    void setToggleTutorialMode(); // grey, but for that of limit breaks

    void openSortDialog();
    void openRefinementDialog();
    int getSortTargetIndex(); // the place of the choice in its dialog
    int getRefinementTargetIndex() const;

    void enter() override;
    void pressedBack(engine::Object* sender, unsigned event) override;
    void setTouchEnabled(bool on) override; // of the sort button too
    bool answerDialogButton(const std::string& name) override;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

    engine::Ref<engine::Button> m_ccbSortButton;
    engine::Ref<DialogObj> m_listDialog; // while one of the two is open

private:
    void openListDialog(const std::vector<DialogBtnSeting>& choices, int selected, const char* closeButton);
    void closeListDialog();

    std::map<SortTarget, engine::Ref<engine::Node>> m_sortLabels;
    std::map<RefinementTarget, engine::Ref<engine::Node>> m_refinementLabels;
    engine::Ref<engine::Node> m_ccbDialogNode;
    bool m_isArrangeList = false; // presses open the dialogs
};

#pragma once

#include "ccb/parts/base/CCBScenePartsListButton.h"
#include "ccb/parts/base/CCBScenePartslListContainer.h"
#include "engine/ui/Button.h"

// A row of the dial. The selected one has the big button.
class CCBScenePartsButtonDial : public CCBScenePartsListButton {
public:
    static CCBScenePartsButtonDial* create();

    void setSelect(bool selected);
    bool getSelect() const { return m_isSelected; }

    engine::Ref<engine::TextLabel> m_ccbUserName;
    engine::Ref<engine::Node> m_ccbOffsetNode; // the list moves it

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    engine::Ref<engine::Button> m_ccbButtonSmall, m_ccbButtonBig;
    bool m_isSelected = false;
};

// A trial of a list whose rows bend along a circle and come to rest with one of them under a cursor.
class CCBScenePartsListDialTest : public CCBScenePartslListContainer, CCBScenePartsListButtonDelegate {
public:
    static CCBScenePartsListDialTest* create();

    // Where the line through two points meets the circle.
    static std::vector<engine::Point> checkCrclCls(
        engine::Point p1, engine::Point p2, engine::Point centre, float radius);

    void myUpdate(); // each frame
    void fitScrollView() { fitScrollView(y()); }

protected:
    void contentMakeData() override;
    void reloadContentSize() override;
    void createAllCell() override;
    void menuSceneInAnimetion(engine::Node* list, engine::Object* element) override;
    void menuSceneOutAnimetion(engine::Node* list, engine::Object* element) override;

private:
    void fitScrollView(float offset); // to the row that is under the cursor there
    void checkCursor();
    void updateOffset();
    void pressedListButton(CCBScenePartsListButton* cell) override;

    std::vector<engine::Ref<CCBScenePartsButtonDial>> m_cells; // from the bottom
};

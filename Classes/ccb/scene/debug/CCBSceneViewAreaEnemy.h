#pragma once

#include "ccb/obj/base/CCBScrollbarObj.h"
#include "ccb/parts/base/CCBScenePartsListScrollView.h"
#include "ccb/parts/etc/EtcButtonList.h"
#include "ccb/scene/base/FooterScreen.h"

// A row for each entry of CCBSceneViewAreaEnemy::m_viewAreaEnemy.
class CCBScenePartsListViewAreaEnemy : public EtcButtonList {
public:
    static CCBScenePartsListViewAreaEnemy* create();

protected:
    void contentMakeData() override;
};

// Lets a developer browse the master data: the quests, the areas of one, and the enemies that an area can field.
class CCBSceneViewAreaEnemy : public FooterScreen, CCBScenePartsListButtonDelegate {
public:
    static inline picojson::object m_viewAreaEnemy; // the entries of the shown list, by id

    static CCBSceneViewAreaEnemy* create();
    CCBSceneViewAreaEnemy();

    void pressedBack(engine::Object* sender, unsigned event) override;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    void onEntry() override;
    void setInputEnabled(bool on) override;

private:
    void pressedReturn(engine::Object* sender, unsigned event);
    void pressedListButton(CCBScenePartsListButton* row) override;
    void resetView();
    void showText(const std::string& text);

    engine::Ref<CCBScenePartsListScrollView> m_ccbScrollView, m_ccbScrollViewText;
    engine::Ref<engine::BitmapLabel> m_subtitle;
    engine::Ref<CCBScrollbarObj> m_ccbScrollBar;
    engine::Ref<CCBScenePartsListViewAreaEnemy> m_list;
    std::vector<std::string> m_hierarchy; // the chosen quest, and then its area
};

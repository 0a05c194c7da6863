#pragma once

#include "ccb/parts/home/CCBScenePartsListGoodsBox.h"
#include "ccb/scene/base/PageScreen.h"
#include "engine/ui/Button.h"

// The bag behind my page's present button. A gacha ticket leads to its gacha; keys and chests explain themselves.
class CCBSceneGoodsBox : public PageScreen, private CCBScenePartsListGoodsBoxDelegate {
public:
    static CCBSceneGoodsBox* create();
    CCBSceneGoodsBox();

    void completedAnimationSequenceNamed(std::string_view timeline) override;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    void onEntry() override;
    void setInputEnabled(bool on) override;
    void onLeaving() override;
    void answerButton(const std::string& name) override;

private:
    void startCheck(); // shows the list once the screen has come in and the server has answered
    void pressedGet(const GoodsListData& goods) override;

    engine::Ref<engine::Button> m_ccbBackButton;
    engine::Ref<DialogObj> m_pEmptyDialog;
    bool m_bSceneInDone = false, m_bListLoaded = false;
};

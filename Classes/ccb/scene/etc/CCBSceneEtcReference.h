#pragma once

#include "ccb/scene/card/CardGridScreen.h"

class CCBScenePartsListEtcReference;
class CCBScenePartsPopItemReference;

// The library of all cards and items, by attribute. A card's tile leads to its status, an item's to a pop-up.
class CCBSceneEtcReference : public CardGridScreen {
public:
    static CCBSceneEtcReference* create();
    CCBSceneEtcReference();

    void recreateList(RefinementTarget shown) override;
    bool answerDialogButton(const std::string& name) override;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    void buildList() override;
    void tapped(ThumbnailSprite* tile) override;
    void held(ThumbnailSprite* tile) override { tapped(tile); }

private:
    CCBScenePartsListEtcReference& library() const;
    void endRecreating(float) { m_isRecreating = false; }

    engine::Ref<CCBScenePartsPopItemReference> m_ccbScenePartsPopItemStatus;
    std::optional<RefinementTarget> m_shown;
    bool m_isRecreating = false; // for a moment after a change, the dialog takes no other
};

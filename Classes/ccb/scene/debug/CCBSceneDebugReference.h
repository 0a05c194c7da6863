#pragma once

#include "ccb/parts/debug/DebugReferenceParts.h"
#include "ccb/scene/card/CardGridScreen.h"

// Shows a developer every card and item there is: a card in the status screen, an item in a pop-up.
class CCBSceneDebugReference : public CardGridScreen {
public:
    static CCBSceneDebugReference* create();
    CCBSceneDebugReference();

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    void onEntry() override;
    void buildList() override;
    void tapped(ThumbnailSprite* thumbnail) override;
    void held(ThumbnailSprite* thumbnail) override { tapped(thumbnail); }

private:
    engine::Ref<CCBScenePartsPopItemStatus> m_ccbScenePartsPopItemStatus;
};

#pragma once

#include "ccb/parts/card/CCBScenePartsThumbnailListView.h"
#include "ccb/parts/card/ItemPopUps.h"

// Every card and then every item of the master data, by their numbers. Those that the player has not had are dimmed.
class CCBScenePartsListDebugReference : public CCBScenePartsThumbnailListView {
public:
    static CCBScenePartsListDebugReference* create();

    void initList(ThumbnailSpriteDelegate* delegate);

protected:
    ThumbnailStyle getStyle() const override { return THUMBNAIL_STYLE_NO; }

private:
    void addKinds(ThumbnailKind kind, const picojson::object& table, ThumbnailSpriteDelegate* delegate);
};

// An item's name, what it is and where it is found.
class CCBScenePartsPopItemStatus : public CCBScenePartsPopItemReference {
public:
    static CCBScenePartsPopItemStatus* create();

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    void showKind(const MasterItemData& kind) override;

private:
    engine::Ref<engine::TextLabel> m_ccbLabelText;
};

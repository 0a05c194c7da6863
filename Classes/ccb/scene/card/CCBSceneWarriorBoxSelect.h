#pragma once

#include "ccb/scene/card/CardGridScreen.h"

class CCBScenePartsPopItemReference;

// Everything that the player owns. Here he marks favourites, which nothing uses up or sells.
class CCBSceneWarriorBoxSelect : public CardGridScreen {
public:
    static CCBSceneWarriorBoxSelect* create();
    CCBSceneWarriorBoxSelect();

    void pressedButtonTop(engine::Object* sender, unsigned event) override;
    void pressedButtonMiddle(engine::Object* sender, unsigned event) override;
    void pressedFooterMenu(engine::Object* sender) override;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    void onReturn() override;
    void tapped(ThumbnailSprite* thumbnail) override;

private:
    void favouriteChanged(ThumbnailSprite* thumbnail, bool favourite);

    engine::Ref<CCBScenePartsPopStatus> m_ccbScenePartsPopStatus;
    engine::Ref<CCBScenePartsPopItemReference> m_ccbScenePartsPopItemReference;
    bool m_bPopFlag = false; // the status screen was opened from the pop-up, which comes back with this screen
};

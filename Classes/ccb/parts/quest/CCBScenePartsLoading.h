#pragma once

#include "ccb/CCBSceneHandler.h"
#include "engine/input/Layer.h"
#include "engine/node/Label.h"
#include "engine/node/Sprite.h"

#include <string>

// A card with its name and story, to look at while a battle loads.
class CCBScenePartsLoading : public engine::Layer, public CCBSceneHandler {
public:
    static CCBScenePartsLoading* create();
    static void chooseCharacter(); // one of QuestStartCharacterList, for the next picture

    void enter() override;

    static inline std::string s_serialId; // empty: two heroes take turns

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    engine::Ref<engine::Sprite> m_charaCard;
    engine::Ref<engine::TextLabel> m_ccbLabelName, m_ccbLabelText;
};

#pragma once

#include "ccb/scene/base/FooterScreen.h"

// Stands in for the quest map and the gachas while the box is too full, and offers the three ways to make room. Its
// parameter says where the player wanted to go.
class CCBSceneInventoryOver : public FooterScreen {
public:
    static CCBSceneInventoryOver* create();
    CCBSceneInventoryOver();

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    void onEntry() override;
    void onLeaving() override;
    void answerButton(const std::string& name) override;

private:
    engine::Ref<DialogObj> m_pDialog; // leaves the footer open
};

#pragma once

#include "ccb/scene/base/FooterScreen.h"

// The friends menu. It has two layouts, one of which offers the invitation.
class CCBSceneFriends : public FooterScreen {
public:
    static CCBSceneFriends* create();
    CCBSceneFriends();

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    void onEntry() override;

private:
    template <const char* scene>
    void pressedEntry(engine::Object* sender, unsigned event);

    engine::Ref<engine::Node> m_friendList, m_mailList; // where the entries' badges stand
};

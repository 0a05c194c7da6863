#pragma once

#include "ccb/parts/base/CCBScenePartsListButton.h"
#include "engine/node/Label.h"
#include "engine/node/Sprite.h"
#include "engine/ui/Button.h"

#include <map>

// A big button with a caption and maybe an icon: the row of the other menu and of the lists of help topics.
class CCBScenePartsButtonEtc : public CCBScenePartsListButton {
public:
    static CCBScenePartsButtonEtc* create();

    void setCaption(std::string_view text) { m_ccbNameNode->setText(text); }
    void showIcon(std::string_view member);                            // "_icoFriend"; all others are hidden
    void setFriendCount();                                             // the badge of new mails and friend requests
    void setBackground(const char* picture, const char* whenDisabled); // nine-slices like those of all buttons
    engine::Button* getButtonObj() const { return m_ccbButtonObj; }

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    engine::Ref<engine::BitmapLabel> m_ccbNameNode;
    engine::Ref<engine::Button> m_ccbButtonObj;
    engine::Ref<engine::Node> m_countNode;
    std::map<std::string_view, engine::Ref<engine::Sprite>> m_icons; // by member
};

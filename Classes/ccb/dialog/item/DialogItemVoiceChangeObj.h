#pragma once

#include "ccb/dialog/item/DialogItemDelegates.h"
#include "ccb/dialog/item/DialogItemIcons.h"
#include "util/Delegating.h"

// Rows of units, one of which is marked as the voice of the team.
class DialogItemVoiceChangeObj : public DialogItemIcons, public Delegating<DialogItemVoiceChangeObjDelegate> {
public:
    void initWithNode(engine::Node* parent, std::string id, bool framed, const std::string& caption);

    void addThumbnailImg(int index, const std::string& id); // without an id an empty place that can't be chosen
    void setVoiceIcon(int index);

private:
    void pressedThumbnail(engine::Object* sender, unsigned event);

    engine::Ref<engine::Node> m_holder; // of the icons, below the marker
    engine::Ref<engine::Node> m_marker;
};

#pragma once

#include "ccb/dialog/item/DialogItemBaseObj.h"
#include "engine/node/Sprite.h"

// A line across the dialog. It takes the width that the other items gave.
class DialogItemLineObj : public DialogItemBaseObj {
public:
    void initWithNode(engine::Node* parent, std::string id);

    engine::Size getItemContentSize() const override;
    void formationUpdate(engine::Size frame) override;

private:
    engine::Ref<engine::Sprite> m_line; // null when its picture is missing
};

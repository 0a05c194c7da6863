#pragma once

#include "ccb/dialog/DialogSettings.h"
#include "engine/node/Node.h"

#include <string>
#include <string_view>

namespace engine {
class NineSlice;
class Sprite;
}

// One item of a dialog: a node that tells its size. Items stack from the top.
class DialogItemBaseObj : public engine::Node {
public:
    // Adds the item to its dialog. Every kind of item calls it first.
    void initWithNode(engine::Node* parent, std::string id);
    virtual void myUpdate(float seconds) {}
    virtual void off() { setVisible(false); }
    virtual engine::Size getItemContentSize() const { return contentSize(); }
    virtual engine::Rect getItemContentRect() const; // around the item's origin
    virtual void setString(std::string_view text) {}
    virtual void setDialogAlignment(DialogItemAlignment alignment) { m_alignment = alignment; }
    virtual void setInsetSpade(int top, int bottom, int left, int right) { m_insets = {top, bottom, left, right}; }
    virtual void formationUpdate(engine::Size frame) {}

    const std::string& getItemId() const { return m_itemId; }

protected:
    static engine::NineSlice* createWell(); // the sunken ground of long texts and icons
    static engine::Sprite* createLine();    // one point wide, to be stretched; null when its picture is missing

    engine::Size withInsets(engine::Size size) const;
    engine::Rect rectByAnchor(engine::Point anchor) const;

    DIInsetsSpase m_insets;

private:
    std::string m_itemId;
    DialogItemAlignment m_alignment = DialogItemAlignment::centre;
};

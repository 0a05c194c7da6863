#pragma once

#include "ccb/dialog/DialogSettings.h"
#include "engine/node/Node.h"

#include <string>
#include <string_view>

// One item of a dialog: a node that tells its size and can fade. Items stack from the top.
class DialogItemBaseObj : public engine::Node {
public:
    // Adds the item to its dialog. Every kind of item calls it first.
    virtual bool initWithNode(engine::Node* parent, std::string id);
    virtual void myUpdate(float seconds) {}
    virtual void off() { setVisible(false); }
    // The visible parts take the first opacity at once and fade to the second.
    virtual void setFadeTo(int from, int to, float seconds) {}
    virtual engine::Size getItemContentSize() const { return contentSize(); }
    virtual engine::Rect getItemContentRect() const { return {}; } // around the item's origin
    virtual void setString(std::string_view text) {}
    virtual void setDialogAlignment(DialogItemAlignment alignment) { m_alignment = alignment; }
    virtual void setInsetSpade(int top, int bottom, int left, int right) { m_insets = {top, bottom, left, right}; }
    virtual void formationUpdate(engine::Size frame) {}

    const std::string& getItemId() const { return m_itemId; }

protected:
    // The two rules that items measure themselves by.
    engine::Size sizeAround(const engine::Node* visual) const;             // the visual with the insets
    engine::Rect rectAround(const engine::Node* visual) const;             // by the visual's anchor
    engine::Rect centredRect(engine::Size size) const;                     // for groups
    static void fade(engine::Node* part, int from, int to, float seconds); // parts may be null

    engine::Point m_origin;
    DIInsetsSpase m_insets;

private:
    std::string m_itemId;
    DialogItemAlignment m_alignment = DialogItemAlignment::centre;
};

#pragma once

#include "ccb/navi/NaviWindow.h"
#include "engine/node/Label.h"
#include "util/Delegating.h"

#include <array>
#include <string>

class CCBNaviCharaTipsOBJ;

class CCBNaviCharaTipsOBJDelegate {
public:
    virtual ~CCBNaviCharaTipsOBJDelegate() = default;
    virtual void completeNaviCharaTipsObjClose(CCBNaviCharaTipsOBJ* sender) {}
};

// A balloon with a tip, in one of three sizes, and the navigator beside it. Its own button closes it.
class CCBNaviCharaTipsOBJ : public NaviWindow, public Delegating<CCBNaviCharaTipsOBJDelegate> {
public:
    enum SizeClass { SIZE_S = 0, SIZE_M = 1, SIZE_L = 2 };

    static CCBNaviCharaTipsOBJ* create();
    // Hidden until open(). Null when the layout is missing.
    static CCBNaviCharaTipsOBJ* createNaviObj(
        engine::Node* parent, int z, int face, const std::string& title, const std::string& text);

    void setText(const std::string& title, const std::string& text); // "|" breaks a line, the lines choose the size
    void setPartsActive(int sizeClass, const std::string& title, const std::string& text);
    void setPartsNoActive();
    bool isLarge() const { return m_parts[SIZE_L].window->isVisible(); }
    void setFaceType(int face); // the normal face changes nothing

    void enter() override;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    void hasClosed() override;

private:
    // What the layout has for each size. Labels have a twin, their shadow.
    struct Parts {
        void setVisible(bool visible) const; // the hint and the base of the text stay as they are

        engine::Ref<engine::Node> window, text, textBase;
        engine::Ref<engine::TextLabel> title, titleShadow, message, messageShadow, hint;
    };

    void pressedButton(engine::Object* sender, unsigned event);

    std::array<Parts, 3> m_parts; // by size
    engine::Ref<engine::Node> m_ccbCharacterNode, m_character;
    int m_face = 0; // also before the balloon's first entry, which brings the character
};

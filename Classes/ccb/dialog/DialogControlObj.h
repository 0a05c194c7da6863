#pragma once

#include "engine/layout/LayoutBindings.h"
#include "engine/node/Label.h"
#include "engine/ui/Button.h"

#include <string>

// What can be pressed in a dialog: a control with a label over it, and the name that the dialog reports.
class DialogControlObj : public engine::Node, public engine::LayoutBound {
public:
    const std::string& getName() const { return m_name; }
    void setName(std::string name) { m_name = std::move(name); }

    void setString(const std::string& text) { m_ccbLabelObj->setText(text); }
    void setStringColor(engine::Colour colour) { m_ccbLabelObj->setColor(colour); }
    void setFontScale(float scale) { m_ccbLabelObj->setScale(scale); }
    engine::Button* getButtonObj() const { return m_ccbButtonObj; }

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    bool isComplete() const { return m_ccbButtonObj && m_ccbLabelObj; }
    void setState(bool enabled, engine::Colour colour);

    engine::Ref<engine::Button> m_ccbButtonObj;
    engine::Ref<engine::BitmapLabel> m_ccbLabelObj;

private:
    std::string m_name;
};

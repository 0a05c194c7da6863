#pragma once

#include "ccb/scene/base/FooterScreen.h"
#include "engine/ui/ScrollView.h"

class CCBScrollbarObj;

// A plain page of a menu: a title bar with the way back and, where its layout has them, a list with its scroll bar.
class PageScreen : public FooterScreen {
public:
    // The style has the usual background and entry unless it names its own.
    explicit PageScreen(Style style);
    ~PageScreen() override;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    void setInputEnabled(bool on) override;
    void pressedDebug(engine::Object* sender, unsigned event); // for the pages that bind it

    void showScrollBar(bool on = true); // again whenever the list has changed its length
    bool isChoice() const;              // a row's press counts: it does not end a drag

    engine::Ref<engine::ScrollView> m_ccbScrollView;

private:
    engine::Ref<CCBScrollbarObj> m_ccbScrollBar;
};

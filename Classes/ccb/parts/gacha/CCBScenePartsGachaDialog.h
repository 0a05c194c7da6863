/*
 * Declares a panel for a single offer and the interface through which it reports a press. The
 * owner registers as delegate and calls setLayoutData with the offer's id and the button's
 * caption.
 */
#pragma once

#include "engine/layout/LayoutBindings.h"
#include "engine/node/Label.h"
#include "engine/ui/ScrollView.h"
#include "util/Delegating.h"

class CCBScenePartsGachaDialog;

class CCBScenePartsGachaDialogDelegate {
public:
    virtual ~CCBScenePartsGachaDialogDelegate() = default;
    // The panel passes itself, so that one delegate can serve several panels. The event is handed
    // on as the control gave it.
    virtual void pressedGachaDialog(CCBScenePartsGachaDialog* dialog, unsigned event) = 0;
};

// A panel that tells of one offer, over its draw button.
class CCBScenePartsGachaDialog : public engine::Node,
                                 public engine::LayoutBound,
                                 public Delegating<CCBScenePartsGachaDialogDelegate> {
public:
    static CCBScenePartsGachaDialog* create();

    void setLayoutData(const std::string& layoutId, std::string_view buttonName);
    engine::ScrollView* getScrollView() const { return m_ccbScrollView; }

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    void pressedGacha(engine::Object* sender, unsigned event);

    engine::Ref<engine::BitmapLabel> m_ccbButtonName;
    engine::Ref<engine::ScrollView> m_ccbScrollView;
};

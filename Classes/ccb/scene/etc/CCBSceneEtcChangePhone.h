#pragma once

#include "ccb/scene/etc/CodeScreen.h"

// Prepares the move to another device: after two notices it shows the account's transfer code and takes a password,
// typed twice. The new device enters both on CCBSceneDataTransfer.
class CCBSceneEtcChangePhone : public CodeScreen {
public:
    static ScreenNotice currencyCaution(); // which the new device shows too

    static CCBSceneEtcChangePhone* create();
    CCBSceneEtcChangePhone();

    void completeDialogClose(engine::Object* dialog) override;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    void onEntry() override;
    void answerButton(const std::string& name) override;

    bool isChanged() const override;
    void received(const picojson::object& reply) override;
    void setUp(picojson::object body) override;
    void completed() override;
    ScreenNotice completion() const override;
    void enableForm(bool on) override;

private:
    enum Box { PASSWORD, CONFIRMATION };

    bool isNew(Box box) const { return !m_form.text(box).empty() && m_form.text(box) != m_baseline; }

    engine::Ref<engine::Node> m_ccbEditNode2;
    engine::Ref<engine::TextLabel> m_ccbSerialCodeSystemText, m_ccbPasswordLabel;
    engine::Ref<DialogObj> m_information;
    std::string m_serialCode;
};

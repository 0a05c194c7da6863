#pragma once

#include "ccb/parts/base/CodeForm.h"
#include "ccb/scene/base/PageScreen.h"

// The road of the screens on which the player sets a secret word: it asks the server for the present one, lets him
// change it in a form, sends it, and asks before he leaves a change behind. The footer stays grey.
class CodeScreen : public PageScreen {
public:
    struct Kind {
        const char *getApi, *setApi, *key; // of the word, in the first one's reply and the second one's body
        const char* buttonPrefix;          // of the names of its dialogs' buttons
        const char *exitCaution, *formatError, *setUpCaution;
        const char* setUpSound;
        float top; // of the last two dialogs; see ScreenNotice
    };

    CodeScreen(Style style, Kind kind);

    void completedAnimationSequenceNamed(std::string_view timeline) override;
    void pressedBack(engine::Object* sender, unsigned event) override;

protected:
    static constexpr char OUT_SETUP[] = "SceneOutSetup"; // the form makes room for the completion

    // A screen that overrides these calls them too.
    void bindLayout(engine::LayoutBindings& layout) override;
    void onEntry() override; // after the screen has built m_form
    void onLeaving() override { closeOwnDialog(); }
    void setInputEnabled(bool on) override;
    void answerButton(const std::string& name) override;

    virtual bool isChanged() const { return m_form.text(0) != m_baseline; }
    virtual void received(const picojson::object& reply) {}
    virtual void setUp(picojson::object body); // checks the word and sends it with the body
    virtual void completed() { run(OUT_SETUP); }
    virtual ScreenNotice completion() const = 0; // without its button
    virtual void enableForm(bool on) { m_form.setEnabled(on); }

    void updateForm() { enableForm(takesInput() && m_isFormShown); }
    void openError(const char* text);
    void openCompletion();
    std::string button(const char* name) const { return m_kind.buttonPrefix + std::string(name); }

    CodeForm m_form;
    std::string m_baseline; // the word that the server has
    engine::Ref<engine::Node> m_ccbEditNode;
    engine::Ref<engine::Button> m_ccbSetUpButton;
    bool m_isSaved = false;

private:
    void pressedSetup(engine::Object* sender, unsigned event);

    const Kind m_kind;
    bool m_isFormShown = false;
};

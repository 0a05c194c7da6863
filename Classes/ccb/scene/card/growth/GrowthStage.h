#pragma once

#include "ccb/scene/base/FooterScreen.h"
#include "ccb/scene/card/growth/GrowthLook.h"

// The presentation of a growth that the server has granted: the card, a show, and a summary whose closing leads on. It
// changes nothing and sends nothing.
class GrowthStage : public FooterScreen {
public:
    void completeDialogClose(engine::Object* dialog) override;

protected:
    explicit GrowthStage(const char* nextScreen) : m_nextScreen(nextScreen) {}

    void bindLayout(engine::LayoutBindings& layout) override;

    // As large as the layout's stand-in, which stays when the picture is missing.
    static void showPicture(engine::Sprite* sprite, const std::string& file);
    static void showCard(
        std::initializer_list<engine::Sprite*> sprites, engine::Sprite* shadow, const std::string& serialId);
    static std::string titleOf(const std::string& serialId);

    void openSummary(const ScreenNotice& summary, float y);
    void closeSummary();

    engine::Ref<DialogObj> m_summary;

private:
    template <int number>
    void playEffect(engine::Node*);

    const char* const m_nextScreen;
};

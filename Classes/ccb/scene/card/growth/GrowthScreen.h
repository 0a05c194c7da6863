#pragma once

#include "ccb/navi/TutorialGuide.h"
#include "ccb/obj/card/ThumbnailSprite.h"
#include "ccb/scene/base/FooterScreen.h"
#include "ccb/scene/card/growth/GrowthLook.h"

namespace engine {
class Dictionary;
}

// Shows what a power-up, a limit break or an awakening will take and give, and asks the server for it: "SceneToStage",
// "SceneSave", the request, and with its reply in the save store the presentation.
class GrowthScreen : public FooterScreen, public ThumbnailSpriteDelegate, public CCBNaviCharaControlerDelegate {
public:
    void completedAnimationSequenceNamed(std::string_view timeline) override;
    void thumbnailLongTapEvent(ThumbnailSprite* sender, engine::Touch* touch) override {}

protected:
    struct Road {
        const char *screen, *marquee, *backTo;
        const char *api, *stage;
        const char* afterFailure; // a screen that loads the player's state anew: the server may have acted
    };

    explicit GrowthScreen(const Road& road);

    void bindLayout(engine::LayoutBindings& layout) override;
    void onEntry() override;
    void setInputEnabled(bool on) override;
    void answerButton(const std::string& name) override;

    virtual picojson::object requestBody() const = 0;
    virtual void saveLocalData(const QNHttpResponseData& reply) = 0;

    void grow();
    // A "yes" among its buttons grows all the same.
    void warn(const ScreenNotice& notice) { openOwnDialog(notice); }
    ScreenRequest requestOf(const char* api, picojson::object body, ScreenRequest::Answer done);
    void showStatus(engine::Dictionary* parameter);
    void showStatus(int inventoryId);
    void addThumbnail(engine::Node* holder, ThumbnailSprite* thumbnail, float scale = 1);

    static constexpr float MATERIAL_SCALE = 0.78f;

    const Road m_road;
    CaptionedButton m_next;
    engine::Ref<engine::BitmapLabel> m_ccbLabelNeedCoin;
    TutorialGuide m_guide;

private:
    void sendRequest();

    engine::Ref<engine::Button> m_ccbButtonBack;
    int64_t m_confirmedAt = 0; // by the server's clock
};

#pragma once

#include "ccb/obj/card/LimitBreakCountObj.h"
#include "ccb/obj/card/growth/CCBPowerUpCampaignObj.h"
#include "ccb/scene/card/growth/Composite.h"
#include "ccb/scene/card/growth/GrowthScreen.h"

#include <optional>

// The screen before a power-up or a limit break: the base card with its values and its skill's gauge, the materials,
// the price. It makes sure that the server is there before it asks for anything.
class FeedingScreen : public GrowthScreen {
public:
    void update(float seconds) override;
    void thumbnailTapEvent(ThumbnailSprite* sender, engine::Touch* touch) override;

protected:
    // A gauge under two covers that come from the right: one up to what the card has, one up to what it will have.
    struct Forecast {
        void bind(engine::LayoutBindings& layout, const std::string& name);
        void show(const GrowthScale& scale, int gain, float width) const;

        engine::Ref<engine::Sprite> red, black;
    };

    FeedingScreen(const Road& road, const Feeding& feeding);

    void bindLayout(engine::LayoutBindings& layout) override;
    void onEntry() override;
    void setInputEnabled(bool on) override;
    picojson::object requestBody() const override;
    void saveLocalData(const QNHttpResponseData& reply) override;

    virtual void showCards(CharacterParameter& base) = 0;    // once
    virtual std::optional<ScreenNotice> warning() const = 0; // about the materials
    virtual void pressedSelect(engine::Object* sender, unsigned event);
    void pressedNext(engine::Object* sender, unsigned event);

    const Feeding m_feeding;
    CaptionedButton m_select;

private:
    void showSkill();
    void confirm();

    GrowthCampaign m_campaign;
    engine::Ref<CCBPowerUpCampaignObj> m_banner;
    Forecast m_skillGauge;
    engine::Ref<engine::BitmapLabel> m_ccbLabelHp, m_ccbLabelAtk, m_ccbLabelHeal;
    engine::Ref<engine::BitmapLabel> m_ccbLabelSkillLv, m_ccbLabelNextSkillExp, m_ccbLabelGetSkillExp;
    engine::Ref<engine::Node> m_ccbLabelSkillLvMax, m_ccbLabelSkillLvFont, m_ccbNodeBoardSkillOn,
        m_ccbNodeBoardSkillOff;
    engine::Ref<engine::Node> m_ccbPowerUpCampaignObjNode;
    engine::Ref<LimitBreakCountObj> m_limitBreakObj;
};

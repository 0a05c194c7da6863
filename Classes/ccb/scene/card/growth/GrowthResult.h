#pragma once

#include "ccb/obj/card/LimitBreakCountObj.h"
#include "ccb/scene/base/FooterScreen.h"
#include "ccb/scene/card/growth/Composite.h"
#include "ccb/scene/card/growth/GrowthLook.h"

// Compares a card before and after a power-up or a limit break. From here the player feeds the same card again or
// chooses another.
class GrowthResult : public FooterScreen {
public:
    void pressedBack(engine::Object* sender, unsigned event) override;

protected:
    struct WaysOn {
        const char *marquee, *again, *another; // the last two are screens
        const char* noMore;                    // said when the card cannot be fed again
        bool showsMainPicture;
    };
    // One value before and after. The second label after lies over the first to mark a change.
    struct Change {
        void bind(engine::LayoutBindings& layout, const std::string& value, const std::string& arrows);
        void show(int before, int after) const;

        engine::Ref<engine::BitmapLabel> from, to, mark;
        engine::Ref<engine::Node> up, down;
    };

    GrowthResult(const WaysOn& waysOn, const CompositeResultData& outcome);

    void bindLayout(engine::LayoutBindings& layout) override;
    void onEntry() override;
    void setInputEnabled(bool on) override;
    void answerButton(const std::string& name) override;

    virtual void showValues() = 0; // all but the skill
    virtual bool canGoOn() const = 0;

    CharacterParameter m_before, m_after;
    CaptionedButton m_continue;

private:
    void showSkill();
    void pressedContinue(engine::Object* sender, unsigned event);
    void pressedOther(engine::Object* sender, unsigned event);
    void openAtOnce(const char* screen, const char* sound);

    const WaysOn m_waysOn;
    const SuccessGrade m_grade;
    CaptionedButton m_other;
    engine::Ref<engine::Button> m_ccbButtonBack;
    Change m_skill;
    engine::Ref<engine::Node> m_skillRow, m_beforeSkillLvMaxLabel, m_afterSkillLvMaxLabel1, m_afterSkillLvMaxLabel2;
    std::array<engine::Ref<engine::Node>, 3> m_grades;
    engine::Ref<engine::Node> m_ccbNodeThumbnailSrcPos;
    engine::Ref<LimitBreakCountObj> m_limitBreakCountObj;
};

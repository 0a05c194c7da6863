/*
 * Sets the card before the growth beside the card after it and leads the player on. The
 * constructor builds both cards from the outcome; onEntry() shows the grade, the thumbnail and the
 * skill, then calls showValues() for what the derived class compares. All ways out go through
 * openAtOnce(), but pressedContinue() first asks canGoOn() and opens a dialog when the answer is
 * no.
 */
#include "ccb/scene/card/growth/GrowthResult.h"

#include "ccb/CCBSceneManager.h"
#include "ccb/CCBSoundNames.h"
#include "ccb/obj/card/ThumbnailSprite.h"
#include "ccb/parts/base/Labels.h"
#include "common/QNCommon.h"

using namespace engine;

void GrowthResult::Change::bind(LayoutBindings& layout, const std::string& value, const std::string& arrows)
{
    // The skill passes "SkillLv" and "Skill", which gives "_ccbLabelSrcSkillLv",
    // "_ccbLabelDstSkillLv1", "_ccbLabelDstSkillLv2", "_ccbNodeSkillUpArrow" and
    // "_ccbNodeSkillDownArrow".
    layout.member("_ccbLabelSrc" + value, from);
    layout.member("_ccbLabelDst" + value + "1", to);
    layout.member("_ccbLabelDst" + value + "2", mark);
    layout.member("_ccbNode" + arrows + "UpArrow", up);
    layout.member("_ccbNode" + arrows + "DownArrow", down);
}

void GrowthResult::Change::show(int before, int after) const
{
    showNumber(from, before);
    showNumber(to, after);
    showNumber(mark, after);
    // From 3 to 5 the mark and the up arrow show; from 5 to 5 neither the mark nor an arrow does.
    mark->setVisible(after != before);
    up->setVisible(after > before);
    down->setVisible(after < before);
}

GrowthResult::GrowthResult(const WaysOn& waysOn, const CompositeResultData& outcome)
    : FooterScreen({waysOn.marquee, BACKGROUND_MENU, {CCB_TIMELINE_SCENEFROMSTAGE}}),
      m_before(cardOf(outcome.before)),
      m_after(cardOf(outcome.after)),
      m_waysOn(waysOn),
      m_grade(outcome.grade)
{}

void GrowthResult::bindLayout(LayoutBindings& layout)
{
    FooterScreen::bindLayout(layout);
    m_skill.bind(layout, "SkillLv", "Skill");
    layout.member("_ccbNodeSkill", m_skillRow);
    layout.member("_beforeSkillLvMaxLabel", m_beforeSkillLvMaxLabel);
    layout.member("_afterSkillLvMaxLabel1", m_afterSkillLvMaxLabel1);
    layout.member("_afterSkillLvMaxLabel2", m_afterSkillLvMaxLabel2);
    layout.member("_ccbNodeSuccess", m_grades[0]);
    layout.member("_ccbNodeSuccessS", m_grades[1]);
    layout.member("_ccbNodeSuccessSs", m_grades[2]);
    layout.member("_ccbNodeThumbnailSrcPos", m_ccbNodeThumbnailSrcPos);
    layout.member("_limitBreakCountObj", m_limitBreakCountObj);
    layout.member("_ccbButtonBack", m_ccbButtonBack);
    layout.member("_ccbButtonContinue", m_continue.button);
    layout.member("_ccbLabelContinue", m_continue.caption);
    layout.member("_ccbButtonOther", m_other.button);
    layout.member("_ccbLabelOther", m_other.caption);
    layout.control("pressedContinue:", &GrowthResult::pressedContinue);
    layout.control("pressedOther:", &GrowthResult::pressedOther);
    layout.timeline(CCB_TIMELINE_SCENEFROMSTAGE);
}

void GrowthResult::onEntry()
{
    // In the tutorial the footer is locked and all three buttons are off, so none of them leads
    // out of the lesson.
    const bool isFree = !QNCommon::isTutorial();
    lockFooter(!isFree);
    m_ccbButtonBack->setEnabled(isFree);
    m_continue.setEnabled(isFree);
    m_other.setEnabled(isFree);

    // The grade serves as an index, so the order in which m_grades was bound has to match the
    // values of SuccessGrade. A value above 2 would leave all three hidden.
    for (size_t grade = 0; grade < m_grades.size(); ++grade)
        m_grades[grade]->setVisible(grade == static_cast<size_t>(m_grade));
    m_ccbNodeThumbnailSrcPos->addChild(
        ThumbnailSprite::createWithCharacterParameter(&m_after, nullptr, m_waysOn.showsMainPicture));
    m_limitBreakCountObj->initializeParameter(&m_after, 0);
    showSkill();
    showValues();
}

void GrowthResult::setInputEnabled(bool on)
{
    FooterScreen::setInputEnabled(on);
    m_ccbButtonBack->setTouchEnabled(on);
}

void GrowthResult::showSkill()
{
    const auto isAtTop = [](const CharacterParameter& card) { return card.getSkillLv() >= card.getSkillLvMax(); };

    // A level of 0 after the growth hides the whole row.
    m_skillRow->setVisible(m_after.getSkillLv() > 0);
    m_skill.show(m_before.getSkillLv(), m_after.getSkillLv());
    m_skill.from->setVisible(!isAtTop(m_before));
    m_beforeSkillLvMaxLabel->setVisible(isAtTop(m_before));
    m_afterSkillLvMaxLabel1->setVisible(isAtTop(m_after));
    m_afterSkillLvMaxLabel2->setVisible(isAtTop(m_after));
    // This has to follow m_skill.show(), which makes the mark visible again on a change. From 9 to
    // 10 with a maximum of 10, the number 9 stays on the left, both labels with 10 give way to the
    // maximum labels, and the up arrow remains.
    if (isAtTop(m_after)) {
        m_skill.to->setVisible(false);
        m_skill.mark->setVisible(false);
    }
}

// ---- The ways on

void GrowthResult::openAtOnce(const char* screen, const char* sound)
{
    // No closing timeline runs here: the current animation is stopped and the next screen opens
    // within the same call.
    playSe(sound);
    setReady(false);
    getAnimationManager()->stop();
    CCBSceneManager::sharedCCBSceneManager()->openScene(screen);
}

// The back key leads away from the dialog too.
void GrowthResult::pressedBack(Object*, unsigned)
{
    // This goes to the same screen as pressedOther(), but it checks isShielded() in place of
    // takesInput() and plays the back sound.
    if (!isShielded())
        openAtOnce(m_waysOn.another, SE_BACK);
}

void GrowthResult::pressedOther(Object*, unsigned)
{
    if (takesInput())
        openAtOnce(m_waysOn.another, SE_TAP);
}

void GrowthResult::pressedContinue(Object*, unsigned)
{
    if (!takesInput())
        return;
    // The question is asked at the press, so the button can be enabled for a card that cannot go
    // on; such a press is answered with the noMore text.
    if (canGoOn()) {
        openAtOnce(m_waysOn.again, SE_TAP);
        return;
    }
    playSe(SE_TAP);
    openOwnDialog({"", {m_waysOn.noMore}, ScreenNotice::ok("ok")});
}

void GrowthResult::answerButton(const std::string& name)
{
    // The name is the one that pressedContinue() gives to its only button.
    if (name == "ok")
        closeOwnDialog();
}

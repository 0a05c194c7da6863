/*
 * Asks for the player's age through the dialogs of the screen and reports the result through the
 * callbacks in Outcomes. ask() opens the age dialog, and the screen feeds the names of pressed
 * buttons to answerButton(). The age is kept in m_ageGroup until goOn() either passes an adult or
 * opens the consent dialog, whose yes then reports the kept age.
 */
#include "ccb/scene/shop/AgeCheck.h"

#include "ccb/CCBSoundNames.h"
#include "ccb/parts/shop/CCBScenePartsListShopGem.h"
#include "ccb/scene/base/CCBSceneLayer.h"

#include <map>

AgeCheck::AgeCheck(CCBSceneLayer* screen, int z, Outcomes outcomes)
    : m_screen(screen),
      m_dialogZ(z),
      m_outcomes(std::move(outcomes))
{}

void AgeCheck::ask()
{
    m_screen->openConfirmAgeDialog(m_dialogZ);
}

void AgeCheck::abandon()
{
    // goOn() may still be due from an answer given less than 0.2 seconds ago; it would open a
    // dialog or call passed() while the screen is leaving.
    unschedule({this, &AgeCheck::goOn});
    m_screen->closeAgeDialog();
}

bool AgeCheck::answerButton(const std::string& name)
{
    static constexpr float DIALOG_CLOSING = 0.2f; // seconds
    static const std::map<std::string, AgeGroup> AGES{
        {"under_16", AGE_UNDER_16}, {"under_19", AGE_UNDER_20}, {"adult", AGE_ADULT}};

    if (const auto age = AGES.find(name); age != AGES.end()) {
        playSe(SE_TAP);
        m_ageGroup = age->second;
        m_screen->closeAgeDialog();
        scheduleOnce({this, &AgeCheck::goOn}, DIALOG_CLOSING);
    } else if (name == "parent_agree_yes") {
        playSe(SE_TAP);
        m_screen->closeAgeDialog();
        m_outcomes.passed(m_ageGroup);
    } else if (name == "parent_agree_no") {
        playSe(SE_BACK);
        m_screen->closeAgeDialog();
        m_outcomes.declined();
    } else if (name == "shikinkessai" || name == "tokuteishoutorihiki") {
        playSe(SE_TAP);
        m_outcomes.read(name == "shikinkessai" ? LegalPage::currency : LegalPage::transactions);
    } else {
        return false;
    }
    return true;
}

void AgeCheck::goOn(float)
{
    if (m_ageGroup == AGE_ADULT)
        m_outcomes.passed(m_ageGroup);
    else
        m_screen->openParentAgreeDialog(m_dialogZ);
}

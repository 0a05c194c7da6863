/*
 * Fills, opens and closes the small windows that show a card over a list, and passes their button
 * presses and timeline ends to a delegate. A card goes from its inventory id through showCard into
 * CardFigures, which writes the numbers and picks between a level and its maximum mark. The base
 * class holds one enabled flag, switched by popIn and popOut, and presses are passed on only while
 * it is set and there is a delegate.
 */
#include "ccb/parts/card/StatusPopUp.h"

#include "ccb/LayoutClass.h"
#include "ccb/navi/TutorialGuide.h"
#include "ccb/obj/card/ThumbnailSprite.h"
#include "ccb/parts/card/CardLabels.h"
#include "save/CharacterParameter.h"

using namespace engine;

LAYOUT_CLASS(CCBScenePartsPopStatus);

// ---- A card's figures

void CardFigures::bind(LayoutBindings& layout, const std::string& side)
{
    const std::string label = "_ccbLabel" + side;
    layout.member("_ccbNodeThumbnail" + side + "Pos", m_thumbnailPos);
    layout.member(label + "Lv", m_lv);
    layout.member(label + "LvMax", m_lvMax);
    layout.member(label + "SkillLv", m_skillLv);
    layout.member(label + "SkillLvMax", m_skillLvMax);
    layout.member(label + "SkillLvLabel", m_skillLvLabel);
    layout.member(label + "SkillLvColon", m_skillLvColon);
    layout.member(label + "Hp", m_hp);
    layout.member(label + "Atk", m_atk);
    layout.member(label + "Heal", m_heal);
}

ThumbnailSprite* CardFigures::show(CharacterParameter& card)
{
    return show(card, card.getSkillLv() >= 1);
}

// Writes the skill level even when it is to stay hidden, since showSkillLevel decides which of its
// labels are seen. The maximum level mark is hidden here, so showMaximumLevel has to be called
// after this.
ThumbnailSprite* CardFigures::show(CharacterParameter& card, bool hasSkillLevel)
{
    ThumbnailSprite* const icon = ThumbnailSprite::createWithCharacterParameter(&card);
    showThumbnail(m_thumbnailPos, icon);
    showLevel(m_lv, card);
    showNode(m_lvMax, false);
    showNumber(m_skillLv, card.getSkillLv());
    showSkillLevel(hasSkillLevel, card.getSkillLv() == card.getSkillLvMax());
    showNumber(m_hp, card.getHp());
    showNumber(m_atk, card.getAtk());
    showNumber(m_heal, card.getHeal());
    // Brings back what showEmptyPlace hid when the same place held no card before.
    for (Node* const value : {m_hp.get(), m_atk.get(), m_heal.get()})
        showNode(value, true);
    return icon;
}

// A card at level 50 of 50 shows the mark and hides the number; at 49 it is the other way round.
// The number turns white whatever colour it had before.
void CardFigures::showMaximumLevel(const CharacterParameter& card)
{
    const bool isAtMaximum = card.getLv() == card.getLvMax();
    showNode(m_lv, !isAtMaximum);
    showNode(m_lvMax, isAtMaximum);
    if (m_lv)
        m_lv->setColor(WHITE);
}

void CardFigures::showEmptyPlace()
{
    showThumbnail(m_thumbnailPos, ThumbnailSprite::createWithEmptyFile());
    showSkillLevel(false, false);
    for (Node* const value : {m_lv.get(), m_lvMax.get(), m_hp.get(), m_atk.get(), m_heal.get()})
        showNode(value, false);
}

// The label and colon go with either form. At 10 of 10 the mark stands in for the number, at 3 of
// 10 the number shows, and when shown is false all four are hidden, even at 0 of 0.
void CardFigures::showSkillLevel(bool shown, bool isAtMaximum)
{
    showNode(m_skillLvLabel, shown);
    showNode(m_skillLvColon, shown);
    showNode(m_skillLv, shown && !isAtMaximum);
    showNode(m_skillLvMax, shown && isAtMaximum);
}

// ---- What all pop-ups share

void StatusPopUp::bindLayout(LayoutBindings& layout)
{
    // In the order of the Place enum, since the same index picks the name and the slot.
    static constexpr const char* NAMES[PLACES] = {"Top", "Middle", "Third", "Bottom"};

    for (int place = 0; place < PLACES; ++place) {
        layout.optional(std::string("_ccbButton") + NAMES[place], m_buttons[place]);
        layout.optional(std::string("_ccbLabelButton") + NAMES[place], m_captions[place]);
    }
    layout.optional("_ccbTutorialArrowNode", m_ccbTutorialArrowNode);
    layout.control("pressedButtonTop:", &StatusPopUp::pressedButtonTop);
    layout.control("pressedButtonMiddle:", &StatusPopUp::pressedButtonMiddle);
    layout.control("pressedButtonThird:", &StatusPopUp::pressedButtonThird);
    layout.control("pressedButtonBottom:", &StatusPopUp::pressedButtonBottom);
    layout.timeline(CCB_TIMELINE_SCENEPOPIN);
    layout.timeline(CCB_TIMELINE_SCENEPOPOUT);
}

void StatusPopUp::setEnabled(bool enabled)
{
    m_enabled = enabled;
    for (Button* const button : m_buttons) {
        if (button)
            button->setTouchEnabled(enabled);
    }
}

void StatusPopUp::popIn()
{
    setEnabled(true);
    runTimeline(CCB_TIMELINE_SCENEPOPIN);
}

// The buttons go off before the timeline starts, so no press is reported while the window closes.
void StatusPopUp::popOut()
{
    setEnabled(false);
    runTimeline(CCB_TIMELINE_SCENEPOPOUT);
}

void StatusPopUp::runTimeline(std::string_view timeline)
{
    if (Timelines* const timelines = Timelines::of(this))
        timelines->run(timeline);
}

// Does not ask for the enabled flag: popOut has cleared it by the time its timeline ends, and the
// delegate still has to hear of that end.
void StatusPopUp::completedAnimationSequenceNamed(std::string_view timeline)
{
    if (m_delegate)
        m_delegate->completedPopStatusAnimationSequenceNamed(timeline);
}

void StatusPopUp::setButtonText(Place place, const std::string& text)
{
    showText(m_captions[place], text);
}

void StatusPopUp::setTutorialMode(bool on)
{
    for (const Place place : {MIDDLE, BOTTOM}) {
        showCaption(m_captions[place], !on);
        if (m_buttons[place])
            m_buttons[place]->setEnabled(!on);
    }
    showNode(m_ccbTutorialArrowNode, on);
    if (on)
        showFinger(m_ccbTutorialArrowNode);
}

void StatusPopUp::pressedButtonTop(Object* sender, unsigned event)
{
    if (reports())
        m_delegate->pressedButtonTop(sender, event);
}

void StatusPopUp::pressedButtonMiddle(Object* sender, unsigned event)
{
    if (reports())
        m_delegate->pressedButtonMiddle(sender, event);
    // Comes after the report, so the buttons end up off even if the delegate turned them on during
    // the call.
    if (m_middleDisables)
        setEnabled(false);
}

void StatusPopUp::pressedButtonThird(Object* sender, unsigned event)
{
    if (reports())
        m_delegate->pressedButtonThird(sender, event);
}

void StatusPopUp::pressedButtonBottom(Object* sender, unsigned event)
{
    if (reports())
        m_delegate->pressedButtonBottom(sender, event);
}

// ---- One card

void CCBScenePartsPopStatus::setOptions(const Options& options)
{
    m_options = options;
    // The base class handles the press and reads its own member, so the option has to be copied
    // there.
    m_middleDisables = options.middleDisables;
}

void CCBScenePartsPopStatus::bindLayout(LayoutBindings& layout)
{
    StatusPopUp::bindLayout(layout);
    m_figures.bind(layout);
    layout.member("_ccbLabelName", m_ccbLabelName);
    layout.member("_ccbSpriteSkillIcon", m_ccbSpriteSkillIcon);
    layout.member("_ccbSpriteLeaderSkillIcon", m_ccbSpriteLeaderSkillIcon);
}

void CCBScenePartsPopStatus::setParameter(int inventoryId)
{
    CharacterParameter card = ownedCard(inventoryId);
    showCard(card);
}

ThumbnailSprite* CCBScenePartsPopStatus::showCard(CharacterParameter& card)
{
    showText(m_ccbLabelName, cardTitle(card, m_options.afterCrownWord));
    showNode(m_ccbSpriteSkillIcon, card.getSkillName() != SKILL_NONE_TEXT);
    showNode(m_ccbSpriteLeaderSkillIcon, card.getLeaderSkillName() != SKILL_NONE_TEXT);
    // For a card at skill level 0 of 10 the default tests 0 >= 1 and hides the skill level; with
    // skillLevelByMaximum it tests 10 >= 1 and shows it.
    return m_figures.show(card, (m_options.skillLevelByMaximum ? card.getSkillLvMax() : card.getSkillLv()) >= 1);
}

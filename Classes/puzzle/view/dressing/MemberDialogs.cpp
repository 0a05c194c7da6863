/*
 * Builds two dialogs over the field from a member's card: the question whether to use its skill,
 * and its status. Each is kept in its own reference, and opening one removes the node of the same
 * kind before it. The question answers through a value to be polled: opening sets it to pending,
 * and the button press that arrives through the delegate settles it. The status has no delegate
 * and is closed by a call from outside.
 */
#include "puzzle/view/dressing/MemberDialogs.h"

#include "ccb/dialog/DialogObj.h"
#include "ccb/dialog/DialogShade.h"
#include "ccb/dialog/item/DialogItemSkillTextObj.h"
#include "ccb/parts/base/Labels.h"
#include "common/QNCommon.h"
#include "engine/core/Text.h"
#include "puzzle/team/PuzzleMyChr.h"
#include "puzzle/view/PuzzleStage.h"
#include "puzzle/view/PuzzleZ.h"
#include "save/CharacterParameter.h"

using namespace engine;

static const char* weaponName(int type)
{
    // Indexed by the card's type, from 0 for 弓 to 7 for 素材. A type outside this range gives an
    // empty name, so the status line still prints.
    static constexpr const char* NAMES[] = {"弓", "剣", "槍", "鉾", "杖", "書", "拳", "素材"};
    return type >= 0 && type < std::ssize(NAMES) ? NAMES[type] : "";
}

MemberDialogs::MemberDialogs(Node* field) : m_field(field) {}

MemberDialogs::~MemberDialogs()
{
    // The field also holds the dialog as a child, so it can outlive this object and must not call
    // back into it.
    if (m_skill)
        m_skill->setDelegate(nullptr);
}

void MemberDialogs::openSkillUseCheckDialog(const PuzzleMyChr& member, bool mayRefuse)
{
    static constexpr float TEXT_WIDTH = 260, TEXT_SIZE = 13;

    removeNode(m_skill);
    m_skill = DialogObj::dialogWithFrameNode(m_field);
    m_skill->setDelegate(this);
    m_skill->setPosition(PuzzleStage::OVER_BOARD);
    m_field->addChild(m_skill, puzzleZ::SKILL_DIALOG);

    m_skill->addItemTitleString(member.getCharaParam()->getSkillName(), "title");
    TextLabel* const text = m_skill->addItemTTFString(member.getCharaParam()->getSkillText(), "info_1");
    text->setFontSize(TEXT_SIZE);
    text->setBox({TEXT_WIDTH, 0});
    // These are the turns the skill will need after its use; the status dialog shows those that
    // are still left.
    m_skill->addItemString(format("次回使用可能まで %d ターン", member.getSkillCondition()), "info_2");
    m_skill->addItemString("スキルを使用しますか？", "info_3");
    m_skill->addItemButtonGroupSetings(
        {{"発動", "yes", DIALOG_BUTTON_STRONG}, {"戻る", "no", DIALOG_BUTTON_BLUE}}, "button");
    // Without leave to refuse, the dialog can be answered with "yes" alone.
    m_skill->setButtonEnable("no", mayRefuse);
    shadeScreenBehind(*m_skill);
    m_skill->open();
    // Clears the answer to the question before, which a poll would otherwise take for this one's.
    m_answer = PuzzleView::Answer::pending;
}

void MemberDialogs::pressedDialogButtonName(std::string name)
{
    // A button with another name than "yes" counts as a refusal.
    m_answer = name == "yes" ? PuzzleView::Answer::yes : PuzzleView::Answer::no;
    m_skill->close();
}

void MemberDialogs::openMyMonsStateDialog(const PuzzleMyChr& member)
{
    removeNode(m_status);
    m_status = DialogObj::dialogWithFrameNode(m_field, DialogObj::FrameType::sharpScroll, DialogAnimeType::appear);
    m_status->setPosition(PuzzleStage::OVER_BOARD);
    m_field->addChild(m_status, puzzleZ::STATUS_DIALOG);

    const CharacterParameter& card = *member.getCharaParam();
    m_status->addItemTTFString(card.getName(), "info1");
    DialogItemSkillTextObj* const text = m_status->addItemSkillString("info2");
    text->setParamString(
        format("属性:%s \n武器種:%s \n攻撃力:%d \n回復力:%d\n ", QNCommon::getAttributeString(card.getRegion()).c_str(),
            weaponName(card.getCharType1()), card.getAtk(), card.getHeal()));
    text->setSkillString(format("スキル:%s", card.getSkillName().c_str()));
    if (QNCommon::isSkill(member.getSkillId()))
        text->setSkillTrunString(format("あと %d ターン", member.getRestSkillTurn()));
    m_status->open();
}

void MemberDialogs::closeMyMonsStateDialog()
{
    // The reference is kept after closing; the next opening removes the node.
    if (m_status)
        m_status->close();
}

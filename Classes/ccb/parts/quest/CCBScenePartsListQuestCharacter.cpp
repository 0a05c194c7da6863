/*
 * Lists the character quests that are not cleared, one row each under a heading. contentMakeData()
 * chooses the quests; reloadContentSize() and createAllCell() then work from the same
 * m_contentCount and ROW_HEIGHT, so their offsets must be changed together. A press goes from the
 * row's button to the row, then to the list and last to the list's delegate.
 */
#include "ccb/parts/quest/CCBScenePartsListQuestCharacter.h"

#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/obj/card/ThumbnailSprite.h"
#include "ccb/obj/quest/CCBQuestIcon.h"
#include "ccb/parts/base/Labels.h"
#include "master/QuestData.h"

using namespace engine;

LAYOUT_CLASS(CCBScenePartsButtonQuestCharacter);
LAYOUT_CLASS(CCBScenePartsChrQuestWords);
LAYOUT_CLASS(CCBScenePartsListQuestCharacter);

static constexpr float ROW_HEIGHT = 98;

// ---- A row

void CCBScenePartsButtonQuestCharacter::bindLayout(LayoutBindings& layout)
{
    layout.member("m_ccbOffsetNode", m_ccbOffsetNode);
    layout.member("m_ccbAreaTextName", m_ccbAreaTextName);
    layout.member("m_ccbComingSoon", m_ccbComingSoon);
    layout.member("_ccbCharacterIconNode", m_ccbCharacterIconNode);
    layout.member("_ccbButton", m_ccbButton);
    layout.control("pressedButton:", &CCBScenePartsButtonQuestCharacter::pressedIcon);
}

void CCBScenePartsButtonQuestCharacter::enter()
{
    CCBScenePartsListButton::enter();
    if (m_ccbButton)
        m_ccbButton->setTouchPriority(1);
}

// The quest must not be null. Call this once per row, as the thumbnail is added to whatever the
// icon node holds. A quest without a card just gets no picture.
void CCBScenePartsButtonQuestCharacter::initIcon(Dictionary* quest)
{
    m_questData = quest;
    showText(m_ccbAreaTextName, quest->text("name"));
    showNode(m_ccbComingSoon, !quest->boolean("scenario"));

    const std::string card = QuestData::findCharacterIdByQuestId(quest->text("id"));
    ThumbnailSprite* const thumbnail = card.empty() ? nullptr : ThumbnailSprite::createWithSerialId(card);
    if (thumbnail && m_ccbCharacterIconNode)
        m_ccbCharacterIconNode->addChild(thumbnail);
}

void CCBScenePartsButtonQuestCharacter::pressedIcon(Object*, unsigned)
{
    // The label set by initIcon() doubles as the lock: while it is visible, the press is refused
    // with a sound and the delegate hears nothing.
    if (m_ccbComingSoon && m_ccbComingSoon->isVisible())
        playSe(SE_REFUSED);
    else if (m_delegate)
        m_delegate->pressedIcon(this);
}

// ---- The list

void CCBScenePartsListQuestCharacter::contentMakeData()
{
    QuestData::QuestList quests;
    QuestData::createCharacterData(quests, false);
    // Done before the rows are derived, so cleared quests take up neither a row nor height.
    std::erase_if(quests, [](const QuestData::QuestListData& quest) { return quest.state == QUEST_CLEARED; });
    m_contentArray = QuestData::getMapContentData(quests, false, true);
}

void CCBScenePartsListQuestCharacter::reloadContentSize()
{
    // Three quests give 98 * 3 + 114 = 408. createAllCell() then puts the heading at 316 and the
    // rows at 255, 157 and 59, so the first quest is on top.
    setHeight(ROW_HEIGHT * m_contentCount + 114);
}

void CCBScenePartsListQuestCharacter::createAllCell()
{
    removeAllChildren();
    addRow<Node>("CCBScenePartsChrQuestWords.ccbi", TAG_NONE, ROW_HEIGHT * m_contentCount + 22);
    for (int i = 0; i < m_contentCount; ++i) {
        Row* const row =
            addRow<Row>("CCBScenePartsButtonQuestCharacter.ccbi", i, ROW_HEIGHT * (m_contentCount - i) - 39);
        // A row that cannot be made ends the build; the rows before it stay.
        if (!row)
            return;
        row->setDelegate(this);
        row->initIcon(content(i));
    }
}

void CCBScenePartsListQuestCharacter::pressedIcon(Row* row)
{
    if (takesPress() && m_delegate)
        m_delegate->selectCharacterMenu(row);
}

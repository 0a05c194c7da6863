#pragma once

#include "ccb/parts/quest/QuestList.h"
#include "engine/node/Label.h"
#include "engine/ui/Button.h"
#include "util/Delegating.h"

class CCBScenePartsButtonQuestCharacter;

class CCBScenePartsButtonQuestCharacterDelegate {
public:
    virtual ~CCBScenePartsButtonQuestCharacterDelegate() = default;
    virtual void pressedIcon(CCBScenePartsButtonQuestCharacter* row) = 0;
};

// The quest of one card. While it has no story yet it says so, and cannot be chosen.
class CCBScenePartsButtonQuestCharacter : public CCBScenePartsListButton {
public:
    static CCBScenePartsButtonQuestCharacter* create();

    void enter() override;
    void setDelegate(CCBScenePartsButtonQuestCharacterDelegate* delegate) { m_delegate = delegate; }
    void initIcon(engine::Dictionary* quest); // a row of QuestData::getMapContentData(), with "scenario"
    engine::Dictionary* getQuestData() const { return m_questData; }

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    void pressedIcon(engine::Object* sender, unsigned event);

    engine::Ref<engine::Node> m_ccbOffsetNode, m_ccbCharacterIconNode;
    engine::Ref<engine::TextLabel> m_ccbAreaTextName, m_ccbComingSoon;
    engine::Ref<engine::Button> m_ccbButton;
    CCBScenePartsButtonQuestCharacterDelegate* m_delegate = nullptr;
    engine::Ref<engine::Dictionary> m_questData;
};

// The words above the character quests.
class CCBScenePartsChrQuestWords : public CCBScenePartsListButton {
public:
    static CCBScenePartsChrQuestWords* create();
};

class CCBScenePartsListQuestCharacterDelegate {
public:
    virtual ~CCBScenePartsListQuestCharacterDelegate() = default;
    virtual void selectCharacterMenu(CCBScenePartsButtonQuestCharacter* row) = 0;
};

// The quests that the player's cards have brought and that are not cleared yet.
class CCBScenePartsListQuestCharacter : public QuestList,
                                        public CCBScenePartsButtonQuestCharacterDelegate,
                                        public Delegating<CCBScenePartsListQuestCharacterDelegate> {
public:
    using Row = CCBScenePartsButtonQuestCharacter;

    static CCBScenePartsListQuestCharacter* create();

    void pressedIcon(Row* row) override;

protected:
    void contentMakeData() override;
    void reloadContentSize() override;
    void createAllCell() override;
};

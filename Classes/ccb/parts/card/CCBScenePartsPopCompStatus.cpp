/*
 * Fills a pop-up with the figures of two owned cards and marks, for each of five values, whether
 * it rises, falls or stays when the candidate takes the place. The VALUES table drives both the
 * binding of the marks and the comparison.
 */
#include "ccb/parts/card/CCBScenePartsPopCompStatus.h"

#include "ccb/LayoutClass.h"
#include "ccb/parts/base/Labels.h"
#include "ccb/scene/card/growth/Composite.h"

using namespace engine;

LAYOUT_CLASS(CCBScenePartsPopCompStatus);

static const struct {
    const char* name;
    int (*of)(const CharacterParameter& card);
    bool needsOne; // two cards that both lack it are not compared
} VALUES[] = {
    {"Lv", [](const CharacterParameter& card) { return card.getLv(); }, false},
    {"SkillLv", [](const CharacterParameter& card) { return card.getSkillLv(); }, true},
    {"Hp", [](const CharacterParameter& card) { return card.getHp(); }, false},
    {"Atk", [](const CharacterParameter& card) { return card.getAtk(); }, false},
    {"Heal", [](const CharacterParameter& card) { return card.getHeal(); }, false},
};

void CCBScenePartsPopCompStatus::bindLayout(LayoutBindings& layout)
{
    StatusPopUp::bindLayout(layout);
    m_candidate.bind(layout, "Dst");
    m_current.bind(layout, "Src");
    for (size_t i = 0; i < m_marks.size(); ++i) {
        // Each entry yields three layout names, such as _ccbSpriteLvUp, _ccbSpriteLvDw and
        // _ccbSpriteLvEq. The table needs an entry for every element of m_marks.
        const std::string name = std::string("_ccbSprite") + VALUES[i].name;
        layout.member(name + "Up", m_marks[i].up);
        layout.member(name + "Dw", m_marks[i].down);
        layout.member(name + "Eq", m_marks[i].equal);
    }
}

void CCBScenePartsPopCompStatus::setParameter(int candidateId, int currentId)
{
    // Both are read even for an empty place, since the marks below still compare with current.
    CharacterParameter candidate = ownedCard(candidateId), current = ownedCard(currentId);
    m_candidate.show(candidate);
    if (currentId == -1)
        m_current.showEmptyPlace();
    else
        m_current.show(current);

    for (size_t i = 0; i < m_marks.size(); ++i) {
        const int now = VALUES[i].of(current), then = VALUES[i].of(candidate);
        showNode(m_marks[i].up, then > now);
        showNode(m_marks[i].down, then < now);
        // Two skill levels of 0 get no mark at all, while two equal Heal values of 0 get the equal
        // mark.
        showNode(m_marks[i].equal, then == now && (now > 0 || !VALUES[i].needsOne));
    }
}

/*
 * Builds the whole cut-in in its constructor: a dark layer and a holder on the field, then the
 * layout that fits the skill's production, placed in the holder. The layout reports its end
 * through cutinActionEnd, which sets m_over for the owner to poll. Destroying the object takes the
 * holder off the field, and the cut-in with it.
 */
#include "puzzle/view/popup/PuzzleCutIn.h"

#include "common/MasterRows.h"
#include "engine/core/Text.h"
#include "engine/input/Layer.h"
#include "engine/layout/LayoutReader.h"
#include "engine/node/Shapes.h"
#include "puzzle/PuzzleEffect.h"
#include "puzzle/team/PuzzleMyChr.h"
#include "puzzle/view/PuzzleZ.h"
#include "save/CharacterParameter.h"

using namespace engine;

// Types of skills whose cut-ins are special
static constexpr int CLIPPED = 4, BY_SKILL_ATTRIBUTE = 5, BY_MEMBER_ATTRIBUTE = 9;

static std::string layoutOf(int type, const PuzzleMyChr& member, const MasterSkillData& skill)
{
    const int region = type == BY_MEMBER_ATTRIBUTE  ? member.getMainAttri()
                       : type == BY_SKILL_ATTRIBUTE ? skill.region
                                                    : 0;
    return format("interface/cutin/CCBCutIn%04d%02d.ccbi", attributeIndex(region), type);
}

static Node* clipToField()
{
    // The stencil runs from x = -65 to 385 and 320 up from the holder's place, so it cuts top and
    // bottom.
    Node* const field = ColourLayer::create(ColourAlpha{});
    field->setPosition(-65, 0);
    field->setContentSize({450, 320});
    return ClipNode::create(field);
}

PuzzleCutIn::PuzzleCutIn(Node& field, const PuzzleMyChr& member, const MasterSkillData& skill)
    : m_black(field, "cutin/CCBPuzzleSkillFadeBlack", {}, puzzleZ::SKILL_BLACK)
{
    MasterProductionData production;
    master().getProductionData(skill.production_id, &production);
    m_holder = production.type == CLIPPED ? clipToField() : Node::create();
    m_holder->setPosition(0, 245);
    field.addChild(m_holder, puzzleZ::CUT_IN);

    auto* const cutIn = as<CCBCutIn>(LayoutReader::read(layoutOf(production.type, member, skill)));
    // With no layout nothing would ever report an end, so the cut-in is over from the start.
    m_over = !cutIn;
    if (!cutIn)
        return;
    const std::string& card = member.getCharaParam()->getSerialId();
    if (const MasterCharacterData* const row = master().findCharacter(card))
        cutIn->labelSkillInfo->setText(row->skill_words);
    cutIn->setPosition(160, 0);
    cutIn->setDelegate(this);
    m_holder->addChild(cutIn);
    // Started last, so that the delegate is in place before an end can be reported.
    cutIn->startCharacterId(card);
}

PuzzleCutIn::~PuzzleCutIn()
{
    m_holder->removeFromParent();
}

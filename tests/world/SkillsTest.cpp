/*
 * Plays a battle for each character with a normal skill, uses that skill and checks in which
 * attributes the member's figure showed hits. The test owns the set of attributes; the view passes
 * it by reference to the figures it makes, so the set is declared before the battle and outlives
 * it.
 */
#include "common/Json.h"
#include "common/QNCommon.h"
#include "tests/battle/Battle.h"
#include "tests/phone/Shipped.h"

#include <gtest/gtest.h>

namespace {

// Notes the attributes in which the members hit.
class HitWatch : public PuzzleView {
public:
    explicit HitWatch(std::set<int>& attributes) : m_attributes(attributes) {}

    engine::Ref<PuzzleMyChrFigure> memberFigure(PuzzleMyChr& member) override
    {
        return made<Figure>(member, m_attributes);
    }

private:
    struct Figure : PuzzleMyChrFigure {
        Figure(PuzzleMyChr& member, std::set<int>& attributes) : PuzzleMyChrFigure(member), attributes(attributes) {}
        void showHit(const PuzzleHitNumber& hit) override
        {
            // A card whose hits are all random leaves the set empty: it passes, but doesn't count
            // as hitting.
            if (!hit.byRandomSkill)
                attributes.insert(hit.region);
        }

        std::set<int>& attributes;
    };

    std::set<int>& m_attributes;
};

}

// Of others a member shows no damage, unless the skill was drawn from several.
TEST(Skills, HitInTheAttributeOfTheirCard)
{
    loadShippedWorld();
    int hitting = 0;
    for (const auto& [id, row] : QNMasterDataManager::sharedMasterDataManager()->getCharacterDatas()) {
        if (!QNCommon::isNormalSkill(json::text(json::object(row), "skill_id")))
            continue;
        std::set<int> attributes;
        Battle battle(Party{{{id, 1}}, {}, "QS1010001", "AR10100100"}, 1, std::make_unique<HitWatch>(attributes));
        battle.toPlayer();
        battle.member(0).setRestSkillTurn(0);
        battle.member(0).checkRestSkillTurn();
        battle.manager->skillEffect().useSkill(0);
        battle.toPlayer();
        // Counted before the main attribute is erased, since a correct card's set is empty
        // afterwards.
        hitting += !attributes.empty();
        attributes.erase(battle.member(0).getMainAttri());
        EXPECT_TRUE(attributes.empty()) << id;
    }
    // Empty sets pass above, so this keeps the test from passing when hardly any skill hits.
    EXPECT_GT(hitting, 10);
}

/*
 * Checks the things that appear over a battle for a while: soldiers, effects, numbers, combo
 * counters, rewards, cut-ins and messages. The fixture brings the field to the player's turn and
 * gives the enemies so much HP that they outlast the hits. A test then calls the manager or the
 * view, lets frames pass or waits for a condition, and reads the enemies' losses or the texts at a
 * given z. Many tests also wait until the thing has left again, since a leftover node would stay
 * over the battle.
 */
#include "ccb/cutin/CCBCutIn.h"
#include "ccb/effect/EffectTypes.h"
#include "ccb/wave/CCBPuzzleWave.h"
#include "engine/layout/LayoutReader.h"
#include "engine/sound/Sound.h"
#include "puzzle/view/PuzzleZ.h"
#include "puzzle/view/popup/PuzzleNumObjs.h"
#include "puzzle/view/soldier/ActionUnitReserves.h"
#include "tests/battle/OnField.h"
#include "tests/support/Find.h"
#include "tests/support/Fingers.h"

using namespace engine;
using testing::ElementsAre;

class PopUps : public OnField {
protected:
    void SetUp() override
    {
        OnField::SetUp();
        // A skip in the base leaves only the base's SetUp. Without this check the code below would
        // use a field that was never built.
        if (IsSkipped())
            return;
        ASSERT_TRUE(field->toPlayer());
        for (int i = 0; i < 3; ++i) {
            // The maximum is raised first, so the HP set next does not exceed it. takeLosses()
            // counts from the same million.
            battle().enemy(i).setHpMax(1'000'000);
            battle().enemy(i).setHp(1'000'000);
        }
    }

    bool soldiersEnd()
    {
        return field->runUntil([&] { return !battle().manager->isPuzzleObjsFromType(PuzzleObj::SOLDIER); });
    }
    // Heals the enemies after reading, so each call reports only what was lost since the last one.
    std::vector<int> takeLosses()
    {
        std::vector<int> losses;
        for (int i = 0; i < 3; ++i) {
            losses.push_back(1'000'000 - battle().enemy(i).getHp());
            battle().enemy(i).setHp(1'000'000);
        }
        return losses;
    }
};

// Two soldiers of one member take turns with its frame.
TEST_F(PopUps, EveryWeaponHitsOnceAndComesHome)
{
    // Taken before the first attack: soldiers move the member's own frame and must put back both
    // its place and its z.
    const Point home = field->nodes.places[0]->position();
    const int z = field->nodes.places[0]->z();
    for (int kind = 0; kind <= 7; ++kind) {
        for (int count = 1; count <= 4; ++count) {
            SCOPED_TRACE(format("weapon %d, count %d", kind, count));
            PuzzleAttackOrder order{.target = 1,
                .value = 100,
                .attri = 16,
                .ignoreDefence = true,
                .kind = kind,
                .count = count,
                .extra = {}};
            battle().manager->addMyMonsToEnemyMonsAttackEffect(order);
            // One past the last enemy means all three.
            order.target = 3;
            order.value = 1000;
            // Extra damage for enemy 2 alone, on top of the 1000.
            order.extra = {{.attack = 10, .region = 16, .targetEnemyNo = 2}};
            battle().manager->addMyMonsToEnemyMonsAttackEffect(order);
            // Shows the same attack once more, with nothing added to the losses.
            order.visualOnly = true;
            battle().manager->addMyMonsToEnemyMonsAttackEffect(order);
            ASSERT_TRUE(soldiersEnd());
            // Enemy 0 takes 1000, enemy 1 100 + 1000, enemy 2 1000 + 10. The count of weapons does
            // not multiply the damage.
            EXPECT_THAT(takeLosses(), ElementsAre(1000, 1100, 1010));
            EXPECT_EQ(home, field->nodes.places[0]->position());
            EXPECT_EQ(z, field->nodes.places[0]->z());
        }
    }
}

TEST_F(PopUps, RidersAndTacticiansHitOnce)
{
    Node& layer = *field->nodes.field;
    for (int charge = 0; charge <= 3; ++charge) {
        const ActionUnitReserve::Order way{charge, charge, {250, 300}, {100, 350}};
        const PuzzleAttackOrder order{.value = 100, .attri = 16, .ignoreDefence = true, .extra = {}};
        battle().manager->addPuzzleObj(create<ActionUnitKihei>(layer, way), order);
        battle().manager->addPuzzleObj(create<ActionUnitShinsan>(layer, way), order);
        ASSERT_TRUE(soldiersEnd());
        // 100 from each of the two units, on the order's default target.
        EXPECT_THAT(takeLosses(), ElementsAre(200, 0, 0));
    }
}

TEST_F(PopUps, EveryEffectTypeHasItsFilesAndEnds)
{
    Node* const layer = Node::create();
    screen.stage().add(layer);
    for (int type = 0; type < EFFECT_TYPES; ++type) {
        EXPECT_FALSE(effectParts(type).empty()) << type;
        for (const EffectStatus& part : effectParts(type))
            EXPECT_TRUE(files::exists(part.file)) << part.file;
        Effect::create()->setEffectNode(layer, 0, type, type, {160, 300});
    }
    // The first number past the known types. It is also given as the tag, by which child() finds
    // it below.
    Effect::create()->setEffectNode(layer, 0, EFFECT_TYPES, EFFECT_TYPES, {});
    field->frames(200);
    // The known effects have removed themselves within 200 frames, so just the unknown one is
    // left.
    ASSERT_EQ(1, layer->childCount());
    EXPECT_TRUE(layer->child(EFFECT_TYPES)) << "an unknown type stays";

    // Samples that tie a type to its file, as the loop above would not notice two types with their
    // files swapped.
    for (const auto& [type, name] : {std::pair{40, "CCBHitEffect401"}, {59, "CCBHitEffect305"},
             {109, "CCBHitEffect215"}, {144, "CCBMusicNoteSpFlash02"}})
        EXPECT_EQ(format("interface/effect/%s.ccbi", name), effectParts(type)[0].file);
}

TEST_F(PopUps, EveryHerosWordsFitTheBalloon)
{
    const Ref<Node> layout = LayoutReader::read("interface/cutin/CCBPuzzleWave");
    auto& balloon = *as<CCBPuzzleWave>(layout);
    const TextLabel& words = *balloon.labelMessageInfo;
    for (const auto& [id, row] : QNMasterDataManager::sharedMasterDataManager()->getCharacterDatas()) {
        MasterCharacterData hero;
        QNMasterDataManager::sharedMasterDataManager()->getCharacterData(id, &hero);
        balloon.setWords(hero.words);
        // Long words are shrunk, so the scaled size counts. With the scale kept above 0.75, a text
        // can be about 245 wide and still fit.
        EXPECT_LE(words.contentSize().width * words.scaleX(), 184.1) << words.text();
        EXPECT_LE(words.contentSize().height * words.scaleX(), 32) << words.text();
        EXPECT_GT(words.scaleX(), 0.75) << words.text();
    }
}

TEST_F(PopUps, ADropSoldierThatIsSentAwayBringsNothing)
{
    const PuzzleDropCharge charge{.member = 0, .attri = battle().member(0).getMainAttri(), .drops = 3, .combo = 1};
    for (const bool sentAway : {false, true}) {
        // The count stays on the member, so the second pass would otherwise start with the 3 of
        // the first.
        battle().member(0).mainParam.dropCnt = 0;
        battle().manager->addPuzzleObj(field->view().dropSoldier({160, 100}, 0, 0), charge);
        // Starts the leaving animation by hand before the soldier has delivered its drops; it must
        // then end without adding them.
        if (sentAway)
            Timelines::of(nodesAt(puzzleZ::SOLDIERS).at(0))->run("attack_out");
        ASSERT_TRUE(soldiersEnd());
        EXPECT_EQ(sentAway ? 0 : 3, battle().member(0).mainParam.dropCnt);
    }
}

TEST_F(PopUps, AStrongHitCountsOnAndLeaves)
{
    PuzzleAttackNumObj::setActionAttackDamage(*field->nodes.field, {.base = 1000,
                                                                       .final = 1500,
                                                                       .affinity = 1,
                                                                       .attacker = {250, 400},
                                                                       .target = {30, 350},
                                                                       .colour = WHITE,
                                                                       .delay = 0.2f});
    const auto number = [&] { return textsAt(puzzleZ::EFFECTS); };
    // The stages by frames passed: 10 is still within the delay, 20 shows the base, 80 the final
    // value, and by 110 the number is gone.
    field->frames(10);
    EXPECT_THAT(number(), ElementsAre());
    field->frames(10);
    EXPECT_THAT(number(), ElementsAre("1000"));
    field->frames(60);
    EXPECT_THAT(number(), ElementsAre("1500"));
    field->frames(30);
    EXPECT_THAT(number(), ElementsAre());
}

TEST_F(PopUps, TheMainAttributesNumberIsLiftedAboveTheOther)
{
    std::vector<float> heights;
    for (const auto tag : {PuzzleAttackNumObj::MAIN, PuzzleAttackNumObj::SUB}) {
        // Both numbers get the same points and differ in their tag alone, so the 15 between them
        // comes from the tag.
        PuzzleAttackNumObj::setActionAttackDamage(*field->nodes.field,
            {.final = 100, .attacker = {250, 400}, .target = {150, 350}, .colour = WHITE, .tag = tag, .lift = true});
        // Each is measured at the same age, so movement of the number cannot enter the comparison.
        field->frames(30);
        heights.push_back(findMember(field->nodes.field->child(tag), "m_ccbNumberLabel")->y());
    }
    EXPECT_FLOAT_EQ(heights[1] + 15, heights[0]);
}

TEST_F(PopUps, ATotalTakesANumberAndAColour)
{
    const Ref<PuzzleDamageNumObj> counter = create<PuzzleDamageNumObj>([] {});
    auto* const total = as<CCBPuzzleDamageAnimObj>(counter->children()[0]);
    const auto* const label = findMember<BitmapLabel>(total, "m_ccbNumberLabel");
    total->setNumber(120);
    // The number is set on the inner object and the colour on the counter; both must arrive at the
    // same label.
    counter->setColor(GREY);
    EXPECT_EQ("120", label->text());
    EXPECT_EQ(GREY, label->getColor());
    total->clear();
    EXPECT_EQ("0", label->text());
}

TEST_F(PopUps, EachComboHasATileOfItsOwnAndLeavesBeforeTheAttack)
{
    field->matchTenGroups();
    ASSERT_TRUE(field->runUntil([&] { return battle().steps.getStep() == PuzzleSteps::BEGIN_ATTACK; }));
    // A set merges equal places, so two counters on one tile would make it too small.
    std::set<std::pair<float, float>> places;
    for (const Node* counter : nodesAt(puzzleZ::COMBO))
        places.emplace(counter->x(), counter->y());
    // The first combo has no counter: ten combos fill nine places.
    EXPECT_EQ(battle().manager->getComboCnt() - 1, std::ssize(places));
    ASSERT_TRUE(field->runUntil([&] { return battle().steps.getStep() == PuzzleSteps::ATTACK; }));
    EXPECT_THAT(nodesAt(puzzleZ::COMBO), ElementsAre());
    ASSERT_TRUE(field->toPlayer());
    EXPECT_THAT(textsAt(puzzleZ::DAMAGE_COUNTERS), ElementsAre());
}

// A whole turn with a single counter for all combos.
TEST_F(PopUps, TheTeamsNumbersAndTheCombosCountUpAndLeave)
{
    static constexpr int HP = 500'000;

    // Starting at half of the maximum leaves room for the recovery, which a full team could not
    // show.
    battle().team().setHpMax(2 * HP);
    battle().team().setHp(HP);
    // Different waits, so the enemies don't all strike in the same turn.
    for (int i = 0; i < 3; ++i)
        battle().enemy(i).setRestAttackTurn(1 + i);
    // A reference into the shared options: assigning to it changes them for whatever runs next.
    bool& allCombos = QNSaveDataManager::sharedSaveDataManager()->getSaveOptionData()->comboEffectOn;
    allCombos = false;
    int highest = 0;
    std::map<int, std::vector<std::string>> read; // by z
    field->matchTenGroups();
    const bool ends = field->runUntil([&] {
        // The peak lies between recovery and damage, so it splits the two: peak minus HP was
        // healed, peak minus the final HP was lost.
        highest = std::max(highest, battle().team().getHp());
        for (const int z : {puzzleZ::HP_RECOVERY, puzzleZ::HP_DAMAGE, puzzleZ::COMBO}) {
            const std::vector<std::string> texts = textsAt(z);
            // Keeps a text only when it differs from the last one, so a number that stands still
            // for many frames is one entry.
            if (!texts.empty() && (read[z].empty() || read[z].back() != texts[0]))
                read[z].push_back(texts[0]);
        }
        for (const Node* counter : nodesAt(puzzleZ::COMBO))
            EXPECT_EQ((Point{160, 226 - counter->scale() * 30.5f}), counter->position());
        // The player's turn may come while the damage is still shown, so its leaving is awaited
        // too.
        return battle().isPlayersTurn() && textsAt(puzzleZ::HP_DAMAGE).empty();
    });
    // Put back before the ASSERT, which would leave the test and keep the option off for others.
    allCombos = true;
    ASSERT_TRUE(ends);
    EXPECT_GT(highest, HP);
    EXPECT_EQ(format("+%d", highest - HP), read[puzzleZ::HP_RECOVERY].back());
    EXPECT_EQ(std::to_string(highest - battle().team().getHp()), read[puzzleZ::HP_DAMAGE].back());
    EXPECT_GT(read[puzzleZ::HP_DAMAGE].size(), 5) << "it counts";
    // A superset, as the other readings in between are not fixed here.
    EXPECT_THAT(read[puzzleZ::COMBO], testing::IsSupersetOf({"2", "3", "10"}));
    for (const auto& [z, texts] : read)
        EXPECT_THAT(textsAt(z), ElementsAre());
}

TEST_F(PopUps, AHitOfItsOwnFlashesAndTakesHp)
{
    battle().manager->addEnemyMonsToMyHpBarEffectWithParamSpecialFile(0, 100);
    // No frame has run since the call: the HP is taken at once and does not wait for the flash.
    EXPECT_EQ(battle().team().getHpMax() - 100, battle().team().getHp());
    EXPECT_EQ(1, std::ssize(nodesAt(puzzleZ::EFFECTS)));
}

TEST_F(PopUps, RewardsReachTheCountersUnlessTheyAreHeld)
{
    field->view().holdItems(true);
    battle().manager->dropItem(0, "IT000001", battle().enemy(0).data().base_id);
    battle().manager->dropCard(2, 3);
    battle().manager->dropCoins(1, 120);
    field->frames(200);
    // The item and the card share this counter. While items are held just one of them arrives; the
    // other follows after the release and makes it 2. Coins are not held.
    EXPECT_EQ("1", field->nodes.treasureLabel->text());
    EXPECT_EQ(" 120", field->nodes.coinLabel->text());
    field->view().holdItems(false);
    field->frames(70);
    EXPECT_EQ("2", field->nodes.treasureLabel->text());
}

TEST_F(PopUps, ACutInHoldsTheBattleAndTheMusicOnce)
{
    QNResourceManager::sharedSoundManager()->settingSound();
    // Read after settingSound(), so it is the level the music must return to.
    const float volume = sound::musicVolume();
    field->view().playCutIn(0, battle().member(0).getSkillData());
    EXPECT_TRUE(field->view().isBusy());
    // Halved exactly once; halving it again would give a quarter.
    EXPECT_FLOAT_EQ(volume / 2, sound::musicVolume());
    ASSERT_TRUE(field->runUntil([&] { return !field->view().isBusy(); }));
    EXPECT_FLOAT_EQ(volume, sound::musicVolume());
    EXPECT_THAT(nodesAt(puzzleZ::CUT_IN), ElementsAre());
}

TEST_F(PopUps, ACutInCanBeShownAgain)
{
    const Ref<CCBCutIn> cutIn = as<CCBCutIn>(LayoutReader::read("interface/cutin/CCBCutIn000000.ccbi"));
    screen.stage().add(cutIn);
    for (const bool again : {false, true}) {
        // The second pass restarts the animation without naming the character again. The cut-in
        // hides itself instead of leaving its parent, which makes that possible.
        again ? cutIn->startCutInAnim() : cutIn->startCharacterId(party.cards[0].id);
        field->frames(2);
        EXPECT_TRUE(cutIn->isVisible());
        EXPECT_TRUE(field->runUntil([&] { return !cutIn->isVisible(); }));
    }
}

TEST_F(PopUps, EveryLeaderSkillFitsItsBand)
{
    const auto* const master = QNMasterDataManager::sharedMasterDataManager();
    MasterLeaderSkillData skill;
    // Runs until the master data has no skill at the index.
    for (int i = 0; master->getLeaderSkillDataFromIndex(i, &skill); ++i) {
        field->view().createEnemySkillInfo(skill.text);
        for (const Node* info : nodesAt(puzzleZ::SKILL_INFO)) {
            // Nodes without this label are passed over. The width is taken after scaling, as a
            // long text may be shrunk to fit.
            if (const auto* const label = findMember<TextLabel>(info, "_ccbLabelText"))
                EXPECT_LE(label->contentSize().width * label->scaleX(), 316) << skill.text;
        }
    }
}

TEST_F(PopUps, AnEnemysWordReplacesTheOneBeforeAndLeaves)
{
    field->view().showEnemySkill("体当たり");
    field->view().showEnemySkill("深呼吸");
    field->view().createEnemySkillInfo("大技");
    // The second word has replaced the first without a frame passing, while the info stands beside
    // it and replaces nothing.
    EXPECT_THAT(textsAt(puzzleZ::SKILL_INFO), ElementsAre("深呼吸", "大技"));
    field->frames(300);
    EXPECT_THAT(textsAt(puzzleZ::SKILL_INFO), ElementsAre());
}

TEST_F(PopUps, ALessonWithoutAFaceComesInAPlainDialog)
{
    // -1 stands for no face. The dialog then waits for its OK and counts as read only after the
    // tap.
    field->view().showTutorialMessage("おやすみ", -1);
    // Lets the dialog open before it is tapped.
    field->frames(60);
    EXPECT_TRUE(findText(field->nodes.field, "おやすみ"));
    EXPECT_FALSE(field->view().isTutorialMessageRead());
    Fingers(screen.stage()).tap(findText(field->nodes.field, "OK"));
    field->frames(60);
    EXPECT_TRUE(field->view().isTutorialMessageRead());
    EXPECT_FALSE(findText(field->nodes.field, "おやすみ"));
}

TEST_F(PopUps, AFinisherGathersItsPartnersAndAddsWhatItsTableSays)
{
    const auto turn = [&](int kind) {
        // The kind is captured by value because the table stays with the team after this call
        // returns.
        battle().team().finisherTable = [kind](int, int, MasterFinisherData* data) {
            *data = {kind, 100000, 50000};
            return true;
        };
        battle().manager->setTargetIndex(0);
        // Attack and drops are set directly and the step is jumped to, so no drag or random board
        // affects the losses.
        battle().member(0).mainParam.addAttackDamage = 1000;
        battle().member(0).mainParam.dropCnt = 3;
        battle().steps.setStep(PuzzleSteps::PREPARE_ATTACK);
        // The partners must be seen before the turn goes on; otherwise their absence at the end
        // would prove nothing.
        EXPECT_TRUE(field->runUntil([&] { return !nodesAt(puzzleZ::FINISHER_USER).empty(); }));
        EXPECT_TRUE(field->toPlayer());
        EXPECT_THAT(nodesAt(puzzleZ::FINISHER_USER), ElementsAre());
        return takeLosses();
    };
    PuzzleMyTeam::setInvokeWazaFlag(PuzzleMyTeam::ALWAYS);
    // Each turn ends by healing the enemies, so the three lists can be compared with one another.
    const std::vector<int> plain = turn(0), onAll = turn(PuzzleMyTeam::HITS_ALL),
                           added = turn(PuzzleMyTeam::ADDS_ATTACK);
    PuzzleMyTeam::setInvokeWazaFlag(PuzzleMyTeam::BY_CHANCE);
    EXPECT_EQ(plain, turn(PuzzleMyTeam::COMES_SOONER)) << "three drops are enough with the bonus";
    // The flag is static and outlives this test, so it is not left on chance.
    PuzzleMyTeam::setInvokeWazaFlag(PuzzleMyTeam::NEVER);
    EXPECT_EQ(0, plain[2]);
    // An attack on all gives enemy 2 as much as the target gets alone.
    EXPECT_EQ(plain[0], onAll[2]);
    // The table's 50000 is a half. If the plain attack takes 1000, enemy 2 now loses about 500 and
    // the target 1000 + 500; the 10 allows for rounding.
    EXPECT_NEAR(plain[0] / 2, added[2], 10);
    EXPECT_EQ(plain[0] + added[2], added[0]);
}

// The longest frame of whole dungeons on the battle screen, with the shipped world, real touches and real saves.
#include "bench/support/Ratios.h"

#include "ccb/scene/battle/CCBScenePuzzle.h"
#include "desktop/game/DropFinder.h"
#include "desktop/play/Finder.h"
#include "engine/io/Files.h"
#include "engine/math/Random.h"
#include "engine/node/Director.h"
#include "puzzle/PuzzleInstance.h"
#include "puzzle/PuzzleManager.h"
#include "records/DungeonClearInfo.h"
#include "records/MatchlessTeamsData.h"
#include "tests/battle/Battle.h"
#include "tests/quest/SettingOut.h"
#include "tests/support/GlContext.h"

#include <GLES2/gl2.h>
#include <span>
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

using namespace engine;

namespace {

constexpr int ROUNDS = 3;

// What a round has seen. All rounds play the same frames.
struct Record {
    struct Frame {
        double seconds;
        int step; // in which it began
    };
    std::array<Frame, 100'000> frames;
    size_t count;
    int skills, enemySkills, gains, deckChanges, filesRead;
};

struct Game : SettingOut {
    void TestBody() override {}
};

// A player who uses every skill as soon as the turn lets him, and whom a little help takes through any dungeon.
class Fight : public RunningBattle {
public:
    Fight(Game& game, Record& seen)
        : RunningBattle(PuzzleInstance::getInstance(), *game.screenAs<CCBScenePuzzle>()),
          m_game(game),
          m_seen(seen)
    {}

    bool win()
    {
        for (int turn = 0; toPlayer() && !isOver(); ++turn) {
            help(turn);
            useSkill(member(turn % PuzzleMyTeam::MEMBERS));
            if (toPlayer() && !isOver())
                moveDrop();
        }
        m_seen.gains += std::ssize(DungeonClearInfo::getCharacterData) + std::ssize(DungeonClearInfo::getItemData);
        m_seen.deckChanges += manager->getMyTeamDeckIndex();
        return steps.getStep() == PuzzleSteps::SHOW_VICTORY;
    }

private:
    // A wave lasts six turns at most. Of three teams the first two fall to the next blow.
    void help(int turn)
    {
        const bool falls = manager->getIsMatchlessQuest() && !manager->isMatchLessQuestLastDeck() && turn > 1;
        team().setHpMax(std::max(team().getHpMax(), 50'000));
        team().setHp(falls ? 1 : team().getHpMax() - 1);
        for (const auto& enemy : enemies().getEnemyMons()) {
            if (enemy->isAlive())
                enemy->setHp(std::max(enemy->getHp() - enemy->getHpMax() / 5, 1));
        }
    }

    void useSkill(PuzzleMyChr& user)
    {
        if (!user.getIsFlag())
            return;
        user.setRestSkillTurn(0);
        user.checkRestSkillTurn();
        const Rect body = user.figure().touchArea();
        stroke({body.origin + Point{body.size.width / 2, body.size.height / 2}});
        wait(30);
        if (const Node* const yes = finder::named("yes"); yes && !manager->isPuzzleTouchAble()) {
            stroke({finder::middle(yes)});
            ++m_seen.skills;
        }
    }

    void moveDrop()
    {
        std::vector<Point> way;
        for (const UnitTile tile : m_finder.way(board().colours()))
            way.push_back(Unit::centreOf(tile));
        stroke(way);
    }

    void stroke(const std::vector<Point>& way)
    {
        m_game.fingers.down(way.front());
        for (const Point place : way) {
            m_game.fingers.move(place);
            wait(8);
        }
        m_game.fingers.up();
        wait(2);
    }

    void wait(int frames)
    {
        runUntil([] { return false; }, frames);
    }

    int enemiesUsingSkills() const
    {
        return static_cast<int>(
            std::ranges::count(enemies().getEnemyMons(), PuzzleEnemyChr::SKILL, &PuzzleChr::getState));
    }

    void runFrame() override
    {
        const int step = steps.getStep(), usingSkills = enemiesUsingSkills();
        std::vector<std::string> read;
        m_game.stage.clock().step(FRAME);
        Director::shared().setWatched(true);
        files::noteReads(isInWave(step) ? &read : nullptr);
        const auto begin = std::chrono::steady_clock::now();
        Director::shared().frame();
        const std::chrono::duration<double> time = std::chrono::steady_clock::now() - begin;
        files::noteReads(nullptr);
        Director::shared().setWatched(false);
        glFinish();
        m_game.frames(0); // the background's work

        m_seen.frames.at(m_seen.count++) = {time.count(), step};
        m_seen.enemySkills += enemiesUsingSkills() > usingSkills;
        m_seen.filesRead += std::ssize(read);
        for (const std::string& file : read)
            std::printf("%s is read in step %d\n", file.c_str(), step);
    }

    Game& m_game;
    Record& m_seen;
    DropFinder m_finder{1, 400};
};

bool playDungeons(Record& seen)
{
    static constexpr struct {
        const char *quest, *area;
    } DUNGEONS[] = {
        {"QS1000001", "AR10000011"}, // leaves a spirit
        {"QS1000002", "AR10000021"}, // a card
        {"QS1030001", "AR10300300"}, // a boss who charges his blow
        {"QS1050001", "AR10500200"}, // five enemies that bind
        {"SQ4410001", "SA44100100"}, // three teams against three bosses
    };

    const GlContext gl({64, 96}); // filling pixels is not the program's work on a phone
    seedSystemRandom(1);
    Game game;
    game.stage.clock().setWallMilliseconds(1'768'039'200'000); // a Saturday evening, when three teams may set out
    game.restart();
    if (!game.play("home\n grant experience 20000"))
        return false;
    for (const auto& [quest, area] : DUNGEONS) {
        SettingOut::choose(quest, area);
        MatchlessTeamsData::m_localMatchlessTeamsData.teams = {{{.leader = 0, .member1 = 1, .member2 = 2, .voice = 0},
            {.leader = 3, .member1 = 4, .voice = 0}, {.leader = 5, .member1 = 6, .member2 = 7, .voice = 0}}};
        const bool isWon =
            game.play(std::string("grant stamina 20\n grant area ") + area + " 1\n open CCBSceneQuestStartAreaStory")
            && game.stage.runUntil(PuzzleInstance::getInstance) && Fight(game, seen).win() && game.play("home");
        if (!isWon)
            return false;
    }
    return true;
}

// Each round has a process of its own, so that what is slow only the first time is slow in all of them. Other programs
// only ever make a frame slower, so each counts with its best. Null when a round has gone wrong.
std::unique_ptr<Record> playRounds()
{
    void* const memory = mmap(nullptr, sizeof(Record), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    std::unique_ptr<Record> best;
    for (int round = 0; round < ROUNDS; ++round) {
        Record& seen = *new (memory) Record{};
        std::fflush(stdout);
        if (fork() == 0)
            std::exit(playDungeons(seen) ? EXIT_SUCCESS : EXIT_FAILURE);
        int status = 0;
        if (wait(&status) < 0 || status != 0 || (best && best->count != seen.count))
            return nullptr;
        if (!best)
            best = std::make_unique<Record>(seen);
        for (size_t i = 0; i < seen.count; ++i)
            best->frames[i].seconds = std::min(best->frames[i].seconds, seen.frames[i].seconds);
    }
    return best;
}

Record::Frame longestFrame(const Record& seen, bool inWaves)
{
    Record::Frame longest{};
    for (const Record::Frame& frame : std::span(seen.frames).first(seen.count)) {
        const bool isSeen = frame.step != PuzzleSteps::START; // the set-up happens behind black
        if (isSeen && RunningBattle::isInWave(frame.step) == inWaves && frame.seconds > longest.seconds)
            longest = frame;
    }
    return longest;
}

}

int main()
{
    const std::unique_ptr<Record> seen = playRounds();
    if (!seen) {
        std::puts("the dungeons were not played to their ends alike");
        return 0;
    }
    const Record::Frame inWaves = longestFrame(*seen, true), betweenWaves = longestFrame(*seen, false);
    std::printf("%zu frames, %d skills, %d skills of enemies, %d gains, %d changes of decks; %d files read in waves. "
                "The longest frames began in the steps %d and %d.\n",
        seen->count, seen->skills, seen->enemySkills, seen->gains, seen->deckChanges, seen->filesRead, inWaves.step,
        betweenWaves.step);
    tellFrames("longest/inWaves", inWaves.seconds, 1);
    tellFrames("longest/betweenWaves", betweenWaves.seconds, 1);
}

/*
 * Drives the whole game in a test: play() runs lines of commands against the screen, while other
 * methods read or change the player's state directly on the server. The rest checks how the game
 * copes with trouble. survivesTroubles() plays a walk undisturbed, then once for each request and
 * trouble, and getsHomeThrough() brings the trouble about, confirms error dialogs and expects the
 * game to come home in step with the server.
 */
#include "tests/phone/Playing.h"

#include "ccb/CCBSceneManager.h"
#include "common/QNCommon.h"
#include "desktop/play/Finder.h"
#include "engine/draw/View.h"
#include "engine/io/Files.h"
#include "engine/ui/EditBox.h"
#include "server/boot/NewPlayer.h"

#include <atomic>

using namespace engine;

// Script time moves on by this much after each drawn frame, so sixty steps make one second
// whatever the real speed.
static constexpr double FRAME = 1.0 / 60;

Playing::Playing(bool tutorial) : Road(tutorial, false)
{
    std::filesystem::remove(roots.privateDirectory + CCBSceneManager::getSceneFilePath(HOME)); // The real one opens.
    // Paths that were looked up before may still lead to the file just removed.
    files::purgePaths();
    if (!tutorial) {
        EXPECT_TRUE(play("home"));
    }
}

testing::AssertionResult Playing::play(const std::string& lines)
{
    Script script(*this);
    if (!script.read(lines, "the test"))
        return testing::AssertionFailure() << "a line is no command";
    // A frame is drawn before each step, so that a command sees the result of the one before it;
    // the frame after the loop does the same for the last.
    while (!script.hasEnded()) {
        frames(1);
        script.step(FRAME);
    }
    frames(1);
    return script.failure().empty() ? testing::AssertionSuccess() : testing::AssertionFailure() << script.failure();
}

void Playing::restart()
{
    kill();
    launch();
}

void Playing::changePlayer(int SavePlayerData::*value, int to)
{
    // The save is copied, changed and written back as a whole. The server does not hear of it.
    SavePlayerData changed = player();
    changed.*value = to;
    save().setPlayerData(&changed);
}

// ---- On the server

server::JsonObject Playing::ask(const std::string& path, const std::string& body, const std::string& userId)
{
    server::JsonObject reply = server::refusal(RESULT_NOT_AUTHENTIC); // unless there is such a user
    // Calls the request's handler directly, without HTTP, and keeps a copy of the reply outside,
    // because act() returns only whether it found the user. A path that no handler has throws.
    const auto listen = [&](server::User& user, server::Call call) {
        call.path = path;
        return reply = server::allCalls().at(path)(user, call);
    };
    server.act(userId.empty() ? QNCommon::getUserId() : userId, listen, parsed(body));
    return reply;
}

int Playing::resultOf(const std::string& path, const std::string& body, const std::string& userId)
{
    return server::resultOf(ask(path, body, userId));
}

void Playing::actOnServer(const std::function<void(server::User&, const server::Call&)>& work)
{
    EXPECT_TRUE(server.act(QNCommon::getUserId(), [&](server::User& user, const server::Call& call) {
        work(user, call);
        return server::JsonObject();
    }));
}

void Playing::changeOnServer(const std::function<void(server::Player&)>& change)
{
    actOnServer([&](server::User& user, const server::Call& call) {
        server::Player owner(user, call);
        change(owner);
    });
}

int64_t Playing::onServer(const std::string& value)
{
    int64_t number = 0;
    changeOnServer([&](server::Player& owner) { number = owner.get(value); });
    return number;
}

void Playing::setOnServer(const std::string& value, int64_t number)
{
    changeOnServer([&](server::Player& owner) { owner.set(value, number); });
}

std::string Playing::addNeighbour()
{
    std::string id;
    actOnServer([&](server::User&, const server::Call& call) {
        // The caller's own user is left alone. This makes a second account, which needs
        // newPlayer() before its player block can be given a name.
        server::User& user = call.accounts.create("another device");
        server::newPlayer(user, call);
        server::Player(user, call).block("player")["name"] = server::Json("となり");
        id = user.id;
    });
    return id;
}

void Playing::reload()
{
    ASSERT_TRUE(play("grant coins 0"));
}

void Playing::answerWith(const std::string& path, const std::string& reply)
{
    // The text is captured by value because the server keeps this answer after the method has
    // returned.
    server.answer(path, [reply](server::User&, const server::Call&) { return parsed(reply); });
}

// ---- Troubles

void Playing::playThroughErrors(const std::string& lines, const std::function<bool()>& stops)
{
    Script script(*this);
    ASSERT_TRUE(script.read(lines, "the test"));
    while (!script.hasEnded() && !stops()) {
        frames(1);
        if (finder::named("http_errdig_ok")) {
            ++errors;
            ASSERT_TRUE(play("tap http_errdig_ok\n wait 0.5"));
        } else if (server.heldReplies() == 0) {
            // While a reply is held back only frames go by, so the script does not run ahead of
            // the request it has sent.
            script.step(FRAME);
        }
        // After an error the game may start over from the loading screen, where the remaining
        // lines no longer fit.
        if (errors > 0 && screen() == SCENE_LOADING)
            return;
    }
}

testing::AssertionResult Playing::getsHomeThrough(
    const Trouble& trouble, const std::string& path, const std::string& lines)
{
    errors = 0;
    trouble.befall(server, path);
    playThroughErrors(lines, [&] { return trouble.kills && server.heldReplies() > 0; });
    if (trouble.kills) {
        // The walk must have stopped with exactly this reply held; none means that the lines never
        // sent the request.
        if (server.heldReplies() != 1)
            return testing::AssertionFailure() << "the lines do not send it";
        // The game restarts first and the reply is released afterwards, so the server has acted
        // but the game that asked is gone.
        restart();
        server.release(path);
    }
    // The start of a quest does not use request(), and no id can be confirmed once there is a newer one.
    const bool isLeftToTheOk = trouble.isRenewal() && (path == "dungeon/start" || path == "auth/finish");
    const bool isNoticed = trouble.isNoticed || isLeftToTheOk;
    EXPECT_EQ(isNoticed, errors > 0) << "whether the player is told";
    return play("home\n expect synced");
}

void Playing::survivesTroubles(const Walk& walk)
{
    // The handlers stay with the server after this method ends, so they share ownership of the
    // counts. A map keeps its elements in place, which keeps the captured references valid, and
    // the counts are atomic because replies may be made on other threads.
    const auto acts = std::make_shared<std::map<std::string, std::atomic<int>>>();
    for (const std::string& path : walk.paths) {
        std::atomic<int>& count = (*acts)[path];
        server.answer(
            path, [acts, &count, usual = server::allCalls().at(path)](server::User& user, const server::Call& call) {
                const server::Json before = user.state["savedata"];
                const server::JsonObject reply = usual(user, call);
                // Counts a request only if it succeeded and changed the save; a reply that is
                // merely repeated adds 0.
                count += server::resultOf(reply) == RESULT_SUCCESS && user.state["savedata"] != before;
                return reply;
            });
    }
    std::map<std::string, int> usual;
    ASSERT_TRUE(play(walk.before + "\n" + walk.lines + "\n home\n expect synced")) << "without any trouble";
    // At least one act is allowed, even if the undisturbed walk changed nothing by this path.
    for (const std::string& path : walk.paths)
        usual[path] = std::max((*acts)[path].load(), 1);

    for (const std::string& path : walk.paths) {
        for (const Trouble& trouble : troublesAndKill()) {
            SCOPED_TRACE(path + " " + trouble.name);
            // Played before the count returns to zero, so that the preparation is not taken for a
            // second act.
            ASSERT_TRUE(play(walk.before));
            (*acts)[path] = 0;
            ASSERT_TRUE(getsHomeThrough(trouble, path, walk.lines));
            // If the usual count is 1, a retry that changes the save once more makes it 2 and
            // fails here.
            EXPECT_LE((*acts)[path], usual[path]) << "the server has acted twice";
        }
    }
}

// ---- What the lines do

void Playing::touch(TouchPhase phase, int finger, Point point)
{
    TouchDispatcher::shared().touch(phase, finger, View::shared().toPixels(point));
}

void Playing::back()
{
    TouchDispatcher::shared().back();
}

bool Playing::type(const std::string& text)
{
    EditBox* const box = EditBox::openBox();
    // The command can fail this way when no text field is open.
    if (!box)
        return false;
    box->setText(text);
    box->close();
    return true;
}

void Playing::stayAway(double seconds)
{
    leaveAndComeBack(seconds);
}

// Without a surface there is none; the program takes pictures.
void Playing::savePicture(const std::string& file)
{
    if (const Image* const picture = Director::shared().picture())
        files::write(file, picture->png());
}

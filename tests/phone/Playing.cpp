#include "tests/phone/Playing.h"

#include "ccb/CCBSceneManager.h"
#include "desktop/play/Finder.h"
#include "engine/draw/View.h"
#include "engine/io/Files.h"
#include "engine/ui/EditBox.h"
#include "tests/phone/Troubles.h"

#include <atomic>

using namespace engine;

static constexpr double FRAME = 1.0 / 60;

Playing::Playing(bool tutorial) : Road(tutorial, false)
{
    std::filesystem::remove(roots.privateDirectory + CCBSceneManager::getSceneFilePath(HOME)); // The real one opens.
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
            script.step(FRAME);
        }
        if (errors > 0 && screen() == SCENE_LOADING)
            return;
    }
}

void Playing::survivesTroubles(const Walk& walk)
{
    const auto acts = std::make_shared<std::map<std::string, std::atomic<int>>>();
    for (const std::string& path : walk.paths) {
        std::atomic<int>& count = (*acts)[path];
        server.answer(
            path, [acts, &count, usual = server::allCalls().at(path)](server::User& user, const server::Call& call) {
                const server::Json before = user.state["savedata"];
                const server::JsonObject reply = usual(user, call);
                count += !reply.contains("result_code") && user.state["savedata"] != before;
                return reply;
            });
    }
    std::map<std::string, int> usual;
    ASSERT_TRUE(play(walk.before + "\n" + walk.lines + "\n home\n expect synced")) << "without any trouble";
    for (const std::string& path : walk.paths)
        usual[path] = std::max((*acts)[path].load(), 1);

    std::vector<Trouble> troubles(std::begin(TROUBLES), std::end(TROUBLES));
    troubles.push_back({"killed", TROUBLES[0].befall, false});
    for (const std::string& path : walk.paths) {
        for (const Trouble& trouble : troubles) {
            SCOPED_TRACE(path + " " + trouble.name);
            const bool isKilled = &trouble == &troubles.back();
            ASSERT_TRUE(play(walk.before));
            (*acts)[path] = errors = 0;
            trouble.befall(server, path);
            playThroughErrors(walk.lines, [&] { return isKilled && server.heldReplies() > 0; });
            if (isKilled) {
                ASSERT_EQ(1, server.heldReplies()) << "the walk does not send it";
                restart();
                server.release(path);
            }
            EXPECT_EQ(trouble.isNoticed, errors > 0) << "whether the player is told";
            ASSERT_TRUE(play("home\n expect synced"));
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

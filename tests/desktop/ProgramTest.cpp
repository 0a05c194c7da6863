/*
 * Runs the built game as a child process on scripts of commands and judges it by exit status,
 * printed output and the files it leaves behind. A test hands its script to play(), which stores
 * it in the temporary folder and builds the options; run() then starts the program through the
 * shell and gathers what it prints. Calls within one test share that folder, so a later run meets
 * the profile an earlier one left, which some tests need and RepeatsExactly avoids. The profile
 * test also forks by itself, because it needs the process id of a game that is still running.
 */
#include "desktop/Program.h"
#include "tests/support/TemporaryRoots.h"

#include <gmock/gmock.h>
#include <sys/wait.h>
#include <unistd.h>

using testing::HasSubstr;

namespace {

struct Ending {
    int status;
    std::string output;
};

// Plays files of commands in a process of its own.
class Playing : public testing::Test {
protected:
    Ending play(const std::string& commands, const std::string& options = "--strict")
    {
        // Each call overwrites play.txt. The options come last, so a caller can name a further
        // --profile; passing any options also drops the default --strict.
        const std::string file = roots.put(roots.folder + "play.txt", commands);
        return run("--headless --tutorial off --profile " + roots.folder + "profile --play " + file + " " + options);
    }

    static Ending run(const std::string& options)
    {
        // The quotes keep a program path with spaces in one piece, while the options are split by
        // the shell. Folding stderr into stdout lets the tests find error messages in output.
        FILE* const program = popen(("'" TEST_GAME "' " + options + " 2>&1").c_str(), "r");
        std::string output;
        char part[4096];
        // Reads until the pipe ends, joining parts of up to 4096 bytes, so pclose has only the
        // exit status left to wait for.
        for (size_t size; (size = std::fread(part, 1, sizeof part, program)) > 0;)
            output.append(part, size);
        return {WEXITSTATUS(pclose(program)), output};
    }

    // A file that can't be read counts as empty, so checks on its size or content fail instead of
    // throwing.
    std::string read(const std::string& name) const { return engine::files::read(roots.folder + name).value_or(""); }

    TemporaryRoots roots;
};

// The wait keeps later commands from looking for the menu's buttons while the title is still
// shown.
const std::string TO_THE_MENU = "tap pressedStart:\nwait screen TestMenu\n";

}

TEST_F(Playing, TakesEveryRoadOfAPlayer)
{
    // The first back goes to the text field and the second reaches keyBack(). The tap at 160 180
    // presses the buy button by its place instead of its selector. In the result texts the second
    // number is the count of purchases: it stays 1 after the cancelled one.
    const Ending run = play(TO_THE_MENU + R"(
        # The phone's text field ends with the text, and takes the back key first.
        tap m_name
        type "山田 太郎"
        wait text "名前は山田 太郎"
        tap m_name
        wait 0.1
        back
        wait 0.1
        back
        wait text "戻る"

        tap "知らせる"
        wait text "お知らせ"
        texts
        tap OK
        tap OK
        tap pressedBuy:
        answer store bought
        wait text "結果-1 1"
        tap 160 180
        answer store cancelled
        wait text "結果0 1"
        tap pressedMovie:
        wait text "見終わった" 2
        drag 20 400 120 460 0.5
        wait text "20,400→120,460"
        hold m_status 1
        wait text "160,40→160,40"
        pause 3600
        lose-context
        tree
        quit)");
    EXPECT_EQ(EXIT_FINE, run.status) << run.output;
    // One press raises two alerts, but the second waits until the first is dismissed. So texts
    // lists the first alone, and the script needs two taps on OK.
    EXPECT_THAT(run.output, HasSubstr("お知らせ\n一つ目\nOK\n"));
    EXPECT_THAT(run.output, testing::Not(HasSubstr("二つ目")));
    EXPECT_THAT(run.output, HasSubstr("TextLabel m_status 160 40\n"));
}

TEST_F(Playing, RepeatsExactly)
{
    const std::string commands = TO_THE_MENU + "tap pressedAlert:\nwait 1\nshot " + roots.folder + "shot.png\ntree\n";
    const Ending first = play(commands, "--profile " + roots.folder + "one");
    // Both runs write the same shot.png, so the first picture has to be read before the second run
    // replaces it.
    const std::string picture = read("shot.png");
    const Ending second = play(commands, "--profile " + roots.folder + "two");
    EXPECT_EQ(EXIT_FINE, first.status) << first.output;
    // The launch line holds two random numbers, so equal output also means that both random
    // sources repeated.
    EXPECT_EQ(first.output, second.output);
    EXPECT_GT(picture.size(), 1000u);
    // Compared as a plain condition, so that a failure doesn't print the bytes of two pictures.
    EXPECT_TRUE(picture == read("shot.png"));
}

TEST_F(Playing, KeepsCompletedPurchasesAndTheTime)
{
    const std::string buy = TO_THE_MENU + "tap pressedBuy:\nanswer store bought\n";
    play(buy + "wait text \"結果-1 1\"\npause 100000");
    // The same profile again: the count reaches 2 only if the first run's purchase was kept.
    const Ending again = play(buy + "wait text \"結果-1 2\"\npause 0");
    EXPECT_EQ(EXIT_FINE, again.status) << again.output;
    // Only leading digits are compared. In a ten-digit count of seconds the fifth digit stands for
    // 100000, the size of the first run's pause, so the time spent playing doesn't disturb the
    // check.
    EXPECT_THAT(again.output, HasSubstr("foreground 17001"));

    // The seed repeats, but a server takes each order once.
    const std::string purchases = read("profile/purchases.txt");
    // The length of the first line with its newline. Twice that must be the whole file, so there
    // are two lines of equal length, which must then differ. Without a newline, npos + 1 wraps to
    // 0; an empty file would pass the first check but fail the second.
    const size_t second = purchases.find('\n') + 1;
    EXPECT_EQ(2 * second, purchases.size());
    EXPECT_NE(purchases.substr(0, second), purchases.substr(second));
}

TEST_F(Playing, TakesItsProfileForItselfUntilItsProcessEnds)
{
    const std::string profile = roots.folder + "profile", started = roots.folder + "started.png";
    // The picture is the sign that the first program is up; the long wait then keeps it running.
    const std::string endless = roots.put(roots.folder + "endless.txt", "shot " + started + "\nwait 1000000");
    const pid_t first = fork();
    if (first == 0) {
        execl(TEST_GAME, TEST_GAME, "--headless", "--profile", profile.c_str(), "--play", endless.c_str(), nullptr);
        // Reached only if execl fails. _exit leaves the child without running the test program's
        // own cleanup a second time.
        _exit(EXIT_NO_START);
    }
    while (!std::filesystem::exists(started)) {
        // waitpid gives 0 while the child runs. Had it ended early, the picture would never appear
        // and the loop would not stop.
        ASSERT_EQ(0, waitpid(first, nullptr, WNOHANG)) << "has ended";
        usleep(10'000);
    }
    const Ending second = play("");
    EXPECT_EQ(EXIT_NO_START, second.status);
    EXPECT_THAT(second.output, HasSubstr("running already"));

    // SIGKILL leaves the program no chance to clean up, so its hold on the profile has to end with
    // the process. Waiting for it makes sure that it is gone before the next start.
    kill(first, SIGKILL);
    waitpid(first, nullptr, 0);
    const Ending next = play("");
    EXPECT_EQ(EXIT_FINE, next.status) << next.output;
}

TEST_F(Playing, SaysWhatWentWrong)
{
    const struct {
        const char *commands, *options;
        int status;
        const char* message;
    } cases[] = {
        {"wait text \"ない\" 1", "", EXIT_WAITED_TOO_LONG, "wait text \"ない\" 1 (line 1, on TestTitle)"},
        {"tap nobody", "", EXIT_WAITED_TOO_LONG, "waited too long: tap nobody"},
        {"expect screen TestMenu", "", EXIT_WAITED_TOO_LONG, "expected screen TestMenu, found TestTitle"},
        {"dance", "", EXIT_NO_START, "play.txt:1: not a command: dance"},
        {"\nwait scene TestMenu", "", EXIT_NO_START, "play.txt:2: not a command: wait scene TestMenu"},
        {"tap pressedFault:\nwait 1", "--strict", EXIT_ERROR_LOGGED, "a fault"},
        {"tap pressedFault:\nwait 1", "", EXIT_FINE, "a fault"},
        {"", "--size 0x5", EXIT_NO_START, "--headless"},
        {"", "--content nowhere", EXIT_NO_START, "holds no world"},
    };
    for (const auto& c : cases) {
        const Ending run = play(c.commands, c.options);
        EXPECT_EQ(c.status, run.status) << c.commands << "\n" << run.output;
        EXPECT_THAT(run.output, HasSubstr(c.message));
    }
    EXPECT_GT(read("profile/failed.png").size(), 1000u);
    EXPECT_THAT(read("profile/failed.log"), HasSubstr("play"));
}

/*
 * Runs the game in a desktop process, with a window or headless. start() sets up script, folders,
 * window, clock, server and activity in that order, as later steps use what earlier ones have
 * chosen. run() then alternates between events and frames until end() has set m_status; while
 * m_away is set the game gets neither frames nor touches. Headless, m_clock goes in fixed steps
 * and a frame waits for background work, so that a run can be repeated.
 */
#include "desktop/Program.h"

#include "BuildSettings.h"
#include "desktop/Panels.h"
#include "engine/core/Log.h"
#include "engine/core/Threads.h"
#include "engine/draw/View.h"
#include "engine/io/Files.h"
#include "engine/math/Random.h"
#include "engine/node/Director.h"
#include "engine/text/TextRenderer.h"
#include "engine/ui/GameView.h"

#include <SDL.h>
#include <cerrno>
#include <chrono>
#include <cmath>
#include <cstdio>
#include <fcntl.h>
#include <filesystem>
#include <sys/file.h>

using namespace engine;
namespace fs = std::filesystem;

// The game's. Null in a library without it.
[[gnu::weak]] extern std::string CONNECT_SERVER_DOMAIN, ASSETS_DOWNLOAD_ULR, ASSETS_MASTER_ULR;

static constexpr double FRAME_SECONDS = 1.0 / 60;
static constexpr long HEADLESS_SEED = 1;

// ---- The start

static double realSeconds()
{
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

// The result ends in a slash, so that names can be added with +: "a/../b" under "/home" becomes
// "/home/b/".
static std::string folder(const fs::path& path)
{
    return (fs::absolute(path) / "").lexically_normal().string();
}

static std::string programFolder()
{
    return folder(fs::read_symlink("/proc/self/exe").parent_path());
}

// Two games in one profile would each keep another document than the server. The lock goes with the process, however
// that ends.
static bool lock(const std::string& profile)
{
    const int descriptor = open(profile.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    // The descriptor has to stay open, as closing it would give up the lock. EWOULDBLOCK alone
    // counts as taken: where locking itself fails, the game still starts.
    const bool isTaken = flock(descriptor, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK;
    if (isTaken)
        log(LogLevel::error, "program", "the game is running already, in %s", profile.c_str());
    return !isTaken;
}

bool Program::chooseFolders()
{
    if (m_options.content.empty())
        m_options.content = programFolder() + "../content";
    m_options.content = folder(m_options.content);

    if (m_options.profile.empty() && m_options.headless) {
        std::string made = (fs::temp_directory_path() / "quorvelline-XXXXXX").string();
        // mkdtemp puts the real name into made, so it has to run before folder() reads it. The
        // destructor removes this folder unless fail() has kept it.
        m_profileIsTemporary = mkdtemp(made.data());
        m_profile = folder(made);
    } else if (m_options.profile.empty()) {
        char* const own = SDL_GetPrefPath("", "quorvelline");
        m_profile = own ? own : folder("profile");
        SDL_free(own);
    } else {
        m_profile = folder(m_options.profile);
    }
    std::error_code error;
    fs::create_directories(m_profile + "private", error);
    if (error)
        log(LogLevel::error, "program", "%s can't be used: %s", m_profile.c_str(), error.message().c_str());
    // lock() opens the folder, so it has to exist by then.
    return !error && lock(m_profile);
}

// A headless run begins where the one before in its profile ended, so that no saved moment lies ahead.
void Program::startClock()
{
    if (m_options.headless) {
        if (const auto ended = files::read(m_profile + "clock"))
            m_clock.setWallMilliseconds(std::atoll(ended->c_str()));
    } else {
        // The real clock is read here, before setClock() puts m_clock in its place.
        const int64_t now = engine::clock().wallMilliseconds();
        const LocalTime local = engine::clock().local(now / 1000);
        m_clock.setWallMilliseconds(now);
        m_clock.setZone(local.zone, local.offset);
    }
    // After both branches, so that --time also goes before the saved moment of a headless profile.
    if (m_options.time)
        m_clock.setWallMilliseconds(*m_options.time * 1000);
    setClock(&m_clock);
    m_lastFrame = realSeconds();
}

static void changeHost(std::string* url, std::string_view host, const std::string& address)
{
    const size_t at = url ? url->find(host) : std::string::npos;
    if (at != std::string::npos)
        url->replace(at, host.size(), address);
}

// The game speaks to the server that runs here, or to the one that was named.
bool Program::startServer()
{
    std::string address = m_options.server;
    if (address.empty()) {
        m_server =
            std::make_unique<server::Server>(server::Server::Options{m_profile + "server", m_options.content + "served",
                0, m_options.content + "world.json", m_options.tutorial, static_cast<unsigned>(m_options.seed)});
        if (!m_server->port())
            return false;
        address = m_server->address();
    }
    changeHost(&CONNECT_SERVER_DOMAIN, settings::SERVER_HOST, address);
    changeHost(&ASSETS_DOWNLOAD_ULR, settings::DOWNLOAD_HOST, address);
    changeHost(&ASSETS_MASTER_ULR, settings::DOWNLOAD_HOST, address);
    return true;
}

bool Program::start()
{
    // The play file is read first, so that a bad one ends the start before a folder is made or a
    // window opened.
    if (!m_options.play.empty()) {
        const std::optional<Bytes> text = files::read(fs::absolute(m_options.play).string());
        if (!text)
            log(LogLevel::error, "play", "%s is missing", m_options.play.c_str());
        if (!text || !m_script.emplace(static_cast<Script::Host&>(*this)).read(*text, m_options.play))
            return false;
    }
    if (!chooseFolders() || !m_window.open(m_options.width, m_options.height, m_options.headless))
        return false;
    startClock();
    // Chosen before the server and the activity are made, since both receive the seed.
    if (m_options.headless && m_options.seed == 0)
        m_options.seed = HEADLESS_SEED;
    if (!startServer())
        return false;
    if (m_options.seed > 0) {
        engine::srand48(m_options.seed);
        seedSystemRandom(m_options.seed);
    }
    textRenderer::setFallbackFont(SYSTEM_FONT);

    if (!m_activity.create(programFolder() + "activity.jar", m_options.content, m_profile + "private/", m_options.seed))
        return false;
    Director::shared().setAfterDraw([] { Panels::shared().draw(); });
    Director::shared().setWatched(!m_options.headless);
    m_window.begin();
    m_activity.surface(m_options.width, m_options.height);
    return true;
}

Program::~Program()
{
    // m_clock goes with this object, so the engine must let go of it first.
    setClock(nullptr);
    std::error_code error;
    if (m_profileIsTemporary)
        fs::remove_all(m_profile, error);
}

// ---- Frames

int Program::run()
{
    if (!start())
        return EXIT_NO_START;
    while (!m_status) {
        handleEvents();
        if (m_away) {
            // Without an event to fill in, SDL leaves the one it finds in the queue for
            // handleEvents(). m_clock stands still meanwhile.
            SDL_WaitEventTimeout(nullptr, 100);
            m_window.show(); // the last picture, in a window that may have changed
        } else {
            frames();
        }
    }

    if (!m_away)
        leave();
    // startClock() goes on from here in the next headless run with this profile.
    if (m_options.headless)
        files::write(m_profile + "clock", std::to_string(m_clock.wallMilliseconds()));
    m_server.reset();
    gameView::end();
    return *m_status;
}

// Since the last call, for a window; without one time passes in frames.
double Program::passedSeconds()
{
    if (m_options.headless)
        return FRAME_SECONDS;
    double passed = realSeconds() - m_lastFrame;
    // Where the screen does not set the pace.
    if (passed < FRAME_SECONDS / 2) {
        // 5 ms after the last frame this asks for 11 ms of the missing 11.67, as SDL takes whole
        // ones.
        SDL_Delay(static_cast<unsigned>((FRAME_SECONDS - passed) * 1000));
        passed = realSeconds() - m_lastFrame;
    }
    // Adds exactly what is returned, so no time is lost or counted twice between calls.
    m_lastFrame += passed;
    return passed;
}

// A faster game has more frames, not longer ones.
void Program::frames()
{
    // At speed 3 a passed 1/60 second becomes three frames of 1/60, at 2.4 two frames of 0.02, at
    // 0.5 one frame of 1/120.
    const int count = m_options.headless ? 1 : std::max(1, static_cast<int>(std::lround(m_options.speed)));
    const double seconds = passedSeconds() * (m_options.headless ? 1 : m_options.speed) / count;
    for (int i = 0; i < count && !m_status && !m_away; ++i)
        frame(seconds);
    m_window.show();
}

void Program::frame(double seconds)
{
    // Lets background work come to rest, with an eye on the replies that the program's own server
    // still holds. In a window it does nothing.
    const auto settle = [this] {
        if (m_options.headless && !settleBackground([this] { return m_server ? m_server->heldReplies() : 0; }))
            log(LogLevel::warning, "program",
                "something in the background takes long: this run may not repeat exactly");
    };
    settle(); // The server answers a request at the time of the frame that has sent it.
    m_clock.step(seconds);
    Panels::shared().pass(static_cast<float>(seconds));
    settle(); // replies that were held until now
    m_window.begin();
    m_activity.draw();
    if (m_script)
        playScript(seconds);
    // An earlier status stays: fail() logs an error line itself, and its status must not be
    // replaced by this one.
    if (m_options.strict && loggedErrors() > 0 && !m_status)
        end(EXIT_ERROR_LOGGED);
}

// ---- What a player can do

void Program::touch(TouchPhase phase, int finger, Point point)
{
    // Panels are asked first, in design units; the game hears of what they refuse, in pixels.
    if (m_away || Panels::shared().touch(phase, finger, point))
        return;
    const Point pixels = View::shared().toPixels(point);
    m_activity.touch(static_cast<int>(phase), finger, pixels.x, pixels.y);
}

void Program::back()
{
    if (!m_away && !Panels::shared().back())
        m_activity.back();
}

void Program::leave()
{
    m_away = true;
    m_window.setNote("away, F5");
    m_activity.pause();
}

void Program::comeBack(double secondsAway)
{
    // The time away passes before resume(), so that the game finds the clock already moved on.
    m_clock.step(secondsAway);
    m_away = false;
    m_window.setNote("");
    m_activity.resume();
}

void Program::stayAway(double seconds)
{
    // Nothing waits here: the clock jumps by the given seconds between pause and resume.
    leave();
    comeBack(seconds);
}

bool Program::type(const std::string& text)
{
    Panels& panels = Panels::shared();
    return panels.eraseAll() && panels.write(text) && panels.enter();
}

std::vector<std::string> Program::panelTexts() const
{
    return Panels::shared().texts();
}

std::vector<std::pair<std::string, Point>> Program::panelButtons() const
{
    return Panels::shared().buttons();
}

void Program::loseContext()
{
    // As at the start, begin() comes before surface(), which the activity gets again for the new
    // context.
    m_window.loseContext();
    m_window.begin();
    m_activity.surface(m_options.width, m_options.height);
}

void Program::savePicture(const std::string& file)
{
    m_window.begin();
    const Image* const picture = Director::shared().picture();
    if (picture && files::write(file, picture->png()))
        std::printf("picture %s\n", file.c_str());
}

// ---- Ends

void Program::playScript(double seconds)
{
    // A failure goes before the end of the script. After the last command a window stays open for
    // the player, while a headless run ends.
    m_script->step(seconds);
    if (!m_script->failure().empty())
        fail(m_script->failure());
    else if (m_script->hasEnded() && m_options.headless)
        end(EXIT_FINE);
}

void Program::end(int status)
{
    // run() looks at this after the current turn, so the rest of the frame still runs. A later
    // call replaces the status.
    m_status = status;
}

void Program::fail(const std::string& reason)
{
    // Logged first, so that the reason is among the recent lines that go into failed.log.
    log(LogLevel::error, "play", "%s", reason.c_str());
    std::string text;
    for (const LogLine& line : recentLog())
        text += line.tag + ": " + line.text + "\n";
    files::write(m_profile + "failed.log", text);
    savePicture(m_profile + "failed.png");
    m_profileIsTemporary = false; // somebody will want to look
    end(EXIT_WAITED_TOO_LONG);
}

// ---- The window's events

void Program::handleEvents()
{
    SDL_Event event;
    while (SDL_PollEvent(&event))
        handle(event);
}

void Program::handle(const SDL_Event& event)
{
    switch (event.type) {
    case SDL_QUIT:
        end(EXIT_FINE);
        break;
    case SDL_MOUSEBUTTONDOWN:
        if (event.button.button == SDL_BUTTON_LEFT) {
            // Shift counts at the press and holds until the next one, so the second finger also
            // gets its end when the key is let go early.
            m_secondFinger = SDL_GetModState() & KMOD_SHIFT;
            mouse(TouchPhase::began, event.button.x, event.button.y);
        }
        break;
    case SDL_MOUSEMOTION:
        if (event.motion.state & SDL_BUTTON_LMASK)
            mouse(TouchPhase::moved, event.motion.x, event.motion.y);
        break;
    case SDL_MOUSEBUTTONUP:
        if (event.button.button == SDL_BUTTON_LEFT)
            mouse(TouchPhase::ended, event.button.x, event.button.y);
        break;
    case SDL_TEXTINPUT:
        // Letters come through this event, as the keyboard layout makes them; press() handles the
        // keys that are no text.
        Panels::shared().write(event.text.text);
        break;
    case SDL_KEYDOWN:
        press(event.key.keysym.sym);
        break;
    }
}

// One finger; with Shift a second one, mirrored at the centre.
void Program::mouse(TouchPhase phase, int x, int y)
{
    // In a design area of 320 by 480, a point at (100, 100) has its mirrored one at (220, 380).
    const Size size = View::shared().designSize();
    const Point point = View::shared().toDesign(m_window.toPicture(x, y));
    touch(phase, 0, point);
    if (m_secondFinger)
        touch(phase, 1, {size.width - point.x, size.height - point.y});
}

void Program::press(int key)
{
    switch (key) {
    case SDLK_ESCAPE:
        back();
        break;
    case SDLK_BACKSPACE:
        Panels::shared().erase();
        break;
    case SDLK_RETURN:
        Panels::shared().enter();
        break;
    case SDLK_F5:
        // In a window m_lastFrame has stood still since the last frame, so passedSeconds() gives
        // the whole time away.
        if (m_away)
            comeBack(passedSeconds());
        else
            leave();
        break;
    case SDLK_F6:
        loseContext();
        break;
    case SDLK_F12:
        savePicture(m_profile + std::to_string(m_clock.wallMilliseconds()) + ".png");
        break;
    }
}

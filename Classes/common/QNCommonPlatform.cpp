/*
 * Forwards movie, achievement, leaderboard and login requests to static Java methods, and answers
 * the screen's frame from the engine's view. The short signature given with each call must agree
 * with the arguments and the result type.
 */
#include "common/QNCommon.h"
#include "engine/draw/View.h"
#include "engine/io/Files.h"
#include "engine/java/Java.h"

using engine::java::callJava;

static constexpr char ACTIVITY[] = "quorvelline";

void QNCommon::launchViewWithBGM(const std::string& movie, const std::string& music)
{
    // Only the movie's path is made full here; the music is passed on as given.
    callJava("CallLocal", "openMoviePlayer", "(SS)V", engine::files::fullPath(movie), music);
}

bool QNCommon::closeMoviePlayer()
{
    return callJava<bool>("CallLocal", "closeMoviePlayer", "()Z");
}

void QNCommon::restartMoviePlayer()
{
    callJava("CallLocal", "restartMoviePlayer", "()V");
}

void QNCommon::showAchievements()
{
    callJava(ACTIVITY, "showAchievements", "()V");
}

void QNCommon::showLeaderboards()
{
    callJava(ACTIVITY, "showLeaderboards", "()V");
}

void QNCommon::unlockAchievementSkill(const std::string& id)
{
    callJava(ACTIVITY, "unlockAchievementSkill", "(S)V", id);
}

void QNCommon::showHideGoogleButton(bool show)
{
    callJava(ACTIVITY, "showHideGoogleButton", "(Z)V", show);
}

bool QNCommon::isLogin()
{
    return callJava<bool>(ACTIVITY, "isLogin", "()Z");
}

engine::Rect QNCommon::getUIScreenFrame()
{
    // The frame starts at zero and is measured in design units, not in the device's pixels.
    return {{}, engine::View::shared().designSize()};
}

engine::Rect QNCommon::getUIScreenBounds()
{
    return getUIScreenFrame();
}

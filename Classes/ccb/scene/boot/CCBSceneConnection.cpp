/*
 * Shows the navigator with one message of the tutorial and leaves for the scene that belongs to
 * it. The table STATIONS ties the two halves together: onEntry() finds a row by the number in the
 * scene's parameter, answerButton() finds it again by the name of the button. The last message
 * reports the finished tutorial to the server and leaves when that request is done; the others
 * leave at once.
 */
#include "ccb/scene/boot/CCBSceneConnection.h"

#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/navi/CCBNaviCharaControler.h"
#include "ccb/navi/CCBNaviCharactor.h"
#include "ccb/scene/quest/CCBSceneQuest.h"
#include "common/Json.h"
#include "engine/java/Services.h"

#include <algorithm>

using namespace engine;

LAYOUT_CLASS(CCBSceneConnection);

namespace {

// A row is searched by type on entry and by button on a tap. Both have to be unique in the table,
// as the search stops at the first match.
struct Station {
    CCBSceneConnection::Message type;
    const char* text;
    int face;
    std::string_view button;
    const char* next;
};

}

static constexpr Station STATIONS[] = {
    {CCBSceneConnection::FIRST_CARDS,
        "手に入れたユニットを\n部隊に組み込んでみましょう！\nガイドに従って、部隊編成を\n行ってみてください。",
        CCBNaviCharactor::FACE_NORMAL, "tutorial1_ok", SCENE_WARRIOR},
    {CCBSceneConnection::FIRST_QUEST,
        "クリアおめでとうございます！\nクリアをお祝いしてダイヤを\n４個プレゼントしますね♪\n \n"
        "今まで獲得した\nダイヤと合わせて\n強力なユニットを\n獲得しましょう！",
        CCBNaviCharactor::FACE_SMILE_OPEN, "tutorial2_ok", SCENE_GACHA},
    {CCBSceneConnection::TUTORIAL_END,
        "チュートリアルは以上です♪\n　\n説明した内容は\n『メニュー』から\nいつでも見ることができます！\n　\n"
        "それでは、「クオルヴェリン」\nの世界をお楽しみください！",
        CCBNaviCharactor::FACE_NORMAL, "tutorialend_ok", SCENE_HOME},
};
static constexpr char TYPE[] = "scene_type", TO_HOME[] = "SceneOutLoad";

Dictionary* CCBSceneConnection::createParameterFromType(int message, const std::string& timeline)
{
    Dictionary* const parameter = Dictionary::create();
    parameter->set(TYPE, message);
    parameter->set("scene_timeline", timeline);
    return parameter;
}

CCBSceneConnection::CCBSceneConnection() : FooterScreen({.background = BACKGROUND_MENU}) {}

CCBSceneConnection::~CCBSceneConnection() = default;

void CCBSceneConnection::bindLayout(LayoutBindings& layout)
{
    FooterScreen::bindLayout(layout);
    for (const char* timeline : {CCB_TIMELINE_SCENEOUT, CCB_TIMELINE_SCENEOUTQUEST, TO_HOME})
        layout.timeline(timeline);
}

void CCBSceneConnection::onEntry()
{
    // The footer is locked before the parameter is looked at, so it stays locked even when no
    // message can be shown.
    lockFooter(true);
    const auto* const parameter = as<Dictionary>(getSceneParameter());
    if (!parameter)
        return;
    const Station* const station = std::ranges::find(STATIONS, parameter->integer(TYPE), &Station::type);
    // A number outside the table, such as 3, opens no navigator.
    if (station == std::end(STATIONS))
        return;
    m_navigator = CCBNaviCharaControler::tutorialNaviWithFrameNode(getEtoENode(), this, std::string(station->button));
    if (m_navigator)
        m_navigator->setMessage(station->text, station->face, 0);
}

void CCBSceneConnection::answerButton(const std::string& name)
{
    playSe(SE_TAP);
    // For example, "tutorial1_ok" finds FIRST_CARDS and so leads to SCENE_WARRIOR. A name that no
    // row has does nothing beyond the tap's sound.
    const Station* const station = std::ranges::find(STATIONS, name, &Station::button);
    if (station == std::end(STATIONS))
        return;
    m_navigator->close();
    if (station->type == TUTORIAL_END)
        endTutorial();
    else
        leaveFor(station->next);
}

void CCBSceneConnection::endTutorial()
{
    static constexpr int TUTORIAL_POINT = 3915;

    // This is static and set before the request, so it holds whatever the reply is.
    CCBSceneQuest::m_nStoryType = 1;
    const picojson::object player{{"tutorial", json::value(LESSONS_DONE)}};
    request(
        {.api = "update/tutorial", .body = {{"player", picojson::value(player)}}, .done = [this](QNHttpResponseData&) {
             // The local step moves on only once the server has accepted it, and the scene is left
             // last.
             setTutorialStep(LESSONS_DONE);
             Services::shared().measurement().lifetimeValue(TUTORIAL_POINT);
             leaveFor(SCENE_HOME);
         }});
}

void CCBSceneConnection::leaveFor(const char* file)
{
    // The next scene receives the parameter that this one was opened with, "scene_timeline"
    // included.
    setSceneOut(file, {.parameter = getSceneParameter()});
}

std::string CCBSceneConnection::outTimeline(std::string_view file) const
{
    // Going home has a scene-out timeline of its own; the other lessons share the common one.
    return file == SCENE_HOME ? TO_HOME : CCB_TIMELINE_SCENEOUT;
}

#include "scenario/ScenarioPlayer.h"

#include "engine/io/Files.h"
#include "scenario/ScenarioCsv.h"

using Story = ScenarioCommand;

namespace {

template <class... Handlers>
struct ByCommand : Handlers... {
    using Handlers::operator()...;
};
template <class... Handlers>
ByCommand(Handlers...) -> ByCommand<Handlers...>;

}

static std::string commandFile(const std::string& name)
{
    return "scenario/" + name + "_scenario.csv";
}

static std::string messageFile(const std::string& name)
{
    return "scenario/" + name + "_message.csv";
}

bool ScenarioPlayer::isFileExist(const std::string& name)
{
    return engine::files::exists(commandFile(name)) && engine::files::exists(messageFile(name));
}

void ScenarioPlayer::play(const std::string& name, std::string_view playerName)
{
    playCsv(engine::files::read(commandFile(name)).value_or(""), engine::files::read(messageFile(name)).value_or(""),
        playerName);
}

void ScenarioPlayer::playCsv(std::string_view commands, std::string_view messages, std::string_view playerName)
{
    ScenarioCsv csv(commands);
    m_commands.compile(csv);
    m_messages.setCsv(messages, playerName);
    m_waiting = nullptr;
}

void ScenarioPlayer::update(float seconds)
{
    // Only a loop in which nothing waits gets so far. It would never let the frame end.
    static constexpr int MOST_IN_A_FRAME = 1000;

    for (int done = 0; !m_waiting; ++done) {
        if (done == MOST_IN_A_FRAME)
            m_commands.jumpToEnd();
        if (const Story::Command& command = m_commands.getCommand(); execCommand(command))
            m_waiting = &command;
    }
    if (!updateCommand(*m_waiting, seconds))
        m_waiting = nullptr;
}

bool ScenarioPlayer::execCommand(const Story::Command& command)
{
    ScenarioPlayerDelegate& stage = m_delegate;
    bool waits = false;
    // clang-format off
    std::visit(ByCommand{
        [&](const Story::CommandEnd&) { stage.Scenario_end(); waits = true; },
        [&](const Story::CommandWait& c) { m_secondsLeft = c.seconds; waits = true; },
        [&](const Story::CommandFadeIn&) { stage.Scenario_fadeIn(); waits = true; },
        [&](const Story::CommandFadeOut&) { stage.Scenario_fadeOut(); waits = true; },
        [&](const Story::CommandWhiteIn&) { stage.Scenario_whiteIn(); waits = true; },
        [&](const Story::CommandWhiteOut&) { stage.Scenario_whiteOut(); waits = true; },
        [&](const Story::CommandCharaActive& c) { stage.Scenario_charaActive(c); waits = true; },
        [&](const Story::CommandClearNarration&) { stage.Scenario_clearNarration(); waits = true; },
        [&](const Story::CommandWaitCharaAnime&) { waits = true; },
        [&](const Story::CommandWaitText&) { waits = true; },
        [&](const Story::CommandWaitSceneAnime&) { waits = true; },
        [&](const Story::CommandChoice& c) { waits = beginChoice(c); },
        [&](const Story::CommandShowNarration& c) {
            const ScenarioMessage* const message = m_messages.getMessage(c.message);
            if (message)
                stage.Scenario_showNarration(c, *message);
            waits = message != nullptr;
        },

        [&](const Story::CommandShowText& c) {
            if (const ScenarioMessage* const message = m_messages.getMessage(c.message))
                stage.Scenario_showText(c, *message);
        },
        [&](const Story::CommandLabelJump& c) { m_commands.jump(c.label); },
        [&](const Story::CommandBG& c) { stage.Scenario_BG(c); },
        [&](const Story::CommandCharaImage& c) { stage.Scenario_charaImage(c); },
        [&](const Story::CommandCharaPosition& c) { stage.Scenario_charaPosition(c); },
        [&](const Story::CommandCharaAnime& c) { stage.Scenario_playCharaAnime(c); },
        [&](const Story::CommandStopCharaAnime& c) { stage.Scenario_stopCharaAnime(c); },
        [&](const Story::CommandCharaFront& c) { stage.Scenario_charaFront(c); },
        [&](const Story::CommandCharaColor& c) { stage.Scenario_charaColor(c); },
        [&](const Story::CommandCharaActiveInstant& c) { stage.Scenario_charaActiveInstant(c); },
        [&](const Story::CommandSceneAnime& c) { stage.Scenario_playSceneAnime(c); },
        [&](const Story::CommandStopSceneAnime& c) { stage.Scenario_stopSceneAnime(c); },
        [&](const Story::CommandTalkMode&) { stage.Scenario_talkMode(); },
        [&](const Story::CommandNarrationMode&) { stage.Scenario_narrationMode(); },
        [&](const Story::CommandPlayBGM& c) { stage.Scenario_playBGM(c); },
        [&](const Story::CommandPlaySE& c) { stage.Scenario_playSE(c); },
    }, command);
    // clang-format on
    return waits;
}

bool ScenarioPlayer::updateCommand(const Story::Command& command, float seconds)
{
    ScenarioPlayerDelegate& stage = m_delegate;
    // clang-format off
    return std::visit(ByCommand{
        [&](const Story::CommandEnd&) { return true; },
        [&](const Story::CommandWait&) { return (m_secondsLeft -= seconds) >= 0; },
        [&](const Story::CommandFadeIn&) { return stage.Scenario_isPlayingFadeIn(); },
        [&](const Story::CommandFadeOut&) { return stage.Scenario_isPlayingFadeOut(); },
        [&](const Story::CommandWhiteIn&) { return stage.Scenario_isPlayingWhiteIn(); },
        [&](const Story::CommandWhiteOut&) { return stage.Scenario_isPlayingWhiteOut(); },
        [&](const Story::CommandCharaActive&) { return stage.Scenario_isCharaActivating(); },
        [&](const Story::CommandClearNarration&) { return stage.Scenario_isClearingNarration(); },
        [&](const Story::CommandWaitCharaAnime& c) { return stage.Scenario_isPlayingCharaAnime(c); },
        [&](const Story::CommandWaitText&) { return stage.Scenario_isShowingText(); },
        [&](const Story::CommandWaitSceneAnime& c) { return stage.Scenario_isPlayingSceneAnime(c); },
        [&](const Story::CommandChoice& c) { return awaitChoice(c); },
        [&](const Story::CommandShowNarration&) { return stage.Scenario_isShowingNarration(); },
        [&](const auto&) { return false; },
    }, command);
    // clang-format on
}

// A choice that cannot be shown takes its first way.
bool ScenarioPlayer::beginChoice(const Story::CommandChoice& choice)
{
    const ScenarioMessage* const prompt = m_messages.getMessage(choice.prompt);
    const ScenarioMessage* const first = m_messages.getMessage(choice.message1);
    const ScenarioMessage* const second = m_messages.getMessage(choice.message2);
    if (!prompt || !first || !second) {
        m_commands.jump(choice.label1);
        return false;
    }
    m_delegate.Scenario_choice(choice, *prompt, *first, *second);
    return true;
}

bool ScenarioPlayer::awaitChoice(const Story::CommandChoice& choice)
{
    const int chosen = m_delegate.Scenario_choise();
    if (chosen != 0 && chosen != 1)
        return true;
    m_commands.jump(chosen == 0 ? choice.label1 : choice.label2);
    return false;
}

/*
 * Turns a story's cells into a list of typed commands and steps through it. compile() reads a code
 * at a time and lets readCommand() take the fields that belong to it, while labels become
 * positions in the list. Afterwards getCommand() walks forward and jump() moves the position. The
 * list ends in a CommandEnd at all times between calls, and both the stepping and jumpToEnd() rely
 * on that.
 */
#include "scenario/ScenarioCommand.h"

#include "scenario/ScenarioCsv.h"

#include <optional>

using Story = ScenarioCommand;

// Nothing for a code that is no command. Braces read their cells from left to right.
static std::optional<Story::Command> readCommand(int code, ScenarioCsv& csv)
{
    const auto text = [&] { return csv.getCellString(); };
    const auto number = [&] { return csv.getParamInt(); };

    // clang-format off
    switch (code) {
    case Story::WAIT: return Story::CommandWait{csv.getParamFloat()};
    case Story::FADE_IN: return Story::CommandFadeIn{};
    case Story::FADE_OUT: return Story::CommandFadeOut{};
    case Story::WHITE_IN: return Story::CommandWhiteIn{};
    case Story::WHITE_OUT: return Story::CommandWhiteOut{};
    case Story::BG: return Story::CommandBG{text()};
    case Story::CHARA_IMAGE: return Story::CommandCharaImage{number(), text()};
    case Story::CHARA_POSITION: return Story::CommandCharaPosition{number(), Story::CharaPosition(number())};
    case Story::CHARA_ANIME: return Story::CommandCharaAnime{number(), Story::CharaAnime(number())};
    case Story::WAIT_CHARA_ANIME: return Story::CommandWaitCharaAnime{number()};
    case Story::STOP_CHARA_ANIME: return Story::CommandStopCharaAnime{number()};
    case Story::CHARA_FRONT: return Story::CommandCharaFront{number()};
    case Story::CHARA_COLOR: return Story::CommandCharaColor{number(), Story::CharaColor(number())};
    case Story::CHARA_ACTIVE: return Story::CommandCharaActive{number()};
    case Story::SHOW_TEXT: return Story::CommandShowText{text(), Story::TextSize(number()), Story::TextSpeed(number())};
    case Story::WAIT_TEXT: return Story::CommandWaitText{};
    case Story::LABEL_JUMP: return Story::CommandLabelJump{text()};
    // The cells come as prompt, first message and its label, second message and its label.
    case Story::CHOICE: return Story::CommandChoice{text(), text(), text(), text(), text()};
    case Story::SCENE_ANIME: return Story::CommandSceneAnime{number()};
    case Story::WAIT_SCENE_ANIME: return Story::CommandWaitSceneAnime{};
    case Story::STOP_SCENE_ANIME: return Story::CommandStopSceneAnime{};
    case Story::TALK_MODE: return Story::CommandTalkMode{};
    case Story::NARRATION_MODE: return Story::CommandNarrationMode{};
    case Story::SHOW_NARRATION: return Story::CommandShowNarration{text(), number()};
    case Story::CLEAR_NARRATION: return Story::CommandClearNarration{};
    case Story::CHARA_ACTIVE_INSTANT: return Story::CommandCharaActiveInstant{number()};
    case Story::PLAY_BGM: return Story::CommandPlayBGM{text()};
    case Story::PLAY_SE: return Story::CommandPlaySE{text()};
    // END and LABEL land here too, but compile() handles both before it asks for a command.
    default: return std::nullopt;
    }
    // clang-format on
}

void ScenarioCommand::compile(ScenarioCsv& csv)
{
    m_commands.clear();
    m_labels.clear();
    m_next = 0;
    // Past the end of the bytes cells read as 0, which is no code, so a file without an end leaves
    // the loop through the reset below.
    for (int code = csv.getParamInt(); code != END; code = csv.getParamInt()) {
        if (code == LABEL) {
            // A label adds no command but names the position of the next one. The cells
            // 2,1.5,18,a,17,1 give a wait, a text wait and the end, with label a at 1. Of two
            // equal labels the later one counts.
            m_labels[csv.getCellString()] = m_commands.size();
        } else if (std::optional<Command> command = readCommand(code, csv)) {
            m_commands.push_back(std::move(*command));
        } else {
            *this = {};
            return;
        }
    }
    m_commands.push_back(CommandEnd{});
}

const ScenarioCommand::Command& ScenarioCommand::getCommand()
{
    // The position stops at the last entry: with three commands it stays at 2, and the end is
    // returned again and again. The reference points into m_commands and is stale after the next
    // compile().
    return m_commands[m_next + 1 < m_commands.size() ? m_next++ : m_next];
}

void ScenarioCommand::jump(const std::string& label)
{
    if (const auto found = m_labels.find(label); found != m_labels.end())
        m_next = found->second;
    else
        jumpToEnd();
}

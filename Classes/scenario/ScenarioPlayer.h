#pragma once

#include "scenario/ScenarioCommand.h"
#include "scenario/ScenarioMessage.h"

// Who performs a story. The player stays on a command for as long as its question is answered with true; it first asks
// in the frame in which the command began. Messages live as long as the player.
class ScenarioPlayerDelegate {
public:
    using Story = ScenarioCommand;

    virtual ~ScenarioPlayerDelegate() = default;
    virtual void Scenario_end() = 0;
    virtual void Scenario_fadeIn() = 0;
    virtual bool Scenario_isPlayingFadeIn() = 0;
    virtual void Scenario_fadeOut() = 0;
    virtual bool Scenario_isPlayingFadeOut() = 0;
    virtual void Scenario_whiteIn() = 0;
    virtual bool Scenario_isPlayingWhiteIn() = 0;
    virtual void Scenario_whiteOut() = 0;
    virtual bool Scenario_isPlayingWhiteOut() = 0;
    virtual void Scenario_BG(const Story::CommandBG& command) = 0;
    virtual void Scenario_charaImage(const Story::CommandCharaImage& command) = 0;
    virtual void Scenario_charaPosition(const Story::CommandCharaPosition& command) = 0;
    virtual void Scenario_playCharaAnime(const Story::CommandCharaAnime& command) = 0;
    virtual bool Scenario_isPlayingCharaAnime(const Story::CommandWaitCharaAnime& command) = 0;
    virtual void Scenario_stopCharaAnime(const Story::CommandStopCharaAnime& command) = 0;
    virtual void Scenario_charaFront(const Story::CommandCharaFront& command) = 0;
    virtual void Scenario_charaColor(const Story::CommandCharaColor& command) = 0;
    virtual void Scenario_charaActive(const Story::CommandCharaActive& command) = 0;
    virtual bool Scenario_isCharaActivating() = 0;
    virtual void Scenario_showText(const Story::CommandShowText& command, const ScenarioMessage& message) = 0;
    virtual bool Scenario_isShowingText() = 0;
    virtual void Scenario_choice(const Story::CommandChoice& command, const ScenarioMessage& prompt,
        const ScenarioMessage& choice1, const ScenarioMessage& choice2) = 0;
    virtual int Scenario_choise() = 0; // 0 or 1; -1 until the reader has chosen
    virtual void Scenario_playSceneAnime(const Story::CommandSceneAnime& command) = 0;
    virtual bool Scenario_isPlayingSceneAnime(const Story::CommandWaitSceneAnime& command) = 0;
    virtual void Scenario_stopSceneAnime(const Story::CommandStopSceneAnime& command) = 0;
    virtual void Scenario_talkMode() = 0;
    virtual void Scenario_narrationMode() = 0;
    virtual void Scenario_showNarration(const Story::CommandShowNarration& command, const ScenarioMessage& message) = 0;
    virtual bool Scenario_isShowingNarration() = 0;
    virtual void Scenario_clearNarration() = 0;
    virtual bool Scenario_isClearingNarration() = 0;
    virtual void Scenario_charaActiveInstant(const Story::CommandCharaActiveInstant& command) = 0;
    virtual void Scenario_playBGM(const Story::CommandPlayBGM& command) = 0;
    virtual void Scenario_playSE(const Story::CommandPlaySE& command) = 0;
};

// Runs the commands of a story, frame by frame. It knows nothing of how a story looks.
class ScenarioPlayer {
public:
    static bool isFileExist(const std::string& name); // both the story's script and its texts

    explicit ScenarioPlayer(ScenarioPlayerDelegate& delegate) : m_delegate(delegate) {}

    void play(const std::string& name, std::string_view playerName);
    void playCsv(std::string_view commands, std::string_view messages, std::string_view playerName);
    // Runs commands up to the next one that waits, or goes on waiting.
    void update(float seconds);

private:
    bool execCommand(const ScenarioCommand::Command& command);                  // true when it waits
    bool updateCommand(const ScenarioCommand::Command& command, float seconds); // true while it does
    bool beginChoice(const ScenarioCommand::CommandChoice& choice);
    bool awaitChoice(const ScenarioCommand::CommandChoice& choice);

    ScenarioPlayerDelegate& m_delegate;
    ScenarioCommand m_commands;
    ScenarioMessageManager m_messages;
    const ScenarioCommand::Command* m_waiting = nullptr; // one of m_commands
    float m_secondsLeft = 0;
};

#pragma once

#include <map>
#include <string>
#include <variant>
#include <vector>

class ScenarioCsv;

// The commands of a story, and the place among them where it stands. In the file each is its code, then its fields in
// order. Slot 0 is the first figure, every other the second; values outside an enumeration are kept and do nothing.
class ScenarioCommand {
public:
    enum Code {
        END = 1,
        WAIT,
        FADE_IN,
        FADE_OUT,
        WHITE_IN,
        WHITE_OUT,
        BG,
        CHARA_IMAGE,
        CHARA_POSITION,
        CHARA_ANIME,
        WAIT_CHARA_ANIME,
        STOP_CHARA_ANIME,
        CHARA_FRONT,
        CHARA_COLOR,
        CHARA_ACTIVE,
        SHOW_TEXT,
        WAIT_TEXT,
        LABEL,
        LABEL_JUMP,
        CHOICE,
        SCENE_ANIME,
        WAIT_SCENE_ANIME,
        STOP_SCENE_ANIME,
        TALK_MODE,
        NARRATION_MODE,
        SHOW_NARRATION,
        CLEAR_NARRATION,
        CHARA_ACTIVE_INSTANT,
        PLAY_BGM,
        PLAY_SE,
    };

    enum class CharaPosition { base, left, right };
    enum class CharaAnime { idle = 0, invisible = 3 }; // an index into the figure's timelines
    enum class CharaColor { normal, dim, silhouette, looming, white };
    enum class TextSize { normal, large, medium };
    enum class TextSpeed { normal, fast, slow, instant };

    // clang-format off
    struct CommandEnd {};
    struct CommandWait { float seconds; };
    struct CommandFadeIn {};
    struct CommandFadeOut {};
    struct CommandWhiteIn {};
    struct CommandWhiteOut {};
    struct CommandBG { std::string picture; };
    struct CommandCharaImage { int slot; std::string picture; };
    struct CommandCharaPosition { int slot; CharaPosition position; };
    struct CommandCharaAnime { int slot; CharaAnime anime; };
    struct CommandWaitCharaAnime { int slot; };
    struct CommandStopCharaAnime { int slot; };
    struct CommandCharaFront { int slot; };
    struct CommandCharaColor { int slot; CharaColor tint; };
    struct CommandCharaActive { int slot; };
    struct CommandShowText { std::string message; TextSize size; TextSpeed speed; };
    struct CommandWaitText {};
    struct CommandLabelJump { std::string label; };
    struct CommandChoice { std::string prompt, message1, label1, message2, label2; };
    struct CommandSceneAnime { int anime; };
    struct CommandWaitSceneAnime {};
    struct CommandStopSceneAnime {};
    struct CommandTalkMode {};
    struct CommandNarrationMode {};
    struct CommandShowNarration { std::string message; int fromTop; };
    struct CommandClearNarration {};
    struct CommandCharaActiveInstant { int slot; };
    struct CommandPlayBGM { std::string sound; };
    struct CommandPlaySE { std::string sound; };
    // clang-format on

    using Command = std::variant<CommandEnd, CommandWait, CommandFadeIn, CommandFadeOut, CommandWhiteIn,
        CommandWhiteOut, CommandBG, CommandCharaImage, CommandCharaPosition, CommandCharaAnime, CommandWaitCharaAnime,
        CommandStopCharaAnime, CommandCharaFront, CommandCharaColor, CommandCharaActive, CommandShowText,
        CommandWaitText, CommandLabelJump, CommandChoice, CommandSceneAnime, CommandWaitSceneAnime,
        CommandStopSceneAnime, CommandTalkMode, CommandNarrationMode, CommandShowNarration, CommandClearNarration,
        CommandCharaActiveInstant, CommandPlayBGM, CommandPlaySE>;

    // Reads up to the first end. A file with an unknown code, or without an end, is a story that ends at once.
    void compile(ScenarioCsv& csv);

    const Command& getCommand();         // the next one; the end for ever
    void jump(const std::string& label); // to the end when there is no such label
    void jumpToEnd() { m_next = m_commands.size() - 1; }

private:
    std::vector<Command> m_commands{CommandEnd{}}; // the last is always the end
    std::map<std::string, size_t> m_labels;
    size_t m_next = 0;
};

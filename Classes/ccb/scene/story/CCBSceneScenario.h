/*
 * The story screen is the delegate of its own ScenarioPlayer: commands arrive as Scenario_ calls,
 * and the boolean ones tell whether an effect is still going on. Effects that take time only set
 * state or start a timeline. update() then carries texts, light and narration further frame by
 * frame, and the replies to the player change as that state runs out. Taps work on the same state,
 * by ending a message or picking an answer. Requests wait in a static queue, so one has to be
 * added before the screen is entered.
 */
#pragma once

#include "ccb/parts/base/CCBScenePartsListButton.h"
#include "ccb/scene/base/CCBSceneLayer.h"
#include "engine/node/Label.h"
#include "engine/ui/Button.h"
#include "engine/ui/ScrollView.h"
#include "scenario/ScenarioPlayer.h"

#include <deque>

class CCBScenePartsButtonScenarioSelect;
class CCBScenePartsListScrollView;
class CCBScenePartsScenarioBG;
class CCBScenePartsScenarioCharacter;
class CCBScrollbarObj;
class ScenarioLabelFont;

// Plays the first of the stories that wait, then opens the screen that was named for its end. Stories follow each other
// when that is this screen again.
class CCBSceneScenario : public CCBSceneLayer, public ScenarioPlayerDelegate, public CCBScenePartsListButtonDelegate {
public:
    // Everything a queued story needs; the defaults lead from black to the home screen, which is
    // also what enter() uses when nothing waits.
    struct RequestScenario {
        std::string story;
        bool fromWhite = false; // instead of black
        std::string nextScene = SCENE_HOME;
        engine::Ref<engine::Object> parameter = {}; // of the next scene
    };

    // False, and nothing waits, when the story does not exist.
    static bool setScenario(
        const std::string& story, bool fromWhite, const std::string& nextScene, engine::Object* parameter = nullptr);
    static float getTextSize(ScenarioCommand::TextSize size); // of the font

    // Shared by all objects of the class, since a request may be made before the screen exists.
    // setScenario() adds at the back and enter() takes from the front, so stories play in the
    // order they were asked for.
    static inline std::deque<RequestScenario> m_requests;

    static CCBSceneScenario* create();
    CCBSceneScenario();
    ~CCBSceneScenario() override;

    void enter() override;
    void update(float seconds) override;
    void completedAnimationSequenceNamed(std::string_view timeline) override;
    // A story goes on where it was, without asking the server.
    void onApplicationPause() override {}
    void onApplicationResume() override {}

    using CCBScenePartsListButtonDelegate::pressedListButton;
    void pressedListButton(CCBScenePartsListButton* answer) override;

    void Scenario_end() override;
    void Scenario_fadeIn() override;
    // One flag answers for all scene timelines, so a question about a fade is also true while,
    // say, a quake runs.
    bool Scenario_isPlayingFadeIn() override { return m_isSceneAnimeRunning; }
    void Scenario_fadeOut() override;
    bool Scenario_isPlayingFadeOut() override { return m_isSceneAnimeRunning; }
    void Scenario_whiteIn() override;
    bool Scenario_isPlayingWhiteIn() override { return m_isSceneAnimeRunning; }
    void Scenario_whiteOut() override;
    bool Scenario_isPlayingWhiteOut() override { return m_isSceneAnimeRunning; }
    void Scenario_BG(const Story::CommandBG& command) override;
    void Scenario_charaImage(const Story::CommandCharaImage& command) override;
    void Scenario_charaPosition(const Story::CommandCharaPosition& command) override;
    void Scenario_playCharaAnime(const Story::CommandCharaAnime& command) override;
    bool Scenario_isPlayingCharaAnime(const Story::CommandWaitCharaAnime& command) override;
    void Scenario_stopCharaAnime(const Story::CommandStopCharaAnime& command) override;
    void Scenario_charaFront(const Story::CommandCharaFront& command) override;
    void Scenario_charaColor(const Story::CommandCharaColor& command) override;
    void Scenario_charaActive(const Story::CommandCharaActive& command) override;
    // Becomes false in the frame in which updateLight() brings the time to zero and sets the final
    // colours.
    bool Scenario_isCharaActivating() override { return m_lightSecondsLeft > 0; }
    void Scenario_showText(const Story::CommandShowText& command, const ScenarioMessage& message) override;
    // Stays true after the last character until a tap or an answer calls clearMessage(), so the
    // player can wait for the reader.
    bool Scenario_isShowingText() override { return m_hasMessage; }
    void Scenario_choice(const Story::CommandChoice& command, const ScenarioMessage& prompt,
        const ScenarioMessage& choice1, const ScenarioMessage& choice2) override;
    // NO_ANSWER until pressedListButton() stores 0 or 1; the next choice resets it.
    int Scenario_choise() override { return m_answer; }
    void Scenario_playSceneAnime(const Story::CommandSceneAnime& command) override;
    bool Scenario_isPlayingSceneAnime(const Story::CommandWaitSceneAnime&) override { return m_isSceneAnimeRunning; }
    void Scenario_stopSceneAnime(const Story::CommandStopSceneAnime& command) override;
    void Scenario_talkMode() override;
    void Scenario_narrationMode() override;
    void Scenario_showNarration(const Story::CommandShowNarration& command, const ScenarioMessage& message) override;
    bool Scenario_isShowingNarration() override { return m_narration == Narration::fadingIn; }
    // Only starts the fade. updateNarration() removes the lines once they are gone; with none on
    // show it returns to still at its next run.
    void Scenario_clearNarration() override { m_narration = Narration::fadingOut; }
    bool Scenario_isClearingNarration() override { return m_narration == Narration::fadingOut; }
    void Scenario_charaActiveInstant(const Story::CommandCharaActiveInstant& command) override;
    void Scenario_playBGM(const Story::CommandPlayBGM& command) override;
    void Scenario_playSE(const Story::CommandPlaySE& command) override;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    enum class Narration { still, fadingIn, fadingOut };
    static constexpr int NO_ANSWER = -1;

    // Slot 0 is the first figure and any other number the second, so a slot from the story can't
    // index outside the array.
    CCBScenePartsScenarioCharacter* figure(int slot) const { return m_figures[slot != 0]; }
    CCBScenePartsScenarioCharacter* otherFigure(int slot) const { return m_figures[slot == 0]; }
    void playSceneAnime(int anime);
    void updateInput();

    void setMessage(const ScenarioMessage& message, Story::TextSize size, Story::TextSpeed speed);
    void updateMessage(float seconds);
    void clearMessage();
    void updateLight(float seconds);
    void updateNarration();
    void updateSkip();

    void pressedButton(engine::Object* sender, unsigned event);
    void pressedSkipButton(engine::Object* sender, unsigned event);
    void pressedLogButton(engine::Object* sender, unsigned event);

    engine::Ref<CCBScenePartsScenarioBG> m_ccbPartsScenarioBG;
    std::array<engine::Ref<CCBScenePartsScenarioCharacter>, 2> m_figures;
    std::array<engine::Ref<CCBScenePartsButtonScenarioSelect>, 2> m_answers;
    engine::Ref<engine::Node> m_ccbCharacterNode, m_ccbTalkNode, m_ccbNarrationNode, m_ccbPageButton, m_ccbSelectNode;
    engine::Ref<engine::Node> m_ccbLogNode, m_ccbNamePlate;
    engine::Ref<engine::TextLabel> m_ccbFontText, m_ccbFontName;
    engine::Ref<engine::Control> m_ccbTouchArea;
    engine::Ref<engine::Button> m_ccbSkipButton, m_ccbLogButton, m_ccbLogBackButton;
    engine::Ref<CCBScenePartsListScrollView> m_ccbScrollView;
    engine::Ref<CCBScrollbarObj> m_ccbScrollBar;
    engine::Ref<engine::ColourLayer> m_ccbBlack, m_ccbWhite;

    RequestScenario m_request; // that plays
    ScenarioPlayer m_player{*this};
    ScenarioMessageLog m_log;
    bool m_isSceneAnimeRunning = false, m_isOver = false;
    // Above zero a skip is under way, and update() leaves the player, the texts and the light
    // alone.
    int m_skipFrames = 0; // that are left of the fade

    // The text window. Its times are frames of a sixtieth of a second.
    engine::Ref<ScenarioLabelFont> m_typewriter;
    bool m_hasMessage = false, m_isChoosing = false;
    float m_revealed = 0, m_speed = 1; // characters, and characters a frame
    // Counted down only after the text is complete; below zero the page mark or the answers are
    // already on show.
    float m_pageTimer = 0;             // from the last character until the reader may go on
    int m_answer = NO_ANSWER;

    // The light moves over to the figure in this slot.
    int m_litSlot = 0;
    float m_lightSecondsLeft = 0;
    // The colours at the start of the move. Each step blends from these and not from the last
    // result, so rounding doesn't add up.
    engine::Colour m_litFrom, m_dimmedFrom;

    Narration m_narration = Narration::still;
};

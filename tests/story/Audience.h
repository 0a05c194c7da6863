/*
 * Takes the place of the screen when a scenario is played in a test. Each command leaves a word in
 * one line of text, in the order in which the player gives them, so a test can compare a whole
 * scene with one string. Questions about whether something is still running leave no word and get
 * the same answer from a flag that the test sets. Nothing here changes that flag or the chosen
 * answer, so the test alone decides when the scenario may go on.
 */
#pragma once

#include "scenario/ScenarioPlayer.h"

// Performs nothing, and notes what it is asked to do.
struct Audience : ScenarioPlayerDelegate {
    // Words are parted by one space, with none in front of the first: a fade in followed by the
    // end reads "fadeIn end".
    void note(const std::string& what) { seen += (seen.empty() ? "" : " ") + what; }

    void Scenario_end() override { note("end"); }
    void Scenario_fadeIn() override { note("fadeIn"); }
    // Starting a fade does not make this true. A test that wants the player to wait has to set the
    // flag itself.
    bool Scenario_isPlayingFadeIn() override { return isBusy; }
    void Scenario_fadeOut() override { note("fadeOut"); }
    bool Scenario_isPlayingFadeOut() override { return isBusy; }
    void Scenario_whiteIn() override { note("whiteIn"); }
    bool Scenario_isPlayingWhiteIn() override { return isBusy; }
    void Scenario_whiteOut() override { note("whiteOut"); }
    bool Scenario_isPlayingWhiteOut() override { return isBusy; }
    // Notes the picture too, so that a test can tell one background from another.
    void Scenario_BG(const Story::CommandBG& command) override { note("place " + command.picture); }
    void Scenario_charaImage(const Story::CommandCharaImage&) override { note("charaImage"); }
    void Scenario_charaPosition(const Story::CommandCharaPosition&) override { note("charaPosition"); }
    void Scenario_playCharaAnime(const Story::CommandCharaAnime&) override { note("playCharaAnime"); }
    // The command is ignored: the answer is the same whichever animation is waited for.
    bool Scenario_isPlayingCharaAnime(const Story::CommandWaitCharaAnime&) override { return isBusy; }
    void Scenario_stopCharaAnime(const Story::CommandStopCharaAnime&) override { note("stopCharaAnime"); }
    void Scenario_charaFront(const Story::CommandCharaFront&) override { note("charaFront"); }
    void Scenario_charaColor(const Story::CommandCharaColor&) override { note("charaColor"); }
    void Scenario_charaActive(const Story::CommandCharaActive&) override { note("charaActive"); }
    bool Scenario_isCharaActivating() override { return isBusy; }
    void Scenario_showText(const Story::CommandShowText&, const ScenarioMessage& message) override
    {
        // The text itself is noted without a word in front, so a test sees the message as the
        // player passed it on. A text with spaces looks like several notes.
        note(message.text);
    }
    bool Scenario_isShowingText() override { return isBusy; }
    void Scenario_choice(
        const Story::CommandChoice&, const ScenarioMessage&, const ScenarioMessage&, const ScenarioMessage&) override
    {
        // The three messages are not noted, only that there was a choice.
        note("choice");
    }
    // Gives the answer at once and as often as it is asked, so a test sets it before the scenario
    // gets to the choice.
    int Scenario_choise() override { return answer; }
    void Scenario_playSceneAnime(const Story::CommandSceneAnime&) override { note("playSceneAnime"); }
    bool Scenario_isPlayingSceneAnime(const Story::CommandWaitSceneAnime&) override { return isBusy; }
    void Scenario_stopSceneAnime(const Story::CommandStopSceneAnime&) override { note("stopSceneAnime"); }
    void Scenario_talkMode() override { note("talkMode"); }
    void Scenario_narrationMode() override { note("narrationMode"); }
    void Scenario_showNarration(const Story::CommandShowNarration&, const ScenarioMessage&) override
    {
        // Unlike the text of a talk, that of a narration is not noted.
        note("showNarration");
    }
    bool Scenario_isShowingNarration() override { return isBusy; }
    void Scenario_clearNarration() override { note("clearNarration"); }
    bool Scenario_isClearingNarration() override { return isBusy; }
    void Scenario_charaActiveInstant(const Story::CommandCharaActiveInstant&) override { note("charaActiveInstant"); }
    void Scenario_playBGM(const Story::CommandPlayBGM&) override { note("playBGM"); }
    void Scenario_playSE(const Story::CommandPlaySE&) override { note("playSE"); }

    // Grows for as long as the object lives. A test that looks at one part of a scene has to clear
    // it before that part.
    std::string seen;
    // Shared by fades, texts and animations, so one cannot be running while another has ended.
    bool isBusy = false; // the answer to every question
    int answer = 0;
};

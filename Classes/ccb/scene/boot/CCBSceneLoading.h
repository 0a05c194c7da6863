#pragma once

#include "ccb/dialog/DialogObj.h"
#include "ccb/scene/base/CCBSceneLayer.h"
#include "save/SaveData.h"

#include <optional>

// Every road into the game passes here: the player's state and the tables of the game come anew from the server. A new
// player gets his first cards, and an interrupted quest goes on.
class CCBSceneLoading : public CCBSceneLayer {
public:
    // The card that the tutorial's power-up lesson raises, at the level from which the lesson completes it. Needs the
    // master data.
    static const SaveCharacterData* getTutorialPowerupCharacterSaveData();

    static CCBSceneLoading* create();

    void enter() override;
    void update(float seconds) override;
    void completedAnimationSequenceNamed(std::string_view timeline) override;
    void pressedDialogButtonName(std::string name) override;
    void completeDialogClose(engine::Object* dialog) override;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    // The player's state
    void downloadSaveMasterData();
    void onLoadSaveMasterDataCompleted(engine::Node* node, engine::Object* response);

    // The tables
    void downloadMasterFile();
    void onMasterDataDownloadCompleted(engine::Node* node, engine::Object* response);
    void decompressionMasterData();
    void failMasterData(int code, ConnectError error);

    void changeScene();

    // An interrupted quest
    using Step = void (CCBSceneLoading::*)();
    void loadStrageSaveData();
    void openDialog(const char* text, const std::vector<DialogBtnSeting>& buttons, const char* title = "");
    void askToResume();
    void askToDelete();
    void askToUpload();
    void answerResumeButton(const std::string& name);
    void uploadLocalSave();
    void connectTemporaryDelete();
    void resume();
    void openInterruptedScene();

    // A new player
    void newPlayer();
    void onHttpRequestNewPlayerCompleted(engine::Node* node, engine::Object* response);
    void saveLocalData(const QNHttpResponseData& reply);
    void sendTeams();
    void onHttpRequestTeamCompleted(engine::Node* node, engine::Object* response);

    engine::Ref<engine::Sprite> m_ccbSpriteDoorR, m_ccbSpriteDoorL;
    std::optional<std::string> m_masterFile; // waits for the frame that shows the indicator

    picojson::object m_temporarySaveData; // the server's copy of an interrupted quest; empty when it has none
    bool m_bLocalSaveBroken = false, m_bRestartFromTemporary = false;
    bool m_isUploadWanted = false; // of the battle's save, for support
    engine::Ref<DialogObj> m_pDialog;
    Step m_afterDialog = nullptr; // when it has closed
};

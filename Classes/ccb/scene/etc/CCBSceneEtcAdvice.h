#pragma once

#include "ccb/parts/base/CCBScenePartsListButton.h"
#include "ccb/scene/base/PageScreen.h"
#include "engine/node/Label.h"

class EtcButtonList;

// The help, a tree of topics: one with sub-items opens a list of them, any other its page in a dialog. The way back
// climbs one level and finds its list where it was.
class CCBSceneEtcAdvice : public PageScreen, private CCBScenePartsListButtonDelegate {
public:
    static inline picojson::object m_advices; // the topics on show, by id

    static CCBSceneEtcAdvice* create();
    CCBSceneEtcAdvice();

    void completedAnimationSequenceNamed(std::string_view timeline) override;
    void pressedBack(engine::Object* sender, unsigned event) override;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    void onEntry() override;
    void onExit() override;
    void answerButton(const std::string& name) override;

private:
    struct Level {
        std::string title;
        picojson::object topics;
        std::optional<engine::Point> offset = {}; // of its list, once a topic was chosen
    };

    void pressedListButton(CCBScenePartsListButton* row) override;
    void openMessageDialog(const std::string& subtitle, std::string description);
    void changeLevel();
    void showLevel();

    engine::Ref<engine::BitmapLabel> m_subtitle;
    EtcButtonList* m_list = nullptr; // the scroll view keeps it
    std::vector<Level> m_path;       // from the top to the one on show
};

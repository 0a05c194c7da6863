#pragma once

#include "ccb/parts/base/CCBScenePartslListContainer.h"
#include "ccb/parts/etc/CCBScenePartsButtonEtc.h"
#include "util/Delegating.h"

#include <picojson.h>

// A column of big buttons, one for each dictionary of the content, which is the row's user information. A list says
// what its entries are (contentMakeData) and how a row shows one.
class EtcButtonList : public CCBScenePartslListContainer,
                      public Delegating<CCBScenePartsListButtonDelegate>,
                      private CCBScenePartsListButtonDelegate {
public:
    void setMenuControlEnable(bool enabled);

protected:
    // An entry with "id", "title" and "islist" for each topic of a help text. One with only a subtitle is a page.
    void addTopics(const picojson::object& topics, std::string_view ignoredKey = {});
    virtual void dressRow(CCBScenePartsButtonEtc& row, const engine::Dictionary& entry); // shows its "title"

    void reloadContentSize() override;
    void createAllCell() override;
    void menuSceneInAnimetion(engine::Node* list, engine::Object* entry) override;

private:
    void pressedListButton(CCBScenePartsListButton* row) override;

    std::vector<engine::Ref<CCBScenePartsButtonEtc>> m_rows;
};

#pragma once

#include "ccb/parts/friend/RowList.h"

#include <vector>

class CCBScenePartsButtonFriend;

// The base of the lists of other players: a row for each dictionary of the content, and a note below them. A row's tag,
// its user tag and its leader's user data are its place in the content, wherever sorting has put it.
class PlayerList : public RowList {
public:
    CCBScenePartsButtonFriend* getButtonTag(int tag) const; // null when there is no such row
    void setButtonsTouchEnabled(bool on);
    void sortList(SortTargetButtonList target);
    void clear(); // takes rows and note away until the next reload

protected:
    PlayerList(int margin, const char* note) : RowList(margin), m_note(note) {}

    virtual void fillRow(CCBScenePartsButtonFriend& row, const engine::Dictionary& player) = 0; // with its own marks

    void createAllCell() override;

private:
    void createRow(int index);

    const char* const m_note;
    std::vector<SortOrderValueButtonList> m_sortOrderValues;
};

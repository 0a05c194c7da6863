#pragma once

#include "ccb/obj/card/ThumbnailSprite.h"
#include "ccb/parts/base/CCBScenePartsListButton.h"
#include "ccb/parts/base/CCBScenePartslListContainer.h"

#include <vector>

class CCBScenePartsButtonFriend;
enum class SortTargetButtonList;

// The base of the lists of other players: a row for each dictionary of the content, and a note below them. A row's tag,
// its user tag and its leader's user data are its place in the content, wherever sorting has put it.
class PlayerList : public CCBScenePartslListContainer,
                   public CCBScenePartsListButtonDelegate,
                   public ThumbnailSpriteDelegate {
public:
    static constexpr int ROW_HEIGHT = 60;

    CCBScenePartsButtonFriend* getButtonTag(int tag) const; // null when there is no such row
    void setButtonsTouchEnabled(bool on);
    void sortList(SortTargetButtonList target);
    void clear(); // takes rows and note away until the next reload

    void visit() override;

protected:
    // The margin is what the list is taller than its rows, in points.
    PlayerList(int margin, const char* note) : m_margin(margin), m_note(note) {}

    virtual void fillRow(CCBScenePartsButtonFriend& row, const engine::Dictionary& player) = 0; // with its own marks
    std::vector<CCBScenePartsButtonFriend*> rows() const;

    void reloadContentSize() override;
    void createAllCell() override;
    void menuSceneIdleAnimetion(engine::Node* list, engine::Object* element) override;
    void menuSceneInAnimetion(engine::Node* list, engine::Object* element) override;
    void menuSceneOutAnimetion(engine::Node* list, engine::Object* element) override;

private:
    void createRow(int index);
    engine::Point placeOfRow(int position) const;
    void runRow(engine::Object* element, const char* timeline, float noteX);

    const int m_margin;
    const char* const m_note;
    std::vector<SortOrderValueButtonList> m_sortOrderValues;
    engine::Ref<engine::BitmapLabel> m_noteLabel; // null without rows
};

#pragma once

#include "ccb/obj/card/ThumbnailSprite.h"
#include "ccb/parts/base/CCBScenePartsListButton.h"
#include "ccb/parts/base/CCBScenePartslListContainer.h"

#include <vector>

// The base of the lists of players and of mails: rows of one height that slide in and out, and notes that follow the
// last one. Each reload makes the rows anew. A row's tag is the "index" of its dictionary, wherever sorting has put it.
class RowList : public CCBScenePartslListContainer,
                public CCBScenePartsListButtonDelegate,
                public ThumbnailSpriteDelegate {
public:
    static constexpr int ROW_HEIGHT = 60;

    void visit() override;
    void thumbnailTapEvent(ThumbnailSprite* sender, engine::Touch* touch) override;
    void thumbnailLongTapEvent(ThumbnailSprite* sender, engine::Touch* touch) override;

protected:
    explicit RowList(int margin) : m_margin(margin) {}

    virtual ThumbnailSpriteDelegate* listener() const = 0; // who hears the rows now; null for nobody

    void addRow(CCBScenePartsListButton* row, int index); // hidden until it comes in
    // Centred so many points above where another row would be. A list without rows has no notes.
    void addNote(const char* text, float above);
    void addFollower(engine::Node* node, float y, int tag); // comes and goes with the last row
    void removeRows();
    void sortRows(std::vector<SortOrderValueButtonList>& orders, int key);
    ThumbnailSprite* createLeader(CharacterParameter& card, int index); // reports to the list; null for an unknown card
    engine::Point placeOfRow(int position) const;

    void reloadContentSize() override;
    void menuSceneIdleAnimetion(engine::Node* list, engine::Object* element) override;
    void menuSceneInAnimetion(engine::Node* list, engine::Object* element) override;
    void menuSceneOutAnimetion(engine::Node* list, engine::Object* element) override;

    int m_margin;          // what the list is taller than its rows, in points
    float m_firstRow = 86; // from the top, where the screen's caption lies over the list

private:
    void runRow(engine::Object* element, const char* timeline, float followerX);

    std::vector<engine::Node*> m_followers; // children
};

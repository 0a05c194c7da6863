#pragma once

#include "ccb/parts/card/CCBScenePartsThumbnailListView.h"

// The grids of the screens that fill teams and tidy the box.

// The cards for the selected place of the shown team.
class CCBScenePartsTeamSelectList : public CCBScenePartsThumbnailListView {
public:
    static CCBScenePartsTeamSelectList* create();

protected:
    bool isCreateListItem() const override { return false; }
    void setThumbnailParts() override;
};

// The cards for one of the three teams of a quest that takes three.
class CCBScenePartsListMatchlessQuestWarriorSelect : public CCBScenePartsThumbnailListView {
public:
    static CCBScenePartsListMatchlessQuestWarriorSelect* create();

    static void setThumbnailStyleForUsing(ThumbnailSprite* card); // marks the team that it stands in

protected:
    bool isCreateListItem() const override { return false; }
    void setThumbnailParts() override;
};

// Everything that the player owns.
class CCBScenePartsWarriorBoxList : public CCBScenePartsThumbnailListView {
public:
    static CCBScenePartsWarriorBoxList* create();
};

// What can be sold: no favourites, and nobody who is in a team.
class CCBScenePartsWarriorSellList : public CCBScenePartsThumbnailListView {
public:
    static CCBScenePartsWarriorSellList* create();

protected:
    void setThumbnailParts() override;
};

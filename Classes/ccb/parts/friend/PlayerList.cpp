#include "ccb/parts/friend/PlayerList.h"

#include "ccb/CCBFontNames.h"
#include "ccb/CCBTimelineNames.h"
#include "ccb/parts/friend/CCBScenePartsButtonFriend.h"
#include "ccb/scene/base/CCBSceneButtonList.h"
#include "common/QNCommon.h"
#include "engine/action/Actions.h"
#include "save/CharacterParameter.h"
#include "save/SaveData.h"

using namespace engine;

static constexpr float MIDDLE = 160, OUTSIDE = 480;

CCBScenePartsButtonFriend* PlayerList::getButtonTag(int tag) const
{
    return child<CCBScenePartsButtonFriend>(tag);
}

std::vector<CCBScenePartsButtonFriend*> PlayerList::rows() const
{
    std::vector<CCBScenePartsButtonFriend*> rows;
    for (Node* const node : children()) {
        if (node != m_noteLabel)
            rows.push_back(static_cast<CCBScenePartsButtonFriend*>(node));
    }
    return rows;
}

void PlayerList::setButtonsTouchEnabled(bool on)
{
    for (CCBScenePartsButtonFriend* const row : rows())
        row->m_ccbButton->setTouchEnabled(on);
}

// ---- Building

void PlayerList::clear()
{
    removeAllChildren();
    m_sortOrderValues.clear();
    m_noteLabel = nullptr;
}

void PlayerList::reloadContentSize()
{
    setContentSize({contentSize().width, static_cast<float>(ROW_HEIGHT * getContentCount() + m_margin)});
}

Point PlayerList::placeOfRow(int position) const
{
    static constexpr float FIRST_ROW = 86; // from the top, where the screen's caption lies over the list
    return {MIDDLE, contentSize().height - FIRST_ROW - ROW_HEIGHT * position};
}

void PlayerList::createAllCell()
{
    static constexpr int NOTE_TAG = 2000;

    clear();
    for (int index = 0; index < getContentCount(); ++index)
        createRow(index);
    if (getContentCount() == 0)
        return;
    m_noteLabel = BitmapLabel::create(m_note, FONT_WORDS_S);
    m_noteLabel->setPosition(OUTSIDE, placeOfRow(getContentCount()).y + 12);
    addChild(m_noteLabel, 0, NOTE_TAG);
}

void PlayerList::createRow(int index)
{
    Dictionary* const player = m_contentArray->at<Dictionary>(index);
    CCBScenePartsButtonFriend* const row = CCBScenePartsButtonFriend::readObjFile();
    if (!row || !row->m_ccbButton)
        return;
    row->setVisible(false);
    row->setPosition(placeOfRow(index));
    row->setDelegate(this);
    row->setUserTag(index);
    row->setUserInfo(player);
    row->setPlayer(player->text("name"), player->integer("rank"));
    row->m_ccbButton->setTouchPriority(row->m_ccbButton->touchPriority() + 1); // after the leader's icon

    CharacterParameter card;
    card.getCharacterParameterFromSaveData(QNCommon::leaderCard(*player->dictionary("leader")));
    m_sortOrderValues.push_back(calcSortOrder(*player, card, index));
    if (ThumbnailSprite* const leader = ThumbnailSprite::createWithCharacterParameter(&card)) {
        leader->setNewEnabled(false);
        leader->setUserData(index);
        leader->setDelegate(this);
        leader->setStyle(THUMBNAIL_STYLE_LV_DEFAULT);
        leader->setFavoriteEnabled(player->integer("favorite") == 1);
        row->setLeader(leader);
    }
    fillRow(*row, *player);
    addChild(row, 1, index);
}

// ---- Sorting

static std::optional<ThumbnailStyle> styleOf(SortTargetButtonList target)
{
    using enum SortTargetButtonList;
    static const std::map<SortTargetButtonList, ThumbnailStyle> STYLES = {{favourite, THUMBNAIL_STYLE_FAVORITE},
        {lastLogin, THUMBNAIL_STYLE_FAVORITE}, {attribute, THUMBNAIL_STYLE_FAVORITE}, {hp, THUMBNAIL_STYLE_HP},
        {attack, THUMBNAIL_STYLE_ATK}, {heal, THUMBNAIL_STYLE_HEAL}, {rarity, THUMBNAIL_STYLE_RARITY},
        {type, THUMBNAIL_STYLE_CHARATYPE}};
    const auto found = STYLES.find(target);
    return found == STYLES.end() ? std::nullopt : std::optional(found->second);
}

void PlayerList::sortList(SortTargetButtonList target)
{
    if (target == SortTargetButtonList::none)
        return;
    g_SortTargetButtonList = static_cast<int>(target);
    std::ranges::sort(m_sortOrderValues, compare);
    const std::optional<ThumbnailStyle> style = styleOf(target);
    for (int position = 0; position < std::ssize(m_sortOrderValues); ++position) {
        CCBScenePartsButtonFriend* const row = getButtonTag(m_sortOrderValues[position].tag);
        row->setPosition(placeOfRow(position));
        if (style && row->getLeader())
            row->getLeader()->setStyle(*style);
    }
}

// ---- Coming and going

void PlayerList::menuSceneIdleAnimetion(Node*, Object* element)
{
    runRow(element, CCB_TIMELINE_SCENEIDLE, MIDDLE);
}

void PlayerList::menuSceneInAnimetion(Node*, Object* element)
{
    runRow(element, CCB_TIMELINE_SCENEIN, MIDDLE);
}

void PlayerList::menuSceneOutAnimetion(Node*, Object* element)
{
    runRow(element, CCB_TIMELINE_SCENEOUT, OUTSIDE);
}

// The note follows the last row.
void PlayerList::runRow(Object* element, const char* timeline, float noteX)
{
    const int index = as<Dictionary>(element)->integer("index");
    CCBScenePartsButtonFriend* const row = getButtonTag(index);
    if (!row)
        return;
    row->setVisible(true);
    row->runAnimationsForSequenceNamed(timeline);
    if (index + 1 < getContentCount())
        return;
    m_noteLabel->stopActions();
    m_noteLabel->run(moveTo(Timelines::of(row)->runningDuration(), {noteX, m_noteLabel->y()}));
}

// A player may have a hundred friends: only the rows in the window are drawn.
void PlayerList::visit()
{
    if (!isVisible() || !m_scrollView)
        return;
    updateDrawTransform();
    draw();
    const float lowest = -y() - ROW_HEIGHT, highest = -y() + m_scrollView->contentSize().height + ROW_HEIGHT;
    for (Node* const node : children()) {
        if (node->y() > lowest && node->y() < highest)
            node->visit();
    }
}

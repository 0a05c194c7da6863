/*
 * Draws two views of a team: a full one with cards, sums, a chart and the leader's skill, and one
 * for a team still being filled. Both put a fresh thumbnail into each place on every refresh and
 * store the place number in it, which is how a tap is traced back to its place. The full panel
 * needs init before refresh, because init sets the delegate and the mode that refresh reads. The
 * filling panel is its own thumbnail delegate and hands taps to its delegater while touch is on.
 */
#include "ccb/parts/card/TeamPanels.h"

#include "ccb/CCBFontNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/parts/card/CardLabels.h"
#include "engine/core/Text.h"
#include "engine/node/Shapes.h"
#include "records/MatchlessTeamsData.h"
#include "save/CharacterParameter.h"
#include "save/StoredPlayer.h"
#include "save/TeamParameter.h"

#include <cmath>

using namespace engine;

LAYOUT_CLASS(CCBScenePartsTeamPanel);
LAYOUT_CLASS(CCBScenePartsTeamMemberSelectPanel);

// Indexed by place, with the leader at 0, so place 0 binds "_ccbNodeLeaderPos" and place 1
// "_ccbNodeMember1Pos".
static constexpr const char* PLACE_NAMES[SHOWN_PLACES] = {"Leader", "Member1", "Member2", "Member3"};

// Around the chart.
static constexpr struct {
    // The order of the entries matters: showChart joins each one to the next and the last to the
    // first, so moving one changes the shape.
    const char *end, *label;
    const int& (TeamParameter::*sum)() const;
} CHART[] = {
    {"_ccbNodeChartKan", "_ccbLabelAtkKan", &TeamParameter::getAtkKan},
    {"_ccbNodeChartHeal", "_ccbLabelHeal", &TeamParameter::getHeal},
    {"_ccbNodeChartGun", "_ccbLabelAtkGun", &TeamParameter::getAtkGun},
    {"_ccbNodeChartSyoku", "_ccbLabelAtkSyoku", &TeamParameter::getAtkSyoku},
    {"_ccbNodeChartGo", "_ccbLabelAtkGo", &TeamParameter::getAtkGo},
    {"_ccbNodeChartGi", "_ccbLabelAtkGi", &TeamParameter::getAtkGi},
};

static void showInPlace(Node* holder, int place, ThumbnailSprite* thumbnail, ThumbnailSpriteDelegate* delegate)
{
    showThumbnail(holder, thumbnail);
    if (!thumbnail)
        return;
    thumbnail->setDelegate(delegate);
    thumbnail->setUserData(place);
}

// ---- A team in full

CCBScenePartsTeamPanel* CCBScenePartsTeamPanel::createFromFile()
{
    return as<CCBScenePartsTeamPanel>(LayoutReader::read("interface/sceneparts/CCBScenePartsTeamPanel.ccbi"));
}

void CCBScenePartsTeamPanel::bindLayout(LayoutBindings& layout)
{
    for (int place = 0; place < SHOWN_PLACES; ++place) {
        layout.member(format("_ccbNode%sPos", PLACE_NAMES[place]), m_places[place].thumbnailPos);
        layout.member(format("_ccbLabel%sLv", PLACE_NAMES[place]), m_places[place].level);
        layout.member(format("_ccbLabel%sCost", PLACE_NAMES[place]), m_places[place].cost);
    }
    for (int axis = 0; axis < AXES; ++axis) {
        layout.member(CHART[axis].end, m_axes[axis].end);
        layout.member(CHART[axis].label, m_axes[axis].sum);
    }
    layout.member("_ccbNodeChartCenter", m_ccbNodeChartCenter);
    layout.member("_ccbLabelTotalCost", m_ccbLabelTotalCost);
    layout.member("_ccbLabelTotalHp", m_ccbLabelTotalHp);
    layout.member("_ccbLabelSkillName", m_ccbLabelSkillName);
    layout.member("_ccbLabelSkillText", m_ccbLabelSkillText);
    layout.member("_ccbLabelPage", m_ccbLabelPage);
    layout.member("_ccbSpriteTeamPanel", m_ccbSpriteTeamPanel);
    layout.member("_ccbFirstUnit", m_unitBadges[0]);
    layout.member("_ccbSecondUnit", m_unitBadges[1]);
    layout.member("_ccbThirdUnit", m_unitBadges[2]);
}

void CCBScenePartsTeamPanel::init(
    const SaveTeamData& team, int index, ThumbnailSpriteDelegate* delegate, bool isThreeTeam)
{
    m_thumbnailDelegate = delegate;
    m_isMatchlessTeamPanel = isThreeTeam;
    refresh(team, index);
}

void CCBScenePartsTeamPanel::refresh(const SaveTeamData& team, int index)
{
    TeamParameter sums;
    sums.calcTeamParameter(&team);
    for (int place = 0; place < SHOWN_PLACES; ++place)
        showPlace(place, sums.getParameter(place));
    showNumber(m_ccbLabelTotalHp, sums.getTotalHp());
    showChart(sums);
    showLeaderSkill(sums.getLeaderParameter());

    int pages = saveStore().getTeamCount();
    // Pages are counted over the three badges here, so index 1 reads "2/3" and shows the second
    // badge. The costs come from MatchlessTeamsData, not from the team passed in.
    if (m_isMatchlessTeamPanel) {
        pages = static_cast<int>(m_unitBadges.size());
        showCost(m_ccbLabelTotalCost, MatchlessTeamsData::getTeamTotalCost(),
            MatchlessTeamsData::getMatchlessPlayerTotalCost());
    } else {
        showCost(m_ccbLabelTotalCost, sums.getTotalCost(), sums.getTotalUserCost());
    }
    for (int unit = 0; unit < std::ssize(m_unitBadges); ++unit)
        showNode(m_unitBadges[unit], m_isMatchlessTeamPanel && unit == index);
    showText(m_ccbLabelPage, format("%d/%d", index + 1, pages));
}

void CCBScenePartsTeamPanel::showPlace(int place, CharacterParameter* card)
{
    const Place& nodes = m_places[place];
    // A missing leader gets a different picture from a missing member, and either way the level
    // and cost are hidden.
    ThumbnailSprite* const thumbnail = card         ? ThumbnailSprite::createWithCharacterParameter(card)
                                       : place == 0 ? ThumbnailSprite::createWithUnknownMFile()
                                                    : ThumbnailSprite::createWithEmptyFile();
    showInPlace(nodes.thumbnailPos, place, thumbnail, m_thumbnailDelegate);
    showNode(nodes.level, card != nullptr);
    showNode(nodes.cost, card != nullptr);
    if (!card)
        return;
    showLevel(nodes.level, *card);
    showText(nodes.cost, format("コスト%d", card->getCost()));
}

// How much of its axis a sum fills: a seventh at 0, all at about 5830, and more beyond.
static float chartReach(int sum)
{
    // A sum of 1000 gives ln 1320 = 7.185, times 29000 is about 208400, less 153000 is 55400, so
    // about 0.55 of the axis. The sum must be above -320 for the logarithm to exist, which
    // showChart ensures by raising negatives to 0.
    return static_cast<float>((std::log(sum + 320.0) * 29000 - 153000) / 100000);
}

void CCBScenePartsTeamPanel::showChart(const TeamParameter& sums)
{
    static constexpr ColourAlpha AREA{255, 255, 0, 255}, OUTLINE{255, 153, 51, 255}, GUIDE{77, 77, 77, 179};

    std::array<Point, AXES> ends, corners;
    for (int axis = 0; axis < AXES; ++axis) {
        const int sum = std::max((sums.*CHART[axis].sum)(), 0);
        showNumber(m_axes[axis].sum, sum);
        // The end's position serves as an offset from the chart's centre, so scaling it moves the
        // corner along its axis. With no end node both points fall on the centre.
        ends[axis] = m_axes[axis].end ? m_axes[axis].end->position() : Point{};
        corners[axis] = ends[axis] * chartReach(sum);
    }
    DrawNode* const chart = DrawNode::create();
    // Six triangles from the centre rather than one polygon, because a short axis between two long
    // ones makes the outline concave. The modulo joins axis 5 back to axis 0.
    for (int axis = 0; axis < AXES; ++axis)
        chart->polygon(std::array{Point{}, corners[axis], corners[(axis + 1) % AXES]}, AREA);
    for (int axis = 0; axis < AXES; ++axis)
        chart->line(corners[axis], corners[(axis + 1) % AXES], 1, OUTLINE);
    for (const Point end : ends)
        chart->line({}, end, 0.3f, GUIDE);
    showThumbnail(m_ccbNodeChartCenter, chart);
}

void CCBScenePartsTeamPanel::showLeaderSkill(CharacterParameter* leader)
{
    // Has to come before the name and text are read, since it works on the same card object.
    // Without a leader both texts are emptied.
    if (leader)
        takeEverydayLeaderSkill(*leader);
    showText(m_ccbLabelSkillName, leader ? leader->getLeaderSkillName() : "");
    showText(m_ccbLabelSkillText, leader ? leader->getLeaderSkillText() : "");
}

// ---- A team that is being filled

void CCBScenePartsTeamMemberSelectPanel::bindLayout(LayoutBindings& layout)
{
    for (int place = 0; place < SHOWN_PLACES; ++place)
        layout.member(format("_ccbNode%sPos", PLACE_NAMES[place]), m_places[place]);
    layout.member("_ccbLabelTotalCost", m_ccbLabelTotalCost);
    layout.member("_okButton", m_okButton);
    layout.control("pressedOK:", &CCBScenePartsTeamMemberSelectPanel::pressedOK);
}

static void markAsNext(Node* thumbnail)
{
    BitmapLabel* const mark = BitmapLabel::create("選択中", FONT_WORDS_S);
    mark->setColor({255, 164, 0});
    mark->setAnchor({0.5f, 0.5f});
    // With the centred anchor this puts the mark in the middle. As a child of the thumbnail it
    // goes when that is replaced.
    mark->setPosition(thumbnail->contentSize().width / 2, thumbnail->contentSize().height / 2);
    thumbnail->addChild(mark);
}

void CCBScenePartsTeamMemberSelectPanel::refresh(const SaveTeamData& team, int cost, int limit)
{
    showCost(m_ccbLabelTotalCost, cost, limit);
    for (int place = 0; place < SHOWN_PLACES; ++place) {
        const int card = team.*TEAM_PLACES[place];
        ThumbnailSprite* const thumbnail = card == NO_CARD ? ThumbnailSprite::createWithTeamMemberPanelWakuFile()
                                                           : ThumbnailSprite::createWithCharacterWithInventoryId(card);
        showInPlace(m_places[place], place, thumbnail, this);
        // firstEmptyPlace gives a single place, so at most one thumbnail bears the mark however
        // many are empty.
        if (thumbnail && place == firstEmptyPlace(team))
            markAsNext(thumbnail);
    }
}

// Thumbnails obey the flag, which thumbnailTapEvent checks, while the OK button is switched
// itself. The flag starts false, so taps are ignored until the owner turns touch on.
void CCBScenePartsTeamMemberSelectPanel::setTouchEnable(bool on)
{
    m_isTouchEnable = on;
    if (m_okButton)
        m_okButton->setTouchEnabled(on);
}

void CCBScenePartsTeamMemberSelectPanel::thumbnailTapEvent(ThumbnailSprite* sender, Touch*)
{
    if (!m_isTouchEnable || !m_delegater)
        return;
    // The delegater may refresh the panel during the call while this thumbnail's tap is still
    // being handled; the reference keeps it alive until the method returns.
    const Ref<ThumbnailSprite> replaced = sender; // by the refresh that follows
    // Set before the call because the delegater reads it through getSelectedCastType.
    m_selectedCastType = sender->userData();
    m_delegater->teamMemberSelectPanelThumbnailTapEvent(this);
}

void CCBScenePartsTeamMemberSelectPanel::thumbnailLongTapEvent(ThumbnailSprite* sender, Touch* touch)
{
    thumbnailTapEvent(sender, touch);
}

void CCBScenePartsTeamMemberSelectPanel::pressedOK(Object*, unsigned)
{
    if (m_delegater)
        m_delegater->teamMemberSelectPanelPressedOK(this);
}

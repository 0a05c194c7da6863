/*
 * Browses the master data on one screen with three levels: quests, the areas of a quest, and the
 * enemies of an area. m_hierarchy holds the ids chosen so far, and its length is the level.
 * Pressing a row adds an id, going back removes one, and both then call resetView() to build the
 * level afresh. The first two levels go through the static m_viewAreaEnemy, which the list reads
 * when it is reloaded; the third is one long text in a second scroll view.
 */
#include "ccb/scene/debug/CCBSceneViewAreaEnemy.h"

#include "ccb/CCBFontNames.h"
#include "ccb/CCBSceneManager.h"
#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "common/Json.h"
#include "common/MasterRows.h"

#include <map>

using namespace engine;

LAYOUT_CLASS(CCBScenePartsListViewAreaEnemy);
LAYOUT_CLASS(CCBSceneViewAreaEnemy);

void CCBScenePartsListViewAreaEnemy::contentMakeData()
{
    // Takes whatever the static holds at this moment, so the screen must fill it before it reloads
    // the list.
    addTopics(CCBSceneViewAreaEnemy::m_viewAreaEnemy);
}

// ---- What the master data says

static std::string captionOf(const picojson::object& table, const std::string& id)
{
    // An id of 12 with the name Forest becomes 【12】Forest.
    return "【" + id + "】" + json::text(json::object(table, id), "name");
}

static picojson::object quests()
{
    // Only a caption is kept for each quest, under "title"; the areas below use "subtitle"
    // instead.
    picojson::object entries;
    for (const auto& [id, row] : master().getQuestDatas())
        entries[id] =
            picojson::value(picojson::object{{"title", json::value(captionOf(master().getQuestDatas(), id))}});
    return entries;
}

static picojson::object areasOf(const std::string& questId)
{
    const picojson::object& areas = master().getAreaDatas();
    picojson::object entries;
    for (const auto& [id, row] : areas) {
        // Areas are not grouped by quest, so every one is looked at. The ids are compared as
        // texts, and a quest without areas gives an empty list.
        if (json::text(json::object(row), "quest_id") == questId)
            entries[id] = picojson::value(picojson::object{{"subtitle", json::value(captionOf(areas, id))}});
    }
    return entries;
}

static std::string getEnemyText(const std::string& areaId)
{
    MasterAreaData area;
    master().getAreaCommonData(areaId, &area);
    // The map also drops repeats: an area with the groups 10, 9, 0, 9 lists 10 and then 9, since
    // "10" sorts before "9" as text.
    std::map<std::string, int> groups; // in the order of their ids as texts, like all else here
    for (const int group : area.group) {
        // Zero and negative entries name no group to list.
        if (group > 0)
            groups.emplace(std::to_string(group), group);
    }
    std::string text;
    for (const auto& [groupId, group] : groups) {
        text += "group ID【" + groupId + "】\n";
        for (const auto& [id, pattern] : master().getBattlePatternDataFromGroupId(group)) {
            text += "-パターン ID[" + id + "]\n";
            for (const auto& [slot, value] : json::object(pattern)) {
                const picojson::object& enemy = json::object(value);
                text += "--" + json::text(enemy, "enemy_id") + "::" + json::text(enemy, "name") + "\n";
            }
        }
    }
    return text;
}

// ---- The screen

CCBSceneViewAreaEnemy::CCBSceneViewAreaEnemy()
    : FooterScreen({.readyAfter = {CCB_TIMELINE_SCENEIN}, .backTo = SCENE_ETC})
{}

void CCBSceneViewAreaEnemy::bindLayout(LayoutBindings& layout)
{
    FooterScreen::bindLayout(layout);
    layout.member("_ccbScrollView", m_ccbScrollView);
    layout.member("_ccbScrollViewText", m_ccbScrollViewText);
    layout.member("_subtitle", m_subtitle);
    layout.member("m_ccbScrollBar", m_ccbScrollBar);
    layout.control("pressedReturn:", &CCBSceneViewAreaEnemy::pressedReturn);
    layout.timeline(CCB_TIMELINE_SCENEIN);
    layout.timeline(CCB_TIMELINE_SCENEOUT);
}

void CCBSceneViewAreaEnemy::onEntry()
{
    // The list is the scroll view's container. It needs its delegate and m_list must be set before
    // resetView(), which reloads through it.
    m_list = as<CCBScenePartsListViewAreaEnemy>(m_ccbScrollView->container());
    m_list->setDelegate(this);
    resetView();
}

void CCBSceneViewAreaEnemy::setInputEnabled(bool on)
{
    m_ccbScrollView->setTouchEnabled(on);
    m_ccbScrollViewText->setTouchEnabled(on);
}

void CCBSceneViewAreaEnemy::resetView()
{
    // Length 0 shows the quests, 1 the areas of the quest, 2 the text of the area. Both lists
    // share one view, so only the last level needs the other.
    const bool isText = m_hierarchy.size() == 2;
    // showText() only adds a label, so the one from the last visit has to go first.
    m_ccbScrollViewText->container()->removeAllChildren();
    if (m_hierarchy.empty()) {
        m_subtitle->setText("クエスト一覧");
        m_viewAreaEnemy = quests();
    } else if (!isText) {
        m_subtitle->setText(captionOf(master().getQuestDatas(), m_hierarchy.back()));
        m_viewAreaEnemy = areasOf(m_hierarchy.back());
    } else {
        m_subtitle->setText(captionOf(master().getAreaDatas(), m_hierarchy.back()));
        // The hidden list is reloaded below as well, and this leaves it without rows.
        m_viewAreaEnemy.clear();
        showText(getEnemyText(m_hierarchy.back()));
    }
    m_list->reloadContainer();
    m_list->callMenuSceneIn(EtcButtonList::AT_ONCE);

    CCBScenePartsListScrollView* const shown = isText ? m_ccbScrollViewText : m_ccbScrollView;
    // Both views stay in the layout, so the hidden one is locked too and cannot take the touches
    // meant for the other.
    for (CCBScenePartsListScrollView* const view : {m_ccbScrollView.get(), m_ccbScrollViewText.get()}) {
        view->setVisible(view == shown);
        view->setTouchLockFlag(view != shown);
    }
    m_ccbScrollBar->follow(shown);
}

void CCBSceneViewAreaEnemy::showText(const std::string& text)
{
    const Size window = m_ccbScrollViewText->getViewContentSize();
    TextLabel* const label = TextLabel::create(text, FONT_TEXT, 12, {window.width, 0}, Align::left);
    // The container is never lower than the window, which keeps a short text at the top. With a
    // window of 300 and a label of 120, the height is 300 and the label hangs down from y = 300.
    const float height = std::max(label->contentSize().height, window.height);
    label->setAnchor({0, 1});
    label->setY(height);
    m_ccbScrollViewText->container()->addChild(label);
    m_ccbScrollViewText->container()->setContentSize({window.width, height});
    // Comes after the container has its new size, on which the place of the beginning depends.
    m_ccbScrollViewText->showBeginning();
}

void CCBSceneViewAreaEnemy::pressedListButton(CCBScenePartsListButton* row)
{
    // A press that comes while the list is moving does not count as a choice.
    if (m_ccbScrollView->getMoveFlag())
        return;
    const Ref<Node> replaced = row; // by the next level's rows
    playSe(SE_TAP);
    m_hierarchy.push_back(row->getUserInfo()->text("id"));
    resetView();
}

void CCBSceneViewAreaEnemy::pressedBack(Object* sender, unsigned event)
{
    // At the quests there is no level left to climb, so the base class leaves the screen.
    // pressedReturn() differs: it opens the debug menu from any level.
    if (m_hierarchy.empty()) {
        FooterScreen::pressedBack(sender, event);
        return;
    }
    playSe(SE_BACK);
    m_hierarchy.pop_back();
    resetView();
}

void CCBSceneViewAreaEnemy::pressedReturn(Object*, unsigned)
{
    CCBSceneManager::sharedCCBSceneManager()->openScene(SCENE_DEBUG);
}

#pragma once

#include "ccb/obj/quest/CCBQuestIcon.h"
#include "util/Delegating.h"

#include <vector>

class CCBScenePartsWorldDelegate {
public:
    virtual ~CCBScenePartsWorldDelegate() = default;
    virtual void selectIconMenu(CCBQuestIcon* icon) = 0;
};

// The country of one chapter: its picture, and an icon at the place of each quest that the player has reached.
class CCBScenePartsWorld : public engine::Node,
                           public engine::LayoutBound,
                           public CCBQuestIconDelegate,
                           public Delegating<CCBScenePartsWorldDelegate> {
public:
    static CCBScenePartsWorld* create();

    void reloadTexture(const std::string& file);
    engine::Sprite* getBgNode() const { return m_ccbBg; }
    void initArea(int world, int area);
    void myUpdate();
    void pressedIcon(CCBQuestIcon* icon) override;

    bool m_touchEnabled = false;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    engine::Ref<engine::Sprite> m_ccbBg;
    std::vector<engine::Ref<CCBQuestIcon>> m_icons; // that have a quest
};

// The picture of one area, with a mark on it.
class CCBScenePartsQuestArea : public engine::Node, public engine::LayoutBound {
public:
    static CCBScenePartsQuestArea* create();

    engine::Sprite* getBgNode() const { return m_ccbBg; }
    engine::Node* getPointMark() const { return m_ccbPoint; }

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    engine::Ref<engine::Sprite> m_ccbBg;
    engine::Ref<engine::Node> m_ccbPoint;
};

#pragma once

#include "ccb/parts/base/CCBScenePartsListButton.h"
#include "ccb/parts/base/CCBScenePartslListContainer.h"
#include "engine/node/Label.h"
#include "scenario/ScenarioMessage.h"

// One message of the backlog, with the answers that it offered. It hangs from its upper left corner.
class CCBScenePartsButtonScenarioLog : public CCBScenePartsListButton {
public:
    static CCBScenePartsButtonScenarioLog* create();

    void setLog(const ScenarioMessageLog::Log& entry);
    int getLineHeight() const { return m_lineHeight; }

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    engine::Ref<engine::TextLabel> m_ccbFontText, m_ccbFontName, m_ccbFontSelect0, m_ccbFontSelect1;
    int m_lineHeight = 0;
};

// What a story has said so far, the oldest at the top.
class CCBScenePartsListScenarioLog : public CCBScenePartslListContainer {
public:
    static CCBScenePartsListScenarioLog* create();

    void setLog(const ScenarioMessageLog* log) { m_log = log; }
    void resetContent() { reloadContainer(); }
    int getContentCount() const override { return m_log ? m_log->count() : 0; }

protected:
    void createAllCell() override;

private:
    const ScenarioMessageLog* m_log = nullptr; // the screen's; it only grows, so lines are made once
};

#pragma once

#include "ccb/CCBSceneHandler.h"
#include "ccb/obj/base/TouchLayer.h"
#include "engine/node/Label.h"
#include "engine/node/Sprite.h"
#include "save/SaveData.h"

#include <array>
#include <cstdint>

class CCBGaugeBarObj;
class DialogObj;

// The bar at the top of the main screens: the player's name, rank, gems and money, with gauges for experience, stamina
// and battle points. A touch shows the way to the next rank. Its gauges go on where the last screen's header stopped.
class CCBScenePartsHeader : public engine::Node, public CCBSceneHandler, public TouchLayerDelegate {
public:
    static CCBScenePartsHeader* create();
    ~CCBScenePartsHeader() override;

    void enter() override;
    void update(float seconds) override;

    void updateStatusHeader(); // every frame, and when a reply has changed the player's counters
    virtual bool getIsRankUp() const { return m_isRankUp; }
    virtual void setIsRankUp(bool rankUp) { m_isRankUp = rankUp; } // the next frame plays the effect
    // Set by a screen whose header enters the stage again without having been read anew.
    virtual bool getReEnterFlag() const { return m_reEnterFlag; }
    virtual void setReEnterFlag(bool reEnter) { m_reEnterFlag = reEnter; }

    // The quest result shows a snapshot of the player while it counts the gains up; all others show live values.
    static bool getNowPlayerUpdate() { return m_nowPlayerUpdate; }
    static void setNowPlayerUpdate(bool live) { m_nowPlayerUpdate = live; }
    static void setFixingPlayerData(const SavePlayerData& player, int64_t battlePointHealTime);

    void touchLayerBegin(engine::Point point) override { showNextRank(point); }
    void touchLayerMove(engine::Point point) override { showNextRank(point); }
    void touchLayerEnd(engine::Point point) override;
    void touchLayerCancel() override { touchLayerEnd({}); }

    static inline int64_t m_serverTime = 0; // of the last good reply

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    // They show what is missing: 0 is full.
    enum Gauge { EXP, STAMINA, BATTLE_POINT_1, BATTLE_POINT_2, BATTLE_POINT_3, GAUGES };

    static int missingExp();
    void showStamina();
    void showBattlePoints();
    void moveGauge(Gauge gauge, int percent);
    void setGauge(Gauge gauge, int percent); // at once
    void openHeaderDialog();
    void showNextRank(engine::Point touch);

    engine::Ref<engine::TextLabel> m_ccbLabelUsrName, m_ccbLabelHealText;
    engine::Ref<engine::BitmapLabel> m_ccbLabelRank, m_ccbLabelGem, m_ccbLabelMoney, m_ccbLabelStamina;
    engine::Ref<engine::Node> m_ccbNodeRank;
    // Until the next point of stamina and of battle points
    engine::Ref<engine::Node> m_ccbLabelHealTimeNode, m_ccbLabelBpTimeNode;
    engine::Ref<engine::BitmapLabel> m_ccbLabelHealTimeMin, m_ccbLabelHealTimeSec, m_ccbLabelBpTimeMin,
        m_ccbLabelBpTimeSec;
    engine::Ref<engine::Sprite> m_ccbSpriteHealTime;
    // The black gauges cover the empty part of the coloured bars.
    std::array<engine::Ref<CCBGaugeBarObj>, GAUGES> m_blackGauges;
    std::array<engine::Ref<engine::Sprite>, GAUGES> m_colouredBars;
    std::array<int, GAUGES> m_wantedPer{};
    engine::Ref<TouchLayer> m_ccbLayerHeader;

    engine::Ref<DialogObj> m_headerDialog;    // made at the first touch
    engine::Ref<engine::Node> m_rankUpEffect; // made at the first rank-up
    bool m_reEnterFlag = false, m_isRankUp = false;

    static inline bool m_nowPlayerUpdate = true;
    static inline SavePlayerData m_playerData; // what the header shows
    static inline int64_t m_battlePointHealTime = 0;
    static inline std::array<int, GAUGES> m_lastPer{}; // that the gauges showed last
};

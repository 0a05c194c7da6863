#pragma once

#include "SaveData.h"
#include "ccb/CCBSceneHandler.h"
#include "ccb/obj/TouchLayer.h"
#include "engine/node/Label.h"
#include "engine/node/Sprite.h"

#include <cstdint>

class CCBGaugeBarObj;
class DialogObj;

// The bar at the top of the main screens: the player's name, rank, gems and money, with gauges for experience, stamina
// and battle points. A touch shows the way to the next rank. Its gauges go on where the last screen's header stopped.
class CCBScenePartsHeader : public engine::Node, public CCBSceneHandler, public TouchLayerDelegate {
public:
    static CCBScenePartsHeader* create();
    ~CCBScenePartsHeader() override;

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

    static inline int m_serverTime = 0; // of the last good reply

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    engine::Ref<engine::TextLabel> m_ccbLabelUsrName, m_ccbLabelHealText;
    engine::Ref<engine::BitmapLabel> m_ccbLabelRank, m_ccbLabelGem, m_ccbLabelMoney, m_ccbLabelStamina;
    engine::Ref<engine::Node> m_ccbNodeRank;
    // Until the next point of stamina and of battle points
    engine::Ref<engine::Node> m_ccbLabelHealTimeNode, m_ccbLabelBpTimeNode;
    engine::Ref<engine::BitmapLabel> m_ccbLabelHealTimeMin, m_ccbLabelHealTimeSec, m_ccbLabelBpTimeMin,
        m_ccbLabelBpTimeSec;
    engine::Ref<engine::Sprite> m_ccbSpriteHealTime;
    // The black gauges cover the empty part of the coloured bars: 0 is full.
    engine::Ref<engine::Sprite> m_ccbSpriteExpBlue, m_ccbSpriteStaminaPink;
    engine::Ref<engine::Sprite> m_ccbSpriteBp1Pink, m_ccbSpriteBp2Pink, m_ccbSpriteBp3Pink;
    engine::Ref<CCBGaugeBarObj> m_ccbSpriteExpBlack, m_ccbSpriteStaminaBlack;
    engine::Ref<CCBGaugeBarObj> m_ccbSpriteBp1Black, m_ccbSpriteBp2Black, m_ccbSpriteBp3Black;
    engine::Ref<TouchLayer> m_ccbLayerHeader;

    engine::Ref<DialogObj> m_headerDialog;    // made at the first touch
    engine::Ref<engine::Node> m_rankUpEffect; // made at the first rank-up
    bool m_reEnterFlag = false, m_isRankUp = false;

    static inline bool m_nowPlayerUpdate = true;
    static inline SavePlayerData m_playerData; // what the header shows
    static inline int64_t m_battlePointHealTime = 0;
    static inline int m_lastExpPer = 0, m_lastStaminaPer = 0, m_lastBp1Per = 0, m_lastBp2Per = 0, m_lastBp3Per = 0;
};

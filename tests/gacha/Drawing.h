/*
 * Sets a player's gems and friend points to exact totals by granting the difference to what he
 * has, and goes through the home scene to reload the offers.
 */
#pragma once

#include "common/Json.h"
#include "common/QNCommon.h"
#include "desktop/play/Finder.h"
#include "tests/phone/Playing.h"

// A player before the gachas.
class Drawing : public Playing {
public:
    void have(const std::string& kind, int had, int wanted)
    {
        ASSERT_TRUE(play("grant " + kind + " " + std::to_string(wanted - had)));
    }
    void haveGems(int gems) { have("gems", player().stone, gems); }
    void havePoints(int points) { have("friend-points", player().friendPt, points); }
    void reloadOffers() { ASSERT_TRUE(play("open CCBSceneHome\n home")); }
};

#pragma once

#include "ccb/scene/card/growth/Composite.h"

// Feeds up to eight cards to one, which gains experience.
class CCBScenePowerUp {
public:
    static inline PowerUpCompositeData m_compositeData;
    static inline PowerUpResultData m_compositeResultData;

    static void initCompositeData() { m_compositeData = {}; }
    static void setCompositeData(const PowerUpCompositeData* data) { m_compositeData = *data; }
    static void getCompositeData(PowerUpCompositeData* data) { *data = m_compositeData; }
};

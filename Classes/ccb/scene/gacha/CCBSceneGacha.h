#pragma once

#include "ccb/scene/base/CCBSceneLayer.h"

// The choice of gachas.
class CCBSceneGacha : public CCBSceneLayer {
public:
    static void downloadCountClear() { m_nGachaBannerFileDownloadCount = 0; }

private:
    static inline int m_nGachaBannerFileDownloadCount = 0; // tries to fetch its banners since a main screen opened
};

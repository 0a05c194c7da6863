#pragma once

#include "ccb/scene/CCBSceneLayer.h"

class QNAssetsManager;

// The screen that downloads what the server's assets list marks as newer. The list itself is checked here for every
// screen whose reply brings one.
class CCBSceneAssetsDownload : public CCBSceneLayer {
public:
    static QNAssetsManager* sharedQNAssetsManager(); // made on first use
    static void purgeSharedQNAssetsManager();
    static void loadAssetsList(const picojson::object& list); // a reply's "assetsList"
    static bool checkAssetsVersion();                         // true when something must be downloaded

private:
    static engine::Ref<QNAssetsManager> m_SharedAssetsManager;
};

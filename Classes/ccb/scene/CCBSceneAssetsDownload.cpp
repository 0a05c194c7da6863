/*
 * Keeps one assets manager for all screens and passes the server's list and the version check to
 * it. After a purge the next call makes a new one, so do not hold its pointer across a purge.
 */
#include "ccb/scene/CCBSceneAssetsDownload.h"

#include "framework/QNAssetsManager.h"

engine::Ref<QNAssetsManager> CCBSceneAssetsDownload::m_SharedAssetsManager;

QNAssetsManager* CCBSceneAssetsDownload::sharedQNAssetsManager()
{
    if (!m_SharedAssetsManager)
        m_SharedAssetsManager = engine::create<QNAssetsManager>();
    return m_SharedAssetsManager;
}

void CCBSceneAssetsDownload::purgeSharedQNAssetsManager()
{
    m_SharedAssetsManager = nullptr;
}

void CCBSceneAssetsDownload::loadAssetsList(const picojson::object& list)
{
    sharedQNAssetsManager()->loadAssetsList(list);
}

bool CCBSceneAssetsDownload::checkAssetsVersion()
{
    return sharedQNAssetsManager()->checkVersion();
}

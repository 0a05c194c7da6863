/*
 * Keeps the last seen notice as an entry among the assets versions, loading them before access and
 * flushing them after a change.
 */
#include "ccb/scene/CCBSceneInformation.h"

#include "common/QNCommon.h"

static constexpr char SEEN_NOTICE[] = "infoview"; // kept among the versions of the assets

int CCBSceneInformation::getViewTag()
{
    QNCommon::loadAssetsVersion();
    return QNCommon::getAssetsVersion(SEEN_NOTICE);
}

void CCBSceneInformation::setViewTag(int notice)
{
    QNCommon::loadAssetsVersion();
    QNCommon::setAssetsVersion(SEEN_NOTICE, notice);
    QNCommon::flushAssetsVersion();
}

/*
 * Gives each test a fresh device and takes down, in order, the worker, the network and the
 * replaced Java methods, which are shared by the whole process.
 */
#include "tests/services/Device.h"

#include "common/QNCommon.h"
#include "engine/core/Threads.h"
#include "engine/java/Java.h"
#include "engine/net/HttpClient.h"
#include "framework/QNHttpClient.h"
#include "tests/services/Platform.h"

using namespace engine;

Device::Device()
{
    replacePlatform();
    QNCommon::clearUserId();
    QNCommon::loadAssetsVersion();
    java::takeCalls();
}

Device::~Device()
{
    QNCommon::removeThreadData();
    QNHttpClient::purgeSharedQNHttpClient();
    HttpClient::shared().setSender(nullptr);
    HttpClient::shared().shutdown();
    // Dropped after the shutdown, so what the network posted until then goes too.
    dropPosted();
    java::clearReplacements();
}

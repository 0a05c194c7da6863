/*
 * Asks the Java class CallLocal for the device's position and, separately, hands readings on
 * inside the game. The static calls keep no state here, while the dispatcher is one shared object
 * holding the last reading and a single delegate. The two halves do not call each other.
 */
#include "framework/QNLocationManager.h"

#include "engine/java/Java.h"

#include <cstdint>

using engine::java::callJava;

bool QNLocationManager::locationServicesEnabled()
{
    return callJava<bool>("CallLocal", "isEnabledGPSService", "()Z");
}

bool QNLocationManager::locationServiceAuthorized()
{
    return callJava<bool>("CallLocal", "isAuthorizedGPSService", "()Z");
}

void QNLocationManager::startUpdatingLocation()
{
    callJava("CallLocal", "openGPSService", "()V");
}

void QNLocationManager::stopUpdatingLocation()
{
    callJava("CallLocal", "closeGPSService", "()V");
}

QNLocation QNLocationManager::readLocation()
{
    QNLocation location;
    location.latitude = callJava<double>("CallLocal", "getGPSLatitude", "()D");
    location.longitude = callJava<double>("CallLocal", "getGPSLongitude", "()D");
    location.altitude = callJava<double>("CallLocal", "getGPSAltitude", "()D");
    location.speed = callJava<double>("CallLocal", "getGPSSpeed", "()D");
    location.accuracy = callJava<float>("CallLocal", "getAccuracy", "()F");
    location.bearing = callJava<float>("CallLocal", "getGPSBearing", "()F");
    // The signature ()J returns a 64-bit Java long, so the call must use int64_t before the value
    // becomes the double in QNLocation.
    location.time = static_cast<double>(callJava<int64_t>("CallLocal", "getGPSTime", "()J"));
    return location;
}

QNLocationManagerDelegateDispatcher* QNLocationManagerDelegateDispatcher::sharedDispatcher()
{
    static QNLocationManagerDelegateDispatcher dispatcher;
    return &dispatcher;
}

void QNLocationManagerDelegateDispatcher::didUpdateToLocation(const QNLocation& location)
{
    // Stored before the delegate runs, so getLocation() already gives the new reading inside the
    // callback.
    m_location = location;
    if (m_delegate)
        m_delegate->didUpdateToLocation(m_location);
}

void QNLocationManagerDelegateDispatcher::didFailWithError()
{
    // An error leaves m_location alone, so getLocation() still gives the last reading.
    if (m_delegate)
        m_delegate->didFailWithError();
}

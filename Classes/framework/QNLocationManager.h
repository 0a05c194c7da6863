#pragma once

#include "engine/core/Object.h"

// The device's place, reported by the platform. No screen uses it yet.
struct QNLocation {
    double latitude = 0, longitude = 0, altitude = 0;
    double speed = 0, accuracy = 0, bearing = 0;
    double time = 0;
};

class QNCCLocation : public engine::Object {
public:
    explicit QNCCLocation(const QNLocation& location = {}) : location(location) {}

    QNLocation location;
};

class QNLocationManagerDelegate {
public:
    virtual ~QNLocationManagerDelegate() = default;
    virtual void didUpdateToLocation(const QNLocation& location) {}
    virtual void didFailWithError() {}
};

class QNLocationManager {
public:
    static bool locationServicesEnabled();
    static bool locationServiceAuthorized();
    static void startUpdatingLocation();
    static void stopUpdatingLocation();
    static QNLocation readLocation(); // what the platform measured last
};

// Keeps the last reading and passes it on.
class QNLocationManagerDelegateDispatcher {
public:
    static QNLocationManagerDelegateDispatcher* sharedDispatcher();
    void setDelegate(QNLocationManagerDelegate* delegate) { m_delegate = delegate; }
    const QNLocation& getLocation() const { return m_location; }

    void didUpdateToLocation(const QNLocation& location);
    void didFailWithError();

private:
    QNLocationManagerDelegate* m_delegate = nullptr;
    QNLocation m_location;
};

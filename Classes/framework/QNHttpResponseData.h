#pragma once

#include <cstdint>
#include <picojson.h>
#include <string>

namespace engine {
class HttpResponse;
class Object;
}

// One parsed reply of the game server, made on the stack of the selector that receives it. Getters answer their default
// for what is missing, has another type, or could not be parsed.
class QNHttpResponseData {
public:
    // What the completion selector received. An empty body reads as success at the device's own time.
    explicit QNHttpResponseData(engine::Object* response);

    engine::HttpResponse* getResponse() const { return m_response; }
    bool isParsed() const { return m_parsed; }
    const picojson::value& getDocument() const { return m_document; }

    bool isKey(const std::string& name) const;
    int getIntegerObject(const std::string& name, int missing = 0) const;
    int64_t getTimeObject(const std::string& name, int64_t missing = 0) const;
    bool getBool(const std::string& name) const;
    std::string getStringObject(const std::string& name) const;
    // False leaves the target as it is.
    bool getArrayObject(picojson::array& target, const std::string& name) const;
    bool getObject(picojson::object& target, const std::string& name) const;

    int getResultCode() const;
    bool setResultCode(int code); // false when there is no parsed reply to write into
    int getServerTime() const;
    int getStamina() const;
    int getStaminaHealTime() const;
    int getBattlePoint() const;
    int getBattlePointHealTime() const;
    int getOrb() const;
    int getOrbHealTime() const;
    std::string getSessionKey() const;
    std::string getChecked() const; // the server's reading of a name it refused
    std::string getAuthHash() const;
    std::string getUserID() const;
    std::string getRebootId() const;
    std::string getRebootMessage() const;
    std::string getMaintenanceEndTime() const; // "0" when the reply could not be parsed

    void logOutDataValue() const {} // for a debugger

private:
    picojson::value m_document;
    engine::HttpResponse* m_response; // outlives this
    bool m_parsed = false;
};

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

    const picojson::object& getBody() const; // empty when the document is no object

    bool isKey(const std::string& name) const;
    int getIntegerObject(const std::string& name, int missing = 0) const;
    int64_t getTimeObject(const std::string& name, int64_t missing = 0) const;
    bool getBool(const std::string& name) const;
    std::string getStringObject(const std::string& name) const;
    // False leaves the target as it is.
    bool getArrayObject(picojson::array& target, const std::string& name) const;
    bool getObject(picojson::object& target, const std::string& name) const;

    int getResultCode() const { return getIntegerObject("result_code"); }
    bool setResultCode(int code); // false when there is no parsed reply to write into
    int64_t getServerTime() const { return getTimeObject("servertime"); }
    int getStamina() const { return getIntegerObject("apiexecutedstamina"); }
    int64_t getStaminaHealTime() const { return getTimeObject("staminaheal_time"); }
    int getBattlePoint() const { return getIntegerObject("apiexecuted_battle_point"); }
    int64_t getBattlePointHealTime() const { return getTimeObject("battle_point_heal_time"); }
    int getOrb() const { return getIntegerObject("apiexecuted_orb"); }
    int64_t getOrbHealTime() const { return getTimeObject("orb_heal_time"); }
    std::string getSessionKey() const { return getStringObject("session_key"); }
    std::string getChecked() const { return getStringObject("checked"); } // the server's reading of a name it refused
    std::string getAuthHash() const { return getStringObject("hashcode"); }
    std::string getUserID() const { return getStringObject("usrId"); }
    std::string getRebootId() const { return getStringObject("reboot_id"); }
    std::string getRebootMessage() const { return getStringObject("message"); }
    // "0" when the reply could not be parsed
    std::string getMaintenanceEndTime() const { return m_parsed ? getStringObject("maintenance_end_time") : "0"; }

    void logOutDataValue() const {} // for a debugger

private:
    picojson::value m_document;
    engine::HttpResponse* m_response; // outlives this
    bool m_parsed = false;
};

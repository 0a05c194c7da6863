/*
 * Keeps three static switches for the menus, all off until readRestrictions() sets them from a
 * reply. That function gives the first two the same value, but they are stored apart and their
 * setters can make them differ.
 */
#pragma once

#include <picojson.h>

// What the server allows the menus to offer.

void readRestrictions(const picojson::object& restrictions); // a reply's "getrestriction"

class InviteData {
public:
    static inline bool isInvite = false;

    static bool getIsInvite() { return isInvite; }
    static void setIsInvite(bool offered) { isInvite = offered; }
};

class GetInvitationData {
public:
    static inline bool isInvitationCode = false;

    static bool getIsInvitationCode() { return isInvitationCode; }
    static void setIsInvitationCode(bool offered) { isInvitationCode = offered; }
};

class SerialCodeData {
public:
    static inline bool isSeriaCode = false;

    static bool isSerialCode() { return isSeriaCode; }
    static void setSerialCode(bool offered) { isSeriaCode = offered; }
};

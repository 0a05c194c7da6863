/*
 * Keeps three independent switches in static fields with plain getters and setters, so a value set
 * anywhere holds for the whole program until the next call replaces it.
 */
#pragma once

// What the server allows the menus to offer.

class InviteData {
public:
    static bool isInvite;

    static bool getIsInvite() { return isInvite; }
    static void setIsInvite(bool offered) { isInvite = offered; }
};

class GetInvitationData {
public:
    static bool isInvitationCode;

    static bool getIsInvitationCode() { return isInvitationCode; }
    static void setIsInvitationCode(bool offered) { isInvitationCode = offered; }
};

class SerialCodeData {
public:
    static bool isSeriaCode;

    static bool isSerialCode() { return isSeriaCode; }
    static void setSerialCode(bool offered) { isSeriaCode = offered; }
};

/*
 * Turns a reply's numbers into menu switches, any nonzero number meaning on; one number drives
 * both invitation switches.
 */
#include "records/InviteData.h"

#include "common/Json.h"

void readRestrictions(const picojson::object& restrictions)
{
    const bool invites = json::integer(restrictions, "is_baner_visible") != 0;
    InviteData::setIsInvite(invites);
    GetInvitationData::setIsInvitationCode(invites);
    SerialCodeData::setSerialCode(json::integer(restrictions, "is_serial_visible") != 0);
}

#pragma once

namespace server {

// What a user's state knows of other devices than his present one.
inline constexpr char MAY_RENEW[] = "mayrenew";     // he was told to bring a new device id
inline constexpr char NEXT_DEVICE[] = "nextdevice"; // that id; it speaks for him too until one of the two is confirmed
inline constexpr char FORMER_DEVICES[] = "formerdevices"; // as keys: those that his account has moved away from

}

#pragma once

// What replies say of an account, a device and a player's answers.

// The "uuid_status": what a device does about its id.
enum DeviceIdStatus { DEVICE_ID_STAYS = 0, DEVICE_ID_RENEWS = 1, DEVICE_ID_CONFIRMS = 2 };

// The "transition_flg" of an account that has moved to another device. With any other the player has to choose.
enum TransitionFlag { CLEAN_UP_PENDING = 1, NOTHING_PENDING = 2 };

// The "review": whether the player goes to write one in the platform's store.
enum ReviewAnswer { REVIEW_NOT_ASKED = 0, REVIEW_WRITES = 1, REVIEW_DECLINED = 2 };

// The "type" of a serial code: what it has brought.
enum SerialCodeType { CODE_FOR_PRESENT = 1, CODE_FOR_GACHA = 2 };

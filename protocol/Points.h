#pragma once

// How many seconds a point takes to grow back.
inline constexpr int STAMINA_INTERVAL = 300, BATTLE_POINT_INTERVAL = 1200, ORB_INTERVAL = 10800;

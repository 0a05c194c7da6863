#pragma once

// The effects that the battle's rules and the screens name.

// For the player's fingers
inline constexpr char SE_TAP[] = "se/se_00001";
inline constexpr char SE_REFUSED[] = "se/se_00002";
inline constexpr char SE_BACK[] = "se/se_01001";
inline constexpr char SE_PAGE[] = "se/se_01002";

// In a battle
inline constexpr char SE_DROP_MOVED[] = "se/se_02001";
inline constexpr char SE_TARGET[] = "se/se_02005"; // an enemy is chosen
inline constexpr char SE_SKILL_READY[] = "se/se_02016";
inline constexpr char SE_STRENGTHENED[] = "se/se_02031"; // an attack or a recovery grows, a leader skill acts
inline constexpr char SE_RECOVERY[] = "se/se_02015";
inline constexpr char SE_DAMAGE[] = "se/se_02014"; // to the player's team
inline constexpr char SE_ENEMY_FALLS[] = "se/se_02013";
inline constexpr char SE_FIRST_MARCH[] = "se/se_02024_22"; // to the first wave
inline constexpr char SE_MARCH[] = "se/se_02024_29";
inline constexpr char SE_BOSS_WARNING[] = "se/se_02025";

#pragma once

// What lies over what in a battle, from behind. The screen's layout places its own nodes between these.
namespace puzzleZ {

// On the field, the screen's part centre
inline constexpr int ENEMIES = 580;  // less their y: the lower, the nearer
inline constexpr int MEMBERS = 1131; // and up to 2 more: the lower, the nearer
inline constexpr int ACTING_MEMBER = 1134;
inline constexpr int STATUS_ICONS = 1135;
inline constexpr int TARGET_MARKER = 1150;
inline constexpr int TREASURE = 1160;
inline constexpr int ITEM = 1165;
inline constexpr int CUT_IN = 1180;
inline constexpr int CARD_SOUL = 1194;
inline constexpr int MENU = 1200;
inline constexpr int WAVE_BANNER = 1222;
inline constexpr int HP_BAR = 1230;
inline constexpr int DROPS = 1250; // the lowest of them
inline constexpr int BOARD_FADE = 1255;
inline constexpr int SKILL_BLACK = 1256;
inline constexpr int SOLDIERS = 1300;
inline constexpr int CHARGE_FLAME = 1302;
inline constexpr int DECK_BANNER = 1400;
inline constexpr int BOSS_WARNING = 1430;
inline constexpr int CHARGED_MEMBER = 1448;
inline constexpr int CHARGED_SOLDIER = 1450;
inline constexpr int FINISHER_USER = 1490;
inline constexpr int SKILL_MATERIAL = 1491;
inline constexpr int HP_LABEL = 1500;
inline constexpr int HP_RECOVERY = 1501;
inline constexpr int HP_DAMAGE = 1502;
inline constexpr int DAMAGE_COUNTERS = 1630;
inline constexpr int COMBO = 1740;
inline constexpr int BOARD_MASK = 1900;
inline constexpr int TIME_STOP = 1902;
inline constexpr int MOVE_ARROW = 1903;
inline constexpr int STATUS_DIALOG = 1905;
inline constexpr int SKILL_DIALOG = 1906;
inline constexpr int FINGER_ARROW = 1907;
inline constexpr int SCREEN_FADE = 1909;
inline constexpr int CONTINUE_DIALOGS = 1910;
inline constexpr int OWN_DIALOGS = 1911;
inline constexpr int SKILL_INFO = 1912;
inline constexpr int TEAM_EFFECTS = 3001;
inline constexpr int EFFECTS = 3002; // and the numbers of hits
inline constexpr int GREY_OUT = 3500;
inline constexpr int POINTED_OUT = 3501; // what the tutorial lifts above it

// On the edge-to-edge node
inline constexpr int NAVIGATOR = 1910;
inline constexpr int CLEAR = 2600;
inline constexpr int GAME_OVER = 2601;
inline constexpr int GEM_SHOP = 3000;
inline constexpr int TUTORIAL_NAVIGATOR = 3800;

}

#pragma once

// The grounds that several screens stand on.
inline constexpr char BACKGROUND_MENU[] = "images/layout/background001.jpg";
inline constexpr char BACKGROUND_GACHA[] = "images/layout/background002.jpg";
inline constexpr char BACKGROUND_SHOP[] = "images/layout/background004.jpg";
inline constexpr char BACKGROUND_TOWER[] = "images/layout/background005.jpg";
inline constexpr char BACKGROUND_QUEST_LISTS[] = "images/layout/quest_bg.png"; // of special and character quests
inline constexpr char BACKGROUND_DOWNLOAD[] = "images/layout/bg_download.png"; // of my page too

#pragma once

#include <array>

inline constexpr int ASSETS_EXPLAIN_CHAR_NUM = 10;

// Who introduce themselves on the download screen.
struct DownloadHero {
    int id; // names the layout of the figure
    const char *name, *text;
};

extern const std::array<DownloadHero, ASSETS_EXPLAIN_CHAR_NUM> DOWNLOAD_HEROES;

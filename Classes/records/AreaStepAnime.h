#pragma once

#include <string>
#include <vector>

// Areas whose unlock animation was shown since the last visit to the home screen.
class AreaStepAnime {
public:
    static inline std::vector<std::string> areaStepAnimeList;

    static void clear() { areaStepAnimeList.clear(); }
    static void addFinishedStepAnime(const std::string& areaId); // also into the save document
};

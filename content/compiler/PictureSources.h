#pragma once

#include "content/compiler/Expander.h"

#include <map>
#include <picojson.h>

namespace content {

// A picture as the game names it, with the drawing that it is rendered from.
struct Picture {
    std::string name;  // "images/layout/back.png"; within a sheet only "coin.png"
    std::string sheet; // "images/layout/icons.plist", or empty for a file of its own
    std::string svg;
    Place place;
};

// The drawings of a folder:
//   images/layout/back.svg        becomes images/layout/back.png
//   images/layout/sky.jpg.svg     becomes images/layout/sky.jpg
//   images/icons.sheet/coin.svg   becomes the frame coin.png of the sheet images/icons.plist
//   images/layout/stars.yaml      {template: star, series: {…}}: one picture for each number, drawn as
//                                 templates/star.svg
//   style.yaml                    what "$(name)" stands for in all drawings
//
// A series may go over the rows of a table of the packed world, whose columns are names then:
//   {name: ch_$(id)_icon, rows: character_data, alike: group}
// "id" is the row's without its letters; n counts the rows, those that are alike in a column as one.
//
// A drawing takes in a template with <?include parts/faces?>; the name may be filled in too.
class PictureSources {
public:
    PictureSources(const std::filesystem::path& folder, const std::filesystem::path& root,
        const std::filesystem::path& world = {});

    const std::vector<Picture>& all() const { return m_pictures; }
    const Picture* find(const std::string& name) const;
    std::string sheetOf(const std::string& name) const;
    std::string cardId(const std::string& title) const; // by crown and name, without its letters; empty when unknown
    // What a series yields, be it over numbers or over rows of the world.
    std::vector<SeriesItem> itemsOf(const Source& series) const;

private:
    void readStyle(const std::filesystem::path& file);
    void add(Picture picture);
    void addSeries(const std::filesystem::path& file, const std::string& folderName, const std::string& sheet);
    const picojson::value* findTable(const std::string& table) const; // of the world; null without it
    std::vector<SeriesItem> rowsOf(const Source& series, const Source& table) const;
    std::string draw(const std::string& templateName, const Place& place, const NamesRef& names, int depth = 0) const;
    std::string expand(
        const std::filesystem::path& file, const Place& place, const NamesRef& names, int depth = 0) const;

    std::filesystem::path m_folder, m_root;
    NamesRef m_style;
    picojson::value m_world;
    std::vector<Picture> m_pictures;
    std::map<std::string, size_t> m_byName;
};

}

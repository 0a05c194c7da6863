/*
 * Packs the sources of one folder into the files that the game loads, with one method for each
 * sort of content. Each reads its own sources and passes finished bytes to m_output, while
 * m_pictures answers which pictures exist and m_cache keeps drawn work between runs. References to
 * missing sources are gathered in `problems`, so packing goes on after them. finish() must be
 * called once, after all the pack methods.
 */
#include "content/compiler/Packing.h"

#include "content/compiler/BitmapFont.h"
#include "content/compiler/Expander.h"
#include "content/compiler/Particles.h"
#include "content/compiler/Sheet.h"
#include "content/compiler/Story.h"
#include "content/compiler/Values.h"

#include <iostream>

namespace content {

namespace fs = std::filesystem;

namespace {
    // The folder names end in a slash because paths are made by joining texts, as in ASSETS +
    // layoutPath(...).
    constexpr char ASSETS[] = "Published-Android/";
    constexpr char PAGES[] = "html/";
    constexpr char FONTS[] = "fonts.yaml";
    constexpr char RESOLUTION_FOLDER[] = "resources-auto";

    // The game looks for pictures of its resolution in a folder directly above the file.
    std::string inResolutionFolder(const fs::path& name)
    {
        // "images/a.png" becomes "images/resources-auto/a.png", and "a.png" becomes
        // "resources-auto/a.png".
        return (name.parent_path() / RESOLUTION_FOLDER / name.filename()).generic_string();
    }

    template <class Call>
    void forEachFile(const fs::path& folder, Call call)
    {
        for (const fs::path& file : filesBelow(folder))
            call(file, file.lexically_relative(folder));
    }

    // {size: 13, outline: 1, bold: 0.3, characters: "0123456789"}
    FontStyle readStyle(const Source& source, const std::string& usualCharacters)
    {
        FontStyle style;
        // A font's own `characters` replace the usual ones and do not add to them, so a font for
        // digits alone stays small.
        std::string characters = usualCharacters;
        for (const Source::Field& field : source.fields) {
            if (field.name == "characters")
                characters = field.value.text;
            else if (field.name == "size")
                style.size = smallNumber(field.value);
            else if (field.name == "outline")
                style.outline = smallNumber(field.value);
            else if (field.name == "bold")
                style.bold = smallNumber(field.value);
            else if (field.name == "ink")
                style.ink = readValue(Form::boolean, field.value).boolean();
            else
                throw SourceError(field.value.place, "a font has no '" + field.name + "'");
        }
        style.characters = engine::utf8::decode(characters);
        return style;
    }

    DrawnFont cachedFont(const std::string& name, const fs::path& fontFile, const FontStyle& style, Cache& cache)
    {
        // Each value that readStyle() sets is part of the key. A new style field has to be added
        // here as well, or a font whose style changed would be answered with the old drawing.
        const std::string key = Cache::key(engine::format("%s %s %f %f %f %d ", name.c_str(), fontFile.c_str(),
                                               style.size, style.outline, style.bold, style.ink)
                                           + engine::utf8::encode(style.characters));
        const auto pageKey = [&](size_t page) { return key + "-" + std::to_string(page); };

        DrawnFont font;
        // The number of pages is not stored: pages are asked for as "-0", "-1" and so on until one
        // is missing.
        while (std::optional<std::string> page = cache.find(pageKey(font.pages.size())))
            font.pages.push_back(std::move(*page));
        // Without a description the stored pages may be incomplete, for instance after a run that
        // broke off. The font is then drawn again, and the assignment below drops the pages found
        // so far.
        font.description = cache.find(key).value_or("");
        if (!font.description.empty())
            return font;

        font = drawFont(name, fontFile, style);
        for (size_t page = 0; page < font.pages.size(); page++) {
            cache.find(pageKey(page)); // or it is forgotten at the end
            cache.store(pageKey(page), font.pages[page]);
        }
        cache.store(key, font.description); // last: it says that the pages are whole
        return font;
    }
}

// Members are initialised in the order of their declaration, not of this list, so the class has to
// declare m_sources first, then m_root, and both ahead of m_pictures. The root is the folder above
// the sources, so that places in messages begin with the name of the source folder.
Packing::Packing(fs::path sources, const fs::path& output, const fs::path& work)
    : m_sources(std::move(sources)),
      m_root(m_sources.parent_path()),
      m_output(output, work / "written.txt"),
      m_cache(work / "cache"),
      m_pictures(m_sources / "pictures", m_root, output / "world.json")
{}

void Packing::packLayouts(const fs::path& contractFile)
{
    const Contract contract(parseSource(readFile(contractFile), contractFile.filename()));
    const LayoutList list(readSource(m_sources / "layouts.yaml", m_root));
    const auto sheetOf = [&](const std::string& picture) { return m_pictures.sheetOf(picture); };
    const auto itemsOf = [&](const Source& series) { return m_pictures.itemsOf(series); };
    // The compiler holds the contract and the list by reference, so both have to outlive it.
    LayoutCompiler compiler(contract, list, sheetOf, itemsOf, problems);
    const std::vector<Layout> layouts = compiler.compile(m_sources / "layouts", m_root);
    const Source fonts = readSource(m_sources / FONTS, m_root);
    for (const Layout& layout : layouts) {
        // Written before its references are checked: a layout with a missing picture still reaches
        // the output, and only `problems` tells of it.
        m_output.write(ASSETS + layoutPath(layout.name), layout.file.write());
        for (const Layout::Use& use : layout.pictures)
            checkPicture(use);
        for (const Layout::Use& use : layout.fonts) {
            // packFonts() copies TEXT_FONT as it is, so it needs no entry. Other fonts are looked
            // up by their stem: "font/small.fnt" needs the field `small`, from which packFonts()
            // makes that very file.
            if (use.name != TEXT_FONT && !fonts.find(fs::path(use.name).stem().string()))
                problems.error(use.place, "the font '" + use.name + "' has no source");
        }
        for (const Layout::Use& use : layout.particles) {
            // Layouts name the packed file, so the ending is exchanged to find the source:
            // "fx/fire.plist" needs particles/fx/fire.yaml.
            if (!fs::exists((m_sources / "particles" / use.name).replace_extension(".yaml")))
                problems.error(use.place, "the particles '" + use.name + "' have no source");
        }
    }
    std::cout << layouts.size() << " layouts\n";
}

void Packing::checkPicture(const Layout::Use& use)
{
    // An empty name stands for no picture and is no error.
    if (!use.name.empty() && !m_pictures.find(use.name))
        problems.error(use.place, "the picture '" + use.name + "' has no source");
}

void Packing::packPictures()
{
    const std::vector<Picture>& pictures = m_pictures.all();
    PictureRenderer renderer(m_cache);
    // Runs parallel to `pictures`: files[3] holds the encoded image of pictures[3]. An empty text
    // means that there is nothing to pack for that picture, and the loop below skips it.
    const std::vector<std::string> files = renderer.render(pictures, problems);

    // A sheet can be packed only when all its frames are known, so the first loop gathers them by
    // sheet and the second one packs. The map also keeps the sheets in the order of their names.
    std::map<std::string, std::vector<SheetFrame>> sheets;
    for (size_t index = 0; index < pictures.size(); index++) {
        const Picture& picture = pictures[index];
        if (files[index].empty())
            continue;
        // A picture of its own is written with the bytes as rendered; one for a sheet is decoded
        // first, because its pixels go into a larger image.
        if (picture.sheet.empty())
            m_output.write(ASSETS + inResolutionFolder(picture.name), files[index]);
        else
            sheets[picture.sheet].push_back({picture.name, engine::Image::decode(files[index])});
    }
    for (auto& [name, frames] : sheets) {
        // The sheet "ui/shop.plist" gives ui/resources-auto/shop.plist with shop.png beside it.
        // packSheet() is told only the file name of the picture, without the folder.
        const fs::path list = ASSETS + inResolutionFolder(name);
        const fs::path picture = fs::path(list).replace_extension(".png");
        const Sheet sheet = packSheet(std::move(frames), picture.filename());
        m_output.write(list.generic_string(), sheet.list);
        m_output.write(picture.generic_string(), sheet.picture);
    }
    std::cout << pictures.size() << " pictures, " << renderer.rendered() << " of them drawn now\n";
}

void Packing::packFonts(const fs::path& fontFile, const fs::path& charactersFile)
{
    const std::string characters = readFile(charactersFile);
    // The same font file serves twice: it is shipped whole for TEXT_FONT, and the bitmap fonts
    // below are drawn from it.
    m_output.write(ASSETS + std::string(TEXT_FONT), readFile(fontFile));
    const Source fonts = readSource(m_sources / FONTS, m_root);
    for (const Source::Field& font : fonts.fields) {
        const DrawnFont drawn = cachedFont(font.name, fontFile, readStyle(font.value, characters), m_cache);
        const std::string name = ASSETS + ("font/" + font.name);
        // A font `small` with two pages gives font/small.fnt, font/small_0.png and
        // font/small_1.png.
        m_output.write(name + ".fnt", drawn.description);
        for (size_t page = 0; page < drawn.pages.size(); page++)
            m_output.write(name + "_" + std::to_string(page) + ".png", drawn.pages[page]);
    }
}

void Packing::packParticles()
{
    forEachFile(m_sources / "particles", [&](const fs::path& file, fs::path name) {
        const Source source = readSource(file, m_root);
        // Read from the source before the series is expanded, so a missing picture is reported
        // once for the file and not for each item.
        if (const Source* picture = source.find("picture"))
            checkPicture({picture->text, picture->place});
        // `name` is a copy that replace_filename() changes in each round. Only the last part is
        // exchanged, so fx/fire.yaml with the items fire1 and fire2 gives fx/fire1.plist and
        // fx/fire2.plist.
        for (const auto& [itemName, particles] : expandSeries(name.stem(), source))
            m_output.write(
                ASSETS + name.replace_filename(itemName + ".plist").generic_string(), particleFile(particles));
    });
}

void Packing::packPages()
{
    forEachFile(m_sources / "html", [&](const fs::path& file, const fs::path& name) {
        // Pages go unchanged into a folder beside the Android assets, while the models below go
        // into a folder within them.
        m_output.write(PAGES + name.generic_string(), readFile(file));
    });
}

void Packing::packModels()
{
    forEachFile(m_sources / "models", [&](const fs::path& file, const fs::path& name) {
        m_output.write(ASSETS + ("models" / name).generic_string(), readFile(file));
    });
}

void Packing::packStories()
{
    // Lets the story compiler ask for pictures without knowing their folders. The first function
    // tells whether a place has one; the second gives the file name of a card's picture without
    // folder and ending, or an empty text when there is none.
    const StoryPictures pictures{
        [&](const std::string& place) { return m_pictures.find("images/scenario/" + place + ".jpg") != nullptr; },
        [&](const std::string& card) {
            const std::string name = "ch_" + m_pictures.cardId(card) + "_main";
            return m_pictures.find("character/main/" + name + ".png") ? name : "";
        }};
    forEachFile(m_sources / "stories", [&](const fs::path& file, const fs::path& name) {
        if (name.extension() != ".story")
            return;
        const StoryFiles story = compileStory(readFile(file), file.lexically_relative(m_root), pictures, problems);
        // Only the stem goes into the output names: stories/a/first.story gives
        // scenario/first_scenario.csv and scenario/first_message.csv. Stems therefore have to
        // differ even between folders.
        const std::string path = ASSETS + ("scenario/" + name.stem().string());
        m_output.write(path + "_scenario.csv", story.commands);
        m_output.write(path + "_message.csv", story.messages);
    });
}

void Packing::finish()
{
    // Whatever this run did not write counts as left over. After packLayouts() alone, this would
    // delete the pictures and fonts of the run before.
    m_output.finish();
    m_cache.forgetOthers();
}

}

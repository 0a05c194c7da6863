/*
 * Loads sheets and hands out their frames by name. addSheet() reads the property list, loads the
 * picture that sheetPicture() names, and turns each entry into a SpriteFrame in design points. The
 * cache holds one reference to each frame, and removeUnused() relies on that to tell which frames
 * nobody else has.
 */
#include "engine/draw/FrameCache.h"

#include "engine/core/Log.h"
#include "engine/draw/View.h"
#include "engine/io/Files.h"
#include "engine/io/PropertyList.h"

namespace engine {

SpriteFrame* SpriteFrame::fromFile(std::string_view name)
{
    Texture* texture = TextureCache::shared().load(name);
    return texture ? create(texture, {{}, texture->size()}) : nullptr;
}

SpriteFrame* SpriteFrame::create(Texture* texture, const Rect& rect)
{
    // Nothing was cut off here, so the original size is that of the part and the centres coincide.
    return create(texture, rect, Point(), rect.size);
}

SpriteFrame* SpriteFrame::create(Texture* texture, const Rect& rect, Point offset, Size original)
{
    SpriteFrame* frame = engine::create<SpriteFrame>();
    frame->m_texture = texture;
    frame->m_rect = rect;
    frame->m_offset = offset;
    frame->m_original = original;
    return frame;
}

FrameCache& FrameCache::shared()
{
    static FrameCache cache;
    return cache;
}

std::string sheetPicture(const std::string& sheet, const Dictionary& list)
{
    const Dictionary* about = list.dictionary("metadata");
    const std::string name = about ? about->text("textureFileName") : std::string();
    // The name replaces the last part of the path: "ui/icons.plist" with "all.png" gives
    // "ui/all.png", and without a name "ui/icons.png". With no slash, npos + 1 is 0 and the folder
    // is empty.
    if (!name.empty())
        return sheet.substr(0, sheet.rfind('/') + 1) + name;
    return sheet.substr(0, sheet.rfind('.') + 1) + "png";
}

static SpriteFrame* readFrame(Texture* texture, const Dictionary& values)
{
    // From pixels to design points: at a content scale of 2, a width of 64 becomes 32.
    const float scale = 1 / View::shared().contentScale();
    const auto length = [&](const char* key) { return static_cast<float>(values.number(key)) * scale; };
    const Rect rect(length("x"), length("y"), length("w"), length("h"));
    // The presence of "originalW" alone decides whether the frame counts as trimmed. Absent
    // offsets read as 0.
    const Size original = values.get("originalW") ? Size{length("originalW"), length("originalH")} : rect.size;
    return SpriteFrame::create(texture, rect, {length("offsetX"), length("offsetY")}, original);
}

void FrameCache::addSheet(std::string_view plist)
{
    // Sheets are remembered by full path, so different names for one file load it once.
    const std::string path = files::fullPath(plist);
    if (m_sheets.contains(path))
        return;
    const Dictionary* list = propertyList::read(path);
    const Dictionary* frames = list ? list->dictionary("frames") : nullptr;
    Texture* texture = frames ? TextureCache::shared().load(sheetPicture(path, *list)) : nullptr;
    if (!texture) {
        log(LogLevel::warning, "frames", "the sheet %s or its picture is missing or damaged", path.c_str());
        return;
    }
    // Remembered only after success, so a sheet that failed is tried again at the next call.
    m_sheets.insert(path);
    // try_emplace keeps a frame that is already there: the first sheet wins a shared name, and
    // adding a sheet again leaves frames in use untouched. Entries that are no dictionary are
    // skipped.
    for (const std::string& name : frames->keys())
        if (const Dictionary* values = frames->dictionary(name))
            m_frames.try_emplace(name, readFrame(texture, *values));
}

SpriteFrame* FrameCache::frame(std::string_view name) const
{
    const auto found = m_frames.find(name);
    return found != m_frames.end() ? found->second.get() : nullptr;
}

// A sheet that lost frames can be added again.
void FrameCache::removeUnused()
{
    // A count of 1 is the cache's own reference. Frames do not record their sheet, so all sheets
    // are forgotten when any frame goes.
    if (std::erase_if(m_frames, [](const auto& entry) { return Counting::count(entry.second) == 1; }) > 0)
        m_sheets.clear();
}

void FrameCache::removeAll()
{
    m_frames.clear();
    m_sheets.clear();
}

}

#pragma once

#include "engine/core/Object.h"
#include "engine/draw/Texture.h"
#include "engine/math/Geometry.h"

#include <map>
#include <set>
#include <string>

namespace engine {

class Dictionary;

// A named part of a texture. All lengths are design points.
class SpriteFrame : public Object {
public:
    static SpriteFrame* fromFile(std::string_view name); // a whole picture; null when it is missing
    static SpriteFrame* create(Texture* texture, const Rect& rect);
    static SpriteFrame* create(Texture* texture, const Rect& rect, Point offset, Size original);

    Texture* texture() const { return m_texture; }
    const Rect& rect() const { return m_rect; } // y down from the texture's top
    Point offset() const { return m_offset; }   // of the kept part's centre from the original's centre
    Size original() const { return m_original; }

private:
    Ref<Texture> m_texture;
    Rect m_rect;
    Point m_offset;
    Size m_original;
};

// The picture that belongs to a sheet with this content. Any thread.
std::string sheetPicture(const std::string& sheet, const Dictionary& list);

// Frames by name, from sheets.
//
// A sheet is a property list. "metadata"."textureFileName" names its picture in the sheet's folder; without it, the
// picture is called like the sheet. "frames" holds a dictionary for each name, in pixels: x, y (down from the top), w,
// h and, where clear borders were cut off, originalW, originalH and the offsetX, offsetY (up) of the centre.
class FrameCache {
public:
    static FrameCache& shared();

    void addSheet(std::string_view plist);           // again: no effect
    SpriteFrame* frame(std::string_view name) const; // null when no sheet has it
    void removeUnused();
    void removeAll();

private:
    std::map<std::string, Ref<SpriteFrame>, std::less<>> m_frames;
    std::set<std::string, std::less<>> m_sheets;
};

}

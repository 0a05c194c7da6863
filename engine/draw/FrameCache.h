#pragma once

#include "engine/core/Object.h"
#include "engine/draw/Texture.h"
#include "engine/math/Geometry.h"

#include <map>
#include <set>
#include <string>

namespace engine {

// A named part of a texture. All lengths are design points.
class SpriteFrame : public Object {
public:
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

// Frames by name, from sheets.
class FrameCache {
public:
    static FrameCache& shared();

    void addSheet(std::string_view plist); // again: no effect
    SpriteFrame* frame(std::string_view name) const;
    void removeUnused();
    void removeAll();

private:
    std::map<std::string, Ref<SpriteFrame>, std::less<>> m_frames;
    std::set<std::string, std::less<>> m_sheets;
};

}

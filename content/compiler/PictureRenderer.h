#pragma once

#include "content/compiler/Cache.h"
#include "content/compiler/PictureSources.h"
#include "content/compiler/Problems.h"

namespace content {

inline constexpr int PIXELS_PER_POINT = 2;

// Renders drawings, many at once. What an earlier run has rendered comes from the cache.
class PictureRenderer {
public:
    explicit PictureRenderer(Cache& cache) : m_cache(cache) {}

    // The picture files, in the order of the drawings. A JPEG when the name ends so, else a PNG.
    std::vector<std::string> render(const std::vector<Picture>& pictures, Problems& problems);

    int rendered() const { return m_rendered; }

private:
    std::string renderOne(const Picture& picture, const std::string& key) const;

    Cache& m_cache;
    int m_rendered = 0;
};

}

#pragma once

#include "engine/text/FontFace.h"

#include <cstdint>
#include <memory>
#include <unordered_map>
#include <vector>

namespace engine {

/// The area of a glyph in the atlas, in pixels, including a transparent pixel on each side. `width` is 0 for spaces.
struct AtlasGlyph {
    int page = 0;
    int x = 0, y = 0, width = 0, height = 0;
    int left = 0, top = 0; // upper left corner, in pixels from the pen on the base line; up is positive
};

/// Pictures of the glyphs in use, on a few pages that are meant as the layers of one texture: one byte of coverage a
/// pixel, the first row on top. When all pages are full, the one unused for longest is cleared.
class GlyphAtlas {
public:
    static constexpr int PageSize = 1024;

    struct Area {
        int page, x, y, width, height;
    };

    explicit GlyphAtlas(int maxPages = 8);
    ~GlyphAtlas();

    /// Call once a frame, before its first `Find` or `Use`.
    void StartFrame() { frame++; }

    /// Returns where the glyph lies, and draws it if it is new. Null if the current frame needs all pages already.
    const AtlasGlyph* Find(FontFace& face, std::uint32_t glyph, const GlyphLook& look);
    /// Marks pages (a bit each) as needed in the current frame, so that they are not cleared.
    void Use(std::uint32_t pages);
    /// Changes whenever glyphs are removed. What `Find` returned before may then be wrong.
    int Generation() const { return generation; }

    int MaxPages() const { return maxPages; }
    int PageCount() const { return static_cast<int>(pages.size()); }
    const std::uint8_t* Pixels(int page) const;
    /// Returns what has changed since the last call and has to be sent to the texture: at most one area a page.
    std::vector<Area> TakeChanges();

private:
    /// A row of glyphs on a page.
    struct Shelf {
        int y, height, end; // the next glyph goes to `end`
    };
    struct Page;

    AtlasGlyph* Place(int width, int height, std::uint64_t key);
    /// Returns a new page, or the one unused for longest, cleared. -1 if the current frame needs all of them.
    int PageToFill();
    static bool Fit(Page& page, int width, int height, AtlasGlyph& glyph);
    void Copy(const GlyphImage& image, const AtlasGlyph& glyph);

    const int maxPages;
    int frame = 0;
    int generation = 0;
    std::vector<std::unique_ptr<Page>> pages;
    std::unordered_map<std::uint64_t, AtlasGlyph> glyphs;
};

} // namespace engine

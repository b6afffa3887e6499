/*
 * Packs pictures of glyphs into square pages and remembers where each one went, so that a glyph is
 * drawn only when its key is not known yet. `Find` looks in the map first; a new glyph is drawn by
 * its face, gets room from `Place` and is written by `Copy`, which also widens the changed area
 * that `TakeChanges` hands out. A page used in the current frame is not cleared, so `StartFrame`
 * has to come before the lookups of a frame. Pointers from `Find` hold as long as `Generation`
 * stays the same.
 */
#include "engine/text/GlyphAtlas.h"

#include <algorithm>
#include <cstring>

namespace engine {

namespace {

constexpr int Border = 1; // transparent pixels around a glyph, so that it can be scaled and moved smoothly

// Gives face, glyph, size, shift and rim 16, 16, 12, 2 and 8 bits. Higher bits are cut off, so a
// size must stay below 4096, a shift within 0 to 3 and a rim below 256.
std::uint64_t KeyOf(const FontFace& face, std::uint32_t glyph, const GlyphLook& look) {
    std::uint64_t key = face.number;
    key = key << 16 | (glyph & 0xFFFF);
    key = key << 12 | (look.size & 0xFFF);
    key = key << 2 | (look.shift & 3);
    return key << 8 | (look.rim & 0xFF);
}

} // namespace

struct GlyphAtlas::Page {
    std::vector<std::uint8_t> pixels = std::vector<std::uint8_t>(PageSize * PageSize);
    std::vector<Shelf> shelves;
    int lastUse = 0;
    // The part that has changed since the last `TakeChanges`.
    int left = PageSize, top = PageSize, right = 0, bottom = 0;

    void Change(int x, int y, int width, int height) {
        left = std::min(left, x);
        top = std::min(top, y);
        right = std::max(right, x + width);
        bottom = std::max(bottom, y + height);
    }

    void Clear() {
        std::fill(pixels.begin(), pixels.end(), std::uint8_t(0));
        shelves.clear();
        Change(0, 0, PageSize, PageSize);
    }
};

// No more than 32 pages, because `Use` takes one bit a page from a 32-bit mask.
GlyphAtlas::GlyphAtlas(int pagesAtMost) : maxPages(std::clamp(pagesAtMost, 1, 32)) {}
GlyphAtlas::~GlyphAtlas() = default;

const AtlasGlyph* GlyphAtlas::Find(FontFace& face, std::uint32_t glyph, const GlyphLook& look) {
    const std::uint64_t key = KeyOf(face, glyph, look);
    if (const auto known = glyphs.find(key); known != glyphs.end()) {
        Use(1u << known->second.page);
        return &known->second;
    }
    const GlyphImage image = face.Draw(glyph, look);
    const int largest = PageSize - 2 * Border;
    // Blank glyphs and those too large for a page are remembered with width 0, so that they are
    // not drawn again each time.
    if (image.pixels.empty() || image.width > largest || image.height > largest) return &(glyphs[key] = {});
    AtlasGlyph* place = Place(image.width + 2 * Border, image.height + 2 * Border, key);
    if (!place) return nullptr;
    place->left = image.left - Border;
    place->top = image.top + Border;
    Copy(image, *place);
    return place;
}

void GlyphAtlas::Use(std::uint32_t used) {
    for (int i = 0; i < PageCount(); i++)
        if (used >> i & 1) pages[i]->lastUse = frame;
}

const std::uint8_t* GlyphAtlas::Pixels(int page) const { return pages[page]->pixels.data(); }

std::vector<GlyphAtlas::Area> GlyphAtlas::TakeChanges() {
    std::vector<Area> areas;
    for (int i = 0; i < PageCount(); i++) {
        Page& page = *pages[i];
        if (page.right <= page.left) continue;
        areas.push_back({i, page.left, page.top, page.right - page.left, page.bottom - page.top});
        page.left = page.top = PageSize;
        page.right = page.bottom = 0;
    }
    return areas;
}

AtlasGlyph* GlyphAtlas::Place(int width, int height, std::uint64_t key) {
    AtlasGlyph glyph;
    for (glyph.page = 0; glyph.page < PageCount(); glyph.page++)
        if (Fit(*pages[glyph.page], width, height, glyph)) break;
    if (glyph.page == PageCount()) {
        glyph.page = PageToFill();
        if (glyph.page < 0) return nullptr;
        // This finds room for certain: the page is empty, and `Find` has turned away what is
        // larger than a page.
        Fit(*pages[glyph.page], width, height, glyph);
    }
    pages[glyph.page]->lastUse = frame;
    return &(glyphs[key] = glyph);
}

int GlyphAtlas::PageToFill() {
    if (PageCount() < maxPages) {
        pages.push_back(std::make_unique<Page>());
        return PageCount() - 1;
    }
    const auto oldest = std::min_element(pages.begin(), pages.end(),
                                         [](const auto& a, const auto& b) { return a->lastUse < b->lastUse; });
    // If even the page unused for longest was needed in this frame, so were all the others.
    if ((*oldest)->lastUse == frame) return -1;
    const int number = static_cast<int>(oldest - pages.begin());
    // The map must forget the glyphs of this page, or `Find` would return places that soon hold
    // other pictures.
    std::erase_if(glyphs, [number](const auto& entry) { return entry.second.page == number; });
    (*oldest)->Clear();
    generation++;
    return number;
}

/// Finds room for a glyph on a page, in a row of glyphs of about the same height. Returns false if the page is full.
bool GlyphAtlas::Fit(Page& page, int width, int height, AtlasGlyph& glyph) {
    Shelf* best = nullptr;
    for (Shelf& shelf : page.shelves) {
        // A shelf may be taller by a third and 2 pixels, which limits the waste: a height of 12
        // takes shelves of 12 to 18.
        const bool isRight = shelf.height >= height && shelf.height <= height + height / 3 + 2;
        if (isRight && shelf.end + width <= PageSize && (!best || shelf.height < best->height)) best = &shelf;
    }
    if (!best) {
        const int y = page.shelves.empty() ? 0 : page.shelves.back().y + page.shelves.back().height;
        // Rounded up to a multiple of 4, so 13 becomes 16 and slightly taller glyphs can share the
        // shelf.
        const int room = std::min((height + 3) / 4 * 4, PageSize);
        if (y + room > PageSize) return false;
        best = &page.shelves.emplace_back(Shelf{y, room, 0});
    }
    glyph.x = best->end;
    glyph.y = best->y;
    glyph.width = width;
    glyph.height = height;
    best->end += width;
    return true;
}

void GlyphAtlas::Copy(const GlyphImage& image, const AtlasGlyph& glyph) {
    Page& page = *pages[glyph.page];
    std::uint8_t* target = &page.pixels[(glyph.y + Border) * PageSize + glyph.x + Border];
    for (int row = 0; row < image.height; row++)
        std::memcpy(target + row * PageSize, &image.pixels[row * image.width], image.width);
    page.Change(glyph.x, glyph.y, glyph.width, glyph.height);
}

} // namespace engine

/*
 * Keeps one glyph atlas and one texture with a layer for each atlas page, both made on first use.
 * Upload carries changed areas from the first to the second.
 */
#include "engine/ui/Letters.h"

#include "engine/draw/GraphicsDevice.h"
#include "engine/draw/Texture.h"
#include "engine/text/GlyphAtlas.h"

#include <cstring>

namespace engine {

// The atlas and its texture are never deleted.
GlyphAtlas& Letters::Atlas() {
    static auto* atlas = new GlyphAtlas;
    return *atlas;
}

Texture& Letters::Pages() {
    static auto* pages = new Texture(GlyphAtlas::PageSize, GlyphAtlas::PageSize, Texture::Content::Coverage, Atlas().MaxPages());
    return *pages;
}

void Letters::Upload() {
    // Returns before TakeChanges, so no changes are taken while there is no device to receive
    // them.
    if (!GraphicsDevice::IsOpen()) return;
    static std::vector<std::uint8_t> part;
    for (const GlyphAtlas::Area& area : Atlas().TakeChanges()) {
        part.resize(std::size_t(area.width) * area.height);
        // Rows lie a whole page width apart in the atlas, but WritePixels gets them packed without
        // gaps.
        const std::uint8_t* row = Atlas().Pixels(area.page) + area.y * GlyphAtlas::PageSize + area.x;
        for (int y = 0; y < area.height; y++, row += GlyphAtlas::PageSize)
            std::memcpy(&part[std::size_t(y) * area.width], row, std::size_t(area.width));
        Pages().WritePixels(area.x, area.y, area.width, area.height, part, area.page);
    }
}

} // namespace engine

#pragma once

namespace engine {

class GlyphAtlas;
class Texture;

/// The pictures of the letters that texts show. The atlas draws them on pages, and each page is a layer of one texture.
struct Letters {
    static GlyphAtlas& Atlas();
    static Texture& Pages();
    /// Copies letters that are new in the atlas to the texture. Called after a canvas is painted, because painting its texts adds
    /// their letters to the atlas.
    static void Upload();
};

} // namespace engine

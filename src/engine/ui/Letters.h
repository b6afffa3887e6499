#pragma once

namespace engine {

class GlyphAtlas;
class Texture;

/// The letters of all texts, on the layers of one texture.
struct Letters {
    static GlyphAtlas& Atlas();
    static Texture& Pages();
    /// Sends new letters to the texture.
    static void Upload();
};

} // namespace engine

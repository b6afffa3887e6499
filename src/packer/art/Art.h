#pragma once

#include <cstdint>
#include <filesystem>
#include <string>
#include <vector>

#include <glm/vec2.hpp>

namespace packer {

class Cache;

struct Border {
    float left = 0, top = 0, right = 0, bottom = 0;
};

/// An outline around what is solid in a drawing, so that it stands out from any background.
enum class Rim { None, Light, Dark };

/// One picture of the game: an SVG drawing, or a PNG or JPEG that is used as it is.
struct Picture {
    std::string name;  // what the game calls it, such as "units/fighter"
    std::filesystem::path file;
    std::filesystem::path settings;             // the art.yaml that describes it
    std::string part;                           // draws only the element with this id, where it stands in the whole
    std::vector<std::filesystem::path> styles;  // CSS files that repaint the drawing: liveries, seasons

    /// In units of the game; one of them is enough. With neither, a unit of the drawing is a pixel.
    float width = 0, height = 0;
    float pixelsPerUnit = 100;
    glm::vec2 pivot{0.5f, 0.5f};  // 0..1 from the lower left corner
    Border border;                // what stays unstretched of a button or panel, in the drawing's own units

    Rim rim = Rim::None;
    int frames = 1;      // above 1: the drawing's animation as name_0, name_1 and so on
    float shadow = 0;    // softness in units of the game; above 0 there is a sprite name_shadow too
    bool tile = false;   // laid side by side with itself, so its margin repeats the pixels of the opposite side
    bool alone = false;  // without a margin, for textures that a shader repeats or distorts
};

struct Pixel {
    std::uint8_t r = 0, g = 0, b = 0, a = 0;
};

struct Bitmap {
    int width = 0, height = 0;
    std::vector<Pixel> pixels;  // rows from the top

    Bitmap() = default;
    Bitmap(int width, int height) : width(width), height(height), pixels(std::size_t(width) * height) {}
    Pixel& At(int x, int y) { return pixels[std::size_t(y) * width + x]; }
    const Pixel& At(int x, int y) const { return pixels[std::size_t(y) * width + x]; }
};

/// A finished picture. Its colours are straight, not multiplied by alpha, so that tints and flashes can work on them; the shaders
/// multiply them afterwards. Transparent pixels carry the colour of their nearest visible neighbour, and every sprite that is not
/// `alone` is continued a few pixels beyond its rectangle, so that filtering finds no dark or foreign edge.
struct Sprite {
    static constexpr int margin = 4;  // pixels by which it is continued: enough for two smaller mip levels

    std::string name;
    const Picture* picture = nullptr;
    Bitmap bitmap;            // with the margin, and with sides that can be halved twice, unless the picture is `alone`
    glm::ivec2 corner{0, 0};  // where the picture begins in the bitmap, inside the margin
    glm::ivec2 extent{0, 0};  // pixels in the bitmap, without the margin and the transparent edges that were cut off
    glm::ivec2 size{0, 0};    // pixels of the whole picture
    glm::ivec2 offset{0, 0};  // pixels from the whole picture's upper left corner to the part in the bitmap
    glm::vec2 pivot{0, 0};    // 0..1 of the whole, from the lower left
    float pixelsPerUnit = 100;
    Border border;  // in pixels of the whole
};

struct ArtOptions {
    Cache* cache = nullptr;  // for the drawings of earlier builds
    int mostPixels = 2048;   // greatest width and height of a bitmap, with the margin
};

struct Art {
    std::vector<Sprite> sprites;        // in the order of the pictures
    std::vector<std::string> problems;  // a line each: file, reason; the picture is left out
    int drawn = 0;                      // sprites that did not come from the cache
};

/// The pictures below a folder, as its `art.yaml` files describe them (see assets/art/README.md).
std::vector<Picture> ReadPictures(const std::filesystem::path& folder, std::vector<std::string>& problems);

Art BuildArt(const std::vector<Picture>& pictures, const ArtOptions& options);

}  // namespace packer

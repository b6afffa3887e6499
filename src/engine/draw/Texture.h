#pragma once

#include "engine/base/Math.h"
#include "engine/object/Asset.h"

#include <functional>
#include <memory>
#include <span>
#include <vector>

namespace engine {

struct AssetSource;

struct Pixel {
    std::uint8_t r = 0, g = 0, b = 0, a = 0;
    bool operator==(const Pixel&) const = default;
};

/// Rows from the top. Colours are straight, not multiplied by alpha.
struct Picture {
    int width = 0, height = 0;
    std::vector<Pixel> pixels;

    /// From PNG or JPEG. Broken bytes, or more than 8192 pixels a side, give an empty one and a line in the log.
    /// Any thread may call it.
    static Picture Decode(std::string_view bytes, std::string_view name);
    std::string ToPng() const;

    bool IsEmpty() const { return pixels.empty(); }
    Pixel& At(int x, int y) { return pixels[std::size_t(y) * width + x]; }
    const Pixel& At(int x, int y) const { return pixels[std::size_t(y) * width + x]; }
};

/// Where a texture lies on the graphics device.
struct TexturePlace {
    int array = -1;             // index in the TextureStore; -1: no place yet
    int layer = 0;              // where the texture's first layer lies
    int x = 0, y = 0;           // its upper left pixel there
    Vec2 scale{1}, shift{0};

    /// Converts places in the texture (0..1) to places in the array.
    Vec2 At(Vec2 uv) const { return uv * scale + shift; }
    Rect At(const Rect& part) const {
        const Vec2 corner = At(part.Min()), size = part.Size() * scale;
        return {corner.x, corner.y, size.x, size.y};
    }
};

/// A picture that can be drawn. Its pixels stay readable with and without a display.
class Texture : public Asset {
public:
    enum class Content : std::uint8_t {
        Colors,
        Coverage,   // a byte a pixel: drawn white with this alpha, for letters
    };

    Texture();
    explicit Texture(Picture picture);
    /// Makes a transparent texture. `WritePixels` fills its layers; each call of `Painter::DrawQuads` names the one to draw.
    Texture(int width, int height, Content content = Content::Colors, int layers = 1);
    ~Texture() override;
    Texture(const Texture&) = delete;
    Texture& operator=(const Texture&) = delete;

    /// From PNG or JPEG; null when the bytes are broken.
    static std::unique_ptr<Texture> Decode(std::string_view bytes, std::string_view name);

    bool repeats = false;       // beyond its edges; otherwise the outermost pixels go on
    bool isSmooth = true;       // blends between its pixels
    /// Whether the file already has a margin: four pixels on each side that repeat the picture's edge. Only then can the texture
    /// lie beside others in the TextureStore.
    bool hasMargin = false;

    int Width() const { return width; }
    int Height() const { return height; }
    bool IsTarget() const { return isTarget; }

    /// Returns a copy of a part, in pixels from the upper left corner. Pixels outside of the texture are transparent.
    virtual Picture ReadPixels(int x, int y, int partWidth, int partHeight) const;
    Picture ReadPixels() const { return ReadPixels(0, 0, width, height); }
    /// Replaces a part. `part` holds its rows from the top, with four bytes a pixel, or one for `Coverage`.
    void WritePixels(int x, int y, int partWidth, int partHeight, std::span<const std::uint8_t> part, int layer = 0);
    void WritePixels(const Picture& picture, int x = 0, int y = 0);

    /// Reads a PNG or JPEG from content. A PNG's pixels are decoded only when drawn or read. False if the file has no valid size.
    bool Read(AssetSource& source);

protected:
    friend class TextureStore;
    struct Area {
        int x, y, width, height, layer;
    };

    int BytesPerPixel() const { return content == Content::Colors ? 4 : 1; }
    std::size_t LayerSize() const { return std::size_t(width) * height * BytesPerPixel(); }
    std::uint8_t* Bytes() const;                    // layer by layer, rows from the top
    void DropBytes() const;                         // frees the pixels if they can be made again

    int width = 0, height = 0;
    int layers = 1;
    bool isStill = false;                           // a finished picture, which may get smaller copies for drawing it small
    bool isTarget = false;                          // cameras draw on it: colours are multiplied by alpha
    Content content = Content::Colors;
    std::function<std::string()> readFile;          // returns the bytes of the picture's file; null if there is none
    mutable std::vector<Pixel> pixels;
    mutable std::vector<std::uint8_t> coverage;     // `content` tells which of the two is used
    mutable std::vector<Area> changes;              // parts that are newer than on the graphics device
    mutable TexturePlace place;
};

/// A texture that cameras draw on.
class RenderTexture final : public Texture {
public:
    RenderTexture() : RenderTexture(256, 256) {}
    RenderTexture(int width, int height);

    Vec2 size;                  // in pixels, from the texture's file; `Read` then sets `width` and `height` to it

    /// Returns what cameras drew last. It is transparent before that, and without a display.
    Picture ReadPixels(int x, int y, int partWidth, int partHeight) const override;
    using Texture::ReadPixels;
    bool Read(AssetSource& source);
};

} // namespace engine

#pragma once

#include "engine/base/Math.h"
#include "engine/object/Asset.h"

#include <memory>
#include <span>
#include <vector>

namespace engine {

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

/// A picture that can be drawn. Its pixels stay readable with and without a display.
class Texture : public Asset {
public:
    enum class Content : std::uint8_t {
        Colors,
        Coverage,   // a byte a pixel: drawn white with this alpha, for letters
    };

    explicit Texture(Picture picture);
    /// All clear; with several layers of the same size it is drawn from by layer.
    Texture(int width, int height, Content content = Content::Colors, int layers = 1);
    ~Texture() override;
    Texture(const Texture&) = delete;
    Texture& operator=(const Texture&) = delete;

    /// From PNG or JPEG; null when they are broken.
    static std::unique_ptr<Texture> Decode(std::string_view bytes, std::string_view name);

    int Width() const { return width; }
    int Height() const { return height; }

    bool repeats = false;       // beyond its edges; else the edge goes on
    bool isSmooth = true;       // between its pixels

    /// A copy of a part, in pixels from the upper left corner; what lies outside is clear.
    virtual Picture Read(int x, int y, int width, int height) const;
    Picture Read() const { return Read(0, 0, width, height); }
    /// Replaces a part. `bytes` holds whole rows from the top: four bytes a pixel, or one of coverage.
    void Write(int x, int y, int width, int height, std::span<const std::uint8_t> bytes, int layer = 0);
    void Write(const Picture& picture, int x = 0, int y = 0);

protected:
    friend class TextureStore;
    int width, height;
    int layers = 1;
    Content content = Content::Colors;
    mutable std::vector<std::uint8_t> bytes;
    mutable int place = -1;     // in the store
};

/// A texture that cameras draw on.
class RenderTexture final : public Texture {
public:
    RenderTexture(int width, int height);
    /// What was drawn last; clear before that and without a display.
    Picture Read(int x, int y, int width, int height) const override;
};

} // namespace engine

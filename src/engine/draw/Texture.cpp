/*
 * Keeps the pixels of textures in main memory, and reads and changes parts of them. Read keeps
 * only the size and a way to get the file; Bytes decodes the pixels when they are first needed,
 * and DropBytes frees them where they can be made again. WritePixels changes the copy in memory,
 * gives up the file and reports the area to the TextureStore. Render textures are read back from
 * the graphics device first.
 */
#include "engine/draw/Texture.h"

#include "engine/content/AssetKind.h"
#include "engine/draw/GraphicsDevice.h"
#include "engine/draw/TextureStore.h"
#include "engine/object/Fields.h"

#include <cstring>

namespace engine {

FIELDS(Texture, Asset, repeats, isSmooth, hasMargin)
ASSET_KIND(Texture, &Texture::Read, ".png", ".jpg", ".jpeg")
FIELDS(RenderTexture, Texture, size)
ASSET_KIND(RenderTexture, &RenderTexture::Read, ".target")

namespace {

constexpr int maxSide = 8192;

// A PNG has its width and height in its first 24 bytes, in four bytes each, the highest byte first.
bool ReadPngSize(std::string_view file, int& width, int& height) {
    if (file.size() < 24 || !file.starts_with("\x89PNG\r\n\x1a\n")) return false;
    auto number = [&](std::size_t at) {
        std::uint32_t value = 0;
        for (std::size_t i = 0; i < 4; i++) value = value << 8 | std::uint8_t(file[at + i]);
        // A side above 8192 counts as invalid, so Read goes on to Picture::Decode, which refuses
        // it too.
        return value <= maxSide ? int(value) : 0;
    };
    width = number(16);
    height = number(20);
    return width > 0 && height > 0;
}

} // namespace

Texture::Texture() = default;

Texture::Texture(Picture picture)
    : width(picture.width), height(picture.height), isStill(true), pixels(std::move(picture.pixels)) {}

Texture::Texture(int width, int height, Content content, int layers)
    : width(width), height(height), layers(layers), content(content) {}

// The store keeps plain pointers to textures, and they must be gone before the texture is.
Texture::~Texture() { TextureStore::Forget(*this); }

std::unique_ptr<Texture> Texture::Decode(std::string_view file, std::string_view name) {
    Picture picture = Picture::Decode(file, name);
    if (picture.IsEmpty()) return nullptr;
    auto texture = std::make_unique<Texture>(std::move(picture));
    texture->path = name;
    return texture;
}

bool Texture::Read(AssetSource& source) {
    isStill = true;
    // Other formats are decoded here just for their size; the pixels are dropped, and Bytes
    // decodes them again later.
    if (!ReadPngSize(source.bytes, width, height)) {
        const Picture picture = Picture::Decode(source.bytes, source.path);
        if (picture.IsEmpty()) return false;
        width = picture.width;
        height = picture.height;
    }
    // The bytes are moved last, since the size is read from them. Without readAgain, the texture
    // holds the file itself.
    readFile = source.readAgain ? std::move(source.readAgain) : [file = std::move(source.bytes)] { return file; };
    return true;
}

std::uint8_t* Texture::Bytes() const {
    const std::size_t count = std::size_t(width) * height * layers;
    if (content == Content::Coverage) {
        coverage.resize(count);
        return coverage.data();
    }
    if (pixels.empty() && readFile) pixels = Picture::Decode(readFile(), path).pixels;
    pixels.resize(count);       // transparent if there was nothing; a broken file may have another size than its header says
    return reinterpret_cast<std::uint8_t*>(pixels.data());
}

void Texture::DropBytes() const {
    // Swapping with an empty vector gives the memory back, which clear() would not.
    if (readFile || isTarget) std::vector<Pixel>().swap(pixels);
}

Picture Texture::ReadPixels(int x, int y, int partWidth, int partHeight) const {
    partWidth = std::clamp(partWidth, 0, maxSide);
    partHeight = std::clamp(partHeight, 0, maxSide);
    Picture part{partWidth, partHeight, std::vector<Pixel>(std::size_t(partWidth) * partHeight)};
    const std::uint8_t* all = Bytes();
    for (int row = std::max(0, -y); row < partHeight && y + row < height; row++) {
        // Skips what lies left of the texture: with x = -3 and a width of 5, columns 3 and 4 get
        // the texture's columns 0 and 1, and the others stay transparent.
        for (int column = std::max(0, -x); column < partWidth && x + column < width; column++) {
            std::size_t at = (std::size_t(y + row) * width + (x + column)) * BytesPerPixel();
            if (content == Content::Coverage) part.At(column, row) = {255, 255, 255, all[at]};
            else std::memcpy(&part.At(column, row), &all[at], 4);
        }
    }
    return part;
}

void Texture::WritePixels(int x, int y, int partWidth, int partHeight, std::span<const std::uint8_t> part, int layer) {
    const int pixel = BytesPerPixel();
    // Compares with width - x, because x + partWidth could overflow. A part that does not fit as a
    // whole is ignored.
    const bool fits = x >= 0 && y >= 0 && partWidth > 0 && partHeight > 0 && partWidth <= width - x &&
                      partHeight <= height - y && layer >= 0 && layer < layers &&
                      part.size() >= std::size_t(partWidth) * partHeight * pixel;
    if (!fits) return;
    std::uint8_t* all = Bytes();
    // Only after Bytes, which may still need the file. The file is now out of date, and without it
    // DropBytes keeps the changed pixels of an ordinary texture.
    readFile = nullptr;
    const std::size_t length = std::size_t(partWidth) * pixel;
    std::uint8_t* first = all + LayerSize() * layer + (std::size_t(y) * width + x) * pixel;
    for (int row = 0; row < partHeight; row++)
        std::memcpy(first + std::size_t(row) * width * pixel, &part[row * length], length);
    TextureStore::NoteChange(*this, {x, y, partWidth, partHeight, layer});
}

void Texture::WritePixels(const Picture& picture, int x, int y) {
    // A Coverage texture would take each Pixel for four of its own, and the length check would let
    // that pass.
    if (content != Content::Colors) return;
    WritePixels(x, y, picture.width, picture.height,
                {reinterpret_cast<const std::uint8_t*>(picture.pixels.data()), picture.pixels.size() * sizeof(Pixel)});
}

RenderTexture::RenderTexture(int width, int height) {
    this->width = width;
    this->height = height;
    size = {width, height};
    isTarget = true;
}

bool RenderTexture::Read(AssetSource&) {
    width = std::clamp(Truncate(size.x), 1, maxSide);
    height = std::clamp(Truncate(size.y), 1, maxSide);
    return true;
}

Picture RenderTexture::ReadPixels(int x, int y, int partWidth, int partHeight) const {
    Picture drawn = GraphicsDevice::ReadTarget(this);
    // An empty result falls back to the pixels in memory; otherwise a temporary texture cuts out
    // the requested part.
    if (drawn.IsEmpty()) return Texture::ReadPixels(x, y, partWidth, partHeight);
    return Texture(std::move(drawn)).ReadPixels(x, y, partWidth, partHeight);
}

} // namespace engine

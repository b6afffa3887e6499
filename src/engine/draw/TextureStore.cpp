#include "engine/draw/TextureStore.h"

#include "engine/draw/GraphicsDevice.h"

#include <future>
#include <unordered_map>

#include <epoxy/gl.h>

namespace engine {

namespace {

constexpr int pageSide = 2048;      // what the packer makes

// Halved twice for what is seen from far: so far reach the rims that the packer leaves around sprites.
constexpr int levelCount = 3;

// The mean of four pixels at a time. Two of a pixel's parts fit into one number with room for their sums.
std::vector<std::uint32_t> Halve(const std::uint32_t* whole, int width, int height) {
    constexpr std::uint32_t parts = 0x00ff00ff, half = 0x00020002;
    std::vector<std::uint32_t> smaller(std::size_t(width / 2) * (height / 2));
    std::uint32_t* out = smaller.data();
    for (int y = 0; y + 1 < height; y += 2) {
        const std::uint32_t *above = whole + std::size_t(y) * width, *below = above + width;
        for (int x = 0; x + 1 < width; x += 2) {
            const std::uint32_t a = above[x], b = above[x + 1], c = below[x], d = below[x + 1];
            const std::uint32_t even = (a & parts) + (b & parts) + (c & parts) + (d & parts) + half;
            const std::uint32_t odd = (a >> 8 & parts) + (b >> 8 & parts) + (c >> 8 & parts) + (d >> 8 & parts) + half;
            *out++ = (even >> 2 & parts) | (odd >> 2 & parts) << 8;
        }
    }
    return smaller;
}

struct Rows {
    int first, count;
    bool Overlap(Rows other) const { return first < other.first + other.count && other.first < first + count; }
};

Rows RowsOf(const Texture& texture) {
    const bool isBand = texture.rowCount > 0 && texture.firstRow >= 0 && texture.rowCount <= texture.Height() - texture.firstRow;
    return isBand ? Rows{texture.firstRow, texture.rowCount} : Rows{0, texture.Height()};
}

} // namespace

struct TextureStore::Array {
    int width = 0, height = 0;
    Texture::Content content = Texture::Content::Colors;
    bool isShared = false;
    int levels = 1;
    std::vector<const Texture*> owners;
    std::vector<const Texture*> unsent;
    std::unordered_map<const Texture*, int> rowShifts;      // an owner's rows lie so much farther on here

    unsigned name = 0;                      // on the device, 0 before
    int capacity = 0;
    int sampling = -1;                      // as it was set last
};

std::vector<TextureStore::Array>& TextureStore::Arrays() {
    static auto* arrays = new std::vector<Array>;      // outlives every texture
    return *arrays;
}

int TextureStore::FreeArray(const Texture& texture) {
    std::vector<Array>& arrays = Arrays();
    const bool isPage = texture.width == pageSide && texture.height == pageSide && texture.layers == 1 &&
                        texture.content == Texture::Content::Colors && !texture.isTarget && !texture.repeats &&
                        texture.isSmooth;
    int free = -1;
    for (int i = 0; i < int(arrays.size()); i++) {
        if (isPage && arrays[i].isShared) return i;
        if (arrays[i].owners.empty()) free = i;
    }
    if (free < 0) {
        free = int(arrays.size());
        arrays.emplace_back();
    }
    Array& array = arrays[free];
    array.width = texture.width;
    array.height = texture.height;
    array.content = texture.content;
    array.isShared = isPage;
    const bool canBeHalved = texture.width % 4 == 0 && texture.height % 4 == 0;
    array.levels = isPage || (texture.isStill && texture.isSmooth && canBeHalved) ? levelCount : 1;
    return free;
}

// The first gap that is wide enough.
void TextureStore::TakeFreeRows(Array& array, const Texture& texture) {
    const Rows own = RowsOf(texture);
    for (texture.firstLayer = 0;; texture.firstLayer++) {
        std::vector<Rows> taken;
        for (const Texture* owner : array.owners)
            if (owner->firstLayer == texture.firstLayer) taken.push_back({RowsOf(*owner).first + array.rowShifts[owner], RowsOf(*owner).count});
        std::ranges::sort(taken, {}, &Rows::first);
        Rows place{0, own.count};
        for (const Rows& other : taken)
            if (place.Overlap(other)) place.first = other.first + other.count;
        array.rowShifts[&texture] = place.first - own.first;
        if (place.first + place.count <= array.height) return;
    }
}

TextureStore::Place TextureStore::Find(const Texture& texture) {
    if (texture.page < 0) {
        texture.page = FreeArray(texture);
        Array& array = Arrays()[texture.page];
        TakeFreeRows(array, texture);
        array.owners.push_back(&texture);
        array.unsent.push_back(&texture);
    }
    return {texture.page, texture.firstLayer, -float(Arrays()[texture.page].rowShifts[&texture]) / float(texture.height)};
}

void TextureStore::Forget(const Texture& texture) {
    if (texture.page < 0) return;
    Array& array = Arrays()[std::exchange(texture.page, -1)];
    std::erase(array.unsent, &texture);
    std::erase(array.owners, &texture);
    array.rowShifts.erase(&texture);
    if (!array.owners.empty()) return;
    if (array.name) glDeleteTextures(1, &array.name);
    array = Array();
}

// All are laid out anew: an array cannot shrink, and unpacking again the few that stay costs less than its gaps would.
void TextureStore::HoldOnly(std::vector<const Texture*> textures) {
    for (Array& array : Arrays())
        for (const Texture* owner : std::vector(array.owners))
            if (owner->readFile) Forget(*owner);
    if (!GraphicsDevice::IsOpen()) return;

    std::erase_if(textures, [](const Texture* texture) { return !texture->readFile; });
    std::ranges::stable_sort(textures, std::greater(), [](const Texture* texture) { return RowsOf(*texture).count; });
    for (const Texture* texture : textures) Find(*texture);

    constexpr std::size_t unpackedAhead = 3;
    std::vector<std::future<Picture>> pictures;
    for (std::size_t i = 0; i < textures.size(); i++) {
        while (pictures.size() < std::min(i + 1 + unpackedAhead, textures.size())) {
            const Texture& next = *textures[pictures.size()];
            pictures.push_back(std::async(std::launch::async, [file = next.readFile(), &next] { return Picture::Decode(file, next.path); }));
        }
        const Texture& texture = *textures[i];
        texture.pixels = pictures[i].get().pixels;
        Array& array = Arrays()[texture.page];
        Reserve(array);
        glBindTexture(GL_TEXTURE_2D_ARRAY, array.name);
        SendAll(array, texture);
    }
}

std::size_t TextureStore::BytesOnDevice() {
    std::size_t bytes = 0;
    for (const Array& array : Arrays()) {
        const std::size_t bytesPerPixel = array.content == Texture::Content::Colors ? 4 : 1;
        for (int level = 0; level < array.levels; level++)
            bytes += bytesPerPixel * std::size_t(array.width >> level) * std::size_t(array.height >> level) * std::size_t(array.capacity);
    }
    return bytes;
}

// Makes room for all layers; those that are there already move over.
void TextureStore::Reserve(Array& array) {
    int capacity = 0;
    for (const Texture* owner : array.owners) capacity = std::max(capacity, owner->firstLayer + owner->layers);
    if (array.name && capacity <= array.capacity) return;
    const bool isColored = array.content == Texture::Content::Colors;
    unsigned name;
    glGenTextures(1, &name);
    glBindTexture(GL_TEXTURE_2D_ARRAY, name);
    const GLenum format = isColored ? GL_RGBA8 : GL_R8;
    glTexStorage3D(GL_TEXTURE_2D_ARRAY, array.levels, format, array.width, array.height, capacity);
    if (!isColored) {
        for (GLenum channel : {GL_TEXTURE_SWIZZLE_R, GL_TEXTURE_SWIZZLE_G, GL_TEXTURE_SWIZZLE_B})
            glTexParameteri(GL_TEXTURE_2D_ARRAY, channel, GL_ONE);
        glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_SWIZZLE_A, GL_RED);
    }
    for (int layer = 0; layer < array.capacity; layer++) {
        for (int level = 0; level < array.levels; level++) {
            GraphicsDevice::ReadFrom(array.name, layer, level);
            glCopyTexSubImage3D(GL_TEXTURE_2D_ARRAY, level, 0, 0, layer, 0, 0, array.width >> level,
                                array.height >> level);
        }
    }
    if (array.name) glDeleteTextures(1, &array.name);
    array.name = name;
    array.capacity = capacity;
    array.sampling = -1;
}

void TextureStore::Send(Array& array, const Texture& texture) {
    const GLenum format = array.content == Texture::Content::Colors ? GL_RGBA : GL_RED;
    const std::uint8_t* bytes = texture.Bytes();
    const int rowShift = array.rowShifts[&texture];
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glPixelStorei(GL_UNPACK_ROW_LENGTH, texture.width);
    for (const Texture::Area& area : texture.changes) {
        std::size_t first = texture.LayerSize() * area.layer +
                            (std::size_t(area.y) * texture.width + area.x) * texture.BytesPerPixel();
        glTexSubImage3D(GL_TEXTURE_2D_ARRAY, 0, area.x, area.y + rowShift, texture.firstLayer + area.layer, area.width,
                        area.height, 1, format, GL_UNSIGNED_BYTE, &bytes[first]);
    }
    glPixelStorei(GL_UNPACK_ROW_LENGTH, 0);
    texture.changes.clear();
    std::vector<std::uint32_t> smaller;
    const Rows rows = RowsOf(texture);
    const auto* larger = reinterpret_cast<const std::uint32_t*>(bytes) + std::size_t(rows.first) * texture.width;
    for (int level = 1; level < array.levels; level++) {
        const int width = array.width >> level, height = rows.count >> level;
        smaller = Halve(larger, width * 2, height * 2);
        larger = smaller.data();
        glTexSubImage3D(GL_TEXTURE_2D_ARRAY, level, 0, (rows.first + rowShift) >> level, texture.firstLayer, width, height, 1,
                        GL_RGBA, GL_UNSIGNED_BYTE, larger);
    }
    texture.DropBytes();
}

void TextureStore::SendAll(Array& array, const Texture& texture) {
    const Rows rows = RowsOf(texture);
    texture.changes.clear();
    for (int layer = 0; layer < texture.layers; layer++) texture.changes.push_back({0, rows.first, texture.width, rows.count, layer});
    Send(array, texture);
    std::erase(array.unsent, &texture);
}

unsigned TextureStore::Upload(int index) {
    Array& array = Arrays()[index];
    Reserve(array);
    glBindTexture(GL_TEXTURE_2D_ARRAY, array.name);
    while (!array.unsent.empty()) SendAll(array, *array.unsent.back());
    for (const Texture* texture : array.owners)
        if (!texture->changes.empty()) Send(array, *texture);

    const Texture* last = array.owners.empty() ? nullptr : array.owners.back();
    const int sampling = array.isShared || !last ? 1 : last->repeats * 2 + last->isSmooth;
    if (sampling != array.sampling) {
        const int edge = sampling & 2 ? GL_REPEAT : GL_CLAMP_TO_EDGE;
        const int filter = sampling & 1 ? GL_LINEAR : GL_NEAREST;
        const int filterFromFar = array.levels > 1 ? GL_LINEAR_MIPMAP_LINEAR : filter;
        glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_WRAP_S, edge);
        glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_WRAP_T, edge);
        glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_MIN_FILTER, filterFromFar);
        glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_MAG_FILTER, filter);
        array.sampling = sampling;
    }
    return array.name;
}

void TextureStore::ForgetDevice() {
    for (Array& array : Arrays()) {
        array.name = 0;
        array.capacity = 0;
        array.unsent = array.owners;
    }
}

} // namespace engine

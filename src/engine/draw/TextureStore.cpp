#include "engine/draw/TextureStore.h"

#include "engine/draw/GraphicsDevice.h"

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

} // namespace

struct TextureStore::Array {
    int width = 0, height = 0;
    Texture::Content content = Texture::Content::Colors;
    bool isShared = false;
    int levels = 1;
    std::vector<const Texture*> owners;     // of each layer; null where one is free
    std::vector<const Texture*> unsent;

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

TextureStore::Place TextureStore::Find(const Texture& texture) {
    if (texture.page < 0) {
        texture.page = FreeArray(texture);
        Array& array = Arrays()[texture.page];
        auto free = std::find(array.owners.begin(), array.owners.end(), nullptr);
        texture.firstLayer = int(free - array.owners.begin());
        if (free == array.owners.end()) array.owners.resize(array.owners.size() + texture.layers);
        std::fill_n(array.owners.begin() + texture.firstLayer, texture.layers, &texture);
        array.unsent.push_back(&texture);
    }
    return {texture.page, texture.firstLayer};
}

void TextureStore::Forget(const Texture& texture) {
    if (texture.page < 0) return;
    Array& array = Arrays()[texture.page];
    std::erase(array.unsent, &texture);
    std::replace(array.owners.begin(), array.owners.end(), &texture, static_cast<const Texture*>(nullptr));
    if (std::any_of(array.owners.begin(), array.owners.end(), [](const Texture* owner) { return owner; })) return;
    if (array.name) glDeleteTextures(1, &array.name);
    array = Array();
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
    const int needed = int(array.owners.size());
    if (array.name && needed <= array.capacity) return;
    const bool isColored = array.content == Texture::Content::Colors;
    const int capacity = array.isShared ? std::max(needed, array.capacity + 2) : needed;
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
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glPixelStorei(GL_UNPACK_ROW_LENGTH, texture.width);
    for (const Texture::Area& area : texture.changes) {
        std::size_t first = texture.LayerSize() * area.layer +
                            (std::size_t(area.y) * texture.width + area.x) * texture.BytesPerPixel();
        glTexSubImage3D(GL_TEXTURE_2D_ARRAY, 0, area.x, area.y, texture.firstLayer + area.layer, area.width,
                        area.height, 1, format, GL_UNSIGNED_BYTE, &bytes[first]);
    }
    glPixelStorei(GL_UNPACK_ROW_LENGTH, 0);
    texture.changes.clear();
    std::vector<std::uint32_t> smaller;
    const auto* larger = reinterpret_cast<const std::uint32_t*>(bytes);
    for (int level = 1; level < array.levels; level++) {
        const int width = array.width >> level, height = array.height >> level;
        smaller = Halve(larger, width * 2, height * 2);
        larger = smaller.data();
        glTexSubImage3D(GL_TEXTURE_2D_ARRAY, level, 0, 0, texture.firstLayer, width, height, 1, GL_RGBA,
                        GL_UNSIGNED_BYTE, larger);
    }
    texture.DropBytes();
}

unsigned TextureStore::Upload(int index) {
    Array& array = Arrays()[index];
    Reserve(array);
    glBindTexture(GL_TEXTURE_2D_ARRAY, array.name);
    for (const Texture* texture : array.unsent) {
        texture->changes.clear();
        for (int layer = 0; layer < texture->layers; layer++)
            texture->changes.push_back({0, 0, texture->width, texture->height, layer});
    }
    array.unsent.clear();
    const Texture* last = nullptr;
    for (const Texture* texture : array.owners) {
        if (texture && texture != last && !texture->changes.empty()) Send(array, *texture);
        last = texture ? texture : last;
    }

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
        array.unsent.clear();
        const Texture* last = nullptr;
        for (const Texture* owner : array.owners) {
            if (owner && owner != last) array.unsent.push_back(owner);
            last = owner;
        }
    }
}

} // namespace engine

/*
 * Packs textures into OpenGL array textures and keeps them up to date there. GivePlace puts a
 * suitable texture beside others in the one shared array, whose pages Skyline lays out, and gives
 * any other an array of its own. Changes wait in two lists, the areas in the texture and the
 * textures in their array, until Upload makes room, sends them and sets the sampling. Places hold
 * an index into Arrays(), so an array that loses its last owner is emptied for reuse, but never
 * removed.
 */
#include "engine/draw/TextureStore.h"

#include "engine/draw/GraphicsDevice.h"
#include "engine/draw/Skyline.h"

#include <future>
#include <unordered_set>

#include <epoxy/gl.h>

namespace engine {

namespace {

constexpr int pageSide = 2048;
// HoldOnly tries a strip this high and as wide as the page on a copy of the last page. It fits as
// long as nothing there reaches below row 1024; otherwise a page is added.
constexpr int roomForLater = 1024;      // rows of pixels that stay free for textures that are first drawn during a level

// Most textures are also stored at a half and a quarter of their size, to be drawn small. At an eighth, neighbours in the shared
// array would mix, since their margins are four pixels wide.
constexpr int levelCount = 3;

int losses = 0;

// Returns a picture at half its size: each pixel is the mean of four. Two colour channels at a time are added in one number, which
// has room for both sums.
std::vector<std::uint32_t> Halve(const std::uint32_t* whole, int width, int height) {
    // Each channel has 16 bits for its sum: four times 255 plus 2 is 1022, so nothing spills into
    // the neighbour. The 2 rounds to the nearest: 1, 2, 2 and 2 give 9 >> 2 = 2.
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

// Either the shared array, or the array of a single texture with all its layers. One without
// owners is free for the next texture.
struct TextureStore::Array {
    int width = 0, height = 0;
    Texture::Content content = Texture::Content::Colors;
    int levels = 1;
    std::vector<Skyline> pages;             // the free room in each layer of the shared array; empty in all other arrays
    std::vector<const Texture*> owners;
    std::vector<const Texture*> changed;    // textures to be sent to the device

    unsigned name = 0;                      // the OpenGL texture; 0 before the first `Upload`
    int capacity = 0;                       // layers on the device
    int sampling = -1;                      // the filter and edges that were set last (see `Upload`); -1: none yet

    bool IsShared() const { return !pages.empty(); }
    int Layers() const { return IsShared() ? int(pages.size()) : owners.empty() ? 0 : owners.front()->layers; }
};

std::vector<TextureStore::Array>& TextureStore::Arrays() {
    static auto* arrays = new std::vector<Array>;      // outlives every texture
    return *arrays;
}

int TextureStore::FreeArray(const Texture& texture, bool isShared) {
    std::vector<Array>& arrays = Arrays();
    if (isShared) {
        const auto shared = std::ranges::find_if(arrays, &Array::IsShared);
        if (shared != arrays.end()) return int(shared - arrays.begin());
    }
    auto free = std::ranges::find_if(arrays, [](const Array& array) { return array.owners.empty(); });
    if (free == arrays.end()) free = arrays.emplace(free);
    free->width = isShared ? pageSide : texture.width;
    free->height = isShared ? pageSide : texture.height;
    free->content = texture.content;
    if (isShared) free->pages.emplace_back(pageSide);
    // Two halvings must come out whole: 100 gives 50 and 25, but 30 would give 15 and then 7.5.
    const bool canBeHalved = texture.width % 4 == 0 && texture.height % 4 == 0;
    free->levels = isShared || (texture.isStill && texture.isSmooth && canBeHalved) ? levelCount : 1;
    return int(free - arrays.begin());
}

void TextureStore::PutBesideOthers(Array& array, const Texture& texture) {
    TexturePlace& place = texture.place;
    std::optional<glm::ivec2> corner;
    // Tries page after page, and adds an empty one at the end. This comes to an end because
    // GivePlace lets in no texture larger than a page.
    while (!(corner = array.pages[std::size_t(place.layer)].Place({texture.width, texture.height})))
        if (++place.layer == array.Layers()) array.pages.emplace_back(pageSide);
    place.x = corner->x;
    place.y = corner->y;
    constexpr float pixel = 1.0f / pageSide;
    place.scale = Vec2(texture.width, texture.height) * pixel;
    // place.y counts from the top, but the shift from the bottom: a texture 256 high at y = 256
    // gets (2048 - 256 - 256) / 2048 = 0.75.
    place.shift = Vec2(place.x, pageSide - place.y - texture.height) * pixel;
}

void TextureStore::GivePlace(const Texture& texture) {
    // The shared array has one filter and one edge mode, so textures that need others stay out.
    // With all sides multiples of four, all corners are too, and they still fall on whole pixels
    // in the smaller copies.
    const bool isShared = texture.hasMargin && texture.content == Texture::Content::Colors && texture.layers == 1 && !texture.isTarget &&
                          !texture.repeats && texture.isSmooth && texture.width % 4 == 0 && texture.height % 4 == 0 &&
                          texture.width <= pageSide && texture.height <= pageSide;
    texture.place = {.array = FreeArray(texture, isShared)};
    // Looked up only now, because FreeArray may lengthen the vector and move its elements.
    Array& array = Arrays()[std::size_t(texture.place.array)];
    if (isShared) PutBesideOthers(array, texture);
    array.owners.push_back(&texture);
    NoteAll(array, texture);
}

void TextureStore::NoteAll(Array& array, const Texture& texture) {
    texture.changes.clear();
    for (int layer = 0; layer < texture.layers; layer++) texture.changes.push_back({0, 0, texture.width, texture.height, layer});
    array.changed.push_back(&texture);
}

void TextureStore::NoteChange(const Texture& texture, const Texture::Area& area) {
    // GivePlace will mark the whole texture as changed anyway.
    if (texture.place.array < 0) return;
    // Only the first change puts the texture on the array's list, so that it is not sent twice.
    if (texture.changes.empty()) Arrays()[std::size_t(texture.place.array)].changed.push_back(&texture);
    texture.changes.push_back(area);
}

int TextureStore::Losses() { return losses; }

void TextureStore::Forget(const Texture& texture) {
    losses++;
    if (texture.place.array < 0) return;
    Array& array = Arrays()[std::size_t(std::exchange(texture.place, {}).array)];
    std::erase(array.changed, &texture);
    std::erase(array.owners, &texture);
    if (!array.owners.empty()) return;
    if (array.name) glDeleteTextures(1, &array.name);
    array = Array();
}

// Lays the shared array out anew, because the room of a destroyed texture is not filled again, and an array cannot shrink.
void TextureStore::HoldOnly(std::vector<const Texture*> textures) {
    const std::unordered_set wanted(textures.begin(), textures.end());
    // Goes through a copy of the owners, since Forget shortens the list. The shared array is
    // emptied entirely, wanted textures included; elsewhere a texture stays if it is wanted or has
    // no file to come back from.
    for (Array& array : Arrays())
        for (const Texture* owner : std::vector(array.owners))
            if (array.IsShared() || (owner->readFile && !wanted.contains(owner))) Forget(*owner);
    std::erase_if(textures, [](const Texture* texture) { return !texture->readFile; });
    // Placing tall ones first keeps the skyline flatter, so less room is lost above later ones.
    std::ranges::stable_sort(textures, std::greater(), &Texture::height);
    for (const Texture* texture : textures) Find(*texture);

    // Keep room for later textures, so that the array need not grow in the middle of a fight.
    for (Array& array : Arrays())
        if (array.IsShared() && !Skyline(array.pages.back()).Place({pageSide, roomForLater})) array.pages.emplace_back(pageSide);

    if (!GraphicsDevice::IsOpen()) return;
    for (std::size_t i = 0; i < Arrays().size(); i++)
        if (!Arrays()[i].changed.empty()) Upload(int(i));
}

std::size_t TextureStore::Bytes() {
    std::size_t bytes = 0;
    for (const Array& array : Arrays()) {
        const std::size_t bytesPerPixel = array.content == Texture::Content::Colors ? 4 : 1;
        // Layers that still wait for an Upload count too. One shared page takes 16 + 4 + 1 = 21
        // MiB with its smaller copies.
        const std::size_t layers = std::size_t(std::max(array.capacity, array.Layers()));
        for (int level = 0; level < array.levels; level++)
            bytes += bytesPerPixel * std::size_t(array.width >> level) * std::size_t(array.height >> level) * layers;
    }
    return bytes;
}

// Makes room on the device for all layers, and copies the old layers there.
void TextureStore::Reserve(Array& array) {
    const int capacity = array.Layers();
    // Storage from glTexStorage3D cannot change its size, so growing means a new texture.
    if (array.name && capacity <= array.capacity) return;
    const bool isColored = array.content == Texture::Content::Colors;
    unsigned name;
    glGenTextures(1, &name);
    glBindTexture(GL_TEXTURE_2D_ARRAY, name);
    const GLenum format = isColored ? GL_RGBA8 : GL_R8;
    glTexStorage3D(GL_TEXTURE_2D_ARRAY, array.levels, format, array.width, array.height, capacity);
    // The single channel is read as alpha and the colours as 1, which draws letters white.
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
    // The new texture has OpenGL's default sampling, so Upload has to set it again.
    array.sampling = -1;
}

void TextureStore::Send(const Array& array, const Texture& texture) {
    const GLenum format = array.content == Texture::Content::Colors ? GL_RGBA : GL_RED;
    const std::uint8_t* bytes = texture.Bytes();
    const TexturePlace& place = texture.place;
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    // Lets OpenGL step over the rest of each row when an area is narrower than the texture. It
    // goes back to 0 below, since the smaller copies are read with their own width.
    glPixelStorei(GL_UNPACK_ROW_LENGTH, texture.width);
    for (const Texture::Area& area : texture.changes) {
        std::size_t first = texture.LayerSize() * area.layer +
                            (std::size_t(area.y) * texture.width + area.x) * texture.BytesPerPixel();
        glTexSubImage3D(GL_TEXTURE_2D_ARRAY, 0, place.x + area.x, place.y + area.y, place.layer + area.layer, area.width, area.height, 1,
                        format, GL_UNSIGNED_BYTE, &bytes[first]);
    }
    glPixelStorei(GL_UNPACK_ROW_LENGTH, 0);
    texture.changes.clear();
    std::vector<std::uint32_t> smaller;
    const auto* larger = reinterpret_cast<const std::uint32_t*>(bytes);
    for (int level = 1; level < array.levels; level++) {
        const int width = texture.width >> level, height = texture.height >> level;
        // Halve returns a new vector before the old one, which `larger` may point into, is
        // replaced. The copies are made from the whole texture even when only a small area
        // changed.
        smaller = Halve(larger, width * 2, height * 2);
        larger = smaller.data();
        glTexSubImage3D(GL_TEXTURE_2D_ARRAY, level, place.x >> level, place.y >> level, place.layer, width, height, 1, GL_RGBA,
                        GL_UNSIGNED_BYTE, larger);
    }
    texture.DropBytes();
}

// Files are decoded in parallel, but only a few ahead, because decoded pictures take much memory.
void TextureStore::SendChanges(Array& array) {
    constexpr std::size_t unpackedAhead = 4;
    const std::vector<const Texture*> changed = std::exchange(array.changed, {});
    std::vector<std::future<void>> unpacked;
    for (std::size_t i = 0; i < changed.size(); i++) {
        // Reaches from the current texture to four ahead: at i = 0 with ten changed, five entries.
        // An entry without work stays an empty future, so that the indices match those of
        // `changed`. A single texture is decoded by Send itself.
        while (changed.size() > 1 && unpacked.size() < std::min(i + 1 + unpackedAhead, changed.size())) {
            const Texture& next = *changed[unpacked.size()];
            unpacked.emplace_back();
            if (!next.readFile || !next.pixels.empty()) continue;
            // The file is read on this thread; only the decoding runs on another. Until get()
            // returns, next.pixels belongs to that thread.
            unpacked.back() = std::async(std::launch::async, [file = next.readFile(), &next] { next.pixels = Picture::Decode(file, next.path).pixels; });
        }
        if (i < unpacked.size() && unpacked[i].valid()) unpacked[i].get();
        Send(array, *changed[i]);
    }
}

unsigned TextureStore::Upload(int index) {
    Array& array = Arrays()[std::size_t(index)];
    // Comes first, since it may replace array.name; SendChanges then writes to whatever is bound.
    Reserve(array);
    glBindTexture(GL_TEXTURE_2D_ARRAY, array.name);
    SendChanges(array);

    const Texture* own = array.IsShared() || array.owners.empty() ? nullptr : array.owners.front();
    // Repeating counts 2 and smooth 1, so a texture with both gives 3; the shared array has 1.
    const int sampling = own ? own->repeats * 2 + own->isSmooth : 1;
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
        // Cleared first, so that NoteAll lists each owner once. With a capacity of 0, Reserve
        // makes new storage and copies nothing from the old.
        array.changed.clear();
        for (const Texture* owner : array.owners) NoteAll(array, *owner);
    }
}

} // namespace engine

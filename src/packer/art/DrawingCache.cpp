/*
 * Stores drawings in the cache as a header followed by the raw pixels, under a digest of the order
 * that they were made from. Finding and keeping go through the same digest and the same layout, so
 * both have to change together.
 */
#include "packer/art/DrawingCache.h"

#include "packer/Cache.h"
#include "packer/Makers.h"

#include <array>
#include <cstring>

namespace packer {
namespace {

struct Header {
    std::int32_t width = 0, height = 0, x = 0, y = 0, isEmpty = 0;
};

std::string_view BytesOf(const void* data, std::size_t size) { return {static_cast<const char*>(data), size}; }

// Each field of the order goes into the key. A new field that affects the drawing has to be added
// too, or orders that differ in it would share an entry. All numbers become floats, so the array
// has no padding with accidental bytes.
std::string DigestOf(const DrawingOrder& order) {
    const std::array numbers{order.extent.x,       order.extent.y,   float(order.margin), order.shadow,
                             float(order.isWhole), float(order.rim), order.rimWidth};
    return Digest().Add(makers::drawings).Add(order.text).Add(order.part).Add(BytesOf(&numbers, sizeof numbers)).Text();
}

}  // namespace

std::optional<Drawing> FindDrawing(const Cache& cache, const DrawingOrder& order) {
    const std::optional<std::string> kept = cache.Get(DigestOf(order));
    if (!kept) return {};
    Header header;
    std::memcpy(static_cast<void*>(&header), kept->data(), sizeof header);
    Drawing drawing{Bitmap(header.width, header.height), {header.x, header.y}, header.isEmpty != 0};
    kept->copy(reinterpret_cast<char*>(drawing.bitmap.pixels.data()), drawing.bitmap.pixels.size() * sizeof(Pixel), sizeof header);
    return drawing;
}

void KeepDrawing(Cache& cache, const DrawingOrder& order, const Drawing& drawing) {
    const Bitmap& bitmap = drawing.bitmap;
    const Header header{bitmap.width, bitmap.height, drawing.offset.x, drawing.offset.y, drawing.isEmpty};
    std::string bytes(BytesOf(&header, sizeof header));
    bytes += BytesOf(bitmap.pixels.data(), bitmap.pixels.size() * sizeof(Pixel));
    cache.Put(DigestOf(order), bytes);
}

}  // namespace packer

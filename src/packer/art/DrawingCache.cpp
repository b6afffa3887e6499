#include "packer/art/DrawingCache.h"

#include <array>
#include <charconv>
#include <chrono>
#include <cstring>
#include <fstream>

namespace packer {
namespace {

namespace fs = std::filesystem;

constexpr std::uint32_t version = 1;  // counts up whenever equal orders begin to look different

struct Header {
    std::uint32_t version = 0;
    std::int32_t width = 0, height = 0, x = 0, y = 0, isEmpty = 0;
    std::uint64_t checksum = 0;
};

class Checksum {
public:
    void Add(const void* data, std::size_t size) {
        const auto* bytes = static_cast<const unsigned char*>(data);
        for (; size >= 8; size -= 8, bytes += 8) {
            std::uint64_t block;
            std::memcpy(&block, bytes, 8);
            Mix(block);
        }
        std::uint64_t rest = size;
        for (; size > 0; --size) rest = rest << 8 | *bytes++;
        Mix(rest);
    }
    std::uint64_t value = 0x9e3779b97f4a7c15;

private:
    void Mix(std::uint64_t block) {
        value = (value ^ block) * 0xff51afd7ed558ccd;
        value ^= value >> 32;
    }
};

std::uint64_t ChecksumOf(Header header, const Bitmap& bitmap) {
    Checksum checksum;
    header.checksum = 0;
    checksum.Add(&header, sizeof header);
    checksum.Add(bitmap.pixels.data(), bitmap.pixels.size() * sizeof(Pixel));
    return checksum.value;
}

}  // namespace

DrawingCache::DrawingCache(fs::path folder) : folder(std::move(folder)) {
    std::error_code ignored;
    if (!this->folder.empty()) fs::create_directories(this->folder, ignored);
}

fs::path DrawingCache::FileOf(const DrawingOrder& order) const {
    const std::array numbers{order.extent.x,       order.extent.y,   float(order.margin), order.shadow,
                             float(order.isWhole), float(order.rim), order.rimWidth};
    Checksum name;
    name.Add(order.text.data(), order.text.size());
    name.Add(order.part.data(), order.part.size());
    name.Add(numbers.data(), sizeof numbers);
    std::array<char, 16> digits{};
    const auto end = std::to_chars(digits.data(), digits.data() + digits.size(), name.value, 16).ptr;
    return folder / (std::string(digits.data(), end) + ".drawing");
}

std::optional<Drawing> DrawingCache::Find(const DrawingOrder& order) const {
    if (folder.empty()) return {};
    const fs::path file = FileOf(order);
    std::ifstream in(file, std::ios::binary);
    Header header;
    if (!in.read(reinterpret_cast<char*>(&header), sizeof header) || header.version != version) return {};
    const glm::ivec2 size = order.Size();
    if (header.width < 1 || header.height < 1 || header.width > size.x || header.height > size.y) return {};
    Drawing drawing{Bitmap(header.width, header.height), {header.x, header.y}, header.isEmpty != 0};
    const auto length = std::streamsize(drawing.bitmap.pixels.size() * sizeof(Pixel));
    if (!in.read(reinterpret_cast<char*>(drawing.bitmap.pixels.data()), length) ||
        ChecksumOf(header, drawing.bitmap) != header.checksum)
        return {};
    std::error_code ignored;
    fs::last_write_time(file, fs::file_time_type::clock::now(), ignored);
    return drawing;
}

void DrawingCache::Keep(const DrawingOrder& order, const Drawing& drawing) const {
    if (folder.empty()) return;  // no waiting for the disk: what a power cut damages fails its checksum
    const fs::path file = FileOf(order), unfinished = file.string() + ".new";
    const Bitmap& bitmap = drawing.bitmap;
    Header header{version, bitmap.width, bitmap.height, drawing.offset.x, drawing.offset.y, drawing.isEmpty, 0};
    header.checksum = ChecksumOf(header, bitmap);
    std::ofstream out(unfinished, std::ios::binary);
    out.write(reinterpret_cast<const char*>(&header), sizeof header);
    out.write(reinterpret_cast<const char*>(bitmap.pixels.data()),
              std::streamsize(bitmap.pixels.size() * sizeof(Pixel)));
    out.close();
    std::error_code ignored;
    if (out)
        fs::rename(unfinished, file, ignored);
    else
        fs::remove(unfinished, ignored);
}

void DrawingCache::ForgetOld() const {
    std::error_code ignored;
    if (folder.empty()) return;
    const auto limit = fs::file_time_type::clock::now() - std::chrono::hours(7 * 24);
    for (const auto& entry : fs::directory_iterator(folder, ignored))
        if (entry.last_write_time(ignored) < limit) fs::remove(entry.path(), ignored);
}

}  // namespace packer

/*
 * Reads and writes bundles: a mark, a Head, the index and then the bytes of the assets. Open and
 * OpenBytes pass their source through Checked, so callers get an object whose index has been read,
 * or null. Read relies on that and takes offsets and sizes from the index without comparing them
 * with the file's size again. BundleWriter gathers views of the assets first and makes the index
 * last, when the offsets and checksums are known.
 */
#include "engine/content/BundleFile.h"

#include "engine/base/Log.h"

#include <cstdio>
#include <cstring>

#include <zlib.h>

namespace engine {

namespace {

constexpr std::string_view mark = "bundle\x1A\1";      // the last byte is the version

// Copied to and from the file as raw memory, so the order, size and byte order of these fields are
// part of the format.
struct Head {
    std::uint32_t indexSize = 0;
    std::uint32_t indexChecksum = 0;
};

class DiskBundle : public BundleFile {
public:
    explicit DiskBundle(std::FILE* file) : file(file, &std::fclose) {
        std::fseek(file, 0, SEEK_END);
        // ftell returns -1 on failure. That counts as size 0, which ReadIndex refuses.
        size = std::uint64_t(std::max(std::ftell(file), 0L));
    }

protected:
    std::uint64_t Size() const override { return size; }
    bool ReadAt(std::uint64_t offset, std::string& into) override {
        return std::fseek(file.get(), long(offset), SEEK_SET) == 0 &&
               std::fread(into.data(), 1, into.size(), file.get()) == into.size();
    }

private:
    std::unique_ptr<std::FILE, int (*)(std::FILE*)> file;
    std::uint64_t size;
};

class MemoryBundle : public BundleFile {
public:
    explicit MemoryBundle(std::string bytes) : bytes(std::move(bytes)) {}

protected:
    std::uint64_t Size() const override { return bytes.size(); }
    // Does not check the range itself: ReadIndex compares offsets and lengths with Size() before
    // anything is read there.
    bool ReadAt(std::uint64_t offset, std::string& into) override {
        std::memcpy(into.data(), bytes.data() + offset, into.size());
        return true;
    }

private:
    std::string bytes;
};

} // namespace

std::uint32_t Checksum(std::string_view bytes, std::uint32_t before) {
    return std::uint32_t(crc32_z(before, reinterpret_cast<const Bytef*>(bytes.data()), bytes.size()));
}

std::unique_ptr<BundleFile> BundleFile::Open(const std::string& path) {
    std::FILE* file = std::fopen(path.c_str(), "rb");
    if (!file) return LogError("Could not open bundle ", path), nullptr;
    return Checked(std::make_unique<DiskBundle>(file), path);
}

std::unique_ptr<BundleFile> BundleFile::OpenBytes(std::string bytes, std::string_view name) {
    return Checked(std::make_unique<MemoryBundle>(std::move(bytes)), name);
}

std::unique_ptr<BundleFile> BundleFile::Checked(std::unique_ptr<BundleFile> file, std::string_view name) {
    file->name = name;
    if (const char* fault = file->ReadIndex()) return LogError("Could not open bundle ", name, ": ", fault), nullptr;
    return file;
}

const char* BundleFile::ReadIndex() {
    std::string first(mark.size() + sizeof(Head), 0);
    // The size is tested first, so that ReadAt stays within the bytes. The mark includes the
    // version, so a file of another version is refused here too.
    if (Size() < first.size() || !ReadAt(0, first) || !first.starts_with(mark)) return "it is no bundle";
    Head head;
    std::memcpy(&head, first.data() + mark.size(), sizeof head);
    // With 8 bytes of mark and 8 of Head, an index of 100 bytes puts the first asset at 116.
    start = first.size() + head.indexSize;
    if (Size() < start) return "it is cut";
    std::string bytes(head.indexSize, 0);
    if (!ReadAt(first.size(), bytes) || Checksum(bytes) != head.indexChecksum) return "it is damaged";
    std::optional<Data> index = ParseBinary(bytes);
    if (!index) return "it is damaged";
    for (const Data& item : *index) {
        if (item.Count() != 7) return "it is damaged";
        const Data* parts = item.begin();
        BundleEntry& entry = entries.emplace_back();
        entry.path = parts[0].Text();
        entry.guid = parts[1].Text();
        entry.className = parts[2].Text();
        // A negative number turns into a huge one here and fails the comparison with `room` below.
        entry.offset = std::uint64_t(parts[3].Integer());
        entry.dataSize = std::uint64_t(parts[4].Integer());
        entry.byteSize = std::uint64_t(parts[5].Integer());
        entry.checksum = std::uint32_t(parts[6].Integer());
        std::uint64_t room = Size() - start;
        // Subtracts rather than adds, because a sum of damaged numbers could wrap around and look
        // small. With room 100, offset 40 and dataSize 50, byteSize may be at most 10.
        if (entry.offset > room || entry.dataSize > room - entry.offset || entry.byteSize > room - entry.offset - entry.dataSize)
            return "it is cut";
    }
    return nullptr;
}

std::optional<BundleFile::Piece> BundleFile::Read(const BundleEntry& entry) {
    std::string text(entry.dataSize, 0);
    Piece piece{{}, std::string(entry.byteSize, 0)};
    if (ReadAt(start + entry.offset, text) && ReadAt(start + entry.offset + text.size(), piece.bytes) &&
        Checksum(piece.bytes, Checksum(text)) == entry.checksum) {
        // Refer writes no text for an asset without fields, so `piece.data` stays none and there
        // is nothing to parse.
        if (text.empty()) return piece;
        if (std::optional<Data> data = ParseBinary(text)) return Piece{std::move(*data), std::move(piece.bytes)};
    }
    LogError("Could not read ", entry.path, " from bundle ", name, ": it is damaged");
    return {};
}

void BundleWriter::Add(std::string_view path, std::string_view guid, std::string_view className, const Data& data,
                       std::string_view bytes) {
    // A deque does not move its strings when it grows at the end, so the views of them in `assets`
    // stay valid.
    Refer(path, guid, className, data, copies.emplace_back(bytes));
}

void BundleWriter::Refer(std::string_view path, std::string_view guid, std::string_view className, const Data& data,
                         std::string_view bytes) {
    const std::string& text = copies.emplace_back(data.IsNone() ? std::string() : ToBinary(data));
    // `assetsSize` is still the sum of the assets before this one: after a first asset of 30 and
    // 70 bytes, the second gets offset 100. The checksum runs over the fields and then the bytes,
    // as in Read.
    entries.push_back({std::string(path), std::string(guid), std::string(className), assetsSize, text.size(), bytes.size(),
                       Checksum(bytes, Checksum(text))});
    assets.insert(assets.end(), {text, bytes});
    assetsSize += text.size() + bytes.size();
}

std::string BundleWriter::Finish() {
    const std::vector<std::string_view> pieces = FinishInPieces();
    std::string file;
    file.reserve(pieces.front().size() + assetsSize);
    for (std::string_view piece : pieces) file += piece;
    return file;
}

std::vector<std::string_view> BundleWriter::FinishInPieces() {
    Data index = Data::EmptyList();
    for (const BundleEntry& entry : entries)
        index.Add(Data::List{entry.path, entry.guid, entry.className, entry.offset, entry.dataSize, entry.byteSize,
                             entry.checksum});
    std::string text = ToBinary(index);
    Head head{std::uint32_t(text.size()), Checksum(text)};
    std::string& front = copies.emplace_back(mark);
    front.append(reinterpret_cast<const char*>(&head), sizeof head);
    front += text;
    // The view is taken only after the last append, which may move the characters of `front`.
    std::vector<std::string_view> pieces{front};
    pieces.insert(pieces.end(), assets.begin(), assets.end());
    return pieces;
}

} // namespace engine

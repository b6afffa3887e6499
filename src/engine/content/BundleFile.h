#pragma once

#include "engine/content/Data.h"

#include <cstdint>
#include <deque>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

/// One asset in a bundle file. Its fields come first (`dataSize` bytes), then what is not made of fields, such as a picture or a
/// sound (`byteSize` bytes).
struct BundleEntry {
    std::string path;
    std::string guid;
    std::string className;
    std::uint64_t offset = 0;       // from the end of the index
    std::uint64_t dataSize = 0;
    std::uint64_t byteSize = 0;
    std::uint32_t checksum = 0;
};

/// A bundle on the disk or in memory. It begins with a few bytes that tell the format, and the length and checksum of
/// the index. Then come the index and the assets. Everything is checked before it is used.
class BundleFile {
public:
    /// Returns null, and logs why, if the file is absent, incomplete or no bundle, or if its index is damaged.
    static std::unique_ptr<BundleFile> Open(const std::string& path);
    static std::unique_ptr<BundleFile> OpenBytes(std::string bytes, std::string_view name);
    virtual ~BundleFile() = default;

    const std::string& Name() const { return name; }
    const std::vector<BundleEntry>& Entries() const { return entries; }

    struct Piece {
        Data data;
        std::string bytes;
    };
    std::optional<Piece> Read(const BundleEntry& entry);

protected:
    virtual std::uint64_t Size() const = 0;
    virtual bool ReadAt(std::uint64_t offset, std::string& into) = 0;

private:
    static std::unique_ptr<BundleFile> Checked(std::unique_ptr<BundleFile> file, std::string_view name);
    const char* ReadIndex();        // returns what is wrong, or null

    std::string name;
    std::vector<BundleEntry> entries;
    std::uint64_t start = 0;        // of the first asset within the file, right after the index
};

class BundleWriter {
public:
    void Add(std::string_view path, std::string_view guid, std::string_view className, const Data& data, std::string_view bytes);
    /// Adds an asset without copying its bytes, which must outlive the writer.
    void Refer(std::string_view path, std::string_view guid, std::string_view className, const Data& data, std::string_view bytes);
    /// Returns the whole file.
    std::string Finish();
    /// Returns the whole file in pieces, which last as long as the writer.
    std::vector<std::string_view> FinishInPieces();

private:
    std::vector<BundleEntry> entries;
    std::vector<std::string_view> assets;
    std::uint64_t assetsSize = 0;
    std::deque<std::string> copies;
};

/// CRC-32, as zip files have it. `before` is the checksum of the bytes that come before these.
std::uint32_t Checksum(std::string_view bytes, std::uint32_t before = 0);

} // namespace engine

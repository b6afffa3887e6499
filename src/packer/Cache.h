#pragma once

#include <atomic>
#include <cstdint>
#include <filesystem>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

namespace packer {

/// A fingerprint of texts, by which a later build sees whether they have changed.
class Digest {
public:
    Digest& Add(std::string_view bytes);
    std::string Text() const;       // 32 hexadecimal digits

private:
    std::uint64_t first = 0x243F6A8885A308D3, second = 0x13198A2E03707344;
};

/// Keeps results of earlier builds in a folder. Their key is a digest of what they were made of, and of the code that made
/// them (see Makers.h). Any number of threads and builders may use the folder at once.
class Cache {
public:
    explicit Cache(const std::filesystem::path& folder);
    /// The folder that all checkouts of a machine share: $CONTENT_CACHE, or vask-content in the user's cache folder.
    static std::filesystem::path SharedFolder();

    /// Returns nothing if the cache has no result for this digest, or if the result's file is damaged.
    std::optional<std::string> Get(const std::string& digest) const;
    void Put(const std::string& digest, std::string_view result);

    /// Returns the result, or makes and keeps it. If another builder is making this result, waits for it. `make` clears
    /// `isGood` when its result is not to be kept.
    std::string GetOrMake(const std::string& digest, const std::function<std::string(bool& isGood)>& make);

    /// Removes results that have not been used for the longest time, until the rest fits into `mostBytes`. Does
    /// nothing if this object has added no result since the last call.
    void Trim(std::uintmax_t mostBytes = std::uintmax_t(4) << 30);

private:
    std::filesystem::path folder;
    std::atomic<bool> hasGrown = false;
};

} // namespace packer

#pragma once

#include <atomic>
#include <cstdint>
#include <filesystem>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

namespace packer {

/// Tells whether texts are the same as in an earlier build.
class Digest {
public:
    Digest& Add(std::string_view bytes);
    std::string Text() const;       // 32 hexadecimal digits

private:
    std::uint64_t first = 0x243F6A8885A308D3, second = 0x13198A2E03707344;
};

/// Results of earlier builds, by the digest of what they were made of and by whom (see Makers.h). Any number of threads
/// and builders may use one folder at once.
class Cache {
public:
    explicit Cache(const std::filesystem::path& folder);
    /// The one that all checkouts of a machine share: $CONTENT_CACHE, or vask-content among the user's caches.
    static std::filesystem::path SharedFolder();

    /// None when it is not there, cut or altered.
    std::optional<std::string> Get(const std::string& digest) const;
    void Put(const std::string& digest, std::string_view result);

    /// For what takes long: who finds another builder at it waits for that one's result. `make` clears `isGood` when
    /// its result is not to be kept.
    std::string GetOrMake(const std::string& digest, const std::function<std::string(bool& isGood)>& make);

    /// If something was put in: removes what was not asked for the longest, until the rest fits.
    void Trim(std::uintmax_t mostBytes = std::uintmax_t(4) << 30);

private:
    std::filesystem::path folder;
    std::atomic<bool> hasGrown = false;
};

} // namespace packer

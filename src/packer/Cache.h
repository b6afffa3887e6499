#pragma once

#include <cstdint>
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace packer {

/// Tells whether texts are the same as in an earlier build.
class Digest {
public:
    Digest& Add(std::string_view bytes);
    /// The contents and names of all files in a folder.
    Digest& AddFolder(const std::filesystem::path& folder);
    std::string Text() const;       // 32 hexadecimal digits

private:
    std::uint64_t first = 0x243F6A8885A308D3, second = 0x13198A2E03707344;
};

/// Results of earlier builds, by the digest of what they were made of.
class Cache {
public:
    explicit Cache(const std::filesystem::path& folder);

    const std::filesystem::path& Folder() const { return folder; }
    std::optional<std::string> Get(const std::string& digest);
    void Put(const std::string& digest, std::string_view result);
    /// Removes what this build did not ask for.
    void Tidy();

private:
    std::filesystem::path folder;
    std::vector<std::string> used;
};

} // namespace packer

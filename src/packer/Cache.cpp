#include "packer/Cache.h"

#include "engine/base/Files.h"

#include <algorithm>
#include <cstring>

namespace packer {

namespace fs = std::filesystem;

Digest& Digest::Add(std::string_view bytes) {
    auto mix = [&](std::uint64_t block) {
        first = (first ^ block) * 0xFF51AFD7ED558CCD;
        first ^= first >> 32;
        second = (second + block) * 0xC4CEB9FE1A85EC53;
        second ^= second >> 29;
    };
    mix(bytes.size());
    while (!bytes.empty()) {
        std::uint64_t block = 0;
        std::size_t size = std::min(bytes.size(), sizeof block);
        std::memcpy(&block, bytes.data(), size);
        mix(block);
        bytes.remove_prefix(size);
    }
    return *this;
}

Digest& Digest::AddFolder(const fs::path& folder) {
    std::vector<fs::path> files;
    if (fs::is_directory(folder))
        for (const fs::directory_entry& entry : fs::recursive_directory_iterator(folder))
            if (entry.is_regular_file()) files.push_back(entry.path());
    std::sort(files.begin(), files.end());
    for (const fs::path& file : files) {
        Add(file.lexically_relative(folder).string());
        Add(engine::ReadFile(file.string()).value_or(""));
    }
    return *this;
}

std::string Digest::Text() const {
    std::string text;
    for (std::uint64_t half : {first, second})
        for (int shift = 60; shift >= 0; shift -= 4) text += "0123456789abcdef"[half >> shift & 15];
    return text;
}

Cache::Cache(const fs::path& folder) : folder(folder) { engine::CreateFolder(folder.string()); }

std::optional<std::string> Cache::Get(const std::string& digest) {
    used.push_back(digest);
    return engine::ReadFile((folder / digest).string());
}

void Cache::Put(const std::string& digest, std::string_view result) {
    engine::WriteFileWhole((folder / digest).string(), result);
}

void Cache::Tidy() {
    std::sort(used.begin(), used.end());
    std::error_code ignored;
    for (const fs::directory_entry& entry : fs::directory_iterator(folder, ignored))
        if (entry.is_regular_file() && !std::binary_search(used.begin(), used.end(), entry.path().filename().string()))
            fs::remove(entry.path(), ignored);
}

} // namespace packer

#include "packer/Cache.h"

#include "engine/base/Text.h"
#include "packer/FileLock.h"

#include <algorithm>
#include <cstring>
#include <fstream>
#include <vector>

#include <unistd.h>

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

std::string Digest::Text() const {
    std::string text;
    for (std::uint64_t half : {first, second})
        for (int shift = 60; shift >= 0; shift -= 4) text += "0123456789abcdef"[half >> shift & 15];
    return text;
}

namespace {

/// Returns the checksum that follows the result in its file, by which Get notices a damaged file.
std::string SealOf(std::string_view result) { return Digest().Add(result).Text(); }

} // namespace

Cache::Cache(const fs::path& folder) : folder(folder) {
    std::error_code ignored;
    fs::create_directories(folder, ignored);
}

fs::path Cache::SharedFolder() {
    for (auto [variable, below] : {std::pair{"CONTENT_CACHE", ""}, {"XDG_CACHE_HOME", "vask-content"}, {"HOME", ".cache/vask-content"}})
        if (const char* place = std::getenv(variable); place && *place) return fs::path(place) / below;
    return {};
}

std::optional<std::string> Cache::Get(const std::string& digest) const {
    const fs::path file = folder / digest;
    const auto sealSize = std::streamsize(SealOf("").size());
    std::ifstream in(file, std::ios::binary | std::ios::ate);
    const std::streamsize size = in.tellg();
    if (size < sealSize) return {};
    std::string result(std::size_t(size - sealSize), 0), seal(std::size_t(sealSize), 0);
    if (!in.seekg(0).read(result.data(), size - sealSize).read(seal.data(), sealSize) || seal != SealOf(result)) return {};
    std::error_code ignored;
    fs::last_write_time(file, fs::file_time_type::clock::now(), ignored);
    return result;
}

// Does not wait until the file is safely on the disk, because Get would notice if a power cut had damaged it.
void Cache::Put(const std::string& digest, std::string_view result) {
    const fs::path unfinished = folder / engine::ToText(digest, ".", gettid());
    std::ofstream out(unfinished, std::ios::binary);
    out << result << SealOf(result);
    out.close();
    std::error_code ignored;
    if (out) fs::rename(unfinished, folder / digest, ignored);
    else fs::remove(unfinished, ignored);
    hasGrown = true;
}

std::string Cache::GetOrMake(const std::string& digest, const std::function<std::string(bool&)>& make) {
    if (std::optional<std::string> known = Get(digest)) return std::move(*known);
    const FileLock lock(folder / (digest + ".lock"));
    if (std::optional<std::string> madeMeanwhile = Get(digest)) return std::move(*madeMeanwhile);
    bool isGood = true;
    std::string result = make(isGood);
    if (isGood) Put(digest, result);
    return result;
}

void Cache::Trim(std::uintmax_t mostBytes) {
    if (!hasGrown.exchange(false)) return;
    std::vector<std::tuple<fs::file_time_type, std::uintmax_t, fs::path>> files;
    std::error_code gone;
    for (const fs::directory_entry& entry : fs::directory_iterator(folder, gone)) {
        const bool isOurs = entry.path().stem().string().size() == SealOf("").size();
        if (const std::uintmax_t size = entry.file_size(gone); isOurs && !gone)
            files.emplace_back(entry.last_write_time(gone), size, entry.path());
    }
    std::ranges::sort(files, std::greater());
    std::uintmax_t bytes = 0;
    for (const auto& [time, size, file] : files)
        if ((bytes += size) > mostBytes) fs::remove(file, gone);
}

} // namespace packer

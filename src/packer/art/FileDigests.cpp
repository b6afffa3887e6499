/*
 * Adds to a digest the contents of a file and of every file reached from it through references, so
 * that a change in any of them changes the result.
 */
#include "packer/art/FileDigests.h"

#include "engine/base/Files.h"

#include <vector>

namespace packer {

void FileDigests::AddTo(Digest& digest, const std::filesystem::path& file) {
    std::set<std::string> seen;
    for (std::vector<std::string> open{file.lexically_normal().string()}; !open.empty();) {
        const std::string next = std::move(open.back());
        open.pop_back();
        // Files may refer to each other in a circle; each is added once.
        if (!seen.insert(next).second) continue;
        const File& known = Read(next);
        digest.Add(known.digest);
        open.insert(open.end(), known.uses.begin(), known.uses.end());
    }
}

const FileDigests::File& FileDigests::Read(const std::string& path) {
    const auto [entry, isNew] = files.try_emplace(path);
    File& file = entry->second;
    if (!isNew) return file;
    // A file that cannot be read counts as empty.
    const std::string text = engine::ReadFile(path).value_or("");
    file.digest = Digest().Add(text).Text();
    const std::filesystem::path folder = std::filesystem::path(path).parent_path();
    for (std::size_t hash = 0; (hash = text.find('#', hash + 1)) != text.npos;) {
        if (!std::string_view(text).substr(0, hash).ends_with(".svg")) continue;
        // The name begins after the nearest quote or bracket: "parts.svg#wing" yields parts.svg,
        // relative to this file's folder.
        const std::size_t start = text.find_first_not_of(' ', text.find_last_of("\"'(", hash) + 1);
        file.uses.insert((folder / text.substr(start, hash - start)).lexically_normal().string());
    }
    return file;
}

}  // namespace packer

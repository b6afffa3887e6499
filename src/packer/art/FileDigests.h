#pragma once

#include "packer/Cache.h"

#include <map>
#include <set>

namespace packer {

/// Digests of drawings and style sheets, with all that they take from other files. Each file is read once.
class FileDigests {
public:
    void AddTo(Digest& digest, const std::filesystem::path& file);

private:
    struct File {
        std::string digest;
        std::set<std::string> uses;
    };
    const File& Read(const std::string& path);

    std::map<std::string, File> files;
};

}  // namespace packer

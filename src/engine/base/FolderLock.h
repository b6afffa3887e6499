#pragma once

#include <string>

namespace engine {

/// Keeps a folder to one process, until it lets go or ends in whatever way.
class FolderLock {
public:
    FolderLock() = default;
    FolderLock(const FolderLock&) = delete;
    ~FolderLock();

    /// False when another process has it. Where folders cannot be locked, everybody gets them.
    bool Take(const std::string& folder);

private:
    int descriptor = -1;
};

}  // namespace engine

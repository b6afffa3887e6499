#pragma once

#include <string>

namespace engine {

/// Locks a folder, so that only one process at a time uses it. The lock ends with this object or the process.
class FolderLock {
public:
    FolderLock() = default;
    FolderLock(const FolderLock&) = delete;
    ~FolderLock();

    /// Returns false if another process has the lock. Where the system cannot lock folders, returns true.
    bool Take(const std::string& folder);

private:
    int descriptor = -1;
};

}  // namespace engine

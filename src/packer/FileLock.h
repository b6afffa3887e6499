#pragma once

#include <filesystem>

namespace packer {

/// Held by one builder at a time; the system takes it from one that dies.
class FileLock {
public:
    explicit FileLock(std::filesystem::path path);
    ~FileLock();
    FileLock(const FileLock&) = delete;
    FileLock& operator=(const FileLock&) = delete;

private:
    std::filesystem::path path;
    int file = -1;
};

} // namespace packer

#pragma once

#include <filesystem>

namespace packer {

/// A lock that one builder holds at a time, while others wait. If that builder dies, the system frees it.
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

#include "packer/FileLock.h"

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

namespace packer {

// The destructor deletes the file. A builder that was waiting for the lock then holds the lock of a deleted file, which keeps
// nobody out. So it opens and locks the file anew.
FileLock::FileLock(std::filesystem::path path) : path(std::move(path)) {
    for (;;) {
        file = open(this->path.c_str(), O_CREAT | O_RDWR | O_CLOEXEC, 0666);
        if (file < 0) return;
        struct stat held{}, there{};
        if (flock(file, LOCK_EX) != 0 || fstat(file, &held) != 0) return;
        if (stat(this->path.c_str(), &there) == 0 && there.st_ino == held.st_ino) return;
        close(file);
    }
}

FileLock::~FileLock() {
    if (file < 0) return;
    unlink(path.c_str());
    close(file);
}

} // namespace packer

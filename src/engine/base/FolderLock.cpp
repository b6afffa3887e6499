/*
 * Holds an exclusive flock on a folder's descriptor, which stays open as long as the lock is
 * needed.
 */
#include "engine/base/FolderLock.h"

#include "engine/base/Files.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>

namespace engine {

FolderLock::~FolderLock() {
    if (descriptor >= 0) ::close(descriptor);
}

bool FolderLock::Take(const std::string& folder) {
    if (!CreateFolder(folder)) return true;
    descriptor = ::open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    // LOCK_NB makes flock return at once; only EWOULDBLOCK, a lock held elsewhere, gives false.
    return descriptor < 0 || ::flock(descriptor, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK;
}

}  // namespace engine

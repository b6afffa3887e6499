/*
 * Wraps POSIX calls, SDL and std::filesystem for reading, replacing, listing and removing files,
 * and takes paths apart as text. Failures that deserve a log line run through Fail or
 * FailBySystem, which return false so that callers can end with them in one expression.
 * WriteFileWhole builds on CreateFolder and RenameFile. Two paths are kept between calls: the data
 * folder and the content folder.
 */
#include "engine/base/Files.h"

#include "engine/base/Log.h"
#include "engine/base/Static.h"

#include <SDL2/SDL_filesystem.h>
#include <SDL2/SDL_stdinc.h>
#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <mutex>

namespace engine {

namespace fs = std::filesystem;

namespace {

Static<std::string> dataFolder;
Static<std::string> contentFolder = "content";

/// An open file, closed at the end of the scope.
class Descriptor {
public:
    // The mode 0644 matters only when `flags` let the file be created. A failed open leaves -1
    // here and the reason in `errno`, which callers read right after.
    Descriptor(const std::string& path, int flags) : number(::open(path.c_str(), flags | O_CLOEXEC, 0644)) {}
    Descriptor(const Descriptor&) = delete;
    ~Descriptor() { if (number >= 0) ::close(number); }
    operator int() const { return number; }

private:
    int number;
};

std::string Trimmed(std::string_view path) {
    while (path.size() > 1 && path.ends_with('/')) path.remove_suffix(1);
    return std::string(path);
}

bool Fail(const char* action, const std::string& path, std::string_view reason) {
    LogError("Could not ", action, " ", path, ": ", reason);
    return false;
}

/// Logs the system's reason and leaves it in `errno` for the caller.
bool FailBySystem(const char* action, const std::string& path, int reason = errno) {
    // Logging may change `errno`, so the reason is taken as an argument before it and put back
    // after it.
    Fail(action, path, std::strerror(reason));
    errno = reason;
    return false;
}

// A single write may take only a part of the content, so the rest is offered again until nothing
// is left. A call interrupted by a signal is repeated too.
bool WriteAll(int file, std::string_view content) {
    while (!content.empty()) {
        ssize_t written = ::write(file, content.data(), content.size());
        if (written < 0 && errno != EINTR) return false;
        if (written > 0) content.remove_prefix(written);
    }
    return true;
}

}  // namespace

void SetDataFolder(std::string_view path) { dataFolder = Trimmed(path); }

const std::string& DataFolder() {
    // The process number keeps programs that run at the same time apart. The name is stored, so
    // later calls return the same folder until SetDataFolder changes it.
    if (dataFolder->empty()) {
        std::error_code error;
        dataFolder = JoinPath(fs::temp_directory_path(error).string(), ToText("data-", ::getpid()));
    }
    return dataFolder;
}

std::string PersistentFolder(std::string_view program) {
    // Only an absolute path counts. SDL would take an empty one for "/", and a relative one from wherever the game is started.
    if (const char* place = std::getenv("XDG_DATA_HOME"); place && *place != '/') ::unsetenv("XDG_DATA_HOME");
    // SDL hands out a string that must be released with SDL_free. It ends with a slash, which
    // Trimmed takes off. Without an answer the current folder serves.
    char* found = SDL_GetPrefPath("", std::string(program).c_str());
    if (!found) return ".";
    std::string path = Trimmed(found);
    SDL_free(found);
    return path;
}

void SetContentFolder(std::string_view path) { contentFolder = Trimmed(path); }
const std::string& ContentFolder() { return contentFolder; }

std::optional<std::string> ReadFile(const std::string& path, size_t limit) {
    Descriptor file(path, O_RDONLY);
    if (file < 0) {
        if (errno != ENOENT && errno != ENOTDIR) FailBySystem("read", path);
        return {};
    }
    struct stat about{};
    ::fstat(file, &about);
    size_t expected = std::min<size_t>(std::max<off_t>(about.st_size, 0), limit);

    // With room for one byte more than expected, reading notices the end of the file, or that it is longer than allowed.
    std::string content(expected + 1, '\0');
    size_t length = 0;
    for (;;) {
        ssize_t got = ::read(file, content.data() + length, content.size() - length);
        if (got < 0 && errno == EINTR) continue;
        if (got < 0) {
            FailBySystem("read", path);
            return {};
        }
        if (got == 0) break;
        length += got;
        if (length > limit) {
            Fail("read", path, ToText("it is longer than ", limit, " bytes"));
            return {};
        }
        // A full buffer must grow before the next read, because asking for 0 bytes returns 0 and
        // would look like the end of the file. The size roughly doubles, such as from 101 to 203,
        // but stops at one byte above the limit.
        if (length == content.size()) content.resize(std::min(length * 2, limit) + 1);
    }
    content.resize(length);
    return content;
}

bool WriteFileWhole(const std::string& path, std::string_view content) {
    // One thread at a time, because two that write the same file would share its ".new" file.
    static std::mutex writing;
    std::lock_guard lock(writing);

    std::string folder(PathFolder(path));
    if (!folder.empty() && !CreateFolder(folder)) return false;
    std::string fresh = path + ".new";
    {
        Descriptor file(fresh, O_WRONLY | O_CREAT | O_TRUNC);
        // The content must be on the disk before the rename; otherwise a power cut could leave the
        // final name with content missing.
        if (file < 0 || !WriteAll(file, content) || ::fsync(file) != 0) {
            // Kept first, because unlink may overwrite `errno`.
            const int reason = errno;
            if (file >= 0) ::unlink(fresh.c_str());
            return FailBySystem("write", fresh, reason);
        }
    }
    if (!RenameFile(fresh, path)) return false;
    Descriptor parent(folder.empty() ? "." : folder, O_RDONLY | O_DIRECTORY);
    if (parent >= 0) ::fsync(parent);  // the new name shall survive a power cut too
    return true;
}

bool FileExists(const std::string& path) {
    std::error_code error;
    return fs::is_regular_file(path, error);
}

bool FolderExists(const std::string& path) {
    std::error_code error;
    return fs::is_directory(path, error);
}

std::vector<std::string> ListFolder(const std::string& path) {
    std::vector<std::string> names;
    std::error_code error;
    for (fs::directory_iterator at(path, error), end; !error && at != end; at.increment(error)) {
        std::error_code unknown;
        // The slash is added before sorting and takes part in it: "a.txt" comes before "a/", since
        // '.' is below '/'.
        names.push_back(at->path().filename().string() + (at->is_directory(unknown) ? "/" : ""));
    }
    std::sort(names.begin(), names.end());
    return names;
}

bool CreateFolder(const std::string& path) {
    std::error_code error;
    fs::create_directories(path, error);
    return FolderExists(path) || FailBySystem("create folder", path, error.value());
}

bool RemovePath(const std::string& path) {
    std::error_code error;
    fs::remove_all(path, error);
    return !error || Fail("remove", path, error.message());
}

bool RenameFile(const std::string& from, const std::string& to) {
    return std::rename(from.c_str(), to.c_str()) == 0 || FailBySystem("rename", from);
}

bool DuplicateFile(const std::string& path, const std::string& copy) {
    std::error_code error;
    // A hard link cannot be made over an existing name. An error here is dropped, because the next
    // call sets `error` anew.
    fs::remove(copy, error);
    fs::create_hard_link(path, copy, error);
    if (error) fs::copy_file(path, copy, error);     // not every disk has links
    return !error || FailBySystem("duplicate", path, error.value());
}

std::string JoinPath(std::string_view folder, std::string_view name) {
    if (folder.empty()) return std::string(name);
    return ToText(folder, folder.ends_with('/') ? "" : "/", name);
}

std::string_view PathFolder(std::string_view path) {
    size_t slash = path.rfind('/');
    if (slash == path.npos) return {};
    return path.substr(0, std::max<size_t>(slash, 1));  // "/" itself is the folder of "/a"
}

// Without a slash, rfind returns npos, and npos + 1 wraps to 0: the whole path is the name.
std::string_view PathName(std::string_view path) { return path.substr(path.rfind('/') + 1); }

std::string_view PathStem(std::string_view path) {
    std::string_view name = PathName(path);
    size_t point = name.rfind('.');
    // A leading point does not start an extension: ".profile" is all stem. The last point counts,
    // so the stem of "a.tar.gz" is "a.tar".
    return point == 0 ? name : name.substr(0, point);
}

std::string_view PathExtension(std::string_view path) {
    std::string_view name = PathName(path);
    // For a name without a point, the stem's size plus 1 lies past the end, where substr would
    // throw; the minimum gives an empty view instead.
    return name.substr(std::min(name.size(), PathStem(path).size() + 1));
}

}  // namespace engine

#pragma once

#include <cstddef>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Paths are UTF-8 with "/" between their parts. What fails is logged and told to the caller.

/// The folder for saves and preferences, created when needed. Until it is set, it is a temporary folder, so that no tool or test
/// touches a player's files by accident.
void SetDataFolder(std::string_view path);
const std::string& DataFolder();
/// Where the system keeps the data of a program.
std::string PersistentFolder(std::string_view program);
/// The folder with the files that come with the game, such as its bundles.
void SetContentFolder(std::string_view path);
const std::string& ContentFolder();

inline constexpr size_t DefaultFileLimit = size_t(1) << 30;

/// Returns none if the file is absent, unreadable or longer than the limit. An absent file is not logged.
std::optional<std::string> ReadFile(const std::string& path, size_t limit = DefaultFileLimit);
/// Replaces the file in one go: whoever reads it, even after a crash, finds the old or the new content. When it fails,
/// `errno` tells why.
bool WriteFileWhole(const std::string& path, std::string_view content);

bool FileExists(const std::string& path);
bool FolderExists(const std::string& path);
/// Returns the sorted names of what is in the folder, with "/" after those of folders. If the folder cannot be
/// read, returns an empty list and logs nothing.
std::vector<std::string> ListFolder(const std::string& path);
/// With all folders above it.
bool CreateFolder(const std::string& path);
/// Removes a file, or a folder with all that is in it. Returns true also if there was nothing to remove.
bool RemovePath(const std::string& path);
/// Replaces a file that has the new name already.
bool RenameFile(const std::string& from, const std::string& to);
/// Keeps the present content under a second name; replaces a file of that name. Afterwards write to either with `WriteFileWhole`
/// alone, because both may be the same file on the disk.
bool DuplicateFile(const std::string& path, const std::string& copy);

// "a/b/c.png": folder "a/b", name "c.png", stem "c", extension "png".

std::string JoinPath(std::string_view folder, std::string_view name);
std::string_view PathFolder(std::string_view path);
std::string_view PathName(std::string_view path);
std::string_view PathStem(std::string_view path);
std::string_view PathExtension(std::string_view path);

}  // namespace engine

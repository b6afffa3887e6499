#include "content/native/Store.h"

#include "content/native/Replies.h"

#include <algorithm>
#include <filesystem>

namespace native {

namespace {

namespace fs = std::filesystem;

enum Reply { InitFinished, DlcLoaded, DlcUnloaded, StoreClosed };

bool IsSameName(const std::string& a, const std::string& b) {
    return std::equal(a.begin(), a.end(), b.begin(), b.end(),
                      [](unsigned char x, unsigned char y) { return std::tolower(x) == std::tolower(y); });
}

/// Returns the path of the folder with this name, ignoring case. Empty if the folder is missing or has nothing in it.
std::string FindFolder(const std::string& parent, const std::string& name) {
    std::error_code failed;
    for (fs::directory_iterator at(parent, failed), end; !failed && at != end; at.increment(failed)) {
        std::error_code ignored;
        if (IsSameName(at->path().filename().string(), name) && at->is_directory(ignored) &&
            !fs::is_empty(at->path(), ignored) && !ignored)
            return at->path().string();
    }
    return {};
}

} // namespace

Store& Store::Get() {
    static Store store;
    return store;
}

void Store::SetFolder(const std::string& contents) {
    folder = contents + "/AssetBundles";
    folders.clear();
    loaded.clear();
}

void Store::Start(int newReceiver) {
    receiver = newReceiver;
    Replies::Get().Answer(receiver, InitFinished, {"1"});
}

const std::string& Store::FolderOf(const std::string& dlc) {
    auto [known, isNew] = folders.try_emplace(dlc);
    if (!isNew) return known->second;
    const auto name = backendData.find("map." + dlc);
    return known->second = FindFolder(folder, name == backendData.end() ? dlc : name->second);
}

void Store::Load(const std::string& dlc) {
    const bool isInstalled = StateOf(dlc) == Installed;
    if (isInstalled) loaded.insert(dlc);
    Replies::Get().Answer(receiver, DlcLoaded, {dlc, isInstalled ? "1" : "0"});
}

void Store::Unload(const std::string& dlc) {
    Replies::Get().Answer(receiver, DlcUnloaded, {dlc, loaded.erase(dlc) ? "1" : "0"});
}

void Store::Open() { Replies::Get().Answer(receiver, StoreClosed, {"0"}); }

} // namespace native

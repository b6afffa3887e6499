#pragma once

#include <map>
#include <set>
#include <string>

namespace native {

/// Contents that a player has put into the folder of contents. Nothing can be bought here.
class Store {
public:
    static Store& Get();

    enum InstallState { NotInstalled = 0, Installed = 2 };
    enum LoadState { NotLoaded = 0, Loaded = 1 };

    void SetFolder(const std::string& contents);
    void SetBackendData(const std::string& key, const std::string& value) { backendData[key] = value; }
    void Start(int newReceiver);

    InstallState StateOf(const std::string& dlc) { return FolderOf(dlc).empty() ? NotInstalled : Installed; }
    LoadState LoadStateOf(const std::string& dlc) {
        return loaded.contains(dlc) && !FolderOf(dlc).empty() ? Loaded : NotLoaded;
    }
    /// Empty when it is not installed.
    const std::string& FolderOf(const std::string& dlc);
    void Load(const std::string& dlc);
    void Unload(const std::string& dlc);
    void Open();

    /// Within a frame the answers stay the same.
    void BeginFrame() { folders.clear(); }

private:
    int receiver = 0;
    std::string folder;
    std::map<std::string, std::string> backendData;
    std::map<std::string, std::string> folders;
    std::set<std::string> loaded;
};

} // namespace native

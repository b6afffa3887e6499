#pragma once

#include <map>
#include <set>
#include <string>

namespace native {

/// Finds the DLCs that the player has put beside the game's own content. There is nothing to buy here.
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
    /// Returns an empty text if the DLC is not installed.
    const std::string& FolderOf(const std::string& dlc);
    void Load(const std::string& dlc);
    void Unload(const std::string& dlc);
    void Open();

    /// Forgets the folders, so that each is looked for anew in every frame.
    void BeginFrame() { folders.clear(); }

private:
    int receiver = 0;
    std::string folder;
    std::map<std::string, std::string> backendData;
    std::map<std::string, std::string> folders;
    std::set<std::string> loaded;
};

} // namespace native

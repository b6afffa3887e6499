/*
 * Finds scenes in the open bundles and opens or unloads them, at once or in a later frame. The
 * later ways wrap the direct ones in work for `Pending`, which `Loading::Finish` calls once a
 * frame, and report through a shared `SceneLoading`. If loads are spread, an asynchronous load
 * first reads the assets that the scene names, in small portions, so that little is left to read
 * when the scene opens.
 */
#include "engine/content/Scenes.h"

#include "engine/content/AssetKind.h"
#include "engine/content/Assets.h"
#include "engine/content/Bundle.h"
#include "engine/content/Loading.h"
#include "engine/content/ObjectBuilder.h"
#include "engine/content/Pending.h"
#include "engine/content/SceneAsset.h"
#include "engine/content/Template.h"

#include "engine/base/Log.h"
#include "engine/object/Fields.h"

#include <chrono>

namespace engine {

FIELDS(SceneAsset, Asset)
ASSET_KIND(SceneAsset, &SceneAsset::Read, ".scene")

bool SceneAsset::Read(AssetSource& source) {
    data = std::move(source.data);
    return true;
}

bool SceneAsset::IsMeant(std::string_view path, std::string_view pathOrName) {
    if (!path.ends_with(ending)) return false;
    if (!pathOrName.ends_with(ending)) path.remove_suffix(ending.size());
    if (!path.ends_with(pathOrName)) return false;
    // The match must begin at a folder boundary: for "Assets/Scenes/Reef.scene", both "Reef" and
    // "Scenes/Reef" fit, but "eef" doesn't, since the letter before it is no slash.
    return path.size() == pathOrName.size() || path[path.size() - pathOrName.size() - 1] == '/';
}

namespace {

constexpr std::string_view projectFolder = "Assets/";

// The first match wins, in the order of the bundles and of the paths in them, so a short name that
// fits several scenes depends on that order.
SceneAsset* Find(std::string_view pathOrName) {
    for (Bundle* bundle : Bundle::All())
        for (std::string_view path : bundle->Paths())
            if (SceneAsset::IsMeant(path, pathOrName)) return bundle->Load<SceneAsset>(path);
    LogError("There is no scene ", pathOrName, " in the open bundles");
    return nullptr;
}

/// Returns the path that an open scene gets: "Scenes/LevelScenes/Reef" for "Assets/Scenes/LevelScenes/Reef.scene".
std::string_view OpenPath(std::string_view path) {
    if (path.starts_with(projectFolder)) path.remove_prefix(projectFolder.size());
    // Cuts the ending without looking, so `path` must end with ".scene".
    path.remove_suffix(SceneAsset::ending.size());
    return path;
}

/// Reads what a scene refers to, a little in each frame.
class Preload {
public:
    // If loads aren't spread, or the scene isn't found, no paths are collected and the first
    // `Continue` returns true. `Load` then does all the reading, or logs the missing scene.
    explicit Preload(std::string_view pathOrName) {
        if (SceneAsset* asset = Loading::IsSpread() ? Find(pathOrName) : nullptr) Collect(asset->data);
    }

    /// Reads assets for 4 ms. Returns true once all are read.
    bool Continue() {
        using Clock = std::chrono::steady_clock;
        const Clock::time_point end = Clock::now() + std::chrono::milliseconds(4);
        // The time is checked between assets, so one large asset can take longer than the 4 ms.
        while (next < paths.size() && Clock::now() < end)
            if (auto* pattern = dynamic_cast<Template*>(Assets::Load<Asset>(paths[next++]))) pattern->Root();
        return next == paths.size();
    }
    float Progress() const { return paths.empty() ? 1 : float(next) / float(paths.size()); }

private:
    // Walks the whole description and takes every text value that begins with the project folder
    // for the path of an asset. Keys of maps are not looked at.
    void Collect(const Data& data) {
        if (data.Text().starts_with(projectFolder)) paths.push_back(data.Text());
        for (const Data& item : data) Collect(item);
        for (const Data::Member& member : data.Members()) Collect(member.value);
    }

    std::vector<std::string> paths;
    std::size_t next = 0;
};

} // namespace

Scene* Scenes::Load(std::string_view pathOrName, Mode mode) {
    SceneAsset* asset = Find(pathOrName);
    // A scene that doesn't exist is noticed before anything is unloaded, so the open scenes stay.
    if (!asset) return nullptr;
    if (mode == Alone)
        while (!Scene::All().empty()) Scene::All().back()->Unload();
    Scene& scene = Scene::Open(OpenPath(asset->path));
    scene.BeginBuilding();
    ObjectBuilder(scene).Build(asset->data["objects"].Items());
    scene.Wake();
    return &scene;
}

std::shared_ptr<SceneLoading> Scenes::LoadAsync(std::string_view pathOrName, Mode mode) {
    auto loading = std::make_shared<SceneLoading>();
    auto preload = std::make_shared<Preload>(pathOrName);
    // The work outlives this call, so it holds its own copy of the path and shares both objects.
    Pending::Add([=, path = std::string(pathOrName)] {
        bool isReady = preload->Continue();
        // With 3 of 4 assets read, this gives 0.9 * 0.75 = 0.675. It rests at 0.9 while
        // `mayActivate` is false.
        loading->progress = 0.9f * preload->Progress();     // what is left is to open it
        if (!isReady || !loading->mayActivate) return false;
        loading->scene = Load(path, mode);
        // Also set if `Load` found no scene; `scene` is null then.
        loading->isDone = true;
        return true;
    });
    return loading;
}

bool Scenes::Unload(std::string_view pathOrName) {
    Scene* scene = Scene::Find(pathOrName);
    if (scene) scene->Unload();
    return scene;
}

std::shared_ptr<SceneLoading> Scenes::UnloadAsync(std::string_view pathOrName) {
    auto unloading = std::make_shared<SceneLoading>();
    Pending::Add([=, path = std::string(pathOrName)] {
        Unload(path);
        unloading->isDone = true;
        return true;
    });
    return unloading;
}

} // namespace engine

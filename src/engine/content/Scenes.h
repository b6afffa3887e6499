#pragma once

#include "engine/object/Routine.h"
#include "engine/object/Scene.h"

#include <memory>
#include <string>
#include <string_view>

namespace engine {

/// A scene that is being loaded or unloaded. While `mayActivate` is false, it is not opened, and its progress stays below 1.
class SceneLoading : public AsyncOp {
public:
    bool mayActivate = true;
    /// Null until the scene has been opened.
    Ref<Scene> scene;

private:
    friend class Scenes;
};

/// Loads and unloads the scenes of the content. Scene tells which ones are open, and which is active.
class Scenes {
public:
    enum Mode : std::uint8_t {
        Alone,      // unloads all other scenes except `Scene::Kept`, and ends their routines, even the one that calls this
        Beside,
    };

    /// Opens a scene by its whole path or the last part of it. Returns null, and logs it, if no open bundle has the scene.
    static Scene* Load(std::string_view pathOrName, Mode mode);
    /// The same, but in a later frame: see SceneLoading and Loading::SetSpread.
    static std::shared_ptr<SceneLoading> LoadAsync(std::string_view pathOrName, Mode mode);

    static bool IsLoaded(std::string_view pathOrName) { return Scene::Find(pathOrName); }
    /// Returns false if the scene is not open.
    static bool Unload(std::string_view pathOrName);
    static std::shared_ptr<SceneLoading> UnloadAsync(std::string_view pathOrName);
};

} // namespace engine

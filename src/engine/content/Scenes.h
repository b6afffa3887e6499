#pragma once

#include "engine/object/Routine.h"
#include "engine/object/Scene.h"

#include <memory>
#include <string>
#include <string_view>

namespace engine {

/// A scene on its way. It stays below full progress until it may activate.
class SceneLoading : public AsyncOp {
public:
    bool mayActivate = true;
    /// Null until it is done, and when there is no such scene.
    Ref<Scene> scene;

private:
    friend class Scenes;
};

/// Scenes out of content. Which ones are open, and which is active: see Scene.
class Scenes {
public:
    enum Mode : std::uint8_t {
        Alone,      // ends all other scenes but the kept one, and their routines, the asking one included
        Beside,
    };

    /// By its whole path or the last part of it; null, with a message, when no open bundle has it.
    static Scene* Load(std::string_view pathOrName, Mode mode);
    /// Ends in the frame after it began, once it may activate.
    static std::shared_ptr<SceneLoading> LoadAsync(std::string_view pathOrName, Mode mode);

    static bool IsLoaded(std::string_view pathOrName) { return Scene::Find(pathOrName); }
    /// False when it is not open.
    static bool Unload(std::string_view pathOrName);
    static std::shared_ptr<SceneLoading> UnloadAsync(std::string_view pathOrName);
};

} // namespace engine

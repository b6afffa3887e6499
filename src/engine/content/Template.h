#pragma once

#include "engine/object/Asset.h"

#include <functional>
#include <memory>

namespace engine {

class Data;
class Scene;
class SceneObject;
struct AssetSource;

/// An object with all that hangs on it, to be copied: `Instantiate(turret->Root())`. Its own object stands still.
class Template final : public Asset {
public:
    Template();
    ~Template() override;

    /// The pattern. Made when it is first asked for, and never null.
    SceneObject* Root() const;
    /// Frees the pattern, for a large one that is not copied again soon. It is made again when it is asked for.
    void LetGo();

    bool Read(AssetSource& source);

private:
    mutable std::unique_ptr<Data> source;       // until the pattern is made
    std::function<Data()> readAgain;
    mutable std::unique_ptr<Scene> pattern;
};

} // namespace engine

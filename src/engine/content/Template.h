#pragma once

#include "engine/object/Asset.h"

#include <functional>
#include <memory>

namespace engine {

class Data;
class Scene;
class SceneObject;
struct AssetSource;

/// A tree of objects to be copied: `Instantiate(turret->Root())`. The objects of the template itself do nothing.
class Template final : public Asset {
public:
    Template();
    ~Template() override;

    /// Returns the object to copy, which is made at the first call. Never null.
    SceneObject* Root() const;
    /// Frees the objects, for a large template that is not needed again soon. Root makes them again.
    void LetGo();

    bool Read(AssetSource& source);

private:
    mutable std::unique_ptr<Data> source;       // until Root has made the objects
    std::function<Data()> readAgain;
    mutable std::unique_ptr<Scene> pattern;
};

} // namespace engine

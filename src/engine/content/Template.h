#pragma once

#include "engine/object/Asset.h"

#include <memory>

namespace engine {

class Scene;
class SceneObject;

/// An object with all that hangs on it, to be copied: `Instantiate(turret->Root())`. Its own object stands still.
class Template final : public Asset {
public:
    Template();
    ~Template() override;

    /// The pattern. Made when it is first asked for, and never null.
    SceneObject* Root() const;

private:
    friend class ObjectBuilder;
    struct Pattern;
    std::unique_ptr<Pattern> pattern;
};

} // namespace engine

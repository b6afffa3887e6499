#pragma once

#include "core/types/ComponentTypes.h"
#include "core/types/WorldTypes.h"
#include "engine/object/Living.h"
#include "world/layers/IHaveRenderer.h"

namespace engine {
class ParticleSystem;
}

namespace Vask {

class Wingman;

/// An effect that belongs to one aircraft for the whole level. At every altitude it is drawn over the aircraft, or under it.
class AttachedEffect : public engine::Living {
public:
    /// Makes the effect, still hidden. Without a template it is an empty object.
    void Make(const SceneObject* prefab, Wingman& newOwner, RelativeHeight newHeight);
    void SetVisible(bool isVisible);
    bool IsVisible() const;
    /// Shows or hides the effect together with its owner. Returns whether the owner is visible.
    bool FollowOwner();
    /// Returns the particles of the effect's top object, or null.
    engine::ParticleSystem* Particles() const;

    Ref<SceneObject> object;

private:
    void UpdateSorting(ALTITUDE*);

    Ref<Wingman> owner;
    RendererTable renderers;
    RelativeHeight height = RelativeHeight::OVER;
};

} // namespace Vask

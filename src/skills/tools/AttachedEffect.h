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

/// An effect that belongs to one aircraft for the whole level. It lies over or under it, at whatever altitude.
class AttachedEffect : public engine::Living {
public:
    /// Switched off. Without a template it is an empty object.
    void Make(const SceneObject* prefab, Wingman& newOwner, RelativeHeight newHeight);
    void SetVisible(bool isVisible);
    bool IsVisible() const;
    /// It is seen whenever its owner is. Whether that is now.
    bool FollowOwner();
    /// The particles at its top; null where there are none.
    engine::ParticleSystem* Particles() const;

    Ref<SceneObject> object;

private:
    void UpdateSorting(ALTITUDE*);

    Ref<Wingman> owner;
    RendererTable renderers;
    RelativeHeight height = RelativeHeight::OVER;
};

} // namespace Vask

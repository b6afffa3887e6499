#pragma once

#include "units/VaskModularUnit.h"
#include "world/background/IToggled.h"

#include <vector>

namespace engine {
class Animator;
class ParticleSystem;
class SpriteRenderer;
}

namespace Vask {

class MissionManager;
class PlayerAircraft;
class PointingArrowsController;
class ProgressBarController;

/// Stands in the battle for a thing on the map, at the place where players see that thing, so that they can touch it.
class InteractiveMapObject : public VaskModularUnit, public IHasColliderHandler, public IToggled {
public:
    static constexpr float ownSize = -1;                    // for Initialize: as large as the graphic, up to MIN_COLLISION_RADIUS

    Ref<SceneObject> graphicalRepresentation;               // the thing on the map
    Ref<ProgressBarController> progressBar;                 // these two may be null
    Ref<PointingArrowsController> arrows;

    /// `colliderSizeOverwrite` is the sensor's radius, or `ownSize`.
    virtual void Initialize(SceneObject* graphic, float colliderSizeOverwrite);
    void SetExtraFxSystems(std::vector<Ref<engine::ParticleSystem>> effects) { extraFxSystems = std::move(effects); }
    /// Whether players can touch the object now.
    bool IsSensing() const;
    static bool IsMissionActive();

    void Activate() override;
    void Deactivate(bool disableGraphic) override;
    void RemoveMissionProperty(bool includeFx) override;

    void CollisionDetected(Collider&, Collider&) override {}
    void OnFirstTick() override;
    void UpdateMe() override { FollowGraphic(); }
    void OnTeardown() override;

protected:
    void FollowGraphic();
    void ShowArrows(bool areShown) const;
    void DestroyArrows();
    /// Returns the player's aircraft to which the collider belongs, or null.
    static PlayerAircraft* PlayerOf(const Collider& collider);

    Ref<MissionManager> missionManager;
    // The first three are found among the graphic's children.
    std::vector<Ref<engine::SpriteRenderer>> objectRenderers;
    Ref<engine::ParticleSystem> objectFxSystem;
    Ref<engine::Animator> objectAnimator;
    std::vector<Ref<engine::ParticleSystem>> extraFxSystems;

private:
    void StopExtraFx() const;
};

} // namespace Vask

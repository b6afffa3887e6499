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

/// Represents an object of the map in the battle, so that players can touch it. The map lies behind the battle and has its own
/// camera, so this object always moves to the place in the battle where players see the object of the map.
class InteractiveMapObject : public VaskModularUnit, public IHasColliderHandler, public IToggled {
public:
    /// For Initialize: makes the sensor as large as the graphic. In spite of its name, MIN_COLLISION_RADIUS is the largest radius
    /// that this can give.
    static constexpr float ownSize = -1;

    Ref<SceneObject> graphicalRepresentation;               // the object of the map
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

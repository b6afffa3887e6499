#pragma once

#include "units/VaskModularUnit.h"

#include <memory>
#include <vector>

namespace engine {
class SpriteRenderer;
}

namespace Vask {

class Weapon;

/// A light on an enemy's weapon that gives players away in a stealth mission. It retracts during an alarm, and for good when
/// the mission has failed.
class PlayerSpotter : public VaskModularUnit, public IHasColliderHandler {
public:
    enum class ExtensionState : std::uint8_t { INACTIVE, EXTEND, RETRACT, IDLE };

    static constexpr float CHANGE_DURATION = 0.75f;         // seconds

    float baseSize = 3;                                     // at the highest altitude: a circle's radius, half a cone's length
    Ref<SceneObject> graphicalRepresentation;               // one unit wide and high; it is stretched over the sensor

    ExtensionState extensionState = ExtensionState::IDLE;

    using VaskModularUnit::Initialize;
    void Initialize(IHasWeaponHandler& shootingEntity);
    virtual std::unique_ptr<Collider> GenerateSpotterCollider(float size) const = 0;
    virtual float ReachAhead(float size) const { return size; }

    ColliderType GetColliderType() const override { return ColliderType::SENSOR_PLAYER; }
    void CollisionDetected(Collider& ownCollider, Collider& otherCollider) override;
    void OnActivated() override;
    void OnDeactivated() override;
    void Tick() override;
    void OnTeardown() override;

private:
    void FitGraphic();
    void Show(float extension) const;
    void SetRendererVisibility(float alpha) const;
    void ChangeTo(ExtensionState next);

    void OnPlayerSpottedByEnemy();
    void OnAlertReset();
    void OnSpottingPlayerAgain();
    void OnLevelFailed();

    Ref<IHasWeaponHandler> carrier;
    std::vector<Ref<engine::SpriteRenderer>> renderers;
    Vec3 defaultScale{1};
    float currentSize = 0;
    float maxAlpha = 1;                                     // 0 at an altitude where the players are not
    float randomIdleSpeed = 1;
    float timer = 0;                                        // seconds since extensionState changed
    bool failed = false;
};

/// A spotter that sees all around itself.
class PlayerSpotterCircle : public PlayerSpotter {
public:
    std::unique_ptr<Collider> GenerateSpotterCollider(float size) const override;
};

/// A spotter that sees ahead, twice as far as its size.
class PlayerSpotterCone : public PlayerSpotter {
public:
    float width = 1;

    std::unique_ptr<Collider> GenerateSpotterCollider(float size) const override;
    float ReachAhead(float size) const override { return 2 * size; }
};

} // namespace Vask

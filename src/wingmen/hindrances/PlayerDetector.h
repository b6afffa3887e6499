#pragma once

#include "engine/object/Event.h"
#include "units/VaskModularUnit.h"

namespace Vask {

/// A circle around a unit that reports players' aircraft inside it, in every frame. Never reports computer pilots.
class PlayerDetector : public VaskModularUnit, public IHasColliderHandler {
public:
    engine::Event<> onPlayerDetected;

    using VaskModularUnit::Initialize;
    /// Sets the detector up, switched off.
    void Initialize(VaskModularUnit& aircraft, float radius, bool onlyPlayers, const engine::Callback<void()>& onDetected);
    void ToggleActivation(bool activate);

    bool CanBeRammed() const override { return false; }
    void CollisionDetected(Collider& ownCollider, Collider& otherCollider) override;
    void OnDeactivated() override;

private:
    Ref<VaskModularUnit> reference;
    bool onlyPlayerAircraft = false;
};

} // namespace Vask

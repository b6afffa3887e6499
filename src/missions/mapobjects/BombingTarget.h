#pragma once

#include "missions/mapobjects/IBombingTarget.h"
#include "missions/mapobjects/InteractiveMapObject.h"

namespace engine {
class Renderer;
}

namespace Vask {

class DroppedBomb;
class Mission_Destruction;
class NPCAircraftInfoHUD;

/// A building or a ground unit that only bombs destroy. Each hit takes health from a unit. A building has several looks in its
/// DestructionStatesHolder, and shows a more damaged one the more hits it has taken.
class BombingTarget : public InteractiveMapObject, public IBombingTarget {
public:
    int currentHits = 0;
    int requiredHits = 1;
    Vec3 healthBarOffset;
    Ref<NPCAircraftInfoHUD> targetHealthBar;

    using InteractiveMapObject::Initialize;
    /// For a building, `hpBar` and `unitReference` are null.
    void Initialize(SceneObject* graphic, PointingArrowsController* pointingArrows, NPCAircraftInfoHUD* hpBar, int hitsRequired,
                    Vec3 hpBarOffset, float colliderSize, VaskModularUnit* unitReference);
    /// Returns the bomb that Mission_Destruction has made for this player. Null in other missions, or if `player` is null.
    DroppedBomb* GetDroppedBomb(const PlayerAircraft* player) const;
    const std::vector<Ref<engine::SpriteRenderer>>& GetRenderers() const { return objectRenderers; }

    SceneObject* objectForExplosion() const override { return graphicalRepresentation.Get(); }
    SceneObject* objectForInteraction() const override { return object; }
    void Hit(int hitValue) override;
    bool IsGroundUnit() const override { return true; }

    void Activate() override;
    void Deactivate(bool disableGraphic) override;
    void RemoveMissionProperty(bool includeFx) override;
    void CollisionDetected(Collider& ownCollider, Collider& otherCollider) override;

private:
    void WearDownUnit();
    Routine SwapGraphics(int formerHits);
    void OnUnitToggled(bool isOn);

    Ref<Mission_Destruction> destructionMission;
    std::vector<Ref<SceneObject>> destroyedStates;          // from whole to destroyed
    bool isGroundUnitTarget = false;
    engine::Block armour;                                   // keeps the unit from harm between two bombs
};

/// A target whose object has a ShootingHandler, which fires only while the target is active. Deactivate can hide its pictures.
class BombingTargetWithGfx : public BombingTarget {
public:
    std::vector<Ref<engine::Renderer>> visualRenderers;

    void Activate() override;
    void Deactivate(bool disableGraphic) override;

private:
    void Switch(bool isSeen, bool shoots) const;
};

} // namespace Vask

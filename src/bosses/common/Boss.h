#pragma once

#include "core/types/CoreTypes.h"
#include "core/types/DatabaseTypes.h"
#include "database/units/DropData.h"
#include "engine/object/Event.h"
#include "units/VaskModularUnit.h"

#include <vector>

namespace Vask {

class BossData;
class BossWeapon;
class WeakSpot;
struct EventData_Boss;

/// The last enemy of a level. Its weak spots carry its health, a set for each phase of the fight.
class Boss : public VaskModularUnit, public IHasMotion, public IHasColliderHandler, public IHasDebuffHandler {
public:
    GameDifficulty bossDifficulty = GameDifficulty::EASY;   // a template has one boss for each
    std::vector<Ref<WeakSpot>> bossWeakSpotList;            // of all phases
    DropConfiguration dropConfig;
    Ref<BossData> bossData;
    engine::Event<> onBossKilled;

    int phaseCount = 0;
    engine::Event<int> onPhaseStarted, onPhaseFinished;     // with the number of the phase

    /// While the level loads; the event brings it in.
    virtual void Preload(const BossData& /*bossData*/, const EventData_Boss& /*bossEventData*/) {}
    /// Where the camera looks when it looks at the boss.
    virtual SceneObject* FocusPoint() const { return object; }
    /// What is marked when somebody on board talks.
    virtual SceneObject* SpeakerPoint(CharacterIdentity /*speaker*/) const { return object; }

    virtual void AdjustForNewAltitude(ALTITUDE* newAltitude, bool scaleSize, bool changeSorting);
    virtual void AdjustForNewSize(float scaleChange);
    /// The weapons of the phase that runs stop, and its weak spots cannot be touched.
    void SilenceCurrentPhase();
    virtual float currentHealth() const { return 0; }
    virtual float maxHealth() const { return 0; }
    /// Of the phase that runs; empty between two.
    virtual std::vector<Ref<WeakSpot>> CurrentWeakSpots() const { return {}; }
    virtual std::vector<Ref<BossWeapon>> CurrentWeaponUnits() const { return {}; }

    ColliderType GetColliderType() const override { return ColliderType::AIRCRAFT; }
    void CollisionDetected(Collider&, Collider&) override {}
};

} // namespace Vask

#pragma once

#include "audio/HeldSound.h"
#include "core/types/ComponentTypes.h"
#include "engine/base/BlockCount.h"

#include <string>
#include <vector>

namespace engine {
class Animator;
class ParticleSystem;
}

namespace Vask {

class ActiveBattleParticipants;
class DamageInfo;
class WeakSpot;

/// The eagle's egg. Its electric field fills the screen and hurts the whole squad. When the squad kills an enemy, the segment of
/// the field around that enemy is off for some seconds. Shots do not hurt the egg, but each aircraft that the squad kills
/// beside it does.
class ElectroEgg : public Component {
public:
    using Effects = std::vector<Ref<engine::ParticleSystem>>;
    static constexpr float INITIAL_DAMAGE_PAUSE = 2;    // seconds added to `tickDuration` before the first damage

    // ---- set by the template. Times are seconds.
    Effects segmentEffects;                 // one for each segment of the field, counter-clockwise from the left
    /// Where the squad kills an aircraft, the next of these plays, with "up" towards the egg. Their child effects play only if
    /// that hurts the egg.
    Effects enemyElectroExplosions;
    Ref<engine::Animator> animator;
    float segmentReactivationDuration = 5;
    float tickDuration = 1;
    float dps = 10;                         // health points a second, from each pilot in the field
    float vulnerabilityRadius = 2;          // units around the egg
    float damageToEgg = 100;                // for each aircraft that the squad kills within that radius

    Ref<WeakSpot> weakspot;

    /// Call it while the level loads.
    void Initialize(WeakSpot& ownWeakspot);
    void ToggleActivity(bool activate);
    /// Hurts the squad, and switches segments on again. Called in every frame from when the egg has reached the middle of the
    /// battle area; until then the field does no harm.
    void UpdateMe(float deltaTime);

    bool IsActive() const { return active; }
    /// Returns the segment of the field at the target; -1 if the field has no segments.
    int GetSegmentIndexForTarget(Vec2 eggPosition, Vec2 targetPosition) const;
    /// Returns whether the field does no harm at this place.
    bool IsGap(Vec2 place) const;

private:
    void ActivateSegment(std::size_t index);
    void DeactivateSegment(std::size_t index);
    void UpdateSegmentReactivation(float deltaTime);
    void UpdateDamage(float deltaTime);
    void DealDamage() const;
    void OnKilled(std::string predatorID, std::string victimID, DamageInfo* dmgInfo);
    void ShortCircuit(Vec2 place);
    void DeactivateOnDeath(int) { ToggleActivity(false); }

    bool active = false;
    engine::Block armour;                   // keeps all but ShortCircuit from hurting the egg
    std::vector<float> segmentTimer;        // seconds until each segment is on again
    float damageTimer = 0;
    std::size_t nextExplosion = 0;
    HeldSound corruptionSfx;
};

} // namespace Vask

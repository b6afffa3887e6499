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

/// It shocks the whole squad, wherever that is, but for those who fly where its field is down. Every kill takes the field down for
/// a while on the side on which it happened. No shot harms the egg: who wants to break it has to shoot somebody down beside it.
class ElectroEgg : public Component {
public:
    using Effects = std::vector<Ref<engine::ParticleSystem>>;
    static constexpr float INITIAL_DAMAGE_PAUSE = 2;    // on top of the first tick

    // ---- set by the template. Times are seconds.
    Effects segmentEffects;                 // of the field, counter-clockwise from the left; as many as it has segments
    Effects enemyElectroExplosions;         // where somebody fell; what is below them strikes the egg, and points "up"
    Ref<engine::Animator> animator;
    float segmentReactivationDuration = 5;
    float tickDuration = 1;
    float dps = 10;                         // to each of the squad
    float vulnerabilityRadius = 2;          // units
    float damageToEgg = 100;                // for a kill in there

    Ref<WeakSpot> weakspot;

    /// While the level loads.
    void Initialize(WeakSpot& ownWeakspot);
    void ToggleActivity(bool activate);
    /// In every frame in which it is in its place.
    void UpdateMe(float deltaTime);

    bool IsActive() const { return active; }
    int GetSegmentIndexForTarget(Vec2 eggPosition, Vec2 targetPosition) const;
    /// Whether it is safe there.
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
    engine::Block armour;                   // only a short circuit hurts it
    std::vector<float> segmentTimer;        // seconds for which each is still down
    float damageTimer = 0;
    std::size_t nextExplosion = 0;
    HeldSound corruptionSfx;
};

} // namespace Vask

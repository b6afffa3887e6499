#include "core/types/SkillLabel.h"
#include "engine/particles/ParticleSystem.h"
#include "flow/game/GameController.h"
#include "skills/pilot/PilotBuffSkill.h"
#include "skills/tools/AttachedEffect.h"
#include "skills/tools/HiddenShooter.h"
#include "units/contacts/ColliderHandler.h"
#include "weapons/guns/Shooter.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/shots/Projectile.h"
#include "wingmen/DirectionTracker.h"
#include "wingmen/Wingman.h"

namespace Vask {

/// Surrounds the aircraft with a harmful effect, visible whenever the aircraft is. The effect's template contains the gun that
/// does the damage.
class AircraftHazardSkill : public PilotBuffSkill {
protected:
    void Build(RelativeHeight height, int projectiles) {
        effect.Make(SkillTemplate(0), *skilledWingman, height);
        gun.Adopt(*skilledWingman, *effect.object);
        gun.FireOnlyOnDemand();
        gun.Stock(projectiles);
    }

    void Apply() override { effect.SetVisible(true); }

    static bool MayFire() {
        Ref game = GameController::Instance();
        return game && game->currentGameState() == GameState::GAMEPLAY && game->IsShootingForWingmanAllowed();
    }

    AttachedEffect effect;
    HiddenShooter gun;
};

/// Shows a pulse, and deals damage a moment later. Modifiers in the skill's record, in this order: seconds until the next
/// pulse, units added to its reach.
class AircraftPulseSkill : public AircraftHazardSkill {
protected:
    void BuildAura(RelativeHeight height, bool pulseIsFirstChild) {
        Build(height, 10);
        pulse = (pulseIsFirstChild ? effect.object->Child(0) : effect.object.Get())->Get<engine::ParticleSystem>();
        gun->shootingHandler->projectileModifications.Add(this, &AircraftPulseSkill::SetAuraSize);
    }

    void Update() override {
        constexpr float partOfPulse = 0.3f;
        if (!MayUpdate() || !effect.FollowOwner() || !MayFire()) return;
        phaseTimer += DeltaTime();
        if (phaseTimer < (isPulsing ? partOfPulse * pulse->duration : Value(0))) return;
        phaseTimer = 0;
        isPulsing = !isPulsing;
        if (isPulsing) pulse->Restart();
        else gun.FireOne();
    }

private:
    void Apply() override {
        AircraftHazardSkill::Apply();
        effect.Particles()->Play(false);
    }

    void CleanUp() override {
        if (effect.Particles()) effect.Particles()->Stop();
        PilotBuffSkill::CleanUp();
    }

    void SetAuraSize(Projectile* projectile) {
        const auto& colliders = projectile->colliderHandler->Colliders;
        if (!colliders.empty()) colliders.front()->mainColliderRadius = skilledWingman->radius() + (Value(1) + 1) * AltitudeScale();
    }

    Ref<engine::ParticleSystem> pulse;
    float phaseTimer = 0;
    bool isPulsing = false;
};

class AircraftSkillPoisonAura final : public AircraftPulseSkill {
    void PostInitialization() override { BuildAura(RelativeHeight::UNDER, false); }
};
SKILL(AIRCRAFT_POISON, AircraftSkillPoisonAura)

class AircraftSkillCorruptionAura final : public AircraftPulseSkill {
    void PostInitialization() override { BuildAura(RelativeHeight::OVER, true); }

    void Update() override {
        if (skilledWingman && !skilledWingman->isGhostified) return AircraftPulseSkill::Update();
        if (MayUpdate()) effect.FollowOwner();
    }
};
SKILL(AIRCRAFT_CORRUPTION, AircraftSkillCorruptionAura)

/// Leaves a trail of flames: one whenever the squares of the distances flown in each frame add up to the modifier. So the flames
/// of a fast aircraft are closer to each other.
class AircraftSkillFireTrail final : public AircraftHazardSkill {
    void PostInitialization() override { Build(RelativeHeight::UNDER, 90); }

    void Update() override {
        if (!MayUpdate() || !effect.FollowOwner()) return;
        const Vec2 position(skilledWingman->object->Position());
        if (skilledWingman->directionTracker->HasMoved(position, 0.01f)) {
            const Vec2 step = position - std::exchange(previousPosition, position);
            distanceSquare += glm::dot(step, step);
        }
        if (distanceSquare < abilityValue * AltitudeScale()) return;
        distanceSquare = 0;
        if (MayFire()) gun.FireOne();
    }

    void CleanUp() override {
        effect.SetVisible(false);
        PilotBuffSkill::CleanUp();
    }

    Vec2 previousPosition{0};
    float distanceSquare = 0;
};
SKILL(AIRCRAFT_FIRETRAIL, AircraftSkillFireTrail)

} // namespace Vask

#pragma once

#include "audio/HeldSound.h"
#include "core/types/ComponentTypes.h"
#include "engine/base/BlockCount.h"
#include "engine/object/Enum.h"
#include "skills/tools/Changes.h"

#include <memory>
#include <vector>

namespace engine {
class ParticleSystem;
class Sprite;
}

namespace Vask {

class Boss_WolfPack;
class BossWeapon;
class FormationTarget;
class HealthHandler;
class HellRing;
class MoveToSpotMotion;
class ShaderManager;
class WeakSpot;
struct ALTITUDE;

ENUM(WolfType, ICE, WIND, FIRE, DARKNESS)

/// The parts, places and effects that the boss's template has for one wolf.
struct WolfParts {
    Ref<SceneObject> body;                      // the wolf's weak spot, and the parent of its wings and lamp
    Ref<SceneObject> wings, lamp;               // these flash when the wolf is hit
    Ref<SceneObject> restingPlace, huntPlace;
    Ref<engine::Sprite> icon;                   // shown when its fight is announced
    Ref<engine::ParticleSystem> appears;        // plays when the wolf comes up to fight
    Ref<engine::ParticleSystem> stream;         // of light, from the alpha to the wolf; only for show
    Ref<engine::ParticleSystem> vanishes;       // plays at the wolf's end, and is switched off until then
};

/// One of the four wolves that the alpha leads. In phase 1 they come up from the low altitude one after the other: each fights
/// until it is beaten, and flies back down. In phase 3, the hunt, all four fight at once. Nothing hurts them then, but they die
/// with the alpha. For the nights, see DarknessWolf.
class Wolf : public engine::Living {
public:
    enum class WolfState : std::uint8_t { INACTIVE, GETTING_ACTIVE, ACTIVE, RETREAT };

    Wolf(Boss_WolfPack& boss, const WolfParts& parts, std::vector<Ref<BossWeapon>> weapons);

    const WolfParts& parts;
    Ref<WeakSpot> weakSpot;
    std::vector<Ref<BossWeapon>> wolfWeapons;
    WolfState state = WolfState::INACTIVE;
    Ref<FormationTarget> formationTarget;
    bool combinedAssault = false;               // set when phase 3 begins

    bool IsAlive() const;

    /// Lowers the wolf to the low altitude. From now on, the wolf and its resting place no longer move with the alpha.
    void LieDown();
    /// Brings the wolf up, and sends it to this place to fight.
    void Activate(Vec3 place);
    void Update(float deltaTime);
    /// Ends its fight as if it had lost, or turns it back if it was still on its way.
    void SendBack();
    /// Kills the wolf. Called when the alpha has died.
    void Die();
    virtual void GetNewRandomTarget();
    /// Turns the wolf into a shadow that nothing can touch or hurt. The dark wolf undoes `until` at the end of the night.
    virtual void JoinNight(Changes& until);

protected:
    /// Called when the wolf has reached `activeTarget`. In phase 3, its guns stay silent until the end of the first night.
    virtual void Arrive() {
        if (!combinedAssault) ToggleShooting(true);
    }
    virtual void Fight(float /*deltaTime*/) {}
    /// Called when a wolf that has reached `activeTarget` flies back down or dies.
    virtual void StopFighting() { ToggleShooting(false); }

    void ToggleShooting(bool enabled);
    void Hide(Changes& until);
    /// Returns the aircraft that the wolf attacks, or null.
    SceneObject* Target() const;

    Boss_WolfPack& boss;
    Ref<SceneObject> activeTarget;              // where the wolf wants to fight
    std::shared_ptr<MoveToSpotMotion> motion;
    bool hasArrived = false;

private:
    void SetupMotion();
    void BeatenForNow(float damage, HealthHandler* damagedWolf);
    void Retreat();
    void FlyTo(SceneObject& place, float speed);
    Routine TurnDown();
    void SetImmortal(bool immortal);
    void UpdateColliders();
    Routine ComeUp();
    Routine ChangeAltitude(ALTITUDE* newAltitude);
    bool IsAt(const SceneObject& place, const ALTITUDE* altitude) const;
    ALTITUDE* RestingAltitude() const;

    Ref<ShaderManager> shaderManager;
    Changes haze;                               // tints the wolf while it is on the low altitude
    bool isChangingAltitude = false;
    engine::Block protection;
    bool isHidden = false;                      // true at night, when nothing can touch the wolf
};

/// Hovers, and turns to its target.
class IceWolf final : public Wolf {
public:
    using Wolf::Wolf;
    void GetNewRandomTarget() override;

protected:
    void Arrive() override;
};

/// Flies a figure of eight in phase 1, and hovers in phase 3.
class WindWolf final : public Wolf {
public:
    using Wolf::Wolf;

protected:
    void Arrive() override;
    void Fight(float deltaTime) override;
    void StopFighting() override;

private:
    Vec3 center;
    float movementTimer = 0;
};

/// Rams, in a ring of fire, and leaves burning tracks.
class FireWolf final : public Wolf {
public:
    FireWolf(Boss_WolfPack& boss, const WolfParts& parts, std::vector<Ref<BossWeapon>> weapons, Ref<BossWeapon> trail);
    void JoinNight(Changes& until) override;

protected:
    void Arrive() override;
    void Fight(float deltaTime) override;
    void StopFighting() override;

private:
    void SetupRing();
    void ToggleFireRing(bool ringEnabled);
    void LeaveFireTrail(float deltaDistance);

    Ref<HellRing> hellRing;
    Ref<BossWeapon> fireTrailWeapon;
    float fireTrailSpacingCounter = 0;          // units since the last flame
    HeldSound fireRingSfx;
};

} // namespace Vask

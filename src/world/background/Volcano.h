#pragma once

#include "core/update/UpdateBase.h"

namespace engine {
class Animator;
class ParticleSystem;
}

namespace Vask {

class Flamethrower;
class Projectile;
class Shooter;
class WeaponData;
class Wingman;

/// Sleeps under the map until a pilot's skill raises it. Then it spits fire at the enemy until it is told to sink.
class Volcano : public UpdateBaseMono {
public:
    Ref<SceneObject> spritesTransform;          // hidden while it sleeps
    Ref<SceneObject> offsetTransform;           // the crater
    Ref<engine::Animator> volcanoAnimator;      // "VolcanoType", 1 or 2, chooses how the volcano rises
    Ref<engine::ParticleSystem> eruptionFx;

    Ref<Shooter> volcanoShooter;                // fires, from the place in the battle where players see the crater

    /// Called once per level.
    void Initialize();
    void SpawnVolcano();
    void DespawnVolcano();
    /// Sets the damage of all volcanoes until the level ends.
    void SetEruptionDamage(float coreDamageMin, float coreDamageMax);
    /// Makes the fire burn at this wingman's altitude.
    void SetSkilledWingman(Wingman* wingman);

    void OnFirstTick() override;
    void UpdateMe() override;
    void OnTeardown() override;

private:
    enum class State { IDLE, WAITING, RISING, ERUPTING, SINKING };

    /// Called every frame. Returns true once this many seconds have passed, and then counts anew.
    bool HasWaited(float seconds);
    void Rise();
    void Erupt();
    void Sink();
    void EndEruption(Projectile* projectile);

    State volcanoState = State::IDLE;
    float animationTimer = 0;
    float initialDelay = 0;                     // seconds, so that not all rise at once
    Ref<Flamethrower> volcanoEruptionThrower;
    Ref<Wingman> skilledWingman;
    Ref<WeaponData> eruption;
    Vec2 recordDamage;                          // damage in the record of `eruption` before SetEruptionDamage, from and to
};

} // namespace Vask

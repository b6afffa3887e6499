#pragma once

#include "audio/HeldSound.h"
#include "core/types/ComponentTypes.h"

namespace Vask {

class Aircraft;
class Boss_Scorpion;
enum class SoundFxLabel : std::int32_t;

/// Passes the events of the body's animation clips on to the boss. For a scorpion that is an ordinary aircraft without a boss,
/// the template has to set `scorpionAircraft`: then this component plays the sounds itself.
class ScorpionBodyAnimtionEventHandler : public Component {
public:
    Ref<Aircraft> scorpionAircraft;
    std::vector<Ref<Boss_Scorpion>> scorpion;

    // All of these but HeadExplosion are ignored in a skip.
    void LaunchPoisonRockets();
    void PlaySoundArmorClonk();
    void PlaySoundLegs1();
    void PlaySoundLegs2();
    void HeadExplosion();

    void Tick() override;
    void OnDeactivated() override { idleSound.StopNow(); }

private:
    void PlaySound(SoundFxLabel ofAircraft, void (Boss_Scorpion::*ofBoss)());

    HeldSound idleSound;
};

/// Passes the events of the tail's animation clips on to the boss: they switch the tail's gun on and off.
class ScorpionTailAnimtionEventHandler : public Component {
public:
    std::vector<Ref<Boss_Scorpion>> scorpion;

    void EnableTailGun();
    void DisableTailGun();
};

} // namespace Vask

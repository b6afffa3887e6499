#pragma once

#include "wingmen/hindrances/Hindrance.h"

namespace Vask {

class DamageInfo;

/// The pilot boils up, then dashes about and fires at friend and foe, until the level ends the hindrance. The less damage the
/// players take from this pilot, the higher the reward.
class EnragedHindrance : public Hindrance {
public:
    void DeActivate() override;
    void Tick() override;

protected:
    void HindranceSpecificSetup(const Info& hindranceInfo) override;
    void ShowSymptoms() override;
    void TriggerSfx() override;
    void NegativeEffect() override;
    void NegativeEffectCleanUp() override;

private:
    void BuildUp();
    void BreakOut();
    void CheckForDamage(UnitType predator, UnitType victim, bool willDie, DamageInfo* dmgInfo);

    WingmanData::HindranceInfoEnraged settings;
    Ref<SoundInstance> angrySound;
    float dealtDamage = 0;              // to players while enraged, summed up over the whole level

    WingmanChanges buildUp;
    float enrageTimer = 0;              // seconds left of the build-up
    Vec3 enrageStartPoint;
    ColliderType previousColliderType = ColliderType::PLAYER;

    WingmanChanges comingClear;         // keeps the pilot untouchable until clear of the squad
    WingmanChanges safety;              // keeps the pilot unhurt until shortly after the hindrance
    float cleanUpTimer = 0;             // seconds until `safety` ends
};

} // namespace Vask

#pragma once

#include "wingmen/hindrances/Hindrance.h"

namespace Vask {

class PlayerDetector;
class ProgressBarRound;

/// The pilot dashes about in a rage that rises, and falls while a player is near. Once the rage is full, the aircraft blows
/// up and takes the whole squad with it.
class BloodLustHindrance : public Hindrance {
public:
    /// 0 to 1, and beyond when the blast can no longer be stopped.
    float GetRageProgress() const { return active ? std::max(explosionTimer / settings.explosionTime, 0.0f) : 0; }

    void DeActivate() override;
    void Tick() override;

protected:
    void HindranceSpecificSetup(const Info& hindranceInfo) override;
    void ShowSymptoms() override;
    void NegativeEffect() override;

private:
    void CalmDown() { calmingDown = true; }
    void UpdateRage();
    void ShowRage() const;
    void TriggerRageExplosion();
    static Routine DealDamageAfterDelay(Ref<Wingman> bomb, float bombDamage);

    WingmanData::HindranceInfoBloodlust settings;
    Ref<PlayerDetector> playerDetector;
    Ref<ProgressBarRound> progressDisplay;
    Vec3 shakeStartPoint;               // around which the aircraft shakes before the rage begins

    float explosionTimer = 0;           // the rage, in seconds; at settings.explosionTime it is full
    bool calmingDown = false;           // a player was near since the last frame
    bool willExplodeSoon = false;
    bool didNotExplode = true;
};

} // namespace Vask

#pragma once

#include "wingmen/hindrances/Hindrance.h"

namespace Vask {

class HealthHandler;

/// The pilot stays in the formation, but aims badly, lags behind and dodges less. The less damage the pilot takes, the higher
/// the reward.
class NightblindHindrance : public Hindrance {
public:
    bool blockWingmanAnchorUpdate() const override { return false; }
    void DeActivate() override;
    void Tick() override;

protected:
    void HindranceSpecificSetup(const Info& hindranceInfo) override;
    void TriggerSfx() override;
    void NegativeEffect() override;
    void OnKilledWhileActive() override { didNotDie = false; }

private:
    void UpdateDamage(float damageValue, HealthHandler*) { damageTaken += damageValue; }

    WingmanData::HindranceInfoNightBlind settings;
    float fxShowTimer = 0;              // seconds since the effect began
    float damageTaken = 0;              // while night-blind, summed up over the whole level
    bool didNotDie = true;              // false once the pilot has died while night-blind in this level
};

} // namespace Vask

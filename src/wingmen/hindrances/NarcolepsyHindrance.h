#pragma once

#include "wingmen/hindrances/Hindrance.h"

namespace Vask {

class NarcolepsyMotion;

/// The pilot sleeps, helpless but twice as tough. The more health is left when the level ends the sleep, the higher the reward.
class NarcolepsyHindrance : public Hindrance {
public:
    Ref<NarcolepsyMotion> narcolepsyMotion;     // null while the pilot is awake

    void DeActivate() override;

protected:
    void HindranceSpecificSetup(const Info& hindranceInfo) override;
    void TriggerSfx() override;
    void NegativeEffect() override;
    void OnKilledWhileActive() override;
    void OnRespawnWhileActive() override;

private:
    void BeHelpless();

    WingmanData::HindranceInfoNarcolepsy settings;
    float initialHealth = 1;
    bool didNotDie = false;
};

} // namespace Vask

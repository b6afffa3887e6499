#pragma once

#include "core/types/ComponentTypes.h"
#include "core/types/SoundFxLabel.h"
#include "engine/object/Event.h"

namespace engine {
class Animator;
}

namespace Vask {

class NeckController;
class Switcher;

/// A component of the object that has a hydra head's animator. The head's animation clips call its methods.
class HydraHeadAnimtionEventHandler : public Component {
public:
    Ref<Switcher> headExplosion;
    Ref<engine::Animator> animator;
    Ref<NeckController> neck;
    engine::Event<> onReadyToShoot, onHeadSpawned, onShotCompleted;

    void TriggerHeadExplosion();
    void RandomizeIdle();
    void TriggerShot() { onReadyToShoot(); }
    void HeadSpawnCompleted() { onHeadSpawned(); }
    void ShotCompleted() { onShotCompleted(); }
    void SfxBark() { Play(SoundFxLabel::BossHydraHeadBark); }
    void SfxConstructHead() { Play(SoundFxLabel::BossHydraHead); }
    void SfxSteam() { Play(SoundFxLabel::BossSteam); }

private:
    void Play(SoundFxLabel label) const;
};

} // namespace Vask

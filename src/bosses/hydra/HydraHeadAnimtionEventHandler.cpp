/*
 * Passes events from a hydra head's animation clips on to whoever has subscribed, and plays the
 * head's explosion and sounds.
 */
#include "bosses/hydra/HydraHeadAnimtionEventHandler.h"

#include "audio/Sounds.h"
#include "bosses/common/NeckController.h"
#include "bosses/common/Switcher.h"
#include "core/types/SoundFxLabel.h"
#include "engine/animation/Animator.h"
#include "engine/base/Random.h"
#include "engine/object/Fields.h"

namespace Vask {

FIELDS(HydraHeadAnimtionEventHandler, Component, headExplosion, animator, neck)
METHODS(HydraHeadAnimtionEventHandler, TriggerHeadExplosion, RandomizeIdle, TriggerShot, HeadSpawnCompleted, ShotCompleted, SfxBark,
        SfxConstructHead, SfxSteam)

void HydraHeadAnimtionEventHandler::TriggerHeadExplosion() {
    if (headExplosion) headExplosion->Activate();
}

void HydraHeadAnimtionEventHandler::RandomizeIdle() {
    const float roll = engine::Random::Play().Value();
    // Gives clip 0 a chance of 20 percent, and clips 1 and 2 40 percent each; a roll of 0.5 picks
    // 2.
    animator->SetInteger("NextIdle", roll < 0.2f ? 0 : roll > 0.6f ? 1 : 2);
}

void HydraHeadAnimtionEventHandler::Play(SoundFxLabel label) const { Sounds::Play(label, {.source = neck->head}); }

} // namespace Vask

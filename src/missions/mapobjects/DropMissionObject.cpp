/*
 * Runs the fall of one piece of cargo, from the first tick to the moment when the object that
 * stays on the ground is switched on. OnFirstTick starts the routine Fall, which tosses the cargo
 * out, sinks it and then calls Land for the sound and the effects of the impact. All movement is
 * in local coordinates, so the parent must be set before the cargo becomes active.
 */
#include "missions/mapobjects/DropMissionObject.h"

#include "audio/Sounds.h"
#include "core/time/Waits.h"
#include "core/types/SoundFxLabel.h"
#include "engine/object/Fields.h"
#include "missions/Mission.h"
#include "missions/mapobjects/HoverMapObject.h"
#include "weapons/guns/Shooter.h"
#include "world/background/LevelBackgroundLooper.h"

namespace Vask {

FIELDS(DropMissionObject, Component, swingingParachute, effect, finalObject, delayedObjectActivation, parentEffectToFinalObjectParent,
       timeTillImpact, finalScale, scaleFinalObject, shotOutTime, shotOutSpeed, additionalTargetOffset)

void DropMissionObject::OnFirstTick() {
    Sounds::Play(SoundFxLabel::ParachuteSuccessBoxFlak);
    HoverMapObject::RumbleForSuccess();
    Start(Fall());
}

Routine DropMissionObject::Fall() {
    // With the default values, 2 units a second for 0.5 seconds put tossedOut 1 unit below the
    // start.
    const Vec3 start = object->LocalPosition(), tossedOut = start - Vec3(0, shotOutSpeed * shotOutTime, 0);
    const float initialScale = object->LocalScale().x;
    swingingParachute->SetActive(true);
    for (Tween toss(VaskTime::gameplayAndFX, shotOutTime); toss; co_await toss.Next()) object->SetLocalPosition(glm::mix(start, tossedOut, toss.Part()));
    for (Tween sink(VaskTime::gameplayAndFX, timeTillImpact); sink; co_await sink.Next()) {
        object->SetLocalScale(engine::Lerp(initialScale, finalScale, sink.Part()));
        object->SetLocalPosition(glm::mix(tossedOut, Vec3(0, additionalTargetOffset, 0), sink.Part()));
    }
    Land();
    if (!finalObject) co_return;
    // This drops additionalTargetOffset again, which counts only for the fall.
    object->SetLocalPosition(Vec3(0));
    if (scaleFinalObject) finalObject->SetLocalScale(finalScale);
    co_await WaitOn(VaskTime::gameplayAndFX, delayedObjectActivation);
    // The wait can last many frames, in which finalObject can disappear, so it is checked a second
    // time.
    if (!finalObject) co_return;
    finalObject->SetActive(true);
    if (auto* gun = finalObject->Get<Shooter>()) gun->ToggleShooting(true);
}

void DropMissionObject::Land() {
    const bool isGun = Mission::Current() && Mission::Current()->missionModeFlag;
    // Sounds need a position in the battle, but the cargo's position is one on the map, which another camera shows.
    Sounds::PlayAt(isGun ? SoundFxLabel::ParachuteFlakHitGround : SoundFxLabel::ParachuteBoxHitGround,
                   LevelBackgroundLooper::PlaceInBattle(object->Position()), {.alwaysHearable = true});
    swingingParachute->SetActive(false);
    // Listeners run before the effect and finalObject are switched on here.
    onImpact();
    if (!effect) return;
    effect->SetActive(true);
    if (parentEffectToFinalObjectParent && finalObject) effect->SetParent(finalObject->Parent(), engine::KeepWorld);
}

} // namespace Vask

/*
 * Shows an icon in two phases: it grows to full size at a fixed alpha, then keeps that size and
 * fades, rising all the while. StartDisplaying sets size, parent and layer once; Tick drives the
 * phases and finally calls ResetEverything, which makes the object ready for the next start.
 */
#include "skills/effects/TemporaryEffectDisplay.h"

#include "core/time/VaskTime.h"
#include "engine/draw/SpriteRenderer.h"
#include "wingmen/Wingman.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/BattleArea.h"
#include "world/camera/CameraSystem.h"
#include "world/layers/LayerManager.h"

namespace Vask {

FIELDS(TemporaryEffectDisplay, Component)

void TemporaryEffectDisplay::OnCreate() {
    LayerManager::SetupBaseRenderers(*this, object);
    // An object that begins inactive gets this call only when StartDisplaying first activates it. By then, `state` is FIXED, and
    // the icon has to stay visible.
    if (state == DisplayState::INACTIVE) ResetEverything();
}

void TemporaryEffectDisplay::StartDisplaying(SceneObject* newAnchor, const Display& newDisplay) {
    if (state != DisplayState::INACTIVE || !newAnchor) return;
    display = newDisplay;
    anchor = newAnchor;
    state = DisplayState::FIXED;
    timer = movementTimer = 0;

    Ref camera = CameraSystem::Instance();
    Ref battleArea = BattleArea::Instance();
    const float altitudeScale = camera ? float(camera->currentAltitude->scaleFactor) : 1;
    const bool coversArea = battleArea && anchor == battleArea->object;
    if (object->Parent() != anchor.Get()) object->SetParent(anchor.Get(), coversArea ? engine::KeepWorld : engine::KeepLocal);
    // Dividing by the anchor's scale cancels what the icon inherits from it. A display scale of 2,
    // an altitude scale of 0.5 and an anchor scale of 4 give 0.25, which shows as 1. The battle
    // area counts as 1, so its own scale still applies.
    const float anchorScale = coversArea ? 1 : anchor->Scale().x;
    targetSize = Vec3(display.scale * altitudeScale / (anchorScale != 0 ? anchorScale : 1));
    object->SetLocalScale(0);
    object->SetLayer(anchor->Layer());

    Ref wingmen = WingmanManager::Instance();
    // Sorting is needed only if the leader's altitude differs from the one stored at the last
    // sorting.
    if (wingmen && wingmen->leader && wingmen->leader->altitude != altitude) {
        LayerManager::SortRelative(this, wingmen->leader.Get(), RelativeHeight::OVER, RelativeHeight::OVER, false);
        altitude = wingmen->leader->altitude;
    }
    SetAlpha(display.initialFadeValue);
    object->SetActive(true);
}

void TemporaryEffectDisplay::SetAlpha(float alpha) {
    for (engine::SpriteRenderer* renderer : object->GetAll<engine::SpriteRenderer>()) renderer->color.a = alpha;
}

void TemporaryEffectDisplay::Tick() {
    if (state == DisplayState::INACTIVE) return;
    const float step = VaskTime::gameUITimeInfo.deltaTime;
    timer += step;
    // Checked before the division by the duration below, so a duration of 0 goes straight to
    // fading. The tick that changes the phase already draws the icon at full size and at its full
    // fading alpha.
    if (state == DisplayState::FIXED && timer >= display.fixedDisplayDuration) {
        state = DisplayState::FADE_OUT;
        timer = 0;
    }
    if (state == DisplayState::FIXED) {
        object->SetLocalScale(targetSize * (timer / display.fixedDisplayDuration));
    } else {
        // Leaving here also keeps a fade of 0 s from dividing by zero.
        if (timer >= display.fadeOutDuration) return ResetEverything();
        object->SetLocalScale(targetSize);
        SetAlpha(display.defaultFadeValue * (1 - timer / display.fadeOutDuration));
    }
    const Vec3 place = display.targetLocation != Vec3(0) || !anchor ? display.targetLocation : anchor->Position();
    // Set in every tick, so that the icon stays upright when its anchor turns.
    object->SetAngles(Vec3(0));
    // movementTimer is not reset between the phases, so the icon rises without a jump when the
    // fade begins.
    object->SetPosition(place + Vec3(0, movementTimer * display.floatingSpeed, 0));
    movementTimer += step;
}

void TemporaryEffectDisplay::ResetEverything() {
    // Lets StartDisplaying accept a new call. The object stays a child of its last anchor until
    // then.
    state = DisplayState::INACTIVE;
    object->SetLocalPosition(Vec3(0));
    SetAlpha(display.defaultFadeValue);
    object->SetActive(false);
}

} // namespace Vask

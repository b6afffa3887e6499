/*
 * Runs a list of steps one after another, driven by Tick. Begin starts a step's sounds and
 * particle effects, SwitchObjects exchanges its objects once the delay has passed, and the next
 * step begins in that same frame. Every object is turned on or off through Switch, which notes its
 * former state, so that Undo can put it back.
 */
#include "bosses/common/Switcher.h"

#include "audio/Sounds.h"
#include "core/time/VaskTime.h"
#include "core/types/SoundFxLabel.h"
#include "engine/particles/ParticleSystem.h"
#include "world/camera/CameraSystem.h"
#include "world/screen/ScreenEffects.h"
#include "world/screen/ScreenFxCanvas.h"

namespace Vask {

using SwitchItem = Switcher::SwitchItem;
FIELDS(SwitchItem, void, effectObjects, useScreenEffects, switchDelay, objectsToHide, objectsToShow, soundeffects)
FIELDS(Switcher, Component, name, switchItems, testActivation)
METHODS(Switcher, Activate)

void Switcher::Activate(bool lockEffectsToGround) {
    if (switchItems.empty()) return;
    isActive = true;
    lockedToGround = lockEffectsToGround;
    Begin(0);
    onSwitchStart();
}

void Switcher::Begin(std::size_t step) {
    switchID = step;
    timer = 0;
    currentSwitchFinished = false;
    ActivateEffects();
    // A step without a delay exchanges its objects at once, so for a first step this happens
    // inside Activate. The end is still announced by Tick.
    if (Current().switchDelay <= 0) SwitchObjects();
}

void Switcher::Tick() {
    if (testActivation) Activate();
    if (!isActive || VaskTime::isPaused) return;
    if (lockedToGround) MoveEffectsWithGround();
    if (!currentSwitchFinished) {
        // The timer is tested before it grows, so the exchange comes one frame after the delay is
        // reached. With a delay of 0.05 and frames of 0.02, the third frame brings it to 0.06 and
        // the fourth exchanges the objects.
        if (timer < Current().switchDelay) {
            timer += VaskTime::gameplayAndFX.deltaTime;
            return;
        }
        SwitchObjects();
    }
    // Passes through steps without a delay in a single frame. A step with a delay clears the flag
    // in Begin, which ends the loop.
    while (currentSwitchFinished) {
        if (switchID + 1 == switchItems.size()) {
            // Cleared before the listeners run, so that a listener can call Activate again and the
            // new run stays active.
            isActive = false;
            return onSwitchEnd();
        }
        Begin(switchID + 1);
    }
}

void Switcher::ActivateEffects() {
    for (const SoundFxLabel sound : Current().soundeffects)
        Sounds::Play(sound, {.source = object});

    Ref screen = ScreenEffects::Instance();
    for (const auto& effect : Current().effectObjects) {
        if (!effect) continue;
        if (Current().useScreenEffects) {
            // Plays a copy of the effect, which fills the screen.
            if (screen && screen->backgroundFx) screen->backgroundFx->SetFxObject(effect->object, true);
            continue;
        }
        Switch(*effect->object, true);
        effect->Play();
    }
}

void Switcher::MoveEffectsWithGround() const {
    Ref camera = CameraSystem::Instance();
    if (!camera) return;
    const Vec3 scrolled(0, VaskTime::gameplayAndFX.deltaTime * camera->GetLevelScrollSpeed(), 0);
    for (const auto& effect : Current().effectObjects)
        if (effect && effect->IsPlaying()) effect->object->SetLocalPosition(effect->object->LocalPosition() - scrolled);
}

void Switcher::SwitchObjects() {
    currentSwitchFinished = true;
    for (const auto& hidden : Current().objectsToHide)
        if (hidden) Switch(*hidden, false);
    for (const auto& shown : Current().objectsToShow)
        if (shown) Switch(*shown, true);
}

void Switcher::Switch(SceneObject& switched, bool on) {
    // Only the first state counts: an object that is hidden in one step and shown in a later one
    // keeps a single entry, from before both.
    const bool isKnown = std::ranges::any_of(formerStates, [&](const auto& former) { return former.first == &switched; });
    if (!isKnown) formerStates.emplace_back(&switched, switched.IsActiveSelf());
    switched.SetActive(on);
}

void Switcher::Undo() {
    if (formerStates.empty() && !isActive) return;
    isActive = false;
    for (const SwitchItem& item : switchItems)
        for (const auto& effect : item.effectObjects) {
            if (!effect) continue;
            effect->Stop();
            effect->Clear();
        }
    // Empties the list before the objects are restored, so that the next activation notes their
    // states afresh.
    for (const auto& [switched, wasOn] : std::exchange(formerStates, {}))
        if (switched) switched->SetActive(wasOn);
}

} // namespace Vask

/*
 * Moves a pick-up through its life as a small state machine: Tick plays the two legs that Emit
 * prepares, waits until CollectPreparation names a collector, then flies there and hands over in
 * Collect. OnActivated has to come before Emit, because it sets `finalSize`, from which both legs
 * are built, and zeroes the timer they share. Alongside, a drop that sinks below the battle area
 * fades out and goes back to the pool uncollected. ReturnToPool clears what the next use must not
 * inherit.
 */
#include "missions/drops/Drop.h"

#include "core/VaskMath.h"
#include "core/constants/Drops.h"
#include "core/time/VaskTime.h"
#include "database/units/ColliderData.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Fields.h"
#include "flow/game/GameController.h"
#include "hud/labels/GameplayInfoHandler.h"
#include "missions/drops/DropManager.h"
#include "motion/motions/MoveWithScrollSpeed.h"
#include "units/contacts/ColliderHandler.h"
#include "wingmen/Wingman.h"
#include "world/camera/ALTITUDE.h"
#include "world/camera/BattleArea.h"
#include "world/camera/CameraSystem.h"
#include "world/layers/LayerManager.h"

namespace Vask {

FIELDS(Drop, VaskModularUnit, collisionRadius, dropMovementMinSpeed, glints)

void Drop::InitializeDrop() {
    Initialize();
    faction = FACTION::ATTACK_ALL;
    colliderHandler->InitializeOneCollider(ColliderType::SPECIAL, Vec2(0), collisionRadius, {}, nullptr, this, {}, true);
    motion = object->GetOrAdd<MoveWithScrollSpeed>();
    motion->minSpeed = dropMovementMinSpeed;
    LayerManager::SetupBaseRenderers(*this, object);
    // Keeps the alpha of each sprite, inactive ones included, before fading touches it. FadeOut
    // starts from these values, so repeated calls do not add up.
    for (auto* sprite : object->GetAllInChildren<engine::SpriteRenderer>(engine::WithInactive)) alphas.emplace_back(sprite, sprite->color.a);
}

void Drop::OnActivated() {
    VaskModularUnit::OnActivated();
    fadingOut = false;
    FadeOut(0);
    Ref camera = CameraSystem::Instance();
    altitude = camera ? camera->currentAltitude : nullptr;
    finalSize = Vec3(altitude ? float(altitude->scaleFactor) : 1);
    colliderHandler->ResetScalingOfAllColliders();
    colliderHandler->ResizeAllColliders(finalSize.x, false);
    LayerManager::Sort(this, LayerManager::GetSortingLayerForALtitude(altitude), false);
    object->SetLocalScale(0);
    timer = 0;
    state = DropState::INACTIVE;
}

void Drop::OnDeactivated() {
    VaskModularUnit::OnDeactivated();
    if (colliderHandler) colliderHandler->DisableAllColliders(true);
}

void Drop::Emit(Vec3 emissionTarget, float emissionDuration, float resizeDuration, Vec3 emissionInitialScale, float emissionHighlightFactor,
                float rebounceFactor, bool isManual) {
    const Vec3 start = object->Position(), swollen = finalSize * emissionHighlightFactor;
    state = DropState::EMISION;
    emission = {start, emissionTarget, emissionInitialScale, swollen, emissionDuration};
    // The second leg ends part of the way back to the start: thrown from y 0 to a target at 10, a
    // drop with a `rebounceFactor` of 0.3 comes to rest at 7.
    resize = {emissionTarget, glm::mix(emissionTarget, start, rebounceFactor), swollen, finalSize, resizeDuration};
    manuallyEnableCollecability = isManual;
    Explain();
}

void Drop::PointOut(GameplayInfoLabelType label) const {
    if (Ref info = GameplayInfoHandler::Instance()) info->EnqueueInfoLabel(label, object, CanvasType::GAMECAM, LineDrawDirection::AUTO, -1);
}

void Drop::Tick() {
    if (state == DropState::EMISION) {
        if (Follow(emission)) state = DropState::RESIZE;
    } else if (state == DropState::RESIZE) {
        if (!Follow(resize)) return;
        state = DropState::COLLECTABLE;
        if (!manuallyEnableCollecability) colliderHandler->EnableAllColliders(false);
    } else if (state == DropState::COLLECTABLE && collector) {
        FlyToCollector();
    }
    // FlyToCollector can end in ReturnToPool within this same call, which also clears
    // `manuallyEnableCollecability`. The check for activity keeps such a drop from fading or going
    // back to the pool twice.
    if (!manuallyEnableCollecability && object->IsActiveSelf()) FadeWhenLost();
}

bool Drop::Follow(const Leg& leg) {
    timer += timeRef->deltaTime;
    // A duration of 0 is over at once, so the division below never sees it. The last step uses a
    // part of 1 and lands exactly on the end of the leg.
    const bool isOver = timer >= leg.duration;
    const float part = isOver ? 1 : timer / leg.duration;
    object->SetLocalScale(glm::mix(leg.fromScale, leg.toScale, part));
    object->SetPosition(glm::mix(leg.from, leg.to, part));
    if (isOver) timer = 0;
    return isOver;
}

// ---- flying to a collector

void Drop::CollectPreparation(Wingman* newCollector) {
    // A drop in flight keeps its collector while that one lives. Once it is dead or gone, another
    // can take over, and the speed starts afresh.
    if (!newCollector || (collector && !collector->alreadyDeadOrGone)) return;
    motion->disabled = true;
    currentCollectSpeed = GameConstants::Drops::COLLECT_INITIAL_SPEED;
    collector = newCollector;
    collectPosition = newCollector->object->Position();
}

void Drop::FlyToCollector() {
    const bool hasHealth = collector->GetCurrentHealth() > 0;
    if (hasHealth && !collector->alreadyDeadOrGone) collectPosition = collector->object->Position();
    const float step = timeRef->deltaTime;
    currentCollectSpeed += step * GameConstants::Drops::COLLECT_ACCELERATION;
    const Vec3 position = engine::MoveTowards(object->Position(), collectPosition, step * currentCollectSpeed);
    object->SetPosition(position);
    const float distance = VaskMath::DistanceTo2D(position, collectPosition);
    // Shrinks the current scale, not the final one, so the effect builds up: two frames at a
    // distance of 0.5 leave a quarter of the size.
    if (distance < 1) object->SetLocalScale(object->LocalScale() * distance);
    // If the collector has no health left, the drop does not fly on but is collected where it is,
    // whatever the distance.
    if (hasHealth && distance >= GameConstants::Drops::COLLECT_PICK_UP_DISTANCE) return;

    state = DropState::INACTIVE;
    PlayArrival();
    GameController::Instance()->dropManager->ShowGlints(position, finalSize.x, glints);
    Collect(collector.Get());
}

void Drop::ReturnToPool() {
    motion->disabled = false;
    collector = nullptr;
    currentCollectSpeed = 0;
    manuallyEnableCollecability = false;
    DropPool::Instance()->BackToPool(*dropPoolItem);
}

// ---- falling out of the picture

bool Drop::IsOutsideBattleArea() const {
    Ref area = BattleArea::Instance();
    return area && object->Position().y < area->battleAreaExtendedBounds.Min().y;
}

void Drop::FadeWhenLost() {
    constexpr float seconds = 1;
    // Once begun, the fade runs to its end, even if the drop gets back inside the area.
    if (!fadingOut) {
        fadingOut = IsOutsideBattleArea();
        fadeTimer = 0;
        return;
    }
    fadeTimer += timeRef->deltaTime;
    if (fadeTimer < seconds) FadeOut(fadeTimer / seconds);
    else ReturnToPool();
}

void Drop::FadeOut(float factor) {
    for (const auto& [sprite, alpha] : alphas) sprite->color.a = alpha * (1 - factor);
}

} // namespace Vask

#include "audio/Sounds.h"
#include "bosses/snake/Boss_Snake.h"
#include "bosses/snake/Snake.h"
#include "core/VaskMath.h"
#include "core/time/Waits.h"
#include "engine/animation/Animator.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Time.h"
#include "engine/particles/ParticleSystem.h"
#include "motion/MotionHandler.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/contacts/Attractor.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "weapons/shots/Projectile.h"
#include "wingmen/WingmanChanges.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/BattleArea.h"
#include "world/camera/CameraSystem.h"
#include "world/layers/LayerManager.h"

namespace Vask {

void Snake::CollisionDetected(Collider& ownCollider, Collider& otherCollider) {
    const Ref<IHasColliderHandler> other = otherCollider.colliderHandler->colliderObject;
    if (!other || other->altitude != altitude || !other->rootUnit) return;
    VaskModularUnit& unit = *other->rootUnit;
    const auto* shot = dynamic_cast<const Projectile*>(&unit);
    if (shot && shot->faction == FACTION::PLAYER) NoticeShot(ownCollider, *shot);

    // The collider in the mouth is a sensor, which notices players only. While it is on, the head's collider swallows aircraft,
    // too. Otherwise computer pilots would never be swallowed.
    const Collider &sensor = *colliderHandler->Colliders.back(), &skull = *colliderHandler->Colliders.front();
    const bool isMouth = &ownCollider == &sensor || (&ownCollider == &skull && sensor.collisionEnabled);
    if (auto* wingman = dynamic_cast<Wingman*>(&unit); wingman && swallowsWhole && isMouth) {
        if (!blockEating) Swallow(*wingman);
    } else if (unit.healthHandler && !boss->OnlyWarns(ownCollider, otherCollider)) {
        // Deals as much damage as the unit has health, rounded up, so that no fraction of a point is left.
        dmgInfo.SetInfo(boss.Get(), &unit, &ownCollider);
        unit.healthHandler->DealDamage(std::ceil(unit.healthHandler->hp), &dmgInfo, false);
    }
}

// Only the part that was hit flashes. After a number of hits, the snake shoots back from there: at right angles to its body, to
// the side that the shot came from.
void Snake::NoticeShot(Collider& ownCollider, const Projectile& shot) {
    const auto hit = std::ranges::find(segments, ownCollider.anchor, &SnakeSegment::transform);
    if (hit != segments.end() && !healthHandler->isImmortal()) {
        std::vector<engine::SpriteRenderer*> flashing = HeartRenderers();
        if (hit != segments.begin()) {
            flashing.clear();
            for (const auto& renderer : hit->renderers)
                if (renderer->object->tag != "KeepMaterial") flashing.push_back(renderer.Get());
        }
        healthHandler->ResetToMaxAlpha();
        healthHandler->ForceBlink(flashing);
    }
    if (!CountsAsHit(shot)) return;
    FinalBlowCounter += readyForTheFinalBlow;
    if (++retaliationCounter < retaliationLimit) return;
    retaliationCounter = 0;
    const SceneObject& place = *ownCollider.anchor;
    const float side = engine::SignedAngle(Vec2(place.Up()), Vec2(shot.object->Up())) >= 0 ? 1.0f : -1.0f;
    boss->Retaliate(ownCollider.currentMainCollider, Vec2(place.Right()) * side);
}

// Returns whether a shot counts as a new hit. A beam touches the snake in every frame, at several segments at
// once, but counts as ten hits a second, like a quick gun.
bool Snake::CountsAsHit(const Projectile& shot) {
    constexpr std::int64_t pause = 6;
    if (!shot.continousShot) return true;
    std::int64_t& next = nextHits[&shot];
    if (engine::Time::frameCount < next) return false;
    next = engine::Time::frameCount + pause;
    return true;
}

void Snake::SignalSnakeMeteroitCollision() { boss->SignalMeteorHeal(); }

// ---- the open mouth

void Snake::SetSwallowsWhole(bool isOpen) {
    if (std::exchange(swallowsWhole, isOpen) == isOpen) return;
    const SortingLayers own = LayerManager::GetSortingLayerForALtitude(altitude);
    const auto sort = [](const std::vector<Ref<engine::SpriteRenderer>>& jaw, SortingLayers layer, RelativeSorting band) {
        std::vector<engine::Renderer*> renderers;
        for (const auto& renderer : jaw) renderers.push_back(renderer.Get());
        LayerManager::SetSortingLayer(renderers, layer, band);
    };
    // Swallowed aircraft lie between the jaws.
    sort(upperJawRenderer, isOpen ? SortingLayers::BATTLEAREA_TOP : own, RelativeSorting::MIDDLE);
    sort(lowerJawRenderer, own, isOpen ? RelativeSorting::BOTTOM : RelativeSorting::MIDDLE);
    // Draws the effects of debuffs, such as flames, on top of the skull.
    LayerManager::SetupBaseRenderers(*this, upperJawRenderer.front()->object);
    LayerManager::SetSortingLayer(temporaryRenderer, isOpen ? SortingLayers::BATTLEAREA_TOP : own, RelativeSorting::TOP);
    if (isOpen) {
        PlayMouth("OpenYourMouth");
        swallowFx->Play();
    } else {
        colliderHandler->Colliders.back()->Resize(0, false);
    }
}

void Snake::ReadyToSwallowAgain() {
    if (!swallowsWhole || blockEating) return;
    swallowFx->Play();
    colliderHandler->Colliders.back()->collisionEnabled = true;
    PlayMouth("OpenYourMouth");
}

void Snake::StopEating() {
    blockEating = true;
    swallowFx->Stop();
    mouthAnimator->ResetTrigger("OpenYourMouth");
    PlayMouth("ShutYourMouth");
    PlayMouth("KeepShut");
}

// ---- swallowing an aircraft

void Snake::Swallow(Wingman& victim) {
    const auto isEaten = [&](const Swallowed& meal) { return meal.wingman == &victim; };
    if (victim.alreadyDeadOrGone || std::ranges::any_of(swallowedWingman, isEaten)) return;
    Swallowed& meal = swallowedWingman.emplace_back();
    meal.wingman = &victim;
    meal.formerParent = victim.object->Parent();
    victim.object->SetParent(swallowAnchor.Get(), engine::KeepWorld);

    WingmanChanges hold;
    hold.Hold(victim, Freedom::FIRE);
    hold.Hold(victim, Freedom::MOVE);
    hold.Hold(victim, Freedom::BE_HURT);
    hold.Hold(victim, Freedom::USE_SKILLS);
    hold.Hold(victim, Freedom::BE_TOUCHED);
    if (auto* player = dynamic_cast<PlayerAircraft*>(&victim); player && player->attractor) hold.Hold(*player->attractor, Freedom::BE_TOUCHED);
    meal.hold = std::move(hold);

    swallowFx->Stop();
    colliderHandler->Colliders.back()->collisionEnabled = false;
    Start(TemporaryPlayerInvincebility());
    healthHandler->Heal(boss->SignalSwallowForHeal(), nullptr);
    SlowMotionForMeal();
}

void Snake::SlowMotionForMeal() const {
    CameraSystem& camera = *CameraSystem::Instance();
    camera.Focus(head.Get(), 0.25f, 1, 0.25f, false);
    camera.AddZoomPattern(0.5f, 0.25f, 1, 0.25f, false);
    for (VaskTimeInformation* clock : {static_cast<VaskTimeInformation*>(&VaskTime::player), static_cast<VaskTimeInformation*>(&VaskTime::levelExecution),
                                       static_cast<VaskTimeInformation*>(&VaskTime::gameplayAndFX)})
        clock->ChangeTimeScale(0.25f, 0.25f, 1);
}

// Moves a swallowed aircraft down the throat for one frame. Returns false once the aircraft is gone.
bool Snake::UpdateSwallowed(Swallowed& meal, float deltaTime) {
    constexpr float SWALLOW_DURATION = 1;
    if (!meal.wingman) return false;
    meal.timer = std::min(meal.timer + deltaTime, SWALLOW_DURATION);
    const float part = meal.timer / SWALLOW_DURATION;
    const float size = engine::Lerp(1.0f, FINAL_SWALLOWED_VICTIM_SIZE_FACTOR, part);
    SceneObject& victim = *meal.wingman->object;
    victim.SetLocalScale(victim.LocalScale() * (size / std::exchange(meal.sizeFactor, size)));
    victim.SetLocalPosition(Vec3(engine::Lerp(Vec2(victim.LocalPosition()), Vec2(0), part), victim.LocalPosition().z));
    if (part < 1) return true;
    FinishSwallowing(meal);
    return false;
}

// Kills the victim out of sight, below the screen.
void Snake::FinishSwallowing(Swallowed& meal) {
    constexpr float outOfSight = 12;
    Wingman& victim = *meal.wingman;
    const Vec3 middle = BattleArea::Instance()->object->Position();
    const auto put = [&](Vec3 place) {
        victim.object->SetPosition(place);
        victim.motionHandler->realPosition = place;
    };
    victim.object->SetActive(true);
    victim.object->SetParent(meal.formerParent.Get(), engine::KeepWorld);
    victim.motionHandler->ResetRelativeMotion(true);
    victim.object->SetAngles(Vec3(0));
    victim.object->SetLocalScale(victim.object->LocalScale() / meal.sizeFactor);
    put(middle - Vec3(0, outOfSight, 0));
    meal.hold.Undo();
    if (const auto motion = victim.motionHandler->GetCurrentBaseMotion()) motion->Reset();
    dmgInfo.SetInfo(boss.Get(), &victim, colliderHandler->Colliders.back().get());
    victim.healthHandler->KillIt(&dmgInfo, true);
    if (!victim.healthHandler->IsDead()) put(middle - Vec3(0, BattleArea::Instance()->battleAreaBounds.extents.y / 2, 0));
}

Routine Snake::DelayedSwallowReactivation() {
    co_await WaitOn(*timeRef, 1);
    ReadyToSwallowAgain();
}

// Protects the whole squad. Otherwise the snake would swallow the next pilot at once.
Routine Snake::TemporaryPlayerInvincebility() {
    Changes protection;
    for (Wingman* wingman : WingmanManager::Instance()->GetGoodGuys(true, false)) {
        protection.Hold(*wingman, Freedom::BE_HURT);
        protection.Hold(*wingman, Freedom::BE_TOUCHED);
    }
    co_await WaitOn(*timeRef, SWALLOW_PLAYER_INVINCIBILITY_DURATION);
    protection.Undo();
}

} // namespace Vask

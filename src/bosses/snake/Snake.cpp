/*
 * Moves, poses, protects and fades the body of the snake boss, a chain of segments whose first one
 * carries the head. Initialize has to run first, because it builds the segment list from the
 * template's transforms, and nearly everything else walks that list. UpdateSnake then pulls the
 * chain after motionTarget, unless the snake hangs, steps the swallowed aircraft and turns the
 * head. Either LateTick or the boss calls it, depending on AutoUpdate. The poses write straight to
 * the segments, so in snake-like motion the next update starts to pull them into a trail again.
 */
#include "bosses/snake/Snake.h"

#include "audio/Sounds.h"
#include "bosses/common/MovingObject.h"
#include "bosses/common/NeckMovement.h"
#include "bosses/snake/Boss_Snake.h"
#include "core/VaskUtil.h"
#include "core/time/Waits.h"
#include "core/types/SoundFxLabel.h"
#include "engine/animation/Animator.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/particles/ParticleSystem.h"
#include "flow/game/GameController.h"
#include "motion/MotionHandler.h"
#include "motion/motions/FollowSplineMotion.h"
#include "skills/debuffs/DebuffHandler.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "units/pools/ActiveBattleParticipants.h"
#include "wingmen/FormationTarget.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/BattleArea.h"
#include "world/layers/LayerManager.h"

#include <ranges>

namespace Vask {

FIELDS(Snake, VaskModularUnit, head, heart, swallowAnchor, motionTarget, segmentTransform, snakeLocalPositions, mouthAnimator, swallowFx,
       upperJawRenderer, lowerJawRenderer, neckMovement)

static const int snakeAlphaShaderID = engine::ParameterId("_AlphaFactor");

/// Returns the angle, in degrees, at which an object at `from` points its "up" at `to`.
static float AngleTowards(Vec2 from, Vec2 to) { return engine::SignedAngle({0, 1}, to - from); }

// ---- while the level loads

void Snake::Initialize(Boss_Snake& owner, const Settings& newSettings, const std::vector<FXOffsetData>& offsets, const ImmunityData& immunity) {
    Initialize();
    boss = &owner;
    faction = owner.faction;
    altitude = owner.altitude;
    timeRef = owner.timeRef;
    settings = newSettings;
    retaliationLimit = settings.retaliationLimit;
    // Null picks a random player, so the head has someone to look at from the start.
    NewHeadTarget(nullptr);

    healthHandler->Initialize(this, settings.totalHp, {}, {}, true);
    healthHandler->keepHealthAtOne = true;          // the boss decides when the snake dies
    healthHandler->healthStatesUsed = false;
    debuffHandler->Initialize(offsets, this, &immunity, false, true, &owner);
    MakeSegments();
    MakeColliders();

    motionHandler->Initialize(this, 1, 1, std::nullopt, true, false, true);
    // The motions steer motionTarget and not the unit itself. The body only follows that object,
    // in UpdateSnakeMotion.
    motionHandler->myTransform = motionTarget;
    // The target hangs under the battle area's object, because as a child of the snake it would be
    // carried along whenever the body is moved.
    VaskUtil::SetParentReset(motionTarget.Get(), BattleArea::Instance()->MissionRelated.Get());
    motionTarget->Get<MovingObject>()->ActivateMe(timeRef, altitude, faction, motionHandler.Get());
    // Draws the effects of debuffs, such as flames, on top of the skull.
    LayerManager::SetupBaseRenderers(*this, upperJawRenderer.front()->object);

    // NeckMovement needs the links in the other order, from the body to the head.
    std::vector<Ref<SceneObject>> neck(segmentTransform.begin(), segmentTransform.begin() + NECK_ELEMENT_COUNT);
    std::ranges::reverse(neck);
    // The neck consists of segments 4, 3, 2, 1 and 0, in this order, and is anchored at segment 6.
    // The template therefore needs at least seven segments.
    neckMovement->Initialize(neck, motionTarget.Get(), segmentTransform[NECK_ANCHOR].Get(), NECK_ELEMENT_RADIUS);
    // Matches snakeLikeMotion, which starts as true. SetSnakeLikeMotion ignores a value that is
    // already set, so it would not switch the neck off here.
    neckMovement->Toggle(false);
    enteredBattleArea = true;
    SetGotActivated(true);
}

void Snake::MakeSegments() {
    constexpr float overlap = 0.9f;
    for (const Ref<SceneObject>& transform : segmentTransform) {
        SnakeSegment& segment = segments.emplace_back();
        // The spacing is measured in the template's stretched-out pose, so this has to run before
        // anything moves the segments. The first one has no predecessor and is measured from
        // itself, a value that is not used.
        const Vec3 before = segments.size() > 1 ? segments[segments.size() - 2].transform->Position() : transform->Position();
        segment.transform = transform;
        // Segments that are 2 units apart in the template follow at 1.8, so they overlap a little
        // and leave no gaps in a bend. The first one follows motionTarget at the head's radius.
        segment.radius = segments.size() > 1 ? overlap * glm::distance(before, transform->Position()) : settings.headRadius;
        segment.startingLocalPosition = transform->LocalPosition();
        segment.vanishFx = transform->GetInChildren<engine::ParticleSystem>(engine::WithInactive);
        for (engine::SpriteRenderer* renderer : transform->GetAllInChildren<engine::SpriteRenderer>(engine::WithInactive))
            segment.renderers.emplace_back(renderer);
    }
    // UpdateSnakeMotion writes to this list by index and relies on its size.
    places.resize(segments.size());
}

// Makes a collider for each segment, in their order, and a last one in the mouth. The first segment's collider is the head's.
void Snake::MakeColliders() {
    colliderHandler->battleAreaCheckTransform = BattleArea::Instance()->object;
    colliderHandler->InitializeSimpleCollider(ColliderType::AIRCRAFT, settings.headRadius * settings.colliderSizeModifier, this, segmentTransform[0].Get());
    for (std::size_t i = 1; i < segments.size(); ++i) {
        // The second segment gets a fixed radius of 1 instead of its own. With a modifier of 0.9,
        // its collider has 0.9, while a later segment of radius 1.8 gets 1.62.
        const float radius = settings.colliderSizeModifier * (i == 1 ? 1 : segments[i].radius);
        colliderHandler->AddAndInitializeSimpleCollider(ColliderType::AIRCRAFT, radius, segmentTransform[i].Get());
    }
    colliderHandler->AddAndInitializeSimpleCollider(ColliderType::SENSOR_PLAYER, SWALLOW_COLLIDER_SIZE, swallowAnchor.Get());
    // All colliders start switched off, so the snake touches nothing until they are enabled, for
    // example by ToggleCollision.
    colliderHandler->DisableAllColliders(false);
}

// ---- every frame

void Snake::UpdateSnake(float deltaTime) {
    if (snakeLikeMotion) UpdateSnakeMotion();
    // Finished meals are erased during the walk. The iterator moves on by itself only when a meal
    // stays, because erase already returns the next one.
    for (auto meal = swallowedWingman.begin(); meal != swallowedWingman.end();) {
        if (UpdateSwallowed(*meal, deltaTime)) {
            ++meal;
            continue;
        }
        meal = swallowedWingman.erase(meal);
        PlayMouth("ShutYourMouth");
        Start(DelayedSwallowReactivation());
    }
    // Comes after the body, because turning the first segment turns the head, its child, as well.
    UpdateHeadRotation(deltaTime);
}

// Each segment is pulled by the one before it, and never pushed.
void Snake::UpdateSnakeMotion() {
    // The new places are worked out on copies and written back only at the end, so every distance
    // is measured from a settled leader.
    for (std::size_t i = 0; i < segments.size(); ++i) places[i] = Vec2(segments[i].transform->Position());
    Vec2 leader(motionTarget->Position());
    for (std::size_t i = 0; i < segments.size(); ++i) {
        const float distance = glm::distance(places[i], leader);
        // At distance zero there is no direction to look in, so the segment keeps its angle.
        if (distance > 0) segments[i].transform->SetAngles({0, 0, AngleTowards(places[i], leader)});
        // With a radius of 1.8, a segment 2.3 behind its leader moves up by 0.5. At 1.5 the
        // difference is negative and becomes 0, so the segment waits until the leader has moved
        // off.
        places[i] = engine::MoveTowards(places[i], leader, std::max(distance - segments[i].radius, 0.0f));
        leader = places[i];
    }
    // The unit's object moves before the segments get their world positions, since a moved parent
    // takes its children along.
    object->SetPosition(Vec3(places.front(), 0));
    for (std::size_t i = 0; i < segments.size(); ++i) segments[i].transform->SetPosition(Vec3(places[i], 0));
}

void Snake::UpdateHeadRotation(float deltaTime) {
    constexpr float followingSpeed = 720, closeToTurn = 1, closeToEgg = 10;
    const Vec3 angles = head->Angles();
    const Vec2 place(head->Position());
    float angle = angles.z;
    // Changes the turning speed by 360 degrees per second each second instead of at once. From
    // rest, the 720 of PATH is reached after two seconds.
    const auto speedUp = [&](float speed) {
        return headRotationSpeedCurrent = engine::MoveTowards(headRotationSpeedCurrent, speed, HEAD_ROTATION_SPEED_CHANGE * deltaTime);
    };
    switch (headRotation) {
        // Leaves without setting aimedAngle, so LateTick does not turn the head either, and it
        // simply moves with its parent.
        case HeadRotation::FIX: headRotationSpeedCurrent = 0; return;
        case HeadRotation::TARGETING:
            headRotationSpeedCurrent = settings.targetingRotationSpeed;
            if (headPlayerTarget && headPlayerTarget->target)
                angle = engine::MoveTowardsAngle(angle, AngleTowards(place, Vec2(headPlayerTarget->target->transform()->Position())), headRotationSpeedCurrent * deltaTime);
            break;
        case HeadRotation::PINGPONG: {
            const float side = ping ? -settings.pingPongAngle : settings.pingPongAngle;
            speedUp(settings.pingPongRotationSpeed);
            // headRotationSpeedCurrent is handed over as the damping's own speed, which it
            // updates. The step is left out in a frame in which no time passes.
            if (deltaTime > 0) angle = engine::SmoothDampAngle(angle, side, headRotationSpeedCurrent, 0.01f, settings.pingPongRotationSpeed, deltaTime);
            // Damping creeps up to its goal, so within 1 degree counts as arrived, and the head
            // swings back to the other side.
            if (std::abs(engine::DeltaAngle(angle, side)) < closeToTurn) ping = !ping;
            break;
        }
        case HeadRotation::PATH: angle = engine::MoveTowardsAngle(angle, head->Parent()->Angles().z, speedUp(followingSpeed) * deltaTime); break;
        case HeadRotation::EGG_PUKE: {
            const float wanted = AngleTowards(place, Vec2(eggLayTarget->Position()));
            const bool isThere = engine::DeltaAngle(wanted, angle) < closeToEgg;
            angle = engine::MoveTowardsAngle(angle, wanted, speedUp(settings.targetingRotationSpeed) * deltaTime);
            // The flag is tested and set in one step, so a single spawn routine runs at a time.
            // TriggerEggSpawn clears it, and the next egg follows if the head is still in this
            // mode.
            if (isThere && !std::exchange(eggSpawnOngoing, true)) {
                PlayMouth("PukeEgg");
                Start(TriggerEggSpawn());
            }
            break;
        }
    }
    head->SetAngles({angles.x, angles.y, angle});
    aimedAngle = angle;
}

Routine Snake::TriggerEggSpawn() {
    co_await WaitOn(*timeRef, DELAY_TILL_EGG_SPAWN);
    // The target's place is read after the wait, so the egg goes to where the target is at that
    // moment. With the pause below, eggs are at least 2.2 seconds apart.
    boss->TriggerEggPuke(eggLayTarget->Position());
    co_await WaitOn(*timeRef, DELAY_AFTER_EGG_SPAWN_FINISHED);
    eggSpawnOngoing = false;
}

void Snake::LateTick() {
    if (AutoUpdate) UpdateSnake(timeRef->deltaTime);
    // Turns the head back to its angle, because a hanging neck may have turned it since UpdateHeadRotation.
    if (const auto angle = std::exchange(aimedAngle, std::nullopt); angle && !snakeLikeMotion) head->SetAngles({Vec2(head->Angles()), *angle});
    // Only the first sound is checked. ToggleIdleSound then restarts whichever of the three have
    // stopped and leaves the others playing.
    if (playIdleSFX && !idleSfx.front().IsPlaying()) ToggleIdleSound(true);
}

// ---- poses

void Snake::SetToPosition(Vec2 position, Vec2 lookDirection) {
    const Vec3 angles(0, 0, engine::SignedAngle({0, 1}, lookDirection));
    const Quat rotation = engine::FromEuler(angles);
    object->SetPosition(Vec3(position, 0));
    for (const SnakeSegment& segment : segments) {
        // Turns the template's offsets with the snake, which restores the stretched pose. Looking
        // along (1, 0), a segment with the offset (0, -4) lands 4 units to the left of the
        // position.
        segment.transform->SetPosition(Vec3(position, 0) + rotation * segment.startingLocalPosition);
        segment.transform->SetAngles(angles);
    }
}

void Snake::MoveNeckMovementAnchor(Vec3 deltaPosition) {
    // Leaves out the first five segments, which NeckMovement places. Its anchor, segment 6, moves
    // along, so the neck follows.
    for (const SnakeSegment& segment : segments | std::views::drop(NECK_ELEMENT_COUNT)) segment.transform->SetPosition(segment.transform->Position() + deltaPosition);
}

bool Snake::SpecialMove(float deltaTime, float battleHeight, float maxSpeed) {
    constexpr float isThere = 0.1f, smoothTime = 0.1f;
    Vec3 place = object->Position();
    // moveSpeedCurrent keeps the speed from call to call, so the caller has to repeat this each
    // frame until it returns true. Only y changes.
    if (deltaTime > 0) place.y = engine::SmoothDamp(place.y, battleHeight, moveSpeedCurrent, smoothTime, maxSpeed, deltaTime);
    object->SetPosition(place);
    if (std::abs(place.y - battleHeight) >= isThere) return false;
    // The next move has to start from rest and not with the speed left over from this one.
    moveSpeedCurrent = 0;
    return true;
}

void Snake::CurlSnake() {
    constexpr float headAngle = 145;
    const Vec2 middle(BattleArea::Instance()->object->Position());
    object->SetPosition(Vec3(middle, 0));
    Vec2 before = middle;
    // Ends with the shorter list, so segments without a stored place stay where they are.
    for (std::size_t i = 0; i < std::min(segments.size(), snakeLocalPositions.size()); ++i) {
        const Vec2 place = middle + snakeLocalPositions[i];
        segments[i].transform->SetPosition(Vec3(place, 0));
        // Each segment looks at the one before it, which has its place already. The first has none
        // to look at and points straight up.
        segments[i].transform->SetAngles({0, 0, i == 0 ? 0 : AngleTowards(place, before)});
        before = place;
    }
    // Set last, because turning the first segment would turn the head with it.
    head->SetAngles({0, 0, headAngle});
}

void Snake::StartNewSplineMotion(std::shared_ptr<FollowSplineMotion> motion) {
    motionHandler->UnregisterCurrentBaseMotion();
    motionHandler->ImmediateBehaviourChange(std::move(motion));
}

void Snake::SetSnakeLikeMotion(bool isSnakeLike) {
    // Without a change nothing happens, so a repeated call cannot reset the neck in the middle of
    // its movement.
    if (std::exchange(snakeLikeMotion, isSnakeLike) == isSnakeLike) return;
    if (!isSnakeLike) neckMovement->Reset(false);
    neckMovement->Toggle(!isSnakeLike);
}

void Snake::NewHeadTarget(FormationTarget* target) {
    headPlayerTarget = target ? target : WingmanManager::Instance()->GetRandomPlayerTarget(headPlayerTarget.Get());
}

void Snake::PrepareEggSpawn(SceneObject* target) {
    if (headRotation == HeadRotation::EGG_PUKE) return;
    eggLayTarget = target;
    headRotation = HeadRotation::EGG_PUKE;
}

// Checks only every fifth segment and the last one, which stand for the whole body.
bool Snake::IsSnakeOutsideVisibleArea() const {
    const BattleArea& area = *BattleArea::Instance();
    const auto isOut = [&](const SnakeSegment& segment) { return !area.IsInsideBattleAreaExtended(segment.transform->Position()); };
    // With 23 segments, this looks at 0, 5, 10, 15 and 20, and the last line adds 22. A single one
    // inside is enough for false. The list must not be empty.
    for (std::size_t i = 0; i < segments.size(); i += 5)
        if (!isOut(segments[i])) return false;
    return isOut(segments.back());
}

// ---- health

void Snake::Protect(bool protect) {
    // The hold lives in this member. A new one replaces the old, and an empty block lets go of it.
    protection = protect ? Hold(Freedom::BE_HURT) : engine::Block();
}

// Since keepHealthAtOne stops the health short of zero, this threshold and not a death tells the
// boss that a phase is won.
bool Snake::IsSnakeNearlyDead() const { return healthHandler->hp <= 2; }

bool Snake::IsSnakeLifeUnderPercentage(float limit) const { return limit >= healthHandler->GetCurrentHealthPercentage(); }

// Switches the colliders on or off. The squad's weapons and skills can choose the snake as a target only while they are on.
void Snake::ToggleCollision(bool enabled) {
    ActiveBattleParticipants& participants = *GameController::Instance()->activeBattleParticipants;
    if (!enabled) {
        colliderHandler->DisableAllColliders(false);
        return participants.DeRegisterAsSpawn(this);
    }
    colliderHandler->EnableAllColliders(true);
    participants.RegisterAsSpawn(this, true);
}

void Snake::OnlyHeadCollides() {
    // MakeColliders adds the first segment's collider first, so the front one is the head's. The
    // sensor in the mouth goes off too.
    for (const auto& collider : colliderHandler->Colliders) collider->collisionEnabled = collider == colliderHandler->Colliders.front();
}

void Snake::KillMe() {
    // The lower limit on the health has to go first, so that the kill can take it to zero.
    healthHandler->keepHealthAtOne = false;
    healthHandler->KillIt(nullptr, true);
}

// ---- its death

// The first segment stays, because it carries the head.
bool Snake::VanishSegments(float time, float durationPerSegment, float segmentDelay) {
    float progress = 1;
    for (std::size_t i = segments.size() - 1; i > 0; --i) {
        SnakeSegment& segment = segments[i];
        // The last segment starts at time 0, and each one nearer the head starts one delay later.
        // With 10 segments, a duration of 0.5 and a delay of 0.1, at 0.25 seconds segments 9, 8
        // and 7 are at 0.5, 0.3 and 0.1. Segment 1 fades from 0.8 to 1.3.
        progress = (time - float(segments.size() - 1 - i) * segmentDelay) / durationPerSegment;
        // Segments nearer the head start later still, so none of them can have begun.
        if (progress <= 0) break;
        for (const auto& renderer : segment.renderers) renderer->parameters.Set(snakeAlphaShaderID, 1 - engine::Clamp01(progress));
        // This runs every frame, but the flag lets each effect start only once.
        if (segment.vanishFx && !std::exchange(segment.hasVanished, true)) segment.vanishFx->Play();
    }
    // After a break, progress is zero or less, so this is true. It turns false when segment 1 has
    // faded fully, or at once if there is only one segment.
    return progress < 1;
}

void Snake::PlayDeathAnimation() { PlayMouth("Die"); }

void Snake::ToggleIdleSound(bool play) {
    playIdleSFX = play;
    // Spreads the sound over the front of the body: with 30 segments, it comes from the head and
    // from segments 6 and 10.
    SceneObject* const places[] = {head.Get(), segmentTransform[segmentTransform.size() / 5].Get(), segmentTransform[segmentTransform.size() / 3].Get()};
    for (std::size_t i = 0; i < idleSfx.size(); ++i) {
        if (play && !idleSfx[i].IsPlaying()) idleSfx[i] = Sounds::Play(SoundFxLabel::BossIdle, {.source = places[i], .alwaysHearable = true});
        if (!play) idleSfx[i].End(places[i]);
    }
}

void Snake::OnDeactivated() {
    for (HeldSound& sound : idleSfx) sound.StopNow();
    VaskModularUnit::OnDeactivated();
}

std::vector<engine::SpriteRenderer*> Snake::HeadRenderers() const { return head->GetAllInChildren<engine::SpriteRenderer>(engine::WithInactive); }

std::vector<engine::SpriteRenderer*> Snake::HeartRenderers() const { return heart->GetAllInChildren<engine::SpriteRenderer>(engine::WithInactive); }

std::vector<engine::SpriteRenderer*> Snake::BodyRenderers() const {
    std::vector<engine::SpriteRenderer*> body;
    // The first segment is left out because the head is its child, so its list contains the head's
    // renderers too.
    for (const SnakeSegment& segment : segments | std::views::drop(1))
        for (const auto& renderer : segment.renderers) body.push_back(renderer.Get());
    return body;
}

void Snake::PlayMouth(const char* trigger) const { mouthAnimator->SetTrigger(trigger); }

} // namespace Vask

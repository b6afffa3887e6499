#pragma once

#include "audio/HeldSound.h"
#include "engine/object/Event.h"
#include "skills/tools/Changes.h"
#include "units/VaskModularUnit.h"
#include "units/health/DamageInfo.h"
#include "world/layers/IHaveRenderer.h"

#include <array>
#include <list>
#include <optional>
#include <unordered_map>

namespace engine {
class Animator;
class ParticleSystem;
class SpriteRenderer;
}

namespace Vask {

class Boss_Snake;
class FollowSplineMotion;
class FormationTarget;
class NeckMovement;
class Projectile;
class Wingman;
struct FXOffsetData;
struct ImmunityData;

/// The body of the snake boss: a head, and segments that follow it. Their touch is deadly. Either the whole body trails after
/// `motionTarget`, or it hangs and only its neck reaches for that target. While the whole body moves, the unit's own object stays
/// at the head, where guns aim.
class Snake : public VaskModularUnit, public IHasColliderHandler, public IHasHealthHandler, public IHasDebuffHandler, public IHasMotion,
              public IHaveRenderer {
public:
    enum class HeadRotation : std::uint8_t { FIX, TARGETING, PINGPONG, PATH, EGG_PUKE };

    static constexpr float HEAD_ROTATION_SPEED_CHANGE = 360;            // degrees/s²
    static constexpr std::size_t NECK_ELEMENT_COUNT = 5, NECK_ANCHOR = 6;
    static constexpr float NECK_ELEMENT_RADIUS = 1.5f;
    static constexpr float DELAY_TILL_EGG_SPAWN = 0.2f, DELAY_AFTER_EGG_SPAWN_FINISHED = 2;     // seconds
    static constexpr float SWALLOW_COLLIDER_SIZE = 2.5f;
    static constexpr float SWALLOW_PLAYER_INVINCIBILITY_DURATION = 3;   // seconds
    static constexpr float FINAL_SWALLOWED_VICTIM_SIZE_FACTOR = 0.1f;

    struct Settings {
        float headRadius = 1.5f;
        float colliderSizeModifier = 0.9f;
        int totalHp = 1000;
        int retaliationLimit = 25;                      // the snake shoots back each time it has taken this many hits
        float pingPongAngle = 60;                       // PINGPONG swings the head this many degrees to both sides of straight up
        float pingPongRotationSpeed = 120, targetingRotationSpeed = 480;        // degrees a second
    };

    // ---- set by the template
    Ref<SceneObject> head;                              // a child of the first segment
    Ref<SceneObject> heart;                             // the part of the head that flashes at a hit
    Ref<SceneObject> swallowAnchor;                     // in the mouth, where swallowed aircraft go
    Ref<SceneObject> motionTarget;                      // the object that the body follows
    std::vector<Ref<SceneObject>> segmentTransform;     // from the neck to the tip of the tail; their "up" points at the head
    std::vector<Vec2> snakeLocalPositions;              // places of the coiled snake's segments, from the battle area's middle
    Ref<engine::Animator> mouthAnimator;
    Ref<engine::ParticleSystem> swallowFx;
    std::vector<Ref<engine::SpriteRenderer>> upperJawRenderer, lowerJawRenderer;
    Ref<NeckMovement> neckMovement;

    // ---- its state
    HeadRotation headRotation = HeadRotation::FIX;
    Ref<FormationTarget> headPlayerTarget;              // the target that the head looks at
    bool AutoUpdate = false;                            // true: the snake calls UpdateSnake itself; false: its boss does
    int retaliationLimit = 25;
    bool readyForTheFinalBlow = false;                  // while true, FinalBlowCounter counts the squad's hits
    int FinalBlowCounter = 0;

    using VaskModularUnit::Initialize;
    void Initialize(Boss_Snake& owner, const Settings& newSettings, const std::vector<FXOffsetData>& offsets, const ImmunityData& immunity);

    // ---- moving
    void UpdateSnake(float deltaTime);
    void UpdateHeadRotation(float deltaTime);
    /// Moves the snake to a position, stretched out behind its head.
    void SetToPosition(Vec2 position, Vec2 lookDirection);
    /// Moves all of the body but the neck.
    void MoveNeckMovementAnchor(Vec3 deltaPosition);
    /// Moves the hanging snake up or down for one frame, towards `battleHeight` (y in the world). Returns true when it is there.
    bool SpecialMove(float deltaTime, float battleHeight, float maxSpeed);
    void CurlSnake();
    void StartNewSplineMotion(std::shared_ptr<FollowSplineMotion> motion);
    /// With true, the whole body follows the head. With false, the snake hangs, and only its neck moves.
    void SetSnakeLikeMotion(bool isSnakeLike);
    /// Makes the head look at a target, or, for null, at another random player.
    void NewHeadTarget(FormationTarget* target);
    /// Turns the head to the target, and lets one egg after the other fly from the mouth to the target's place, until
    /// `headRotation` changes. Does nothing while eggs are being laid.
    void PrepareEggSpawn(SceneObject* target);
    bool IsSnakeOutsideVisibleArea() const;

    // ---- health
    /// Keeps the snake from being hurt until a call with false. Repeated calls do not add up.
    void Protect(bool protect);
    bool IsSnakeNearlyDead() const;
    bool IsSnakeLifeUnderPercentage(float limit) const; // 0 to 1
    void ToggleCollision(bool enabled);
    /// Switches off all colliders but the head's.
    void OnlyHeadCollides();
    void KillMe();

    // ---- its death
    /// Fades the segments one by one, from the tip of the tail on. `time` is seconds since the first one began to fade. Returns
    /// true until all but the first are gone.
    bool VanishSegments(float time, float durationPerSegment, float segmentDelay);
    void PlayDeathAnimation();
    void ToggleIdleSound(bool play);
    // The pictures of the whole head, of its part that flashes, and of all segments but the first.
    std::vector<engine::SpriteRenderer*> HeadRenderers() const;
    std::vector<engine::SpriteRenderer*> HeartRenderers() const;
    std::vector<engine::SpriteRenderer*> BodyRenderers() const;

    // ---- its mouth
    /// With true, opens the mouth, and from then on the snake swallows aircraft whole. With false, only ends the swallowing:
    /// StopEating closes the mouth.
    void SetSwallowsWhole(bool isOpen);
    void ReadyToSwallowAgain();
    /// Closes the mouth, and ends the swallowing for good. The mouth still opens to lay eggs.
    void StopEating();
    void ResetRetaliationCounter() { retaliationCounter = 0; }
    /// Heals the snake, because a meteor has reached it.
    void SignalSnakeMeteroitCollision();

    void CollisionDetected(Collider& ownCollider, Collider& otherCollider) override;
    ColliderType GetColliderType() const override { return ColliderType::AIRCRAFT; }
    bool CanBeRammed() const override { return false; }
    void OnDeath(int) override {}
    SceneObject* DamageInfoTransform() const override { return head.Get(); }
    ALTITUDE* Altitude() const override { return altitude; }
    void SetAltitude(ALTITUDE* newAltitude) override { altitude = newAltitude; }
    SortingKind GetSortingKind() const override { return SortingKind::BOSS; }
    void LateTick() override;
    void OnDeactivated() override;

private:
    struct SnakeSegment {
        Ref<SceneObject> transform;
        float radius = 0;                               // distance at which it follows the segment before, in units
        Vec3 startingLocalPosition;
        std::vector<Ref<engine::SpriteRenderer>> renderers;
        Ref<engine::ParticleSystem> vanishFx;
        bool hasVanished = false;
    };
    /// An aircraft that is being swallowed.
    struct Swallowed {
        Ref<Wingman> wingman;
        Ref<SceneObject> formerParent;
        Changes hold;
        float timer = 0;                                // seconds since the snake caught the aircraft
        float sizeFactor = 1;
    };

    void MakeSegments();
    void MakeColliders();
    void UpdateSnakeMotion();
    Routine TriggerEggSpawn();
    void PlayMouth(const char* trigger) const;

    void NoticeShot(Collider& ownCollider, const Projectile& shot);
    bool CountsAsHit(const Projectile& shot);
    void Swallow(Wingman& victim);
    bool UpdateSwallowed(Swallowed& meal, float deltaTime);
    void FinishSwallowing(Swallowed& meal);
    Routine DelayedSwallowReactivation();
    Routine TemporaryPlayerInvincebility();
    void SlowMotionForMeal() const;

    Ref<Boss_Snake> boss;
    Settings settings;
    std::vector<SnakeSegment> segments;
    std::vector<Vec2> places;                           // of the segments; valid only during UpdateSnakeMotion
    bool snakeLikeMotion = true;
    float moveSpeedCurrent = 0;
    float headRotationSpeedCurrent = 0;                 // degrees a second
    std::optional<float> aimedAngle;                    // the head's angle in the world, set in this frame
    bool ping = false;
    Ref<SceneObject> eggLayTarget;
    bool eggSpawnOngoing = false;
    engine::Block protection;
    std::array<HeldSound, 3> idleSfx;
    bool playIdleSFX = false;                           // while true, idleSfx starts again whenever it has stopped

    int retaliationCounter = 0;
    std::unordered_map<const Projectile*, std::int64_t> nextHits;       // for each beam, the frame of its next hit that counts
    bool swallowsWhole = false;
    bool blockEating = false;
    std::list<Swallowed> swallowedWingman;
    DamageInfo dmgInfo;
};

} // namespace Vask

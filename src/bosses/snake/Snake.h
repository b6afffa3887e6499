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

/// The body of the snake: a head, and segments that follow it. Whatever touches them dies. Either they trail after a target
/// that a motion moves, or the body hangs and only the first segments reach for that target. The unit's own object keeps to the
/// head while it swims, for all that aims at it.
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
        int retaliationLimit = 25;                      // hits for each shot in return
        float pingPongAngle = 60;                       // degrees to both sides
        float pingPongRotationSpeed = 120, targetingRotationSpeed = 480;        // degrees a second
    };

    // ---- set by the template
    Ref<SceneObject> head;                              // below the first segment
    Ref<SceneObject> heart;                             // what flashes of its head
    Ref<SceneObject> swallowAnchor;                     // in its mouth
    Ref<SceneObject> motionTarget;                      // what leads the body
    std::vector<Ref<SceneObject>> segmentTransform;     // from the neck to the tip of the tail; their "up" points at the head
    std::vector<Vec2> snakeLocalPositions;              // of each, when it lies coiled
    Ref<engine::Animator> mouthAnimator;
    Ref<engine::ParticleSystem> swallowFx;
    std::vector<Ref<engine::SpriteRenderer>> upperJawRenderer, lowerJawRenderer;
    Ref<NeckMovement> neckMovement;

    // ---- how it is
    HeadRotation headRotation = HeadRotation::FIX;
    Ref<FormationTarget> headPlayerTarget;              // whom it looks at
    bool AutoUpdate = false;                            // nobody else updates it
    int retaliationLimit = 25;
    bool readyForTheFinalBlow = false;                  // the players' hits are counted
    int FinalBlowCounter = 0;

    using VaskModularUnit::Initialize;
    void Initialize(Boss_Snake& owner, const Settings& newSettings, const std::vector<FXOffsetData>& offsets, const ImmunityData& immunity);

    // ---- moving
    void UpdateSnake(float deltaTime);
    void UpdateHeadRotation(float deltaTime);
    /// Stretched out behind its head.
    void SetToPosition(Vec2 position, Vec2 lookDirection);
    /// All of it but the neck.
    void MoveNeckMovementAnchor(Vec3 deltaPosition);
    /// One frame up or down; true when it is there.
    bool SpecialMove(float deltaTime, float battleHeight, float maxSpeed);
    void CurlSnake();
    void StartNewSplineMotion(std::shared_ptr<FollowSplineMotion> motion);
    /// Else it hangs.
    void SetSnakeLikeMotion(bool isSnakeLike);
    /// With null it is another player.
    void NewHeadTarget(FormationTarget* target);
    /// It turns its head there, lays one, and goes on until its head is told something else.
    void PrepareEggSpawn(SceneObject* target);
    bool IsSnakeOutsideVisibleArea() const;

    // ---- health
    /// Repeated calls do not add up.
    void Protect(bool protect);
    bool IsSnakeNearlyDead() const;
    bool IsSnakeLifeUnderPercentage(float limit) const; // 0 to 1
    void ToggleCollision(bool enabled);
    /// Only its head can be touched.
    void OnlyHeadCollides();
    void KillMe();

    // ---- its end
    /// From the tip of its tail on, each segment so many seconds after the one behind it. True while they fade.
    bool VanishSegments(float time, float durationPerSegment, float segmentDelay);
    void PlayDeathAnimation();
    void ToggleIdleSound(bool play);
    /// With all below its head, or only what flashes of it.
    std::vector<engine::SpriteRenderer*> HeadRenderers() const;
    std::vector<engine::SpriteRenderer*> HeartRenderers() const;
    std::vector<engine::SpriteRenderer*> BodyRenderers() const;

    // ---- its mouth
    /// Open, it swallows aircraft whole.
    void SetSwallowsWhole(bool isOpen);
    void ReadyToSwallowAgain();
    /// For good.
    void StopEating();
    void ResetRetaliationCounter() { retaliationCounter = 0; }
    /// One of its meteors has reached it.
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
        float radius = 0;                               // at which it trails the one before
        Vec3 startingLocalPosition;
        std::vector<Ref<engine::SpriteRenderer>> renderers;
        Ref<engine::ParticleSystem> vanishFx;
        bool hasVanished = false;
    };
    /// Somebody on the way down its throat.
    struct Swallowed {
        Ref<Wingman> wingman;
        Ref<SceneObject> formerParent;
        Changes hold;
        float timer = 0;                                // seconds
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
    std::vector<Vec2> places;                           // of the segments, in a frame
    bool snakeLikeMotion = true;
    float moveSpeedCurrent = 0;
    float headRotationSpeedCurrent = 0;                 // degrees a second
    std::optional<float> aimedAngle;                    // of the head in the world, in this frame
    bool ping = false;
    Ref<SceneObject> eggLayTarget;
    bool eggSpawnOngoing = false;
    engine::Block protection;
    std::array<HeldSound, 3> idleSfx;
    bool playIdleSFX = false;                           // again whenever it has stopped

    int retaliationCounter = 0;
    std::unordered_map<const Projectile*, std::int64_t> nextHits;       // frames from which beams count again
    bool swallowsWhole = false;
    bool blockEating = false;
    std::list<Swallowed> swallowedWingman;
    DamageInfo dmgInfo;
};

} // namespace Vask

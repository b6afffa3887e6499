#pragma once

#include "database/units/DebuffData.h"
#include "units/VaskModularUnit.h"
#include "units/contacts/Collider.h"

#include <optional>

namespace Vask {

struct ColliderData;
struct SubColliderSketch;
enum class DebuffEffectType : std::int32_t;

/// Owns a unit's colliders, and registers them at the collision system while the unit is on the battle area.
class ColliderHandler : public VaskModularUnitModule {
public:
    Ref<IHasColliderHandler> colliderObject;            // the unit that has the colliders
    std::vector<std::unique_ptr<Collider>> Colliders;
    bool limitedToBattleArea = false;                   // if false, colliders also work on the margin around the battle area
    Ref<SceneObject> battleAreaCheckTransform;          // the object that has to be on the area; null: this handler's own

    // The debuff that a contact gives to the other unit, besides the damage.
    DebuffEffectType elementalType{};
    float elementalDebuffDamage = 0;                    // health points a second
    float elementalDebuffDuration = 0;                  // seconds
    float elementalDebuffInterval = 1;                  // seconds from one loss of health to the next
    std::optional<DebuffData> elementalDebuffData;

    // ---- set-up. The first two functions replace all former colliders, the next two add one.
    /// Makes a collider for each ColliderSketch in `data`, of the unit's own ColliderType. Logs missing anchors, unless intended.
    void Initialize(const ColliderData& data, IHasColliderHandler* unit, bool isLimitedToBattleArea, bool intendedMissingAnchor);
    /// Makes a circle around the anchor, or around the handler's own object if that is null.
    void InitializeSimpleCollider(ColliderType type, float radius, IHasColliderHandler* unit, SceneObject* anchor);
    void AddAndInitializeSimpleCollider(ColliderType type, float radius, SceneObject* anchor);
    void InitializeOneCollider(ColliderType type, Vec2 offset, float radius, std::string anchorPath, SceneObject* anchor,
                               IHasColliderHandler* unit, const std::vector<SubColliderSketch>& rectangles,
                               bool isLimitedToBattleArea);
    void SetColliderType(ColliderType type);
    void SetElementalType(DebuffEffectType type, float damage, float interval, float duration);

    /// While this is blocked, the colliders touch nobody, even if they are enabled.
    engine::BlockCount untouchable;

    // ---- enabling and disabling, for the unit's own code. To protect another unit from contacts, call its
    // Hold(Freedom::BE_TOUCHED) instead, and keep the returned Block: nothing touches the unit until that Block is destroyed, or
    // the unit comes back from the pool.
    bool MayBeTouched() const;
    void AllowUpdate(bool value) { doUpdate = value; }
    /// Disables all colliders: at once with `instantDisable`, otherwise at the end of the frame.
    void DisableAllColliders(bool instantDisable);
    void DisableCollidersOfType(ColliderType type);
    void DisableAllCollidersPermanently();
    /// Enables all colliders. They count from the handler's next LateUpdateMe on, or at once with `immediateUpdate`.
    void EnableAllColliders(bool immediateUpdate);
    void EnableCollidersOfType(ColliderType type);
    /// Takes the colliders out of the collision system: now, or with `withDelay` at the end of the frame. Enabled colliders come
    /// back with the handler's next update.
    void DeregisterColliders(bool withDelay);

    void UpdateAllCollidersManually();
    void ResizeAllColliders(float scaleFactor, bool immediateUpdate);
    void ResetScalingOfAllColliders();

    void CollisionDetected(Collider& ownCollider, Collider& otherCollider);
    void LateUpdateMe() override;

private:
    void Add(std::unique_ptr<Collider> collider, SceneObject* anchor);
    SceneObject* FindAnchor(const std::string& path, bool intendedMissingAnchor) const;

    bool doUpdate = true;
    bool blockColliderEnable = false;
};

} // namespace Vask

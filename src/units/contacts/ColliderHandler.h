#pragma once

#include "database/units/DebuffData.h"
#include "units/VaskModularUnit.h"
#include "units/contacts/Collider.h"

#include <optional>

namespace Vask {

struct ColliderData;
struct SubColliderSketch;
enum class DebuffEffectType : std::int32_t;

/// A unit's colliders. While the unit is on the battle area it has the collision system look for their contacts.
class ColliderHandler : public VaskModularUnitModule {
public:
    Ref<IHasColliderHandler> colliderObject;            // the unit
    std::vector<std::unique_ptr<Collider>> Colliders;
    bool limitedToBattleArea = false;                   // else the extended one counts
    Ref<SceneObject> battleAreaCheckTransform;          // the point that has to be there

    // What its touch does beside the damage.
    DebuffEffectType elementalType{};
    float elementalDebuffDamage = 0;                    // a second
    float elementalDebuffDuration = 0;                  // seconds
    float elementalDebuffInterval = 1;                  // seconds
    std::optional<DebuffData> elementalDebuffData;

    // ---- set-up. Who is set up again lets go of the former colliders.
    /// One for each sketch. What it can touch depends on the unit.
    void Initialize(const ColliderData& data, IHasColliderHandler* unit, bool isLimitedToBattleArea, bool intendedMissingAnchor);
    /// A circle, at the handler's own object when there is no anchor.
    void InitializeSimpleCollider(ColliderType type, float radius, IHasColliderHandler* unit, SceneObject* anchor);
    void AddAndInitializeSimpleCollider(ColliderType type, float radius, SceneObject* anchor);
    void InitializeOneCollider(ColliderType type, Vec2 offset, float radius, std::string anchorPath, SceneObject* anchor,
                               IHasColliderHandler* unit, const std::vector<SubColliderSketch>& rectangles,
                               bool isLimitedToBattleArea);
    void SetColliderType(ColliderType type);
    void SetElementalType(DebuffEffectType type, float damage, float interval, float duration);

    /// While anybody holds it, its colliders touch nobody, whether they are on or off.
    engine::BlockCount untouchable;

    // ---- on and off, as the unit itself wants them. Who takes its contacts from somebody else holds BE_TOUCHED.
    bool MayBeTouched() const;
    void AllowUpdate(bool value) { doUpdate = value; }
    /// Now, or when the frame is over.
    void DisableAllColliders(bool instantDisable);
    void DisableCollidersOfType(ColliderType type);
    void DisableAllCollidersPermanently();
    /// With `immediateUpdate` they count in this frame already.
    void EnableAllColliders(bool immediateUpdate);
    void EnableCollidersOfType(ColliderType type);
    /// Those that stay enabled come back with the next frame.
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

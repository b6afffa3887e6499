/*
 * Builds a unit's colliders and decides in each late update which of them take part in contacts.
 * Enabling sets a flag, and LateUpdateMe weighs it against the unit's position and the untouchable
 * block before it registers a collider or takes it out. Disabling clears the flag and also asks
 * for deregistration directly. Contacts return through CollisionDetected, which passes them to the
 * unit. The handler owns its colliders, and they refer back to it.
 */
#include "units/contacts/ColliderHandler.h"

#include "core/types/SkillTypes.h"
#include "core/update/UpdateManager.h"
#include "database/units/ColliderData.h"
#include "units/aircraft/Aircraft.h"
#include "units/contacts/CollisionSystem.h"
#include "world/camera/BattleArea.h"

namespace Vask {

FIELDS(ColliderHandler, VaskModularUnitModule, battleAreaCheckTransform, elementalType, elementalDebuffDamage,
       elementalDebuffDuration, elementalDebuffInterval)

// ---- set-up

static std::vector<SubCollider> Rectangles(const std::vector<SubColliderSketch>& sketches) {
    std::vector<SubCollider> rectangles;
    for (const SubColliderSketch& sketch : sketches)
        rectangles.push_back({sketch.bottomLeft, sketch.upDirection, sketch.rightDirection, {}, {}, {}});
    return rectangles;
}

void ColliderHandler::Initialize(const ColliderData& data, IHasColliderHandler* unit, bool isLimitedToBattleArea,
                                 bool intendedMissingAnchor) {
    colliderObject = unit;
    limitedToBattleArea = isLimitedToBattleArea;
    const bool hasDebuff = elementalDebuffData && elementalDebuffData->debuffType != DebuffEffectType::NONE;
    // The plain elemental fields are turned into debuff data here, unless a real debuff was set
    // before or the damage is not positive.
    if (elementalType != DebuffEffectType::NONE && !hasDebuff && elementalDebuffDamage > 0)
        SetElementalType(elementalType, elementalDebuffDamage, elementalDebuffInterval, elementalDebuffDuration);

    Colliders.clear();
    // The type comes from the root unit, so that unit must be known before this call; a unit
    // without one gets SPECIAL colliders.
    const ColliderType type = unit->rootUnit ? unit->rootUnit->GetColliderType() : ColliderType::SPECIAL;
    for (const ColliderSketch& sketch : data.colliderSketches)
        Add(std::make_unique<Collider>(type, true, sketch.mainCollider, sketch.mainColliderRadius, sketch.mainColliderAnchorPath,
                                       Rectangles(sketch.subColliderSketches)),
            FindAnchor(sketch.mainColliderAnchorPath, intendedMissingAnchor));
    // A handler may be initialized again, for example with new data, and must not be put on the
    // update list twice.
    if (!updateListNode)
        UpdateManager::RegisterWhenAvaliable(this, UpdateType::LATE, UpdateCategory::LateColliderHandler, true);

    // An aircraft's handler follows its activation: the present state is taken now and later
    // changes arrive through OnToggle. AddUnique keeps a repeated set-up from subscribing twice.
    if (Aircraft* aircraft = dynamic_cast<Aircraft*>(unit)) {
        doUpdate = aircraft->gotActivated();
        aircraft->OnToggle.AddUnique(this, &ColliderHandler::AllowUpdate);
    }
}

void ColliderHandler::InitializeSimpleCollider(ColliderType type, float radius, IHasColliderHandler* unit, SceneObject* anchor) {
    Colliders.clear();
    // Passes the handler's own limit back in, because InitializeOneCollider overwrites that field.
    InitializeOneCollider(type, Vec2(0), radius, {}, anchor, unit, {}, limitedToBattleArea);
}

void ColliderHandler::AddAndInitializeSimpleCollider(ColliderType type, float radius, SceneObject* anchor) {
    // Sets neither the unit nor the update registration, so one of the other set-up functions has
    // to supply both.
    Add(std::make_unique<Collider>(type, true, Vec2(0), radius), anchor);
}

void ColliderHandler::InitializeOneCollider(ColliderType type, Vec2 offset, float radius, std::string anchorPath,
                                            SceneObject* anchor, IHasColliderHandler* unit,
                                            const std::vector<SubColliderSketch>& rectangles, bool isLimitedToBattleArea) {
    colliderObject = unit;
    limitedToBattleArea = isLimitedToBattleArea;
    Add(std::make_unique<Collider>(type, true, offset, radius, std::move(anchorPath), Rectangles(rectangles)), anchor);
    UpdateManager::RegisterWhenAvaliable(this, UpdateType::LATE, UpdateCategory::LateColliderHandler, true);
}

void ColliderHandler::Add(std::unique_ptr<Collider> collider, SceneObject* anchor) {
    collider->colliderHandler = this;
    // A collider without an anchor would never move, so the handler's own object stands in for a
    // null one.
    collider->anchor = anchor ? anchor : object;
    Colliders.push_back(std::move(collider));
}

SceneObject* ColliderHandler::FindAnchor(const std::string& path, bool intendedMissingAnchor) const {
    // A path that merely names the handler's own object means that object, which a search among
    // its children might not find.
    if (path.empty() || path == object->name.Text()) return object;
    if (SceneObject* anchor = object->Find(path)) return anchor;
    if (!intendedMissingAnchor) {
        engine::LogInfo("INVALID COLLIDER!!! FIX IT!!!");
        const SceneObject& unit = colliderObject->rootUnit ? *colliderObject->rootUnit->object : *object;
        engine::LogInfo(unit.name.Text(), " had no transform with the path: -", path, "-");
    }
    // A missing anchor is no reason to drop the collider; it follows the handler's object instead.
    return object;
}

void ColliderHandler::SetColliderType(ColliderType type) {
    for (const auto& collider : Colliders) collider->colliderType = type;
}

void ColliderHandler::SetElementalType(DebuffEffectType type, float damage, float interval, float duration) {
    elementalType = type;
    elementalDebuffDamage = damage;
    elementalDebuffInterval = interval;
    elementalDebuffDuration = duration;
    // Replaces a former debuff as a whole, so fields that are not set below return to their
    // defaults.
    DebuffData& debuff = elementalDebuffData.emplace();
    debuff.debuffType = type;
    debuff.damagePerSec = damage;
    debuff.damageInterval = interval;
    debuff.duration = duration;
}

// ---- enabling and disabling

bool ColliderHandler::MayBeTouched() const {
    // One enabled collider is enough. The battle area plays no part here, so the answer can be
    // true for a unit that is still outside it.
    return !untouchable.Blocked() && std::ranges::any_of(Colliders, [](const auto& collider) { return collider->collisionEnabled; });
}

void ColliderHandler::DisableAllColliders(bool instantDisable) {
    for (const auto& collider : Colliders) {
        // The flag has to be cleared as well as the registration, or the next LateUpdateMe would
        // register the collider again.
        collider->collisionEnabled = false;
        collider->DeregisterFormCollisionSystem(!instantDisable);
    }
}

void ColliderHandler::DisableCollidersOfType(ColliderType type) {
    for (const auto& collider : Colliders) {
        if (collider->colliderType != type) continue;
        collider->collisionEnabled = false;
        collider->DeregisterFormCollisionSystem(true);
    }
}

void ColliderHandler::DisableAllCollidersPermanently() {
    DisableAllColliders(false);
    // From now on EnableAllColliders returns without effect, and nothing in this class lifts the
    // block.
    blockColliderEnable = true;
}

void ColliderHandler::EnableAllColliders(bool immediateUpdate) {
    if (blockColliderEnable || Colliders.empty()) return;
    for (const auto& collider : Colliders) collider->collisionEnabled = true;
    // Runs the usual checks early instead of skipping them: a unit off the battle area, or one
    // whose updates are switched off, still gets no contacts from this call.
    if (immediateUpdate) LateUpdateMe();
}

void ColliderHandler::EnableCollidersOfType(ColliderType type) {
    // Sets the flag alone; registration follows in a later LateUpdateMe, if the other conditions
    // hold.
    for (const auto& collider : Colliders)
        if (collider->colliderType == type) collider->collisionEnabled = true;
}

void ColliderHandler::DeregisterColliders(bool withDelay) {
    for (const auto& collider : Colliders) collider->DeregisterFormCollisionSystem(withDelay);
}

void ColliderHandler::UpdateAllCollidersManually() {
    for (const auto& collider : Colliders) collider->UpdateCollider();
}

void ColliderHandler::ResizeAllColliders(float scaleFactor, bool immediateUpdate) {
    // Factors multiply up over several calls: 2 and then 0.5 brings back the former size.
    for (const auto& collider : Colliders) collider->Resize(scaleFactor, immediateUpdate);
}

void ColliderHandler::ResetScalingOfAllColliders() {
    for (const auto& collider : Colliders) collider->ResetScaling();
}

// ---- every frame

void ColliderHandler::CollisionDetected(Collider& ownCollider, Collider& otherCollider) {
    if (colliderObject) colliderObject->CollisionDetected(ownCollider, otherCollider);
}

void ColliderHandler::LateUpdateMe() {
    Ref battleArea = BattleArea::Instance();
    // While updates are off or no battle area exists, nothing changes: registered colliders stay
    // registered, and the others keep their last place in the world.
    if (!doUpdate || !battleArea) return;
    const Vec3 position = (battleAreaCheckTransform ? battleAreaCheckTransform.Get() : object)->Position();
    // A single position decides for the whole unit, so its colliders enter and leave together,
    // even if some lie far from the checked object.
    const bool isInside = limitedToBattleArea ? battleArea->IsInsideBattleArea(position) : battleArea->IsInsideBattleAreaExtended(position);
    for (const auto& collider : Colliders) {
        collider->insideBattleArea = isInside;
        // Three conditions must hold together. A collider that loses one of them is taken out
        // below, and comes back by itself once they hold again.
        const bool takesPart = isInside && collider->collisionEnabled && !untouchable.Blocked();
        if (takesPart && !collider->registeredAtColissionSystem) collider->RegisterAtCollisionSystem();
        // The delay lets contacts of the current frame still count.
        if (!takesPart && collider->registeredAtColissionSystem) collider->DeregisterFormCollisionSystem(true);
        // The collision system updates registered colliders itself.
        if (!collider->registeredAtColissionSystem) collider->UpdateCollider();
    }
}

} // namespace Vask

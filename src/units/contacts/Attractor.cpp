/*
 * Gives a pilot's aircraft a circle that catches pickups. Set-up takes over the wingman's faction
 * and sizes the circle, and a contact then switches off the pickup's colliders and hands a ready
 * Drop to that wingman.
 */
#include "units/contacts/Attractor.h"

#include "core/constants/Player.h"
#include "core/types/SkillLabel.h"
#include "database/Database.h"
#include "database/pilots/PilotData.h"
#include "missions/drops/Drop.h"
#include "units/contacts/ColliderHandler.h"
#include "wingmen/Wingman.h"

namespace Vask {

FIELDS(Attractor, VaskModularUnit)

static float ScavengerReach(const Wingman& wingman) {
    if (wingman.aircraftAttributes.specialAbilityID != SkillLabel::AIRCRAFT_SCAVENGER) return 0;
    float reach = 0;
    for (const AircraftSkillData* record : Database::FindItems<AircraftSkillData>()) {
        if (!record) continue;
        for (const PilotSkillData::Skill& skill : record->skills)
            if (skill.skillLabel == SkillLabel::AIRCRAFT_SCAVENGER && !skill.skillRanks.empty() && !skill.skillRanks[0].skillModifiers.empty())
                reach = skill.skillRanks[0].skillModifiers[0];
    }
    // The search does not stop at a match, so the last fitting record counts; without one the
    // bonus stays 0.
    return reach;
}

void Attractor::Initialize(Wingman& wingman) {
    constexpr float reach = GameConstants::Player::ATTRACTOR_DISTANCE;
    Initialize();
    correspondingWingman = &wingman;
    faction = wingman.faction;
    ColliderData circle;
    circle.colliderSketches.emplace_back().mainColliderRadius = reach + ScavengerReach(wingman);
    colliderHandler->Initialize(circle, this, true, false);
}

void Attractor::ToggleAttractorRadius(bool attractAll) {
    constexpr float factor = 16;
    // Resizing multiplies the present size, so a repeated call with the same value must do
    // nothing. A radius of 2 grows to 32 and returns to 2; without the comparison a second call
    // would make it 512.
    if (std::exchange(attractionToTheMax, attractAll) != attractAll) colliderHandler->ResizeAllColliders(attractAll ? factor : 1 / factor, false);
}

void Attractor::CollisionDetected(Collider&, Collider& otherCollider) {
    const Ref<ColliderHandler> other = otherCollider.colliderHandler;
    if (!object->IsActive() || !other || other->colliderObject.As<Attractor>()) return;     // another player's attractor is no pickup
    onCollect();
    if (otherCollider.colliderType != ColliderType::SPECIAL) return engine::LogInfo("We're not supposed to collide with anything besides special items");
    other->DisableAllColliders(false);
    if (Drop* drop = other->object->Get<Drop>(); drop && drop->IsReadyToBeCollected()) drop->CollectPreparation(correspondingWingman.Get());
}

} // namespace Vask

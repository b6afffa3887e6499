/*
 * Builds a round collider from its own fields on creation, then gives the debuff of its collider
 * handler to computer pilots that touch it. Faction and altitude are taken over first, and the
 * altitude later decides who is hit.
 */
#include "bosses/common/PlayerObstacle.h"

#include "core/types/SkillTypes.h"
#include "skills/debuffs/DebuffHandler.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "wingmen/Wingman.h"
#include "world/camera/ALTITUDE.h"

namespace Vask {

FIELDS(PlayerObstacle, VaskModularUnit, colliderRadius, colliderType, colliderfaction, colliderAltitude)

void PlayerObstacle::OnCreate() {
    VaskModularUnit::OnCreate();
    faction = colliderfaction;
    altitude = ALTITUDE::GetAltitudeFromEnum(colliderAltitude);
    ColliderHandler& touch = *colliderHandler;
    touch.InitializeSimpleCollider(colliderType, colliderRadius, this, object);
    if (touch.elementalType != DebuffEffectType::NONE)
        touch.SetElementalType(touch.elementalType, touch.elementalDebuffDamage, touch.elementalDebuffInterval, touch.elementalDebuffDuration);
}

void PlayerObstacle::CollisionDetected(Collider&, Collider& otherCollider) {
    const Ref<Wingman> wingman = otherCollider.colliderHandler->colliderObject.As<Wingman>();
    // The cast gives null for anything but a wingman. Only active pilots at exactly the same
    // altitude go on.
    if (!wingman || wingman->isPlayer || wingman->altitude != altitude || wingman->state != WingmanState::ACTIVE) return;
    const auto& debuff = colliderHandler->elementalDebuffData;
    // Without debuff data the area has no effect, and immortal pilots are spared.
    if (!debuff || wingman->healthHandler->isImmortal()) return;
    // Otherwise the debuff would start again in every frame in which the pilot touches the area.
    if (!wingman->debuffHandler->CheckForDebuff(debuff->debuffType)) wingman->debuffHandler->ApplyDebuff(*debuff, Vec2(0), nullptr, Vec3(0), false);
}

} // namespace Vask

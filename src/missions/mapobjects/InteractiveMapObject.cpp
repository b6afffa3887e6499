/*
 * Ties an object in the battle to its graphic on the map and gives it a sensor for players.
 * Initialize looks up the graphic's parts, sizes the sensor and puts the object in place;
 * OnFirstTick then registers it for updates, in which UpdateMe keeps it over the graphic. Derived
 * classes build on the helpers for arrows, mission state and contacts, and OnTeardown undoes the
 * registration.
 */
#include "missions/mapobjects/InteractiveMapObject.h"

#include "core/constants/Missions.h"
#include "core/update/UpdateManager.h"
#include "engine/animation/Animator.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Fields.h"
#include "engine/particles/ParticleSystem.h"
#include "flow/game/GameController.h"
#include "hud/AntiObfuscator.h"
#include "missions/Mission.h"
#include "missions/MissionManager.h"
#include "missions/mapobjects/PointingArrowsController.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/contacts/ColliderHandler.h"
#include "world/background/BackgroundObjectsManager.h"
#include "world/background/LevelBackgroundLooper.h"

namespace Vask {

FIELDS(InteractiveMapObject, VaskModularUnit)

void InteractiveMapObject::Initialize(SceneObject* graphic, float colliderSizeOverwrite) {
    VaskModularUnit::Initialize();
    graphicalRepresentation = graphic;
    faction = FACTION::ATTACK_ALL;
    missionManager = MissionManager::OfLevel();
    const auto renderers = graphic->GetAllInChildren<engine::SpriteRenderer>(engine::WithInactive);
    objectRenderers.assign(renderers.begin(), renderers.end());
    objectFxSystem = graphic->GetInChildren<engine::ParticleSystem>(engine::WithInactive);
    objectAnimator = graphic->GetInChildren<engine::Animator>(engine::WithInactive);

    // Without a renderer or a sprite, a corner of 0.5 on each axis stands in for the sprite's own.
    const Vec3 corner = !renderers.empty() && renderers.front()->sprite ? renderers.front()->sprite->GetBounds().Max() : Vec3(0.5f);
    // A corner of (0.3, 0.4, 0) at scale 2 becomes (0.6, 0.8, 0), which gives a radius of 1 unless
    // the limit is smaller.
    const float size = std::min(GameConstants::Missions::MIN_COLLISION_RADIUS, glm::length(corner * graphic->LocalScale()));
    // A size of 0 is taken as it is; only a negative one, such as ownSize, selects the computed
    // radius.
    colliderHandler->InitializeSimpleCollider(ColliderType::SENSOR_PLAYER, colliderSizeOverwrite >= 0 ? colliderSizeOverwrite : size, this, nullptr);
    FollowGraphic();
    AntiObfuscator::KeepInSight(*object);
}

void InteractiveMapObject::OnFirstTick() { UpdateManager::RegisterWhenAvaliable(this, UpdateType::UPDATE, UpdateCategory::System, true); }

void InteractiveMapObject::FollowGraphic() {
    // If the graphic is gone, the object stays where it was last.
    if (graphicalRepresentation) object->SetPosition(LevelBackgroundLooper::PlaceInBattle(graphicalRepresentation->Position()));
}

void InteractiveMapObject::OnTeardown() {
    // When a whole level is torn down, the managers may go before this object, so both are
    // checked. updateListNode is still null if the object was never registered.
    if (Ref game = GameController::Instance(); game && game->backgroundObjectsManager) game->backgroundObjectsManager->RemoveMapObject(this);
    if (Ref updates = UpdateManager::Instance(); updates && updateListNode) updates->StopUpdating(updateListNode);
}

// ---- on and off

void InteractiveMapObject::Activate() {
    for (const Ref<engine::ParticleSystem>& effect : extraFxSystems)
        if (effect) effect->Play();
}

void InteractiveMapObject::Deactivate(bool) { StopExtraFx(); }

void InteractiveMapObject::RemoveMissionProperty(bool includeFx) {
    ShowArrows(false);
    // The tag "Ignore" lets an effect go on after the mission has let go of the object.
    if (includeFx && objectFxSystem && objectFxSystem->object->tag != "Ignore") objectFxSystem->Stop();
    colliderHandler->DisableAllColliders(false);
    StopExtraFx();
}

void InteractiveMapObject::StopExtraFx() const {
    for (const Ref<engine::ParticleSystem>& effect : extraFxSystems)
        if (effect) effect->Stop();
}

bool InteractiveMapObject::IsSensing() const {
    // Only the first collider is asked. Before there is one, the answer is false.
    return object->IsActive() && !colliderHandler->Colliders.empty() && colliderHandler->Colliders.front()->collisionEnabled;
}

// ---- for derived classes

void InteractiveMapObject::ShowArrows(bool areShown) const {
    if (arrows) arrows->object->SetActive(areShown);
}

void InteractiveMapObject::DestroyArrows() {
    // The member is cleared first, so later calls of ShowArrows or DestroyArrows do nothing.
    if (const Ref<PointingArrowsController> former = std::exchange(arrows, nullptr)) engine::Destroy(former->object);
}

bool InteractiveMapObject::IsMissionActive() { return Mission::Current() && Mission::Current()->IsActive(); }

PlayerAircraft* InteractiveMapObject::PlayerOf(const Collider& collider) {
    // Contacts with other kinds of units give null, so callers have to check the result.
    return collider.colliderHandler->colliderObject.As<PlayerAircraft>().Get();
}

} // namespace Vask

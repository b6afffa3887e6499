/*
 * Makes a sprite on the map destroyable by tying a colliding object to it. SetupDestroyableObject
 * finds the sprite, sets health and collider, and makes the object a child of the sprite. From
 * then on LateTick reads the parent's place, moves the object to the matching place in the battle
 * and keeps it registered as a target only inside the battle area. OnDeath ends this and shows the
 * destroyed sprite.
 */
#include "world/background/DestroyableBackgroundObject.h"

#include "audio/Sounds.h"
#include "core/types/GameConstants.h"
#include "database/levels/LevelData.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Fields.h"
#include "flow/game/GameController.h"
#include "missions/drops/DropManager.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "units/pools/ActiveBattleParticipants.h"
#include "world/background/LevelBackgroundLooper.h"
#include "world/camera/ALTITUDE.h"

namespace Vask {

FIELDS(DestroyableBackgroundObject, SimpleCollidingObject, defaultSprite, destroyedSprite, spriteRenderer, collapse, medals)

void DestroyableBackgroundObject::SetupDestroyableObject() {
    if (!spriteRenderer && object->Parent()) spriteRenderer = object->Parent()->Get<engine::SpriteRenderer>();
    if (!spriteRenderer) return;
    if (defaultSprite) spriteRenderer->sprite = defaultSprite;
    if (!spriteRenderer->sprite) return;
    const LevelData& level = *GameController::Instance()->currentLevelData;
    // Measured after the default sprite is set, as the bounds depend on it. The shorter side
    // becomes the radius: a sprite of 4 by 2 gets 2.
    const Vec3 size = spriteRenderer->GetBounds().Size();
    Setup({.altitude = ALTITUDE::GetAltitudeFromEnum(level.initialPlayerAltitudeEnum),
           .faction = GameConstants::GetCampaignEnemyFaction(level.campaignSide),
           .baseHealth = 100,
           .colliderRadius = std::min(size.x, size.y),
           .colliderType = ColliderType::GROUND});
    Spawn(&ALTITUDE::LOW, nullptr);
    object->SetParent(spriteRenderer->object, engine::KeepWorld);
    // Set before LateTick, because SetTarget acts only on a change. An object that starts outside
    // the battle area is thus removed as a target at once.
    isTarget = true;
    LateTick();
}

void DestroyableBackgroundObject::Tick() { enteredBattleArea = EnteredBattleAreaCheck(true); }

void DestroyableBackgroundObject::LateTick() {
    // Without this test a destroyed building would become a target again in the next frame.
    if (IsDead() || healthHandler->IsDead()) return;
    object->SetPosition(LevelBackgroundLooper::PlaceInBattle(object->Parent()->Position()));
    SetTarget(EnteredBattleAreaCheck(false));
}

// Adds or removes the object as a target. Outside the battle area it is none, so that wingmen and missiles do not fly there.
void DestroyableBackgroundObject::SetTarget(bool value) {
    Ref game = GameController::Instance();
    // The exchange stores the new value and compares the old one, so calling this each frame
    // registers only once. Without a game `isTarget` stays unchanged.
    if (!game || std::exchange(isTarget, value) == value) return;
    if (value) game->activeBattleParticipants->RegisterAsSpawn(this, true);
    else game->activeBattleParticipants->DeRegisterAsSpawn(this);
}

void DestroyableBackgroundObject::OnDeath(int) {
    colliderHandler->DisableAllColliders(false);
    healthHandler->RemoveAllHealthEffects();
    SetTarget(false);
    spriteRenderer->sprite = destroyedSprite;
    if (collapse) collapse->SetActive(true);
    if (useSpecifiedExplosionSound) Sounds::PlayAt(explosionSound, object->Position());
    if (medals == 0) return;
    GameController::Instance()->dropManager->DropSpecificItems({DropItem::Some(DropType::MEDAL, medals)}, object->Position(), nullptr, false, {});
}

} // namespace Vask

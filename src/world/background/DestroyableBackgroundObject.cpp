#include "world/background/DestroyableBackgroundObject.h"

#include "audio/Sounds.h"
#include "core/types/GameConstants.h"
#include "database/levels/LevelData.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Fields.h"
#include "flow/game/GameController.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "units/pools/ActiveBattleParticipants.h"
#include "world/background/LevelBackgroundLooper.h"
#include "world/camera/ALTITUDE.h"

namespace Vask {

FIELDS(DestroyableBackgroundObject, SimpleCollidingObject, defaultSprite, destroyedSprite, spriteRenderer, collapse)

void DestroyableBackgroundObject::SetupDestroyableObject() {
    if (!spriteRenderer && object->Parent()) spriteRenderer = object->Parent()->Get<engine::SpriteRenderer>();
    if (!spriteRenderer) return;
    if (defaultSprite) spriteRenderer->sprite = defaultSprite;
    if (!spriteRenderer->sprite) return;
    const LevelData& level = *GameController::Instance()->currentLevelData;
    const Vec3 size = spriteRenderer->WorldBounds().Size();
    Setup({.altitude = ALTITUDE::GetAltitudeFromEnum(level.initialPlayerAltitudeEnum),
           .faction = GameConstants::GetCampaignEnemyFaction(level.campaignFaction),
           .baseHealth = 100,
           .colliderRadius = std::min(size.x, size.y),
           .colliderType = ColliderType::GROUND});
    Spawn(&ALTITUDE::LOW, nullptr);
    object->SetParent(spriteRenderer->object, engine::KeepWorld);
    LateTick();
}

void DestroyableBackgroundObject::Tick() { enteredBattleArea = EnteredBattleAreaCheck(true); }

void DestroyableBackgroundObject::LateTick() {
    if (!IsDead() && !healthHandler->IsDead()) object->SetPosition(LevelBackgroundLooper::PlaceInBattle(object->Parent()->Position()));
}

void DestroyableBackgroundObject::OnDeath(int) {
    colliderHandler->DisableAllColliders(false);
    healthHandler->RemoveAllHealthEffects();
    GameController::Instance()->activeBattleParticipants->DeRegisterAsSpawn(this);
    spriteRenderer->sprite = destroyedSprite;
    if (collapse) collapse->SetActive(true);
    if (useSpecifiedExplosionSound) Sounds::PlayAt(explosionSound, object->Position());
}

} // namespace Vask

/*
 * Puts a player sensor, arrows and a health bar on a lift, and turns dropped bombs into fixed
 * shares of the lift's health. ToggleInteraction opens the sensor, a player who enters it with a
 * bomb makes CollisionDetected start the drop at this target, and Hit books the damage. From
 * Initialize on, a block keeps the lift immortal; Hit and BringMeNearDeath lift it just while they
 * deal damage. Initialize has to run first, because the other methods use the health handler and
 * the collider it sets up.
 */
#include "bosses/carrier/CarrierShaftBombingTarget.h"

#include "audio/Sounds.h"
#include "bosses/carrier/Boss_Carrier.h"
#include "core/types/SoundFxLabel.h"
#include "engine/content/Template.h"
#include "engine/ui/RectTransform.h"
#include "flow/game/GameController.h"
#include "hud/HUDManager.h"
#include "hud/player/NPCAircraftInfoHUD.h"
#include "missions/mapobjects/DroppedBomb.h"
#include "missions/mapobjects/PointingArrowsController.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "units/health/WeakSpot.h"
#include "wingmen/WingmanManager.h"
#include "world/effects/EffectsPool.h"

namespace Vask {

FIELDS(CarrierShaftBombingTarget, VaskModularUnit, openSign, scar)

void CarrierShaftBombingTarget::Initialize(Boss_Carrier* carrier, WeakSpot* shaft, int hitsToDestroy) {
    constexpr float barSeconds = 4, barSize = 3.5f;
    constexpr Vec2 below{0, -160};              // canvas units from the lift to its health bar
    Initialize();
    boss = carrier;
    faction = carrier->faction;
    health = shaft->healthHandler;
    requiredHits = hitsToDestroy;
    const std::vector<PlayerAircraft*> players = WingmanManager::Instance()->GetActivePlayerAircrafts();
    dmgInfo.SetInfo(players.empty() ? nullptr : players.front(), carrier, "bombingTarget", false);

    // The sensor and the arrows share the radius of the lift's first collider, so the zone matches
    // the lift itself.
    const float radius = shaft->colliderHandler->Colliders.front()->mainColliderRadius;
    colliderHandler->InitializeSimpleCollider(ColliderType::SENSOR_PLAYER, radius, this, nullptr);
    arrowsController = PointingArrowsController::Make(object, radius, 1);
    if (Ref hud = GameController::Instance()->hudManager; hud && hud->healthBoxTemplate && hud->activeHUDRect) {
        hpBar = engine::Instantiate(hud->healthBoxTemplate->Root(), hud->activeHUDRect->object)->Get<NPCAircraftInfoHUD>();
        hpBar->SetupDisplay(*shaft, below, barSize, barSeconds, nullptr);
    }
    armour = engine::Block(health->immortality);
    ToggleInteraction(false);
}

void CarrierShaftBombingTarget::ToggleInteraction(bool interActionAllowed) {
    // A request to open is refused once the lift is dead or has taken all its bombs. A request to
    // close is always met.
    const bool isOpen = interActionAllowed && !health->IsDead() && currentHits < requiredHits;
    if (isOpen) colliderHandler->EnableAllColliders(false);
    else colliderHandler->DisableAllColliders(false);
    arrowsController->Toggle(isOpen);
    if (openSign) openSign->SetActive(isOpen);
}

bool CarrierShaftBombingTarget::IsOpen() const { return colliderHandler->Colliders.front()->collisionEnabled; }

void CarrierShaftBombingTarget::CollisionDetected(Collider&, Collider& otherCollider) {
    const Ref<PlayerAircraft> player = otherCollider.colliderHandler->colliderObject.As<PlayerAircraft>();
    if (!player) return;
    // Starts the drop of the first bomb that belongs to this player and stops there, so one
    // contact starts at most one drop. Without a bomb nothing happens.
    for (const Ref<DroppedBomb>& bomb : boss->droppedBombs)
        if (bomb && bomb->playerAircraft == player) return bomb->StartDrop(this);
}

// Damages the lift as `hitValue` bombs do. SetHP takes the health without any effect. The small damage dealt after it makes the
// lift flash and, with the last bomb, destroys it.
void CarrierShaftBombingTarget::Hit(int hitValue) {
    constexpr float blow = 2;
    if (currentHits >= requiredHits) return;
    currentHits = std::min(currentHits + hitValue, requiredHits);
    armour.Release();
    // With 900 maximum health and 3 required hits, the bombs set 600, 300 and then 1, as the lower
    // limit replaces 0. The blow of 2 is larger than that last point, so it kills.
    health->SetHP(std::max(1.0f, health->currentMaxHp * (1 - float(currentHits) / float(requiredHits))), health->currentMaxHp);
    health->DealDamage(blow, &dmgInfo, true);
    armour = engine::Block(health->immortality);

    EffectsPool::Instance()->Get(FXPoolDict::AircraftExplosionBasicBig, boss.Get(), RelativeHeight::OVER, object, true, RelativeHeight::SAME);
    Sounds::Play(SoundFxLabel::BossPartExplosion, {.source = object, .alwaysHearable = true});
    if (scar) scar->SetActive(!health->IsDead());
    if (currentHits >= requiredHits) ToggleInteraction(false);
}

void CarrierShaftBombingTarget::BringMeNearDeath() {
    if (health->IsDead()) return;
    if (hpBar) hpBar->SetEnabled(false);
    armour.Release();
    // Leaves exactly one point: at 250 health it deals 249.
    health->DealDamage(health->GetCurrentHealth() - 1, nullptr, true);
    armour = engine::Block(health->immortality);
}

} // namespace Vask

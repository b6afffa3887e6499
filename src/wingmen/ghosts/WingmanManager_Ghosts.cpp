/*
 * Keeps a dormant enemy copy of a pilot's aircraft in ghostSide and wakes it when that pilot is
 * cursed. GenerateGhostAircraft makes the copy during set-up, with its own record and weapons, and
 * leaves it inactive. ActivateGhost later puts it in the pilot's place and sends it after the
 * players, while TriggerGhostEffects adds the screen effect, slow motion and sound. PurgeTheGhosts
 * and GhostBusting destroy ghosts by dealing damage, so that the cursed pilot, who listens for
 * damage to the ghost, learns of its end.
 */
#include "wingmen/WingmanManager.h"

#include "audio/Sounds.h"
#include "content/ResourceUtil.h"
#include "core/types/GameConstants.h"
#include "core/types/SoundFxLabel.h"
#include "core/update/UpdateManager.h"
#include "database/Database.h"
#include "database/units/AircraftData.h"
#include "database/units/UpgradeData.h"
#include "database/units/WeaponData.h"
#include "engine/base/Random.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/particles/ParticleSystem.h"
#include "flow/game/GameController.h"
#include "motion/MotionHandler.h"
#include "motion/motions/FollowPlayerMotion.h"
#include "save/profile/CurrentProfile.h"
#include "units/health/DeathHandler.h"
#include "units/health/HealthHandler.h"
#include "units/pools/ActiveBattleParticipants.h"
#include "units/pools/AircraftPool.h"
#include "weapons/guns/ShootBehaviours.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/guns/WeaponHandler.h"
#include "weapons/pool/ProjectilePool.h"
#include "wingmen/Wingman.h"
#include "world/camera/ALTITUDE.h"
#include "world/camera/BattleArea.h"
#include "world/layers/ShaderManager.h"
#include "world/screen/ScreenEffects.h"
#include "world/screen/ScreenFxCanvas.h"

#include <limits>

namespace Vask {

// Used both for arming the ghosts and for filling the projectile pool, so the pool is stocked with
// the shots that ghosts fire.
static constexpr const char* ghostWeaponID = "114c6bec-d76e-4dba-ab31-36e7a06ddf4e";
// White at half opacity. The alpha also serves as the maximum hit alpha in GenerateGhostAircraft,
// so the two stay in step.
static constexpr Color ghostColor{1, 1, 1, 0.5f};

// ---- set-up

static void ArmAsGhost(std::vector<WeaponSlotData>& slots) {
    // Only the weapon at upgrade level 0 is replaced, and only where there is one. Empty slots
    // stay empty.
    for (WeaponSlotData& slot : slots)
        if (slot.GetWeaponAtUpgradeLevel(0)) slot.SetWeaponAtUpgradeLevel(0, Guid<WeaponData>(ghostWeaponID));
}

void WingmanManager::GenerateGhostAircraft(const AircraftData& record, Wingman& correspondingWingman) {
    constexpr float GHOST_SPEED = 2.5f;
    // Each wingman has at most one ghost, which is used again for later curses.
    if (GhostOf(&correspondingWingman)) return engine::LogError(correspondingWingman.wingmanName, " has a ghost already");
    const std::string ghostPath = GameConstants::GetGhostVariantPrefabPath(record.DBItemID);
    // Aircraft without a ghost variant of their own use their ordinary prefab.
    const SceneObject* pattern = ResourceUtil::LoadResourcePrefab(ghostPath.empty() ? record.aircraftPrefabPath : ghostPath, DLC::BASE_GAME);
    Ref battleArea = BattleArea::Instance();
    if (!pattern || !battleArea) return;

    Ghost& ghost = ghostSide.emplace_back(Ghost{.of = &correspondingWingman, .record = std::make_shared<AircraftData>(record)});
    ghost.record->aircraftPrefabPath = ghostPath;
    if (record.upgradeData) {
        // Copying the record copies only the pointer to its upgrade data. The upgrades need a copy
        // of their own, or arming the ghost would change the weapons of the wingman and of the
        // database, too. The entry in ghostSide owns both copies.
        ghost.upgrades = std::make_shared<UpgradeData>(*record.upgradeData);
        ghost.record->upgradeData = ghost.upgrades.get();
        ArmAsGhost(ghost.upgrades->virtualSlotDatas);
    }
    ArmAsGhost(ghost.record->weaponSlotDatas);

    // A copy of the random generator. It is put back below, so that making a ghost does not change the course of the level.
    const engine::Random chance = engine::Random::Play();
    // There must be no return between here and the end, or the generator would not be put back.
    SceneObject* made = engine::Instantiate(pattern, battleArea->Formations.Get());
    made->name = pattern->name.Text() + "Ghost";
    Aircraft& aircraft = *made->Add<Aircraft>();
    ghost.aircraft = &aircraft;
    UpdateManager::RegisterWhenAvaliable(&aircraft, UpdateType::UPDATE, UpdateCategory::Aircraft, false);
    aircraft.baseSpeed = GHOST_SPEED;
    // The ghost joins the enemies of the current campaign, which lets it fight the squad.
    aircraft.Initialize({.faction = GameConstants::GetCampaignEnemyFaction(CurrentCampaign()),
                         .aircraftData = *ghost.record,
                         .altitude = ALTITUDE_ENUM::MIDDLE});
    aircraft.NoDropNoScore();
    if (aircraft.deathHandler) aircraft.deathHandler->ForceToSimpleExplosion();
    aircraft.shootingHandler->RegisterBehaviour(std::make_shared<BarrageShootingBehaviour>());
    aircraft.healthHandler->SetNewMaxHitAlpha(ghostColor.a);
    // Stays inactive until ActivateGhost begins its life. GhostBusting tells sleeping ghosts by
    // this.
    made->SetActive(false);
    engine::Random::Play() = chance;
}

void WingmanManager::SetupGhostScreenEffect() {
    Ref effects = ScreenEffects::Instance();
    SceneObject* pattern = ResourceUtil::LoadResourcePrefab("Prefabs/FX/FX_Screens/FX_Screens_Ghostified", DLC::AXIS_DLC);
    // Keeps the object that SetFxObject returns, not the loaded prefab. If something is missing
    // the member stays unset, and the ghosts appear without a screen effect.
    if (pattern && effects && effects->backgroundFx) ghostScreenEffectPrefab = effects->backgroundFx->SetFxObject(pattern);
}

void WingmanManager::PoolGhostProjectiles() const {
    const WeaponData* weapon = Database::FindItem(Guid<WeaponData>(ghostWeaponID));
    // The size of the list tells an empty weapon database, with size 0, from one that lacks just
    // this weapon.
    if (!weapon || !weapon->projectileWeaponData) return engine::LogError("WEAPONDATA NOT FOUND IN LIST OF SIZE ", Database::FindItems<WeaponData>().size());
    const ProjectileWeaponData& shot = *weapon->projectileWeaponData;
    ProjectilePool::Instance()->GenerateNewPoolObject(*shot.projectileData, shot.preloadAmount, false);
}

// ---- ghosts appear

Aircraft* WingmanManager::GhostOf(const Wingman* wingman) const {
    // Yields null for a wingman who has no entry, and for an entry whose aircraft is gone.
    const auto found = std::ranges::find(ghostSide, wingman, [](const Ghost& ghost) { return ghost.of.Get(); });
    return found == ghostSide.end() ? nullptr : found->aircraft.Get();
}

// Wakes the pilot's ghost and returns it, or null if there is none, on which CheckForGhost ends
// the curse. The ghost takes its altitude, position and heading from the pilot, so this must
// happen before the pilot really dies and loses the altitude.
Aircraft* WingmanManager::ActivateGhost(Wingman& correspondingWingman, const VaskModularUnit* correspondingGhost) {
    Aircraft* ghost = GhostOf(&correspondingWingman);
    if (!ghost) {
        engine::LogError("There are no ghosts...");
        return nullptr;
    }
    // If an aircraft has cast the curse, the ghost takes over its maximum health and base speed.
    // The enemy's present health does not matter: one with 10 of 100 points left still makes a
    // ghost of 100. A null or a unit of another kind fails the cast, and the ghost keeps its own
    // values.
    if (const auto* possessor = dynamic_cast<const Aircraft*>(correspondingGhost)) {
        ghost->healthHandler->SetSpawnHP(possessor->healthHandler->currentMaxHp, possessor->healthHandler->currentMaxHp);
        ghost->motionHandler->baseSpeed = possessor->motionHandler->baseSpeed;
    }
    // The ghost stays this many units away from its target. Closer up, it would ram players who hold still.
    constexpr float fromPrey = 2.5f;
    FormationTarget* prey = GetRandomPlayerTarget(GetSpecificWingmanTarget(correspondingWingman.wingmanName));
    ghost->BeginLife({.altitude = correspondingWingman.altitude, .place = correspondingWingman.object->Position(),
                      .heading = correspondingWingman.object->Angles().z,
                      .way = std::make_shared<FollowPlayerMotion>(
                          ghost, prey, FollowPlayerMotion::Manner{.distance = fromPrey, .followDuration = 666666, .backsOff = true})});
    // The same ghost can haunt repeatedly, so modifiers and reload timers from an earlier
    // appearance are cleared.
    ghost->motionHandler->ResetModifiers(1, 1, 1);
    ghost->shootingHandler->ResetModifiers(1, 1, 1, 0);
    ghost->shaderManager->AddColorAction(ShaderManager::LOW_PRIORITY, 0.05f, false, 1, -1, true, true, {ghostColor});
    ghost->weaponHandler->ResetAllWeaponReloadTimers(false, false);
    return ghost;
}

void WingmanManager::ActivateGhostScreenEffect() const {
    // The member is set only if backgroundFx exists, so checking the member is enough here.
    if (ghostScreenEffectPrefab) ScreenEffects::Instance()->backgroundFx->StartScreenEffect(ghostScreenEffectPrefab.Get(), 2);
}

void WingmanManager::TriggerGhostEffects() const {
    ActivateGhostScreenEffect();
    std::vector<engine::ParticleSystem*> unslowed;
    // Hands the particle systems of the screen effect, including inactive ones, to the slow motion
    // as exceptions.
    if (ghostScreenEffectPrefab) unslowed = ghostScreenEffectPrefab->GetAllInChildren<engine::ParticleSystem>(engine::WithInactive);
    GameController::Instance()->TriggerTimeSlowDown(2, unslowed);
    Sounds::Play(SoundFxLabel::GhostPosession, {.alwaysHearable = true});
}

// Sorts a wingman's outline so that it is drawn below all parts of the wingman's own aircraft.
static void PutBelow(const Wingman& wingman, engine::Renderer& outline) {
    int lowest = std::numeric_limits<int>::max();
    for (const auto& entry : wingman.baseRenderer) {
        // Looks for the smallest sorting order. Parts with the orders 5, 3 and 7 move the outline
        // to 4, then to 2, and the 7 is passed over. Only orders are compared, so the parts are
        // expected to share a layer. Without renderers the outline stays as it is.
        if (!entry.renderer || entry.renderer->sortingOrder >= lowest) continue;
        lowest = entry.renderer->sortingOrder;
        outline.sortingLayer = entry.renderer->sortingLayer;
        outline.sortingOrder = lowest - 1;
    }
}

void WingmanManager::ToggleWingmanOutlineForGhostEffect(bool outlineEnabled) const {
    for (const Ref<Wingman>& wingman : allNPCWingmen) {
        if (!wingman || !wingman->outline) continue;
        // Sorted anew on each call, because the parts may have changed their order since.
        PutBelow(*wingman, *wingman->outline);
        // Cursed wingmen have turned invisible, and an outline would give them away.
        wingman->outline->SetEnabled(outlineEnabled && !wingman->isGhostified);
    }
}

// Needed for a wingman who is cursed while the outlines are already showing.
void WingmanManager::DeactivateWingmanOutlineForGhostEffect(const Wingman& specificWingman) {
    if (specificWingman.outline) specificWingman.outline->SetEnabled(false);
}

// ---- ghosts are destroyed

void WingmanManager::PurgeTheGhosts() const {
    // Goes by pilots and reaches the ghosts that haunt for them at present, while GhostBusting
    // goes through the whole ghostSide.
    for (Wingman* wingman : GetGoodGuys(true, false)) wingman->PurgeTheGhost();
}

void WingmanManager::GhostBusting() const {
    for (const Ghost& ghost : ghostSide) {
        // The health check also covers ghosts that fall during this loop: when a leader's curse
        // ends, EndCurse may purge the others.
        if (!ghost.aircraft || !ghost.aircraft->object->IsActive() || ghost.aircraft->GetCurrentHealth() <= 0) continue;
        ghost.aircraft->healthHandler->DealDamage(ghost.aircraft->healthHandler->currentMaxHp, nullptr, false);
    }
}

} // namespace Vask

/*
 * Turns spawn and aircraft data into a working aircraft. The first Initialize looks up the data
 * and packs it into an AircraftSetup, and the second applies it. The second also runs in every
 * Renew, but calls InitializeOnce only the first time; there the modules, colliders, weak spots
 * and difficulty bonus are made. Order matters in InitializeOnce: the quality attributes come
 * first because the modules multiply by them, and the difficulty comes after the modules and weak
 * spots because it changes their health.
 */
#include "units/aircraft/Aircraft.h"

#include "core/time/VaskTime.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "missions/drops/DropManager.h"
#include "motion/MotionHandler.h"
#include "motion/formations/SubFormation.h"
#include "motion/motions/RelativeMotions.h"
#include "save/profile/CurrentProfile.h"
#include "save/profile/SaveProfile.h"
#include "save/profile/UserProfile.h"
#include "skills/debuffs/DebuffHandler.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/DeathHandler.h"
#include "units/health/HealthHandler.h"
#include "units/health/WeakSpot.h"
#include "units/pools/AircraftPool.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/guns/WeaponHandler.h"
#include "world/layers/LayerManager.h"
#include "world/layers/ShaderManager.h"

namespace Vask {

void Aircraft::Initialize(const SpawnUnitData& spawn, int spawnID, SubFormation* formation, int posIndex, bool sortLayer) {
    spawn.CheckFirstID("Aircraft");
    Ref pool = AircraftPool::Instance();
    // The cast turns a negative spawnID into a huge number, so the same comparison rejects it. On
    // failure the aircraft is left as it was, apart from the logged error.
    const AircraftData* data = pool && std::size_t(spawnID) < spawn.aircraftDataIDs.size()
                                   ? pool->TranslateAircraftID(spawn.aircraftDataIDs[std::size_t(spawnID)]) : nullptr;
    if (!data) {
        engine::LogError(*object, " cannot be set up, because its spawn names no known aircraft");
        return;
    }
    // These two flags must be set before the second Initialize, which reads them.
    alwaysAllowShooting = spawn.alwaysAllowShooting;
    isCutsceneGhostOnTop = spawn.isCutsceneGhostOnTop;
    // The drop score of the spawn is shared among its aircraft: 300 points for 3 aircraft make 100
    // each. A count of zero gives no score and avoids the division.
    const int count = spawn.GetAircraftCount(-1);
    Initialize({.faction = spawn.isFaction,
                .aircraftData = *data,
                .altitude = spawn.altitudeEnum,
                .dropScore = count ? spawn.dropScore / count : 0,
                .modifiers = spawn.modifiers,
                .subFormation = formation,
                .subFormationPosIndex = posIndex,
                .targetInfo = spawn.targetInfo ? *spawn.targetInfo : SpawnUnitData::TargetingInfo(),
                .sortLayer = sortLayer});
}

void Aircraft::Initialize(const AircraftSetup& setup) {
    const AircraftData& data = setup.aircraftData;
    Initialize();
    // Keeps a pointer and no copy, so the data must live as long as the aircraft. Renew reads it
    // in each later life.
    record = &data;
    ownSide = setup.faction;
    ChangeSides(ownSide);
    spriteSheetFaction = data.spriteFaction;
    // Depends on the faction that ChangeSides has just set. Players run on their own clock, so
    // timers that use timeRef follow it.
    timeRef = faction == FACTION::PLAYER ? static_cast<VaskTimeInformation*>(&VaskTime::player) : &VaskTime::gameplayAndFX;
    enteredBattleArea = unbreakable = false;
    subFormation = setup.subFormation;
    subFormationPosIndex = setup.subFormationPosIndex;
    isMassive = data.isMassive;
    if (faction != FACTION::PLAYER) object->tag = "Untagged";
    targetInfo = setup.targetInfo;
    // Here -1 stands for a speed not yet set. A speed given beforehand wins over the data, and
    // later lives keep the first value.
    if (baseSpeed == -1) baseSpeed = data.baseSpeed;
    // The flag changes before the call, and from the second life on this step is skipped.
    if (!std::exchange(alreadyInitialized, true)) InitializeOnce(setup);

    // Comes after InitializeOnce, because that creates the weak spots and sets collisionDamage in
    // the first life.
    for (const auto& spot : weakSpots) {
        spot->ToggleWeakSpot(true, true);
        spot->collisionDamage = collisionDamage;
        spot->healthHandler->healthStatesUsed = data.hasHealthStates;
        spot->healthHandler->healthStateOnlySmoke = data.onlySmoking;
    }
    SetNewAltitude(setup.altitude, false, true);
    // Uses the altitude set just above. The ghost layer comes afterwards, so that the sorting does
    // not replace it.
    if (setup.sortLayer) LayerManager::Sort(this, LayerManager::GetSortingLayerForALtitude(altitude), false);
    if (isCutsceneGhostOnTop) LayerManager::SetSortingLayer(this, SortingLayers::BATTLEAREA_TOP, RelativeSorting::TOP, true);
    deRigesterTimer = secondsUntilDeregistration;
}

// ---- only in the first set-up

void Aircraft::InitializeOnce(const AircraftSetup& setup) {
    const AircraftData& data = setup.aircraftData;
    dbID = data.DBItemID;
    upgradePath = data.upgradeData;
    // Rounded down: 25 points with a modifier of 1.5 give 37.
    scorePoints = int(std::floor(setup.modifiers.scorePointsModifier * float(data.baseScorePoints)));
    comboPoints = data.comboValue;
    dropScorePoints = setup.dropScore;
    ChooseMedalDrop(data, setup.modifiers.medalsModifier);

    const auto& qualities = data.aircraftQualityAttributes;
    const std::size_t quality = std::size_t(std::max(aircraftQualityLevel, 0));
    // The level is held inside the list: with three qualities, level 5 takes the last one and a
    // negative level the first. An empty list gives default attributes.
    aircraftAttributes = qualities.empty() ? AircraftAttributes() : qualities[std::min(quality, qualities.size() - 1)];
    // Works on the aircraft's own copy, so the multiplications leave the shared data unchanged.
    m_Immunities = data.immunities.value_or(ImmunityData());
    m_Immunities.m_FireResistance *= aircraftAttributes.fireResistanceMod;
    m_Immunities.m_IceResistance *= aircraftAttributes.iceResistanceMod;
    m_Immunities.m_ElectroResistance *= aircraftAttributes.electricResistanceMod;
    m_Immunities.m_WindResistance *= aircraftAttributes.windResistanceMod;

    collisionDamage = float(data.collisionDamage);
    engineType = data.engineType;
    idleSoundLabel = data.idleSound;
    playIdleSound = data.playIdleSound;
    hardCutSound = data.hardCutSound;
    InitializeModules(setup);
    InitializeWeakSpots(data.weakSpotData, setup.modifiers.healthModifier);

    aircraftOutline = data.outlineSprite;
    aircraftOutlineZ = data.outlineSpritePositionZ;
    airraftOutlineSorting = data.outlineSpriteSortingOrder;
    LayerManager::SetupBaseRenderers(*this, object);
    temporaryRenderer.Clear();
    // A negative radius in the data means that the present baseRadius stays.
    if (data.radius >= 0) baseRadius = data.radius;
    DifficultyModifiers(data.difficultyModule);
    despawnExtraDistance = data.despawnExtraDistance;
    alwaysUseOwnReloadTime = data.alwaysUseOwnReloadTime;
}

// Chooses the drop of the highest difficulty that is not above the player's.
void Aircraft::ChooseMedalDrop(const AircraftData& data, float medalsModifier) {
    medalDropConfig = {};
    // With no drop configured, the chance stays at zero.
    medalDropConfig.dropBagDropChance = 0;
    if (data.medalDropConfig.empty()) return;
    const GameDifficulty selected = CurrentDifficulty();
    // Needs a list sorted by rising difficulty, since the search stops at the first entry that is
    // too high. With entries of rank 0, 2 and 3 and a player at 2, index 1 is chosen. The first
    // entry is taken even if it is above the player's difficulty.
    std::size_t chosen = 0;
    while (chosen + 1 < data.medalDropConfig.size() && data.medalDropConfig[chosen + 1].gameDifficulty <= selected) ++chosen;
    medalDropConfig = data.medalDropConfig[chosen];
    Ref game = GameController::Instance();
    DropBag* bag = game && game->dropManager ? game->dropManager->GetSpecificDropBag(medalDropConfig.dropBagID) : nullptr;
    medalDropConfig.dropBagData = bag;
    // Without a bag nothing can drop. Otherwise the factors multiply: a base chance of 0.2, a
    // modifier of 1.5 and a drop modifier of 0.5 give 0.15.
    medalDropConfig.dropBagDropChance = bag ? bag->dropBagBaseChance * medalsModifier * medalDropConfig.dropBagDropModifier : 0;
}

void Aircraft::InitializeModules(const AircraftSetup& setup) {
    const AircraftData& data = setup.aircraftData;
    const SpawnUnitData::Modifiers& modifiers = setup.modifiers;
    const bool isPlayers = faction == FACTION::PLAYER;

    motionHandler->Initialize(this, baseSpeed, modifiers.speedModifier * aircraftAttributes.speedMod, data.maxTilt, true, true, false);
    motionHandler->RegisterBehaviour(std::make_shared<RandomHoverMotion>(this, data.idleSpeedMod, data.tiltFactor, data.hoverFactor));
    motionHandler->RegisterBehaviour(std::make_shared<TiltMotion>(this, data.idleSpeedMod, data.maxTiltDegrees, !isPlayers, 2));

    // Quality attributes are factors around 1, while the handler gets the part beyond 1: critMod
    // 1.25 becomes 0.25, and 0.8 is raised to 0. The shooting angle is not limited in this way and
    // can be negative.
    shootingHandler->Initialize(modifiers.damageModifier * aircraftAttributes.damageMod, modifiers.startShootDelayModifier,
                                modifiers.reloadModifier, aircraftAttributes.shootingAngle - 1,
                                std::max(0.0f, aircraftAttributes.critMod - 1), 2, false);
    shootingHandler->alwaysAllowShooting = alwaysAllowShooting;
    weaponHandler->SetUpgradePath(upgradePath);
    weaponHandler->Initialize(data.weaponSlotDatas, this, false, targetInfo, false);
    // Needs the shooting handler to be initialized already, because its reloadExtraTime is added
    // to the reload time.
    SetWeaponTimes(data);

    // A player's health comes from the user profile and ignores the health modifier of the spawn,
    // but healthMod applies to both. Fractions are cut twice: 25 times 1.5 gives 37, and with
    // healthMod 1.5 this becomes 55.
    const int baseHealth = isPlayers ? UserProfile::Instance()->playerHealth
                                     : engine::Truncate(modifiers.healthModifier * float(data.baseHealth));
    healthHandler->Initialize(this, engine::Truncate(aircraftAttributes.healthMod * float(baseHealth)), {}, data.effectData, false);
    healthHandler->healthStatesUsed = data.hasHealthStates;
    healthHandler->healthStateOnlySmoke = data.onlySmoking;

    InitializeColliders(data, isPlayers);
    deathHandler = object->GetInChildren<DeathHandler>(engine::WithInactive);
    if (deathHandler) deathHandler->PoolingSetup(this);
    debuffHandler->Initialize(data.effectData, this, &m_Immunities, false, false);
    if (!shaderManager) {
        shaderManager = object->Add<ShaderManager>();
        shaderManager->Initialize(true);
    }
    // The hook for subclasses comes last, so they find the modules ready. Weak spots are created
    // only after it, and it does not run again in later lives.
    OnAircraftInitialized();
}

// Also called by Renew, after the weapons have been renewed. Without overwriteReloadTime the
// weapons keep their own times, but are still synchronised.
void Aircraft::SetWeaponTimes(const AircraftData& data) {
    if (data.overwriteReloadTime) weaponHandler->SetAllWeaponReloadTimes(data.overwrittenReloadTimeValue + shootingHandler->reloadExtraTime);
    weaponHandler->SyncWeapons(data.weaponSyncValue);
}

// Leaves out the colliders of weak spots, because each weak spot makes its own.
void Aircraft::InitializeColliders(const AircraftData& data, bool isPlayers) {
    // A copy, because sketches are erased from it and the shared data must stay whole.
    ColliderData own = data.colliderData;
    std::erase_if(own.colliderSketches, [&data](const ColliderSketch& sketch) {
        return std::ranges::any_of(data.weakSpotData, [&sketch](const WeakSpotData& spot) {
            const std::string path = spot.colliderSketch ? spot.colliderSketch->mainColliderAnchorPath : std::string();
            // An empty path is excluded, since it would be found in every string and remove all
            // colliders. Part of a path is enough for a match: "Wing" also removes "Wing_L".
            return !path.empty() && sketch.mainColliderAnchorPath.find(path) != std::string::npos;
        });
    });
    // If every collider belongs to a weak spot, the aircraft's own handler is not initialized
    // here.
    if (!own.colliderSketches.empty()) colliderHandler->Initialize(own, this, !isPlayers, false);
}

void Aircraft::InitializeWeakSpots(const std::vector<WeakSpotData>& data, float healthModifier) {
    for (const WeakSpotData& spotData : data) {
        WeakSpot* spot = WeakSpot::CreateWeakSpot(spotData, this, healthModifier);
        if (!spot) continue;
        // The weak spots of a massive aircraft count as ground, which Aircraft::CollisionDetected
        // ignores.
        spot->colliderHandler->SetColliderType(isMassive ? ColliderType::GROUND : ColliderType::AIRCRAFT);
        spot->onWeakSpotDestroyed.Add(this, &Aircraft::OnWeakSpotDestroyed);
        weakSpots.push_back(spot);
        if (!spot->isOptional) ++weakSpotCount;
    }
    // The aircraft itself cannot be hurt until OnWeakSpotDestroyed has counted down all required
    // spots and releases this hold.
    if (weakSpotCount > 0) diesByWeakSpots = Hold(Freedom::BE_HURT);
}

void Aircraft::DifficultyModifiers(const DifficultyModule& module) {
    if (faction == FACTION::PLAYER) return;
    Ref global = GlobalController::Instance();
    if (!global) return;
    const int bonus = module.HealthBonus(CurrentDifficulty(), global->RegisteredPlayerCount);
    // The bonus can be negative. It takes half of the health at most, otherwise a weak spot could fall at the first shot.
    const auto strengthen = [bonus](HealthHandler& handler) {
        // With 100 health, a bonus of 50 gives 150 and -30 gives 70, but -80 stops at 50.
        const float maximum = std::max(handler.currentMaxHp + float(bonus), handler.currentMaxHp / 2);
        handler.SetSpawnHP(maximum, maximum);
    };
    strengthen(*healthHandler);
    // Each weak spot gets the same flat bonus as the aircraft, so a small spot gains or loses
    // relatively more.
    for (const auto& spot : weakSpots) strengthen(*spot->healthHandler);
}

} // namespace Vask

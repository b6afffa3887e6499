/*
 * Handles the boss's dealings with the squad, its size and altitude, its guns' targets and its
 * flight paths. A touch goes through OnlyWarns first, which reads the times that GiveTimeToLeave
 * has set, and it kills a pilot when no time is left. A player's death can fill `sparedSpots` with
 * holds on the weak spots, and a revival or a block clears them. Guns, targets and paths are
 * looked up by phase index with checked access, where an index out of range throws.
 */
#include "bosses/common/Boss.h"

#include "bosses/common/BossWeapon.h"
#include "bosses/common/ShootingPatternModule.h"
#include "core/VaskUtil.h"
#include "core/constants/Wingmen.h"
#include "database/levels/FlightPathData.h"
#include "flow/game/GameController.h"
#include "missions/drops/DropManager.h"
#include "motion/formations/FormationPreloader.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "units/health/WeakSpot.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/guns/Weapon.h"
#include "weapons/guns/WeaponHandler.h"
#include "weapons/guns/WeaponSlot.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/ALTITUDE.h"
#include "world/camera/BattleArea.h"
#include "world/layers/LayerManager.h"

namespace Vask {

// ---- the squad

void Boss::CheckForPowerUp() {
    const float health = currentHealth();
    // Reads the hurdles from the back, so the highest must be last. With {25, 50, 75} and a health
    // of 70, 75 is used up now, and the next drop waits for less than 50.
    if (dropHurdles.empty() || health <= 0 || health >= float(dropHurdles.back())) return;
    // Used up even if there is no active player to drop for.
    dropHurdles.pop_back();
    const PlayerAircraft* player = VaskUtil::ChooseRandomly(WingmanManager::Instance()->GetActivePlayerAircrafts());
    if (!player) return;
    const Vec2 place(player->object->Position().x, BattleArea::Instance()->battleAreaExtendedBounds.extents.y);
    GameController::Instance()->dropManager->SpawnPowerUp(place, player->altitude ? player->altitude : altitude, 1, false);
}

// A null part stands for the whole boss. A new call starts the time afresh.
void Boss::GiveTimeToLeave(const WeakSpot* part) { secondsToLeave[part] = GameConstants::Wingmen::MAX_REVIVE_TIME; }

bool Boss::OnlyWarns(const Collider& own, const Collider& other) {
    constexpr float blinkTime = 0.25f;
    const Ref<Wingman> wingman = other.colliderHandler->colliderObject->rootUnit.As<Wingman>();
    if (!wingman) return false;
    const Ref<WeakSpot> part = own.colliderHandler->colliderObject->rootUnit.As<WeakSpot>();
    // The longer of the boss's and the part's own time counts. A collider that belongs to no weak
    // spot gives null and so reads the boss's time twice.
    const float left = std::max(secondsToLeave[nullptr], secondsToLeave[part.Get()]);
    if (left <= 0) return false;
    // True about once in 0.25 seconds: with frames of 0.05, 0.52 seconds left give a remainder of
    // 0.02 and a blink, while 0.47 give 0.22 and none.
    if (std::fmod(left, blinkTime) < DeltaTime()) wingman->healthHandler->ForceBlink({});
    return true;
}

// Kills pilots who touch the boss. The damage is rounded up, so that no fraction of a health point is left.
void Boss::CollisionDetected(Collider& ownCollider, Collider& otherCollider) {
    if (OnlyWarns(ownCollider, otherCollider)) return;
    const Ref<Wingman> wingman = otherCollider.colliderHandler->colliderObject->rootUnit.As<Wingman>();
    if (!wingman) return;
    dmgInfo.SetInfo(this, wingman.Get(), &ownCollider);
    wingman->healthHandler->DealDamage(std::ceil(wingman->healthHandler->hp), &dmgInfo, false);
}

// Protects the weak spots, so that the rest of the squad does not beat the boss while the killed player is on the way back.
void Boss::PlayerKilled(Aircraft*) {
    // With several active players and no extra life left, the weak spots can still be hurt.
    const bool comesBack = WingmanManager::Instance()->GetActivePlayers().size() == 1 || GameController::Instance()->availablePlayerExtraLives > 0;
    if (comesBack && !blockWeakspotImmortalityDuringPlayerDeath) SpareWeakSpots(true);
}

void Boss::PlayerRevived(Aircraft*) { SpareWeakSpots(false); }

void Boss::BlockWeakspotImmortalityDuringPlayerDeath(bool block) {
    // Frees the spots that are already spared; the flag below keeps later deaths from sparing them
    // again.
    if (block) SpareWeakSpots(false);
    blockWeakspotImmortalityDuringPlayerDeath = block;
}

void Boss::SpareWeakSpots(bool spare) {
    if (!spare) return sparedSpots.clear();
    // One set of holds is enough when another player dies before it is cleared.
    if (!sparedSpots.empty()) return;
    for (const Ref<WeakSpot>& spot : bossWeakSpotList)
        if (spot) sparedSpots.push_back(spot->Hold(Freedom::BE_HURT));
}

// ---- altitude and size

void Boss::AdjustForNewAltitude(ALTITUDE* newAltitude, bool scaleSize, bool changeLayers) {
    if (!newAltitude || newAltitude == altitude) return;
    // Needs the old altitude, so `altitude` is overwritten at the end. The first altitude has
    // nothing to compare with and changes no size.
    if (scaleSize && altitude) AdjustForNewSize(ALTITUDE::GetScaleFactorForAltitudeChange(altitude, newAltitude));
    if (changeLayers) LayerManager::Move(this, newAltitude, true);
    for (const Ref<WeakSpot>& spot : bossWeakSpotList)
        if (spot) spot->altitude = newAltitude;
    // Takes the guns of all phases, so that later ones are on the right altitude when their turn
    // comes.
    for (const BossPhase& phase : phases)
        for (const Ref<BossWeapon>& weapon : phase.bossWeaponUnits)
            if (weapon) weapon->altitude = newAltitude;
    altitude = newAltitude;
}

void Boss::AdjustForNewSize(float scaleChange) {
    object->SetLocalScale(object->LocalScale() * scaleChange);
    for (const Ref<WeakSpot>& spot : bossWeakSpotList)
        if (spot) spot->colliderHandler->ResizeAllColliders(scaleChange, false);
}

// ---- guns

void Boss::SilenceCurrentPhase() {
    for (const Ref<BossWeapon>& weapon : currentWeapons())
        if (weapon) weapon->shootingHandler->ToggleShooting(false, false);
    for (const Ref<WeakSpot>& spot : CurrentWeakSpots())
        if (spot) spot->colliderHandler->DisableAllColliders(false);
}

ShootingPatternList* Boss::GetShootingPatternList(int phaseIndex) const {
    ShootingPatternList* best = nullptr;
    for (ShootingPatternList* list : object->GetAll<ShootingPatternList>()) {
        const bool fits = list->phaseIndex == phaseIndex && list->difficultyIndex <= int(currentGameDifficulty);
        // Picks the hardest list that is not above the current difficulty: of lists for 0 and 2,
        // difficulty 1 gets the first. Between equals, the later one wins.
        if (fits && (!best || list->difficultyIndex >= best->difficultyIndex)) best = list;
    }
    return best;
}

PatternWeapons Boss::PrepareShootingPatternWeapons(int phaseIndex) {
    PatternWeapons prepared{.list = GetShootingPatternList(phaseIndex), .weapons = phases.at(std::size_t(phaseIndex)).bossWeaponUnits, .isPrepared = true};
    for (std::size_t i = 0; i < prepared.weapons.size(); ++i) {
        Ref<BossWeapon>& weapon = prepared.weapons[i];
        // Set to null, not removed, so that the index of the other guns still matches the one that
        // the list asks for.
        if (prepared.list && !prepared.list->Uses(i)) weapon = nullptr;
        if (!weapon) continue;
        weapon->UseTrigger();
        weapon->faction = faction;
        if (Weapon* gun = weapon->defaultWeapon()) gun->automaticPrewarmControl = false;
    }
    return prepared;
}

void Boss::AutoChangeWeaponTargetForCurrentPhase(float switchPlayerDuration) {
    if ((phaseTargetChangeTimer -= DeltaTime()) > 0) return;
    AutoChangeWeaponTargetForCurrentPhaseNow();
    // A negative duration means the default; 0 picks a new target in every call.
    phaseTargetChangeTimer = switchPlayerDuration < 0 ? PLAYER_TARGET_CHANGE_TIME : switchPlayerDuration;
}

void Boss::AutoChangeWeaponTargetForPhaseNow(int phaseIndex) {
    currentPhaseTarget = WingmanManager::Instance()->GetRandomPlayerTarget(nullptr);
    SetFormationTargetForAllBossWeapons(currentPhaseTarget.Get(), phaseIndex);
}

void Boss::SetFormationTargetForAllBossWeapons(FormationTarget* target) {
    for (int phase = 0; phase < int(phases.size()); ++phase) SetFormationTargetForAllBossWeapons(target, phase);
}

void Boss::SetFormationTargetForAllBossWeapons(FormationTarget* target, int phaseIndex) {
    for (const Ref<BossWeapon>& unit : phases.at(std::size_t(phaseIndex)).bossWeaponUnits) {
        if (!unit) continue;
        unit->formationTarget = target;
        for (const Ref<WeaponSlot>& slot : unit->weaponHandler->weaponSlots)
            for (const Ref<Weapon>& weapon : slot->weapons)
                if (weapon) weapon->ChangeTarget(target);
    }
}

// ---- flight paths

BossFlight Boss::GenerateFlightData(std::string_view flightTypeDBItemID, std::string_view flightVariantID, const ALTITUDE* at) {
    if (flightTypeDBItemID.empty()) return nullptr;
    std::vector<FlightPoint> points = FormationPreloader::GetFlightData(flightTypeDBItemID, flightVariantID);
    if (points.empty()) return nullptr;
    FormationPreloader::AdjustSplineToAltitude(points, at);
    return std::make_shared<const std::vector<FlightPoint>>(std::move(points));
}

BossFlight Boss::WayOf(const BossData::BossPhaseData& phase, int index, const ALTITUDE* at) {
    // A negative index turns into a huge number and fails the check below, like one past the end
    // of the shorter list.
    const auto way = std::size_t(index);
    if (way >= std::min(phase.flightTypeDBItemIDs.size(), phase.flightVariantIDs.size())) return nullptr;
    return GenerateFlightData(phase.flightTypeDBItemIDs[way], phase.flightVariantIDs[way], at);
}

std::vector<BossFlight> Boss::SetupSplines(int phaseIndex, const ALTITUDE* specificAltitude) const {
    const BossData::BossPhaseData& phase = phaseRecords->at(std::size_t(phaseIndex));
    std::vector<BossFlight> ways;
    // A path that cannot be made stays in the result as null, so the places still match the
    // record.
    for (int i = 0; i < int(phase.flightTypeDBItemIDs.size()); ++i) ways.push_back(WayOf(phase, i, specificAltitude ? specificAltitude : altitude));
    return ways;
}

// Fractions of half the size: with a half width of 10, 0.5 gives 5.
Vec2 Boss::InBattleArea(Vec2 parts) { return parts * Vec2(BattleArea::Instance()->battleAreaBounds.extents); }

} // namespace Vask

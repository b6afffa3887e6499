/*
 * Walks the weapons of a level's units and makes a stock of shots for each kind of shot they fire.
 * The plain methods make their stock within the call, while the routines await each kind in turn,
 * so that a large stock can be spread over time. What is made holds a block on `generating`
 * meanwhile. Aircraft, boss and ground stocks are sized from data records, but those of players
 * and wingmen come from the weapons mounted on live aircraft, which must therefore exist first.
 */
#include "weapons/pool/ProjectilePool.h"

#include "core/VaskUtil.h"
#include "database/Database.h"
#include "database/units/AircraftData.h"
#include "database/units/GroundUnitData.h"
#include "flow/game/GlobalController.h"
#include "input/Player.h"
#include "units/aircraft/PlayerAircraft.h"
#include "weapons/guns/Weapon.h"
#include "weapons/guns/WeaponHandler.h"
#include "weapons/guns/WeaponSlot.h"
#include "weapons/shots/Projectile.h"
#include "wingmen/WingmanManager.h"

/// Makes the shots for a level in advance: as many as the weapons of its units need.
namespace Vask {

// Null stands for "fires no shots". It covers a missing weapon, a weapon without projectile data
// and projectile data without a shot, so callers need only this one test.
static ProjectileData* ShotOf(const WeaponData* weapon) {
    return weapon && weapon->projectileWeaponData ? weapon->projectileWeaponData->projectileData.Get() : nullptr;
}

// Reads `projectileWeaponData` unchecked, so call it only for a weapon for which ShotOf has
// returned a shot. An amount of 0 or below in the data still counts as 1.
static int PreloadOf(const WeaponData& weapon) { return std::max(1, weapon.projectileWeaponData->preloadAmount); }

// Each weapon asks for `times` times its preload amount, plus `extra`. With a preload amount of 5,
// `times` 3 and `extra` 10, that is 25 shots.
void ProjectilePool::GenerateFor(const std::vector<WeaponSlotData>& slots, int times, int extra) {
    engine::Block atWork(generating);
    for (const WeaponSlotData& slot : slots)
        for (const WeaponData* weapon : slot.IterateWeapons())
            if (ProjectileData* shot = ShotOf(weapon)) GenerateNewPoolObject(*shot, times * PreloadOf(*weapon) + extra, true);
}

// The reserve of 10 is added once for each weapon, not for each aircraft: 3 aircraft with a
// preload amount of 4 give 3 * 4 + 10 = 22.
void ProjectilePool::GenerateProjectilesForSpecificAircraft(const AircraftData& aircraftData, int count) {
    GenerateFor(aircraftData.weaponSlotDatas, count, 10);
}

void ProjectilePool::GenerateBossProjectiles(const std::vector<BossData::BossPhaseData>& bossPhaseDatas) {
    for (const BossData::BossPhaseData& phase : bossPhaseDatas) GenerateFor(phase._weaponSlotData, 1, 0);
}

void ProjectilePool::InitializeGroundUnits(const std::vector<GroundUnitData*>& levelGroundUnits) {
    for (const GroundUnitData* unit : levelGroundUnits)
        if (unit) GenerateFor(unit->weaponSlots, 1, 0);
}

// These weapons come without a slot. Null entries are skipped, because ShotOf returns null for
// them before `*weapon` is read.
void ProjectilePool::InitializeGroundWeapons(const std::vector<Ref<WeaponData>>& levelGroundWeapons) {
    engine::Block atWork(generating);
    for (const Ref<WeaponData>& weapon : levelGroundWeapons)
        if (ProjectileData* shot = ShotOf(weapon.Get())) GenerateNewPoolObject(*shot, PreloadOf(*weapon), true);
}

// The list is taken by value because a coroutine keeps its parameters in its own frame. A
// reference to the caller's list could dangle after the first `co_await`.
Routine ProjectilePool::InitialPoolGenerationAsync(std::vector<AircraftStock> aircraftPool) {
    // Lives in the coroutine's frame, so the block lasts through every suspension until the
    // routine ends.
    engine::Block atWork(generating);
    for (const AircraftStock& stock : aircraftPool) {
        if (!stock.aircraftData) continue;
        for (const WeaponSlotData& slot : stock.aircraftData->weaponSlotDatas)
            for (const WeaponData* weapon : slot.IterateWeapons())
                if (ProjectileData* shot = ShotOf(weapon))
                    co_await GenerateNewPoolObjectAsync(shot, PreloadOf(*weapon) * stock.count + 10, true);
    }
    Initialize();
    // Explosions belong to no weapon slot, so the loop above can't count them. Their number grows
    // with the number of players instead.
    GenerateNewPoolObject(*explosionData, EXPLOSION_POOL_AMOUNT * PlayerCount(), true);
}

// Returns the weapons of a slot that fire shots, those that need most shots first. A player's weapons with the same kind of shot
// share one supply, as large as the first of them needs. For computer pilots, each weapon adds its own need to the supply.
static std::vector<Ref<Weapon>> WeaponsOf(const WeaponSlot& slot) {
    std::vector<Ref<Weapon>> weapons;
    // Weapons without a shot must go before the sort, since PreloadOf reads their projectile data
    // unchecked.
    for (const Ref<Weapon>& weapon : slot.weapons)
        if (weapon && ShotOf(weapon->weaponData.Get())) weapons.push_back(weapon);
    // The order matters to GeneratePlayerProjectilesAsync, which makes a stock only for the first
    // weapon with a given shot: with preload amounts 4 and 9, the 9 has to come first. The stable
    // sort keeps equal weapons in slot order.
    std::ranges::stable_sort(weapons, std::greater(), [](const Ref<Weapon>& weapon) { return PreloadOf(*weapon->weaponData); });
    return weapons;
}

// Returns a copy of the shot under a name made from the template and its user. The same user and
// shot give the same name, so a second call finds the first copy instead of making another.
ProjectileData* ProjectilePool::KindFor(std::string_view whose, const ProjectileData& shot) {
    std::string name = engine::ToText(TemplateNameOf(shot), " of ", whose);
    if (ProjectileData* known = GetProjectileData(name)) return known;
    // `furtherKinds` owns the copy. It holds pointers, so the reference stays valid when the
    // vector grows.
    ProjectileData& copy = *furtherKinds.emplace_back(std::make_shared<ProjectileData>(shot));
    // The copy needs its own name before it goes to KindOf, because the lookup above finds kinds
    // by name.
    copy.prefabName = std::move(name);
    return KindOf(copy).data.Get();
}

// Example with 2 registered players and a preload amount of 6: the first gun to fire a shot gets 6
// * (2 + 1) = 18. The next gun with that shot, of the same player or another, gets a kind of its
// own with 6 * (1 + 1) = 12.
Routine ProjectilePool::GeneratePlayerProjectilesAsync() {
    engine::Block atWork(generating);
    Ref global = GlobalController::Instance();
    if (!global) co_return;
    std::vector<const ProjectileData*> done;
    for (const auto& player : global->players) {
        if (!player || !player->aircraft) continue;
        for (const Ref<WeaponSlot>& slot : player->aircraft->weaponHandler->weaponSlots) {
            const std::string whose = engine::ToText("player ", player->multiPlayerID, "'s gun ", slot->weaponSlotData.slotIndex);
            // A snapshot from before this gun adds its own kinds. If the check below used `done`,
            // two weapons of the same gun with the same shot would be taken for two guns, and
            // would not share.
            const std::vector<const ProjectileData*> ofOthers = done;
            for (const Ref<Weapon>& weapon : WeaponsOf(*slot)) {
                ProjectileData* shot = ShotOf(weapon->weaponData.Get());
                int users = global->RegisteredPlayerCount;
                // If another gun fires the same shot, this gun gets its own supply, because two guns at full speed would run out.
                if (std::ranges::count(ofOthers, shot)) {
                    shot = KindFor(whose, *shot);
                    // The weapon must fire the new kind by name, since its data record still
                    // refers to the common shot.
                    weapon->m_ProjectileName = shot->prefabName;
                    users = 1;
                }
                // A kind already in `done` has its stock, made for the weapon that needs most, so
                // further weapons of this gun add nothing.
                if (VaskUtil::AddUnique<const ProjectileData*>(done, shot))
                    co_await GenerateNewPoolObjectAsync(shot, PreloadOf(*weapon->weaponData) * (users + 1), true);
            }
        }
    }
}

Routine ProjectilePool::GenerateWingmanProjectilesAsync() {
    engine::Block atWork(generating);
    Ref global = GlobalController::Instance();
    Ref wingmen = WingmanManager::Instance();
    // Comes before the checks, so ghost shots are pooled even if there are no computer-flown
    // wingmen.
    if (wingmen) wingmen->PoolGhostProjectiles();
    if (!global || !wingmen || wingmen->allNPCWingmen.empty() || !wingmen->allNPCWingmen.front()) co_return;
    const int freePlaces = GlobalController::maxPlayers - global->RegisteredPlayerCount;
    // Only the first wingman's weapons are counted, and they stand for one in each free place.
    // With 2 free places and a preload amount of 5, a weapon adds 5 * 2 * 2 = 20 shots.
    for (const Ref<WeaponSlot>& slot : wingmen->allNPCWingmen.front()->weaponHandler->weaponSlots)
        for (const Ref<Weapon>& weapon : WeaponsOf(*slot))
            co_await GenerateNewPoolObjectAsync(ShotOf(weapon->weaponData.Get()), PreloadOf(*weapon->weaponData) * freePlaces * 2, true);
}

} // namespace Vask

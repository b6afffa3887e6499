/*
 * Builds a level's aircraft ahead of play and hands them out one at a time. InitializeAsync walks
 * the level's blocks, turns record ids into records, fills the stacks through Fill and Make, then
 * tells the projectile pool how many aircraft there are. The getters pop a stack through Take,
 * which also notes the aircraft in a list that OnTeardown destroys. Nothing is pushed back on a
 * stack: BackToPool only switches an aircraft off and parks it. InitializeAsync has to run first,
 * since without its table every id is unknown.
 */
#include "units/pools/AircraftPool.h"

#include "content/ResourceUtil.h"
#include "core/update/UpdateManager.h"
#include "database/Database.h"
#include "database/events/EventData_Missions.h"
#include "database/levels/LevelData.h"
#include "engine/draw/Renderer.h"
#include "flow/game/GameController.h"
#include "motion/MotionHandler.h"
#include "motion/formations/FormationManager.h"
#include "motion/formations/FormationPreloader.h"
#include "motion/formations/SubFormation.h"
#include "motion/motions/ReturnToFormationMotion.h"
#include "save/profile/CurrentProfile.h"
#include "skills/debuffs/DebuffHandler.h"
#include "units/aircraft/Aircraft.h"
#include "units/contacts/ColliderHandler.h"
#include "units/drones/ArmyMemberController.h"
#include "units/health/DeathHandler.h"
#include "units/health/HealthHandler.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/pool/ProjectilePool.h"
#include "world/camera/ALTITUDE.h"
#include "world/layers/ShaderManager.h"

namespace Vask {

FIELDS(AircraftPool, UpdateBaseMono)

// ---- filling

Routine AircraftPool::InitializeAsync(Ref<LevelData> levelData) {
    // The flag is set before any work is done, so a second call returns at once, even while the
    // first is still waiting between frames.
    if (std::exchange(m_IsInitialized, true)) co_return;
    for (AircraftData* data : Database::FindItems<AircraftData>())
        if (data && !m_DBItemIDTranslator.Contains(data->DBItemID)) m_DBItemIDTranslator[data->DBItemID] = data;
    // Without a level the ids can be translated but the stacks stay empty, and Get then makes each
    // aircraft on demand.
    if (!levelData) co_return;
    const GameDifficulty difficulty = CurrentDifficulty();
    ArmySettings army;
    // The mission's values are only a starting point. A take-over event found in the blocks below
    // overwrites them.
    if (const auto* mission = dynamic_cast<const MissionData_TakeOver*>(levelData->missionDataContainer.missionData.get())) {
        army.shootingInterval = mission->shootingRate;
        army.shootingChance = mission->shootingChance;
    }
    // One block is handled per frame, which spreads the instantiation over time. Blocks for
    // another difficulty are skipped without costing a frame.
    for (const LevelBlockData& block : levelData->blocks) {
        if (!FormationPreloader::BlockHasCorrectDifficulty(block, difficulty)) continue;
        for (const LevelBlockElement& element : block.elements) {
            if (element.spawnUnit) PrepareFormation(*element.spawnUnit);
            if (element.event) PrepareEvent(element.event->eventData.get(), army);
        }
        co_await NextFrame();
    }
    // Two neighbours of the largest radius plus a gap of 1.5: a radius of 1 gives a distance of
    // 3.5. This has to wait until every block has been read, as does the army's size.
    army.spacing.x = 2 * army.spacing.x + 1.5f;
    if (Ref controller = ArmyMemberController::Instance()) controller->Initialize(army);

    Ref projectiles = ProjectilePool::Instance();
    if (!projectiles) co_return;
    std::vector<ProjectilePool::AircraftStock> stocks;
    // Counts the aircraft after filling, so the stack sizes are final. A record that is in two of
    // the pools gives two entries. Event aircraft are not in the list.
    for (const Pool* pool : {&m_AircraftPool, &m_PlayerArmyPool, &m_PlayerConvertPool})
        for (const auto& [id, stack] : *pool) stocks.push_back({m_DBItemIDTranslator[id], int(stack.size())});
    Routine generation = projectiles->InitialPoolGenerationAsync(std::move(stocks));
    co_await std::move(generation);
}

void AircraftPool::PrepareFormation(const SpawnUnitData& spawn) {
    // A slot with a count of 0 is not translated, so an unused id logs no error. Formations add
    // up, because nothing comes back for reuse: two formations with 5 and 3 of a record put 8 on
    // its stack.
    for (std::size_t i = 0; i < spawn.aircraftDataIDs.size(); ++i) {
        const int count = spawn.GetAircraftCount(int(i));
        const AircraftData* data = count ? TranslateAircraftID(spawn.aircraftDataIDs[i]) : nullptr;
        if (data) GenerateNewPoolObject(*data, count, true);
    }
}

// Makes the aircraft for an event. If the event is about the army of former enemies who fight for the players, also reads the
// army's settings from it. `army.spacing.x` gets the radius of the largest member, which
// InitializeAsync then replaces by the distance between members.
void AircraftPool::PrepareEvent(const EventData* event, ArmySettings& army) {
    // Fills a pool and returns the record's radius for the army's spacing, or 0 if the id is
    // unknown.
    const auto prepare = [this](Pool& pool, std::string_view id, int count) {
        const AircraftData* data = TranslateAircraftID(id);
        if (data) Fill(pool, *data, count, true);
        return data ? data->radius : 0;
    };
    if (const auto* drone = dynamic_cast<const EventData_DroneSpawn*>(event)) prepare(m_AircraftPool, drone->aircraftSpawnDbItemID, 1);
    const auto* takeOver = dynamic_cast<const EventData_SpawnTakeOverEnemy*>(event);
    // A null event also ends here, since dynamic_cast turns null into null.
    if (!takeOver || takeOver->command != TakeOverCommand::SPAWN) return;
    army.shootingInterval = takeOver->shootingRate;
    army.shootingChance = takeOver->shootingChance;
    army.offsetY = takeOver->armyOffsetY;
    if (takeOver->spawnType == TakeOverSpawnType::ARMYMEMBER) {
        for (const auto& member : takeOver->armyMembers) {
            army.spacing.x = std::max(army.spacing.x, prepare(m_PlayerArmyPool, member.spawnID, member.spawnAmount));
            army.size += member.spawnAmount;
        }
        army.rows = takeOver->armyRows;
        army.spacing.y = takeOver->armySpacingY;
    } else if (takeOver->virtualSpawnData) {
        const SpawnUnitData& spawn = *takeOver->virtualSpawnData;
        // There is at least one recruit, even if the spawn data gives a count of 0.
        const int recruits = std::max(spawn.GetAircraftCount(-1), 1);
        float radius = 0;
        // Each entry of formationSpawnIDs is an index into aircraftDataIDs. With the entries 0, 0,
        // 1 the first record gets two aircraft and the second gets one.
        for (std::size_t i = 0; i < spawn.aircraftDataIDs.size(); ++i)
            radius = prepare(m_AircraftPool, spawn.aircraftDataIDs[i], int(std::ranges::count(spawn.formationSpawnIDs, int(i))));
        // For a swap the recruits are made in addition to the enemies above, in a pool of their
        // own from which GetArmyRecruit takes them.
        if (takeOver->spawnConditionType == SpawnCondition::SWAP) radius = prepare(m_PlayerConvertPool, takeOver->spawnID, recruits);
        army.size += recruits;
        army.spacing = Vec2(std::max(army.spacing.x, radius));
    }
}

AircraftData* AircraftPool::TranslateAircraftID(std::string_view id) {
    const Ref<AircraftData>* data = m_DBItemIDTranslator.Find(std::string(id));
    if (id.empty()) engine::LogError("Empty ID - (AircraftPool: 136)");
    else if (!data) engine::LogError("No aircraft has the id \"", id, "\"");
    return data ? data->Get() : nullptr;
}

void AircraftPool::GenerateNewPoolObject(const AircraftData& airData, int count, bool addAll) {
    Fill(m_AircraftPool, airData, count, addAll);
}

// With 3 on the stack and a count of 5, addAll makes 5 more, for 8 in all; without it only 2 are
// made. A stack that already holds more than `count` is left as it is. An aircraft that cannot be
// made is left out, so the stack may end up shorter than asked.
void AircraftPool::Fill(Pool& pool, const AircraftData& airData, int count, bool addAll) {
    Stack& stack = pool[airData.DBItemID];
    const int wanted = addAll ? count : count - int(stack.size());
    for (int i = 0; i < wanted; ++i)
        if (Aircraft* aircraft = Make(airData, Parent())) stack.push_back(aircraft);
}

SceneObject* AircraftPool::Parent() {
    if (!m_AircraftPoolParent) {
        m_AircraftPoolParent = SceneObject::Make("AircraftPool", object);
        m_AircraftPoolParent->SetLocalPosition(Vec3(-42));
    }
    return m_AircraftPoolParent.Get();
}

// Returns an inactive aircraft, or null if the template cannot be loaded. A template without an
// Aircraft component gets a plain one, just as an actor does.
Aircraft* AircraftPool::Make(const AircraftData& airData, SceneObject* parent, bool isActor) {
    const SceneObject* pattern = ResourceUtil::LoadResourcePrefab(airData.aircraftPrefabPath);
    if (!pattern) {
        engine::LogError("There is no aircraft at \"", airData.aircraftPrefabPath, "\"");
        return nullptr;
    }
    SceneObject* made = engine::Instantiate(pattern, parent);
    made->name = pattern->name;
    Aircraft* own = made->Get<Aircraft>();
    if (own && isActor) own->SetEnabled(false);         // an actor gets a plain Aircraft component instead
    Aircraft* aircraft = own && !isActor ? own : made->Add<Aircraft>();
    // This only registers the aircraft. Prepare starts its updates when it is taken, and
    // BackToPool stops them.
    if (Ref updates = UpdateManager::Instance())
        updates->RegisterForUpdate(aircraft, UpdateType::UPDATE, UpdateCategory::Aircraft, false);
    made->SetActive(false);
    aircraft->PoolingSetup(airData.DBItemID);
    return aircraft;
}

// The stack is keyed by the address of the spawn data, not by its contents, so GetEventAircraft
// must be given the same object to find these aircraft. All of them are made from the first id.
void AircraftPool::GenerateEventAircraft(const SpawnUnitData& spawnUnitData) {
    Stack& stack = m_EventAircraftPool[&spawnUnitData];
    spawnUnitData.CheckFirstID("Event");
    const AircraftData* data = spawnUnitData.aircraftDataIDs.empty() ? nullptr : TranslateAircraftID(spawnUnitData.aircraftDataIDs.front());
    for (int i = 0, count = data ? spawnUnitData.GetAircraftCount(-1) : 0; i < count; ++i) {
        Aircraft* aircraft = Make(*data, Parent(), true);
        if (!aircraft) return;
        aircraft->Initialize(spawnUnitData, 0, nullptr, -1, true);
        stack.push_back(aircraft);
    }
}

// These aircraft enter neither a stack nor m_AircraftReferences, so OnTeardown leaves them alone.
// The result is empty for an unknown id.
std::vector<Aircraft*> AircraftPool::GenerateAircraftForPrivateUse(std::string_view aircraftDataId, int countNeeded,
                                                                   SceneObject* aircraftParent) {
    std::vector<Aircraft*> made;
    const AircraftData* data = TranslateAircraftID(aircraftDataId);
    for (int i = 0; data && i < countNeeded; ++i)
        if (Aircraft* aircraft = Make(*data, aircraftParent)) made.push_back(aircraft);
    return made;
}

// ---- taking an aircraft

Aircraft* AircraftPool::Take(Stack& stack) {
    while (!stack.empty() && !stack.back()) stack.pop_back();
    // The loop above has dropped references whose aircraft no longer exists, so whatever is on top
    // now is usable.
    if (stack.empty()) return nullptr;
    Aircraft* aircraft = stack.back().Get();
    stack.pop_back();
    m_AircraftReferences.push_back(aircraft);
    aircraft->object->SetActive(true);
    return aircraft;
}

// Passes null through, so that the getters can chain it with Take and check the result once.
static Aircraft* Prepare(Aircraft* aircraft) {
    if (!aircraft) return nullptr;
    if (Ref updates = UpdateManager::Instance()) updates->StartUpdating(aircraft->AllUpdateListNodes());
    aircraft->shootingHandler->PoolInitialisation();
    aircraft->IsDead = false;
    return aircraft;
}

Aircraft* AircraftPool::Get(std::string_view id) {
    const AircraftData* data = TranslateAircraftID(id);
    if (!data) return nullptr;
    // Fill looks up the same key, which exists from here on, so it adds to this very stack and the
    // reference stays valid.
    Stack& stack = m_AircraftPool[data->DBItemID];
    if (stack.empty()) {
        if (m_IsInitialized) engine::LogInfo("The pool is out of ", data->aircraftPrefabPath, " and makes one more");
        Fill(m_AircraftPool, *data, 1, true);
    }
    return Prepare(Take(stack));
}

// Unlike Get, this makes no replacement when the stack is empty, so the level's events must have
// asked for enough members. The id is used as the key without being translated.
Aircraft* AircraftPool::GetArmyMember(std::string_view id) {
    Aircraft* aircraft = Prepare(Take(m_PlayerArmyPool[std::string(id)]));
    if (!aircraft) engine::LogError("PlayerArmyPool has not enough soldiers! ", id);
    return aircraft;
}

Aircraft* AircraftPool::GetArmyRecruit(std::string_view id) {
    Aircraft* aircraft = Prepare(Take(m_PlayerConvertPool[std::string(id)]));
    if (!aircraft) engine::LogError("PlayerConvertPool has not enough recruits! ", id);
    return aircraft;
}

// An empty stack is refilled with the whole batch, not with a single aircraft. Prepare is not
// called here, because GenerateEventAircraft has already initialized these actors.
Aircraft* AircraftPool::GetEventAircraft(const SpawnUnitData& spawnUnitData) {
    Stack& stack = m_EventAircraftPool[&spawnUnitData];
    if (stack.empty()) GenerateEventAircraft(spawnUnitData);
    return Take(stack);
}

// ---- return

void AircraftPool::BackToPool(Aircraft* aircraft, bool countsForAchievements) {
    if (!aircraft) return;
    Ref game = GameController::Instance();
    if (game && countsForAchievements && !aircraft->IsDead) game->AvmNoMercyProgress = false;       // the aircraft got away alive
    aircraft->debuffHandler->CleanUpDebuffs(false);
    // Only z changes. The aircraft keeps its x and y relative to its parent.
    const Vec3 position = aircraft->object->LocalPosition();
    aircraft->object->SetLocalPosition({position.x, position.y, DUMPYARD});
    aircraft->SetEnabled(false);
    if (Ref updates = UpdateManager::Instance()) updates->StopUpdating(aircraft->AllUpdateListNodes());
    aircraft->object->SetActive(false);
}

void AircraftPool::Revive(FormationManager& formation) {
    Revive(true, formation.GetAircrafts());
    formation.ToggleFormationActivity(true, true);
}

void AircraftPool::Revive(bool returnToFormation, const std::vector<Aircraft*>& revived) {
    for (Aircraft* aircraft : revived) {
        aircraft->Renew();
        // An aircraft without a row is renewed but gets no motion. One that its row still holds is
        // unlocked first, then sent back to its old index in that row.
        const Ref<SubFormation> row = aircraft->subFormation;
        if (!returnToFormation || !row) continue;
        if (row->Holds(aircraft)) row->UnlockFromFormation(aircraft);
        aircraft->motionHandler->ImmediateBehaviourChange(std::make_shared<ReturnToFormationMotion>(aircraft, row.Get(), aircraft->subFormationPosIndex));
    }
}

void AircraftPool::OnTeardown() {
    Singleton::OnTeardown();
    // Aircraft still on a stack hang below the pool's own object, so only those handed out need
    // this. Some may be gone already, hence the check.
    for (const auto& aircraft : m_AircraftReferences)
        if (aircraft) engine::Destroy(aircraft->object);       // they are children of their formations, not of the pool
}

} // namespace Vask

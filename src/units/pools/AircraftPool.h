#pragma once

#include "core/Singleton.h"
#include "engine/base/OrderedMap.h"

#include <string>
#include <string_view>
#include <vector>

namespace Vask {

class Aircraft;
class AircraftData;
class FormationManager;
class LevelData;
struct ArmySettings;
struct EventData;
struct SpawnUnitData;

/// The aircraft that a level will need, built before it starts. An aircraft that has left the fight is parked. The pool never
/// hands it out again, but the formation or the carrier that it belongs to may send it in again.
class AircraftPool : public Singleton<AircraftPool> {
public:
    static constexpr float DUMPYARD = 666;          // z of parked aircraft

    Routine InitializeAsync(Ref<LevelData> levelData);

    /// Returns the record with this id, or null and logs it.
    AircraftData* TranslateAircraftID(std::string_view id);

    // ---- filling. With `addAll` the pool gets `count` more aircraft of the record, otherwise it is filled up to `count`.
    void GenerateNewPoolObject(const AircraftData& airData, int count, bool addAll);
    void GenerateEventAircraft(const SpawnUnitData& spawnUnitData);
    /// Makes aircraft that belong to the caller, not to the pool.
    std::vector<Aircraft*> GenerateAircraftForPrivateUse(std::string_view aircraftDataId, int countNeeded, SceneObject* aircraftParent);

    // ---- taking an aircraft, which is then active. Null for an unknown id.
    Aircraft* Get(std::string_view id);
    // These two are for the army of former enemies who fight for the players. They return null when there are no more.
    Aircraft* GetArmyMember(std::string_view id);
    Aircraft* GetArmyRecruit(std::string_view id);      // replaces an enemy who changes sides in the fight
    Aircraft* GetEventAircraft(const SpawnUnitData& spawnUnitData);

    // ---- return
    /// With `countsForAchievements`, an aircraft that is still alive counts as one that got away.
    void BackToPool(Aircraft* aircraft, bool countsForAchievements);
    void Revive(bool returnToFormation, const std::vector<Aircraft*>& aircraft);
    /// Activates a formation again and revives all its aircraft, which then fly to their places in it.
    void Revive(FormationManager& formation);

    void OnTeardown() override;

private:
    using Stack = std::vector<Ref<Aircraft>>;
    using Pool = engine::OrderedMap<std::string, Stack>;        // by record id

    void PrepareFormation(const SpawnUnitData& spawn);
    void PrepareEvent(const EventData* event, ArmySettings& army);
    SceneObject* Parent();
    void Fill(Pool& pool, const AircraftData& airData, int count, bool addAll);
    /// An actor of a cutscene gets a plain Aircraft component instead of the template's own, such as a Jumper.
    Aircraft* Make(const AircraftData& airData, SceneObject* parent, bool isActor = false);
    Aircraft* Take(Stack& stack);

    bool m_IsInitialized = false;
    Ref<SceneObject> m_AircraftPoolParent;
    Pool m_AircraftPool;
    Pool m_PlayerArmyPool;
    Pool m_PlayerConvertPool;                                       // aircraft for GetArmyRecruit
    engine::OrderedMap<const SpawnUnitData*, Stack> m_EventAircraftPool;
    engine::OrderedMap<std::string, Ref<AircraftData>> m_DBItemIDTranslator;
    std::vector<Ref<Aircraft>> m_AircraftReferences;                // all that were handed out
};

} // namespace Vask

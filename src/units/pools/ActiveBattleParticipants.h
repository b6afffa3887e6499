#pragma once

#include "core/update/InitializableBehaviour.h"
#include "units/Capabilities.h"

#include <array>
#include <memory>
#include <string_view>
#include <vector>

namespace engine { class Material; }

namespace Vask {

class Aircraft;
class AircraftData;
class Boss;
class GroundUnit;
class Player;
class PlayerAircraft;
enum class EngineType : std::int32_t;

/// Who takes part in the fight. Units join and leave; weapons, skills and the level ask it for targets and counts. An enemy that
/// has left may still be among the targets until the next frame.
class ActiveBattleParticipants : public InitializableBehaviour<> {
public:
    using Targets = std::vector<Ref<IHasHealthHandler>>;

    std::vector<Ref<engine::Material>> activeOutlineMaterials;      // only the first is used, for the outlines of wingmen

    std::vector<Ref<PlayerAircraft>> activePlayers;
    std::vector<Ref<Aircraft>> activeEnemyAircraft;
    std::vector<Ref<GroundUnit>> activeGroundUnits;
    std::vector<Ref<Boss>> activeBosses;
    std::vector<Ref<Aircraft>> activeGhostAircrafts;        // actors of cutscenes
    Targets activePlayerFriends;                            // others on the players' side, such as drones and missiles
    Targets activeDamageableStuff;                          // any other enemy that can be hurt
    Targets ignoreForLevelExecution;                        // the timeline does not wait for these
    Ref<Aircraft> lastAddedAircraft;
    Ref<AircraftData> selectedPlayerAircraft;               // the record of the player's aircraft that was made last

    // ---- joining and leaving. With `wasActor` the timeline does not wait for the unit, for example one from a cutscene.
    void Register(VaskModularUnit* toRegister, bool wasActor);
    void DeRegister(VaskModularUnit* toDeregister);
    /// Adds a target that is no ordinary enemy, such as a shot that can be shot down, or an enemy that was won over.
    void RegisterAsSpawn(VaskModularUnit* toRegister, bool notNecessaryForLevelExecution);
    void DeRegisterAsSpawn(VaskModularUnit* toDeregister);
    /// Sets `lastAddedAircraft`. Null selects the newest enemy aircraft.
    void SetLastAircraft(Aircraft* lastAircraft);

    // ---- queries. The returned lists are copies.
    Ref<IHasHealthHandler> GetRandomEnemyOnScreen() const;
    Targets GetAllPlayerEnemiesOnScreen(bool withGroundEnemies, bool withBosses) const;
    Targets GetPlayerEnemiesOnAltitude(const ALTITUDE* altitude, bool withGroundUnits) const;
    /// Returns the units that `ownFaction` may attack from this altitude. For the players' enemies, these include the squad and
    /// its friends at all altitudes.
    Targets GetEnemiesForFactionOnAltitude(FACTION ownFaction, const ALTITUDE* altitude, bool withGroundUnits) const;
    /// Returns a random unit from the list above, or null. For the players' enemies, each living player is three times as
    /// likely as any other unit.
    Ref<IHasHealthHandler> GetRandomEnemyForFactionOnAltitude(FACTION ownFaction, const ALTITUDE* altitude, bool withGroundUnits) const;
    /// Replaces a target that has gone or died, or is at another altitude than `self` or on its side. Returns whether it did.
    bool UpdateValidTarget(Ref<IHasHealthHandler>& currentTarget, const VaskModularUnit& self) const;
    bool EnemiesPresent(FACTION ownFaction, const ALTITUDE* ownAltitude) const;
    Targets GetPlayerRelatedStuff(bool withWingmenAndPlayer) const;
    /// Counts the enemy aircraft at the players' altitude, except for those in `ignoreForLevelExecution`.
    int GetEnemiesCountOnPlayerAltitude() const;
    /// Returns the enemy with this index among the enemy aircraft whose record has the id `aircraftID`, or null.
    Aircraft* GetSpecificAircraftOnScreen(std::string_view aircraftID, int aircraftIndex) const;

    void KillAllFlyingEnemiesOnScreen(bool includeCutsceneGhosts, bool includeBosses);

    /// Builds the aircraft of the player with this index, inactive at first. If there is no such player yet, makes one, too.
    /// `preview` is an aircraft to fly in place of the player's own, or null.
    PlayerAircraft* PreloadPlayer(int playerIndex, AircraftData* preview);

    void Tick() override;

protected:
    Routine InitializeInternalAsync() override { co_await NextFrame(); }

private:
    static std::shared_ptr<Player> MakePlayer();
    static AircraftData* ChooseAircraft(const Player& player);
    void LoadEngineSounds(EngineType engine);

    struct OnAltitude {
        std::vector<Ref<Aircraft>> aircraft;
        Targets damageable;         // other targets, and the weak spots of aircraft
    };
    void List(Aircraft& aircraft);
    void ListDamageable(const Ref<IHasHealthHandler>& unit);
    OnAltitude* At(const ALTITUDE* altitude);

    // Made anew from the lists above in every frame. In between, enemies that join are added, except for bosses, and enemies that
    // leave stay.
    Targets activePlayerEnemies;
    std::array<OnAltitude, 3> onAltitude;       // by ALTITUDE_ENUM
};

} // namespace Vask

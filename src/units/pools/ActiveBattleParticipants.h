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

/// Who takes part in the fight. Units join and leave; weapons, skills and the level ask it for targets and counts. What
/// follows from the lists, such as all enemies, is worked out anew in every frame.
class ActiveBattleParticipants : public InitializableBehaviour<> {
public:
    using Targets = std::vector<Ref<IHasHealthHandler>>;

    std::vector<Ref<engine::Material>> activeOutlineMaterials;      // the first draws the outlines of wingmen

    std::vector<Ref<PlayerAircraft>> activePlayers;
    std::vector<Ref<Aircraft>> activeEnemyAircraft;
    std::vector<Ref<GroundUnit>> activeGroundUnits;
    std::vector<Ref<Boss>> activeBosses;
    std::vector<Ref<Aircraft>> activeGhostAircrafts;        // actors of cutscenes
    Targets activePlayerFriends;                            // army, drones and companions
    Targets activeDamageableStuff;                          // any other enemy that can be hurt
    Targets ignoreForLevelExecution;                        // the timeline does not wait for these
    Ref<Aircraft> lastAddedAircraft;
    Ref<AircraftData> selectedPlayerAircraft;               // the record of the player's aircraft that was made last

    // ---- joining and leaving. The timeline does not wait for units with `wasActor`.
    void Register(VaskModularUnit* toRegister, bool wasActor);
    void DeRegister(VaskModularUnit* toDeregister);
    /// Adds a unit that a skill, a shot or a drone brings into the fight.
    void RegisterAsSpawn(VaskModularUnit* toRegister, bool notNecessaryForLevelExecution);
    void DeRegisterAsSpawn(VaskModularUnit* toDeregister);
    /// Sets `lastAddedAircraft`. Null selects the newest enemy aircraft.
    void SetLastAircraft(Aircraft* lastAircraft);

    // ---- queries. The returned lists are copies.
    Ref<IHasHealthHandler> GetRandomEnemyOnScreen() const;
    Targets GetAllPlayerEnemiesOnScreen(bool withGroundEnemies, bool withBosses) const;
    Targets GetPlayerEnemiesOnAltitude(const ALTITUDE* altitude, bool withGroundUnits) const;
    /// Returns the units that this side may attack. For an enemy side these include the players' side at all altitudes.
    Targets GetEnemiesForFactionOnAltitude(FACTION ownFaction, const ALTITUDE* altitude, bool withGroundUnits) const;
    /// Returns a random unit that this side may attack, or null. For an enemy side each living player is three times as likely.
    Ref<IHasHealthHandler> GetRandomEnemyForFactionOnAltitude(FACTION ownFaction, const ALTITUDE* altitude, bool withGroundUnits) const;
    /// Replaces a target that has gone, died, or changed its altitude or side. Returns whether the target was replaced.
    bool UpdateValidTarget(Ref<IHasHealthHandler>& currentTarget, const VaskModularUnit& self) const;
    bool EnemiesPresent(FACTION ownFaction, const ALTITUDE* ownAltitude) const;
    Targets GetPlayerRelatedStuff(bool withWingmenAndPlayer) const;
    /// Counts the enemy aircraft that the timeline waits for.
    int GetEnemiesCountOnPlayerAltitude() const;
    /// Returns the enemy with this index among those of the same record, or null.
    Aircraft* GetSpecificAircraftOnScreen(std::string_view aircraftID, int aircraftIndex) const;

    void KillAllFlyingEnemiesOnScreen(bool includeCutsceneGhosts, bool includeBosses);

    /// Builds the aircraft of a player slot, switched off. A slot without a player gets one. `preview` is an aircraft to
    /// fly in place of the player's own, or null.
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

    // Worked out in every frame.
    Targets activePlayerEnemies;
    std::array<OnAltitude, 3> onAltitude;       // by ALTITUDE_ENUM
};

} // namespace Vask

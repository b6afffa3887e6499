#pragma once

#include "core/CoreTypes.h"
#include "core/Singleton.h"
#include "engine/object/Event.h"

#include <array>
#include <vector>

namespace Vask {

class FormationTarget;
class Player;
class PlayerAircraft;
class Wingman;
struct ALTITUDE;

/// The friendly side: the leader, the three places of the formation around it, and the computer pilots.
class WingmanManager : public Singleton<WingmanManager> {
public:
    static constexpr std::size_t places = 3;

    Ref<Wingman> leader;                                        // always a player's
    std::array<Ref<Wingman>, places> activeWingmanAtPosition;   // none where a place is free
    std::array<Ref<SceneObject>, places> wingmanAnchor;
    std::vector<Ref<Wingman>> allNPCWingmen;
    bool blockExecutionAtRespawn = true;                        // the timeline stands while one comes back
    engine::Event<ALTITUDE*> onAltitudeChange;                  // of the formation

    /// Once a level, when the players have their aircraft.
    void Initialize();

    // ---- the formation
    /// The place it got, or -1. Below 1 it is the pilot's own place; leaders have none.
    int IntegrateWingmanInFormation(Wingman* newWingman, int atPosition);
    void DeregisterWingman(Wingman* formerWingman);
    bool AllNpcPositionsOccupied() const;
    /// How far it reaches from its leader: to the right, up, to the left and down; the last two are below 0.
    Vec4 formationSize() const { return Vec4(0); }
    void GiveLeadTo(Wingman* newLeader);
    /// A computer pilot joins it, at its place or from a side of the view: 0 from above, on clockwise to 7. Null when there is
    /// no room, no such pilot, or when it flies already.
    Wingman* SpawnWingman(WINGMAN_NAME wingmanName, int spawnPositionID, bool forced, bool setSpawnHp);
    /// The places follow the leader's size.
    void AdjustAnchors() {}
    /// With `includeCamera` the players go on seeing everything at their altitude.
    void ChangeAltitude(ALTITUDE* newAltitude, float timeForChange, bool includeCamera, bool fastChange);
    /// To another living player: the campaign's first pilot, else the first there is.
    void ExchangeLeader(Wingman* notThisWingman);

    // ---- who is there
    std::vector<Player*> GetActivePlayers() const;
    std::vector<PlayerAircraft*> GetActivePlayerAircrafts() const;
    /// Computer pilots in the formation, and the leader at the end when asked for.
    std::vector<Wingman*> GetAllActiveWingmen(bool withPlayer) const;
    /// The formation, then the players who are not in it.
    std::vector<Wingman*> GetGoodGuys(bool withDeadGuys, bool withoutGhosts) const;
    std::vector<PlayerAircraft*> GetLivingPlayers() const;
    /// Null when this pilot is not there.
    Wingman* GetWingman(WINGMAN_NAME name, bool includeDead) const;
    /// Somebody of the friendly side to aim at, or null.
    FormationTarget* GetRandomTarget(const FormationTarget* /*notThisOne*/) const { return nullptr; }
    FormationTarget* GetRandomPlayerTarget(const FormationTarget* /*notThisOne*/) const { return nullptr; }
    FormationTarget* GetRandomNpcWingmanTarget() const { return nullptr; }
    FormationTarget* GetSpecificWingmanTarget(WINGMAN_NAME /*wingmanName*/) const { return nullptr; }
    /// Ends every ghost's time.
    void PurgeTheGhosts() {}

private:
    bool isInitialized = false;
};

} // namespace Vask

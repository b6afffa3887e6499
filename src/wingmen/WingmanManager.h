#pragma once

#include "core/Singleton.h"
#include "core/types/CoreTypes.h"
#include "engine/base/OrderedMap.h"
#include "engine/object/Event.h"
#include "wingmen/FormationTarget.h"

#include <array>
#include <memory>
#include <vector>

namespace engine {
class ParticleSystem;
}

namespace Vask {

class Aircraft;
class AircraftData;
class Hindrance;
class LevelData;
class Player;
class PlayerAircraft;
class UpgradeData;
class Wingman;
enum class HINDRANCE_TYPE : std::int32_t;
struct ALTITUDE;

/// The friendly side of a level: the leader, the three places of the formation around it, the computer pilots who fly
/// there, and whom of them all enemies aim at.
class WingmanManager : public Singleton<WingmanManager> {
public:
    static constexpr std::size_t places = 3;                    // left of the leader, behind, and right

    Ref<Wingman> leader;                                        // always a player's
    std::array<Ref<Wingman>, places> activeWingmanAtPosition;   // none where a place is free
    std::array<Ref<SceneObject>, places> wingmanAnchor;
    Ref<SceneObject> puppeteerAnchor;                           // a fourth place, ahead of the leader
    std::vector<Ref<Wingman>> allNPCWingmen;                    // of this level, flying or not
    std::vector<Ref<Wingman>> deadWingmanAircrafts;             // players too, until they come back
    bool blockExecutionAtRespawn = true;                        // the timeline stands while one comes back
    float spreadOutDistance = 1;                                // at the highest altitude
    Ref<engine::ParticleSystem> layerChangeFX;                  // a copy of it plays while the formation climbs or dives

    ~WingmanManager() override;

    /// Once a level, when the players have their aircraft.
    void Initialize();
    void UpdateMe() override;

    // ---- the formation
    /// The place it got, or -1. Below 1 it is the pilot's own place; leaders have none.
    int IntegrateWingmanInFormation(Wingman* newWingman, int atPosition);
    /// It flies on by itself, as large as it was.
    void DeregisterWingman(Wingman* formerWingman);
    int GetWingmanID(const Wingman* wingman) const;             // its place, or -1
    Wingman* GetWingman(int id) const { return activeWingmanAtPosition.at(std::size_t(id)).Get(); }
    SceneObject* GetWingmanAnchor(WINGMAN_NAME wingmanName) const;      // null for who has no place
    bool AllNpcPositionsOccupied() const;
    int GetActiveWingmenCount() const;

    /// The places follow the sizes of those who fly there.
    void AdjustAnchors();
    /// How far it reaches from its leader: to the right, up, to the left and down; the last two are below 0.
    Vec4 formationSize();
    /// On the way to another altitude places and aircraft still have this part of the size that they will have there, else 1.
    float SizeOnTheWay() const;
    void ToggleFormationSpread(bool spread);
    /// How much farther out this place lies in the open formation, at the highest altitude.
    Vec2 SpreadAt(std::size_t place) const;
    /// One that is not locked is moved by somebody else.
    void ToggleAnchor(const SceneObject* anchor, bool locked);

    void GiveLeadTo(Wingman* newLeader);
    /// To another living player: the campaign's first pilot, else the first there is.
    void ExchangeLeader(Wingman* notThisWingman);

    // ---- altitude. With `fastChange` aircraft climb or dive for everybody to see, else they only change their size.
    engine::Event<ALTITUDE*> onAltitudeChange;                  // of the formation
    bool layerChangeActive = false;                             // somebody is on the way
    ALTITUDE* FormationAltitude() const { return currentFormationAltitude; }

    /// With `includeCamera` the players go on seeing everything at their altitude.
    void ChangeAltitude(ALTITUDE* newAltitude, float timeForChange, bool includeCamera, bool fastChange);
    void ChangeWingmanAltitude(Wingman* wingman, ALTITUDE* newAltitude, float timeForChange, bool fastChange);
    /// For any other unit that moves: only how it looks, and its altitude at the end. The caller starts it.
    static Routine LayerChangeRoutine(ALTITUDE* newAltitude, Ref<VaskModularUnit> objectToChange);

    // ---- coming, dying and coming back
    engine::Event<Wingman*> onWingmanDied, onWingmanRespawning;         // players too

    bool IsControllledByPlayer(WINGMAN_NAME wingmanName) const;
    /// A computer pilot joins the formation, at its place (-1) or from a side of the view: 0 from above, on clockwise to 7.
    /// Null when there is no room, no such pilot, or when it flies already. A player's aircraft comes back when `forced`, but
    /// not while the last player dies.
    Wingman* SpawnWingman(WINGMAN_NAME wingmanName, int spawnPositionID, bool forced, bool setSpawnHp);
    /// Whoever has been dead for longest. Null when nobody is, or when there is no room.
    Wingman* RespawnWingman(Wingman* collectorWingman, bool showPicture);
    const std::vector<WINGMAN_NAME>& DeadWingmen() const { return deadWingmen; }         // computer pilots, the first to die first
    void QueueForRespawn(WINGMAN_NAME wingmanName);
    void DenyRespawn(WINGMAN_NAME wingmanName) { std::erase(deadWingmen, wingmanName); }

    // From the aircraft themselves.
    void WingmanDied(Wingman* formerWingman);
    void CleanUpDeadWingmen(WINGMAN_NAME wingmanName);
    void PlayerDied(PlayerAircraft* playerAircraft);
    void Revive(Wingman* wingman) { onWingmanRespawning(wingman); }

    // ---- who is there. Lists are the caller's own.
    std::vector<Player*> GetActivePlayers() const;
    std::vector<PlayerAircraft*> GetActivePlayerAircrafts() const;
    std::vector<PlayerAircraft*> GetLivingPlayers() const;
    int GetLivingPlayerCount() const { return int(GetLivingPlayers().size()); }
    /// Nobody as long as there are extra lives.
    std::vector<PlayerAircraft*> GetDeadPlayers() const;
    /// Null when no player is this pilot.
    PlayerAircraft* GetPlayerAircraft(WINGMAN_NAME name) const;
    /// Players and computer pilots, flying or not.
    std::vector<Wingman*> GetLevelWingmen() const;
    /// Computer pilots in the formation, and the leader at the end when asked for.
    std::vector<Wingman*> GetAllActiveWingmen(bool withPlayer) const;
    /// The formation, then the players who are not in it, at last the dead when asked for.
    std::vector<Wingman*> GetGoodGuys(bool withDeadGuys, bool withoutGhosts) const;
    /// Whether no other friend is so close that it would ram them, even if it moved by so many units.
    bool HasRoom(const Aircraft& aircraft, float way = 0) const;
    /// Null when this pilot is not there.
    Wingman* GetWingman(WINGMAN_NAME name, bool includeDead) const;
    bool AtLeastOnePlayerAliveAndActiveInBattleArea() const;
    bool AtLeastOneWingmanAlive() const;

    // ---- whom enemies aim at. Null when there is nobody of that kind.
    FormationTarget* GetRandomTarget(const FormationTarget* notThisOne) const;
    /// Another one if there are several.
    FormationTarget* GetRandomPlayerTarget(const FormationTarget* notThisOne) const;
    /// A player where there are no computer pilots.
    FormationTarget* GetRandomNpcWingmanTarget() const;
    FormationTarget* GetSpecificWingmanTarget(WINGMAN_NAME name) const;
    FormationTarget* GetFirstPlayerTarget() const { return formationLeader.get(); }
    /// One that belongs to somebody else.
    void AddFormationTargetToBeUpdated(FormationTarget* newTarget);
    /// All enemies go for these; an empty list ends it.
    void SetDecoys(const FormationTarget::Candidates& newDecoys);

    // ---- hindrances, of whoever has this kind
    /// On the first time in a level, and off ever after. Null when nobody has it.
    Hindrance* TriggerHindranceType(HINDRANCE_TYPE type, float ongoingChange);
    /// Only shows it, or ends one that shows.
    void TriggerHindranceTypeVisuals(HINDRANCE_TYPE type);
    void EndHindranceVisual(HINDRANCE_TYPE type);
    /// The living who suffer from theirs now, or those who do not.
    std::vector<Wingman*> GoodGuysWithHindrance(bool activeHindrance) const;

    // ---- ghosts. Every friendly aircraft has one, an enemy that waits until its pilot is cursed.
    void GenerateGhostAircraft(const AircraftData& record, Wingman& correspondingWingman);
    void PoolGhostProjectiles() const;
    /// Null for who has none.
    Aircraft* GhostOf(const Wingman* wingman) const;
    /// As tough and as fast as the aircraft that has cursed the pilot. Null when there is none.
    Aircraft* ActivateGhost(Wingman& correspondingWingman, const VaskModularUnit* correspondingGhost);
    void TriggerGhostEffects() const;
    void ActivateGhostScreenEffect() const;
    /// The computer pilots stand out while the player is a ghost.
    void ToggleWingmanOutlineForGhostEffect(bool outlineEnabled) const;
    static void DeactivateWingmanOutlineForGhostEffect(const Wingman& specificWingman);
    // Both destroy the ghosts that can be hurt: by their pilots, or all that are about.
    void PurgeTheGhosts() const;
    void GhostBusting() const;

private:
    using Targets = std::vector<std::unique_ptr<FormationTarget>>;

    struct Ghost {
        Ref<Wingman> of;
        std::shared_ptr<AircraftData> record;                   // with the weapon of ghosts
        std::shared_ptr<UpgradeData> upgrades = {};
        Ref<Aircraft> aircraft = {};
    };

    // ---- set-up
    void SetupAnchors();
    void SetupWingmanData(const LevelData& level);
    void SetupWingman(WINGMAN_NAME pilot, const AircraftData& record);
    void SetupPlayerHindrances() const;
    void SetupLayerChangeFX();
    void SetupTargets();
    void SetupGhostScreenEffect();

    // ---- altitude
    void TellOfAltitudeChange(bool ascends) const;
    void UpdateAnchorScaling();
    Routine Rescale(Ref<Wingman> wingman, float scaleChange, float totalDuration, bool makeImmortal);
    Routine GradualRescale(Ref<Wingman> wingman, float scaleChange, float totalDuration, bool makeImmortal);
    void ShowRescale(Wingman& wingman, bool isChanging);
    Routine DisplayLayerChangeFX(float totalDuration);

    float CountedRadius(std::size_t place) const;
    void FreePlace(const Wingman* wingman);
    void Place(Wingman& wingman, int spawnPositionID) const;
    Wingman* RespawnPlayer(WINGMAN_NAME wingmanName);
    Hindrance* FindHindrance(HINDRANCE_TYPE type, bool alsoIfShown) const;

    bool isInitialized = false;
    std::vector<std::unique_ptr<AircraftData>> records;         // of the computer pilots, with their own weapons
    std::vector<WINGMAN_NAME> deadWingmen;
    std::vector<Ghost> ghostSide;
    Ref<SceneObject> ghostScreenEffectPrefab;                   // none without the content that brings it

    std::array<bool, places> lockWingmanAnchor{true, true, true};
    Vec4 internalFormationSize{0};
    bool spreadOut = false;

    ALTITUDE* currentFormationAltitude = nullptr;
    float scalingChange = -1;                                   // of the places; below 0 while they do not change
    float anchorScalingDuration = 0;
    float scalingTimer = 0;
    std::array<Vec3, places + 1> lastAnchorLocalPosition;       // and of the one ahead

    Targets playerTargets, npcTargets, goodGuyTargets;
    std::unique_ptr<FormationTarget> formationLeader, randomTarget;
    std::vector<Ref<FormationTarget>> formationTargetsToUpdate;
};

} // namespace Vask

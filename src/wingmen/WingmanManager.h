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
/// there, and the targets at which enemies aim.
class WingmanManager : public Singleton<WingmanManager> {
public:
    static constexpr std::size_t places = 3;                    // left of the leader, behind, and right

    Ref<Wingman> leader;                                        // always a player's
    std::array<Ref<Wingman>, places> activeWingmanAtPosition;   // null where a place is free
    std::array<Ref<SceneObject>, places> wingmanAnchor;         // objects at the places, positioned relative to the leader
    Ref<SceneObject> puppeteerAnchor;                           // a place ahead of the leader, for an enemy that a skill controls
    std::vector<Ref<Wingman>> allNPCWingmen;                    // of this level, flying or not
    std::vector<Ref<Wingman>> deadWingmanAircrafts;             // players too, until they come back
    bool blockExecutionAtRespawn = true;                        // the timeline waits while a pilot comes back
    float spreadOutDistance = 1;                                // how far the formation spreads, in units at the highest altitude
    Ref<engine::ParticleSystem> layerChangeFX;                  // a copy of it plays while the formation climbs or dives

    ~WingmanManager() override;

    /// Sets the squad up, once a level, when the players have their aircraft.
    void Initialize();
    void UpdateMe() override;

    // ---- the formation
    /// Puts a wingman at place 1 or 2, or, if `atPosition` is below 1, at the place where this pilot usually flies. Returns the
    /// place, or -1 if it is taken or the pilot has none.
    int IntegrateWingmanInFormation(Wingman* newWingman, int atPosition);
    /// Frees the wingman's place, and gives the aircraft its full size again: wingmen in the formation are smaller. The caller
    /// has to end the motion that keeps the aircraft at its place.
    void DeregisterWingman(Wingman* formerWingman);
    int GetWingmanID(const Wingman* wingman) const;             // the wingman's place, or -1
    Wingman* GetWingman(int id) const { return activeWingmanAtPosition.at(std::size_t(id)).Get(); }
    SceneObject* GetWingmanAnchor(WINGMAN_NAME wingmanName) const;      // null for a pilot without a place
    bool AllNpcPositionsOccupied() const;
    int GetActiveWingmenCount() const;

    /// Arranges the places by the sizes of the aircraft that fly there.
    void AdjustAnchors();
    /// Returns how far the formation reaches from its leader: right, up, left and down. Left and down are negative.
    Vec4 formationSize();
    /// While the formation changes its altitude, returns its present size divided by its size at the new altitude. Otherwise
    /// returns 1.
    float SizeOnTheWay() const;
    void ToggleFormationSpread(bool spread);
    /// Returns how far this place has moved outwards in a spread formation, in units at the highest altitude.
    Vec2 SpreadAt(std::size_t place) const;
    /// Locks a place to the formation. While it is unlocked, the caller moves it.
    void ToggleAnchor(const SceneObject* anchor, bool locked);

    void GiveLeadTo(Wingman* newLeader);
    /// Gives the lead to the living player who flies the campaign's first pilot, or else to another living player. Chooses
    /// `notThisWingman` or a cursed pilot only if there is nobody else.
    void ExchangeLeader(Wingman* notThisWingman);

    // ---- altitude. With `fastChange` aircraft visibly climb or dive, otherwise they only change their size.
    engine::Event<ALTITUDE*> onAltitudeChange;                  // of the formation
    // True while an aircraft changes its size, as on the way to another altitude. If several do, the first to finish clears it.
    bool layerChangeActive = false;
    ALTITUDE* FormationAltitude() const { return currentFormationAltitude; }

    /// Takes the squad, and with `includeCamera` the camera, to another altitude. With `fastChange`, a pilot whose hindrance
    /// ACROPHOBIA, the fear of heights, is active stays at the old altitude.
    void ChangeAltitude(ALTITUDE* newAltitude, float timeForChange, bool includeCamera, bool fastChange);
    void ChangeWingmanAltitude(Wingman* wingman, ALTITUDE* newAltitude, float timeForChange, bool fastChange);
    /// Takes one unit, such as an enemy, to another altitude. Its `altitude` changes at the end. The caller starts the routine.
    static Routine LayerChangeRoutine(ALTITUDE* newAltitude, Ref<VaskModularUnit> objectToChange);

    // ---- coming, dying and coming back
    engine::Event<Wingman*> onWingmanDied, onWingmanRespawning;         // players too

    bool IsControllledByPlayer(WINGMAN_NAME wingmanName) const;
    /// Lets a computer pilot join the formation. The aircraft appears at its place if `spawnPositionID` is -1, and otherwise at
    /// the edge of the view: 0 is the top, 1 the upper right corner, and so on clockwise to 7. Returns null if there is no room
    /// or no such pilot, or if the pilot flies already. If a dead player flew this pilot, `forced` brings the player back, but
    /// not while the last player is dying. `setSpawnHp` multiplies the pilot's full health by PilotSystem::healthModifier.
    Wingman* SpawnWingman(WINGMAN_NAME wingmanName, int spawnPositionID, bool forced, bool setSpawnHp);
    /// Brings back the first pilot of DeadWingmen. With `showPicture`, the pilot's icon appears over `collectorWingman`. Returns
    /// null if nobody is dead, or if there is no room.
    Wingman* RespawnWingman(Wingman* collectorWingman, bool showPicture);
    /// Returns the dead computer pilots, in the order in which they will come back. A level event may add dead players.
    const std::vector<WINGMAN_NAME>& DeadWingmen() const { return deadWingmen; }
    void QueueForRespawn(WINGMAN_NAME wingmanName);
    void DenyRespawn(WINGMAN_NAME wingmanName) { std::erase(deadWingmen, wingmanName); }

    // Called by the aircraft themselves.
    void WingmanDied(Wingman* formerWingman);
    void CleanUpDeadWingmen(WINGMAN_NAME wingmanName);
    void PlayerDied(PlayerAircraft* playerAircraft);
    void Revive(Wingman* wingman) { onWingmanRespawning(wingman); }

    // ---- the pilots in the level
    std::vector<Player*> GetActivePlayers() const;
    std::vector<PlayerAircraft*> GetActivePlayerAircrafts() const;
    std::vector<PlayerAircraft*> GetLivingPlayers() const;
    int GetLivingPlayerCount() const { return int(GetLivingPlayers().size()); }
    /// Returns an empty list as long as there are extra lives.
    std::vector<PlayerAircraft*> GetDeadPlayers() const;
    /// Returns null if no player flies this pilot.
    PlayerAircraft* GetPlayerAircraft(WINGMAN_NAME name) const;
    /// Returns players and computer pilots, flying or not.
    std::vector<Wingman*> GetLevelWingmen() const;
    /// Returns the computer pilots in the formation, and the leader last if asked for.
    std::vector<Wingman*> GetAllActiveWingmen(bool withPlayer) const;
    /// Returns the living aircraft, first those in the formation, and the dead ones last if asked for. With `withoutGhosts`,
    /// leaves out pilots who are cursed.
    std::vector<Wingman*> GetGoodGuys(bool withDeadGuys, bool withoutGhosts) const;
    /// Returns whether the aircraft could move `way` units in any direction without ramming a friend.
    bool HasRoom(const Aircraft& aircraft, float way = 0) const;
    /// Returns null if this pilot is not in the fight.
    Wingman* GetWingman(WINGMAN_NAME name, bool includeDead) const;
    bool AtLeastOnePlayerAliveAndActiveInBattleArea() const;
    bool AtLeastOneWingmanAlive() const;

    // ---- the targets of enemies. These return null if there is nobody of that kind.
    FormationTarget* GetRandomTarget(const FormationTarget* notThisOne) const;
    /// Returns another target than `notThisOne` if there are several.
    FormationTarget* GetRandomPlayerTarget(const FormationTarget* notThisOne) const;
    /// Returns a player if there are no computer pilots.
    FormationTarget* GetRandomNpcWingmanTarget() const;
    FormationTarget* GetSpecificWingmanTarget(WINGMAN_NAME name) const;
    FormationTarget* GetFirstPlayerTarget() const { return formationLeader.get(); }
    /// From now on, updates this target in every frame. The caller owns it.
    void AddFormationTargetToBeUpdated(FormationTarget* newTarget);
    /// Makes enemies aim at these decoys instead of the squad. An empty list ends that.
    void SetDecoys(const FormationTarget::Candidates& newDecoys);

    // ---- hindrances. The calls affect the pilot whose hindrance has this type.
    /// Activates the hindrance at the first call in a level, and ends it at later ones. Returns null if nobody has it, or if it
    /// is not active and its pilot is dead. `ongoingChange` has no effect.
    Hindrance* TriggerHindranceType(HINDRANCE_TYPE type, float ongoingChange);
    /// Shows what the hindrance looks like, without activating it. Ends the hindrance if it shows or is active already.
    void TriggerHindranceTypeVisuals(HINDRANCE_TYPE type);
    void EndHindranceVisual(HINDRANCE_TYPE type);
    /// Returns the living aircraft whose hindrance is active, or with false, not active. Those without a hindrance are always
    /// among them.
    std::vector<Wingman*> GoodGuysWithHindrance(bool activeHindrance) const;

    // ---- ghosts. Each friendly pilot has a ghost, an enemy aircraft that is made in advance and appears if the pilot is cursed.
    void GenerateGhostAircraft(const AircraftData& record, Wingman& correspondingWingman);
    void PoolGhostProjectiles() const;
    /// Returns null if no ghost was made for this pilot.
    Aircraft* GhostOf(const Wingman* wingman) const;
    /// Launches the pilot's ghost, as tough and as fast as the aircraft that has cursed the pilot. Returns null if the pilot has
    /// no ghost.
    Aircraft* ActivateGhost(Wingman& correspondingWingman, const VaskModularUnit* correspondingGhost);
    void TriggerGhostEffects() const;
    void ActivateGhostScreenEffect() const;
    /// Shows or hides the outlines of the computer pilots. They show while the last living player is cursed.
    void ToggleWingmanOutlineForGhostEffect(bool outlineEnabled) const;
    static void DeactivateWingmanOutlineForGhostEffect(const Wingman& specificWingman);
    // PurgeTheGhosts destroys the ghosts of the pilots in the squad, GhostBusting those of all friendly pilots. Both spare ghosts
    // that cannot be hurt at the moment.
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
    Ref<SceneObject> ghostScreenEffectPrefab;                   // null without the downloadable content that has it

    std::array<bool, places> lockWingmanAnchor{true, true, true};
    Vec4 internalFormationSize{0};
    bool spreadOut = false;

    ALTITUDE* currentFormationAltitude = nullptr;
    float scalingChange = -1;                                   // size factor of the change of altitude that is going on, or -1
    float anchorScalingDuration = 0;
    float scalingTimer = 0;
    std::array<Vec3, places + 1> lastAnchorLocalPosition;       // the places before the change; the last is puppeteerAnchor's

    Targets playerTargets, npcTargets, goodGuyTargets;
    std::unique_ptr<FormationTarget> formationLeader, randomTarget;
    std::vector<Ref<FormationTarget>> formationTargetsToUpdate;
};

} // namespace Vask

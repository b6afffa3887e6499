#pragma once

#include "core/Singleton.h"
#include "core/types/CoreTypes.h"
#include "engine/base/BlockCount.h"
#include "engine/base/OrderedMap.h"
#include "engine/object/Event.h"
#include "units/Freedom.h"

#include <array>
#include <memory>
#include <vector>

namespace engine {
class AudioListener;
class ParticleSystem;
class Template;
}

namespace Vask {

class ActiveBattleParticipants;
class Aircraft;
class AntiObfuscator;
class ArmyMemberController;
class BackgroundObjectsManager;
class CombatInfoHandler;
class CutsceneHandler;
class DropManager;
class EventManager;
class GroundUnit;
class HardwareProfileHelper;
class HUDManager;
class HUDPlayerLifeHandler;
class IHasHealthHandler;
class IHasMotion;
class LevelBackgroundManager;
class LevelData;
class LevelExecutionManager;
class LevelLoadingHelper;
class MissionManager;
class MotionSettings;
class PlayerAircraft;
class PlayerInput;
class PlayerInputManager;
class PopupManager;
class RunStatisticsManager;
class UserProfileHelper;
class VaskStopwatch;
class WeatherManager;
class Wingman;
class WingmanBaseMotion;
struct TimeScaleChange;

/// What the number of players, or the difficulty, changes in a run.
struct DifficultyModifier {
    float dropScoreMod = 1;             // multiplies an enemy's dropScore: points towards the next power-up
    int playerLivesChange = 1;
    float extraLiveDropChance = 0;
    int bonusMedals = 0;
};

/// The death of a player while other players fly on.
struct PlayerDeathHandler {
    Ref<PlayerAircraft> playerAircraft;
    int deathState = 0;                 // 0: exploding, 1: hidden until the revival
    float deathStateTimer = 0;          // seconds in this state
    bool removeNow = false;             // the player was revived before this death was over
};

/// The level controller, one in every game scene. It sets the level up, pauses it, says who may move and shoot, and
/// decides what a death means for the run.
class GameController : public Singleton<GameController> {
public:
    // ---- the level's managers
    Ref<PlayerInputManager> inputManager;
    Ref<ActiveBattleParticipants> activeBattleParticipants;
    Ref<RunStatisticsManager> runStatisticsManager;
    Ref<DropManager> dropManager;
    Ref<MissionManager> missionManager;
    Ref<EventManager> eventManager;
    Ref<LevelExecutionManager> levelExecutionManager;
    Ref<PopupManager> popupManager;
    Ref<HUDManager> hudManager;
    Ref<HUDPlayerLifeHandler> playerLifeHandler;
    Ref<LevelBackgroundManager> levelBackgroundManager;
    Ref<BackgroundObjectsManager> backgroundObjectsManager;
    Ref<CutsceneHandler> currentCutsceneHandler;        // null while no cutscene runs
    Ref<ArmyMemberController> armyMemberController;
    Ref<WeatherManager> weatherManager;
    Ref<CombatInfoHandler> combatInfo;
    Ref<AntiObfuscator> antiObfuscator;
    Ref<MotionSettings> motionSettings;
    Ref<engine::AudioListener> audioListener;           // at the game camera
    // For a scene that a developer opens directly, without the menu.
    Ref<engine::Template> GlobalControllerPrefab;
    Ref<UserProfileHelper> UserProfilHelperRef;
    Ref<HardwareProfileHelper> HardwareProfilHelperRef;

    // ---- the level
    Ref<LevelData> currentLevelData;                    // a copy for this run, because events change it
    bool isInitializing = false;
    bool isInitialized = false;                         // the level is set up; until then this controller does nothing
    std::shared_ptr<VaskStopwatch> MissionTimerStopwatch;
    int collectedLevelMedals = 0;
    int hiddenUpgradeCoinsFound = 0;
    float respawnTimeDecrease = 0;                      // seconds that skills take off the wingmen's respawn
    // Units that fly out with the squad at the level's end, and units that are destroyed instead.
    std::vector<Ref<IHasMotion>> moveOutOnPlayerDespawn;
    std::vector<Ref<IHasHealthHandler>> killOnPlayerDespawn;
    // Whether the achievements of these names can still be earned in this run.
    bool AvmDreamTeamProgress = true;
    bool AvmNoMercyProgress = true;
    bool AvmNoPanicProgress = true;
    bool AvmNoScratchesProgress = true;

    /// Does what the start-up does before the main menu, for a scene that a developer opens directly: starts the platform's
    /// services, and loads asset bundles and records.
    static void StartWithoutMenu(Component& host);
    /// Sets up the level's managers, over many frames. Works while the game is paused, too.
    Routine InitializeAsync(Ref<LevelData> levelData);
    /// The GUID of the aircraft that this pilot flies; empty if the profile does not have the pilot.
    std::string GetAircraftIDByWingman(WINGMAN_NAME wingmanName) const;

    // ---- the game state, which the global controller keeps
    GameState currentGameState() const;
    /// Returns the game state or, during a pause, the state that follows it.
    GameState StateBehindPause() const;
    /// Changes the game state; during a pause, the new state begins after it. Returns false if nothing changes.
    bool SwitchGameState(GameState newState);
    /// Opens or closes the pause menu, or closes what is open above it.
    void TogglePause();
    // These two open a popup. If the pause menu is open, it is hidden until the popup closes.
    void OpenOptionsMenu();
    void OpenDebugMenu();
    /// Whether a key, a finger or a pad button went down in this frame.
    bool GetAnyInputStarted() const;

    engine::Event<> onLevelStart, onGameplay, onPaused, onCutscene, onLevelSucceeded, onContinueScreen, onGameOver;
    engine::Event<> onLevelLoaded;                      // background and timeline are set up
    engine::Event<> onLevelEnd;
    static inline engine::Static<engine::Event<bool>> onInbetweenLevel;     // a level is left; true: the same level starts again
    void CheckForEventsOnLevelEnd() { onLevelEnd(); }

    // ---- what the squad and all other units may do
    /// Forbids a side to do something until the returned block is released or destroyed. The squad can be forbidden to STEER,
    /// FIRE, DODGE and USE_SKILLS, all other units to MOVE, FIRE and DODGE.
    [[nodiscard]] engine::Block Hold(Side side, Freedom freedom) { return engine::Block(HoldersOf(side, freedom)); }
    /// Adds a block on a freedom, or removes one. For level events, because one event adds the block and another removes it.
    void SetHeld(Side side, Freedom freedom, bool isHeld);
    /// Returns whether a side has a freedom: the game state allows it, and nothing blocks it for the whole side. Single units may
    /// still be blocked: see VaskModularUnit::IsFreeTo.
    bool Allows(Side side, Freedom freedom) const;
    /// Lets the squad steer and dodge, and all units shoot, or forbids all of this. Called when the game state changes.
    void ToggleGameAction(bool enabled);
    static inline engine::Static<engine::Event<>> ReleasePlayerMotion;      // raised when ToggleGameAction is called with true

    // ---- the same for single freedoms. For each call of Block…, call UnBlock… once.
    bool IsPlayerMotionEnabled() const { return Allows(Side::SQUAD, Freedom::STEER); }
    void BlockPlayerMotion() { HoldersOf(Side::SQUAD, Freedom::STEER).Add(); }
    void UnBlockPlayerMotion() { HoldersOf(Side::SQUAD, Freedom::STEER).Release(); }

    /// For players and wingmen.
    bool IsShootingForWingmanAllowed() const { return Allows(Side::SQUAD, Freedom::FIRE); }
    void BlockWingmanShooting() { HoldersOf(Side::SQUAD, Freedom::FIRE).Add(); }
    void UnBlockWingmanShooting() { HoldersOf(Side::SQUAD, Freedom::FIRE).Release(); }

    /// For everybody else.
    bool IsShootingForRestAllowed() const { return Allows(Side::REST, Freedom::FIRE); }
    void BlockRestShooting() { HoldersOf(Side::REST, Freedom::FIRE).Add(); }
    void UnBlockRestShooting() { HoldersOf(Side::REST, Freedom::FIRE).Release(); }

    /// Whether the timeline may run: the game state allows it, and the only or last player is not dying. It can still be held by
    /// LevelExecutionManager::BlockExecution.
    bool IsLevelExecutionEnabled() const { return isLevelExecutionEnabled && !IsLastPlayerDying(); }
    void ToggleLevelExecution(bool enabled) { isLevelExecutionEnabled = enabled; }

    /// Slows `VaskTime::gameplayAndFX` and stops the timeline for this many real seconds, not counting pauses. A second call
    /// starts the count anew. The excluded effects keep their pace: their simulationSpeed becomes 4, and stays so afterwards.
    void TriggerTimeSlowDown(float slowdownDuration, const std::vector<engine::ParticleSystem*>& excludedFxObjects);

    // ---- lives and deaths
    int availablePlayerLives = 3;                       // players' aircraft in play
    int availablePlayerExtraLives = 3;                  // revives, shared by all players
    int initialPlayerLives = 3;                         // revives at the start of the run
    bool useDeathCam = true;
    Ref<SceneObject> gameLostSpecialFocus;              // what the camera shows when the run is lost; null: the last player

    int GetAvailablePlayerLives() const { return availablePlayerLives; }
    int GetAvailablePlayerExtraLives() const { return availablePlayerExtraLives; }
    int GetRemainingPlayerLifeTotal() const { return availablePlayerLives + availablePlayerExtraLives; }

    /// Handles the death of a player, a wingman or an enemy.
    void AircraftDeath(Aircraft* aircraft);
    void EnemyGroundUnitDeath(GroundUnit* groundUnit) { OnGroundUnitDeath(groundUnit); }
    void SignalPlayerRespawn(Aircraft* aircraft) { OnPlayerRespawn(aircraft); }
    /// Ends the run as lost. The camera shows `gameLostFocus` or, if that is null, the last aircraft.
    void GameLost(PlayerAircraft* lastAircraft, SceneObject* gameLostFocus);
    /// Continues a lost run: ends the effects of the last death. Call this before the aircraft is revived.
    void ContinueRun();

    engine::Event<Aircraft*> OnEnemyAircraftDeath, OnWingmanDeath, OnPlayerDeath, OnPlayerRespawn;
    engine::Event<GroundUnit*> OnGroundUnitDeath;

    /// Returns whether the only or last player is dying. Meanwhile the timeline waits, and no player can be revived.
    bool IsLastPlayerDying() const { return playerDeathState != NobodyDies; }
    int GetDyingPlayerCount() const { return int(dyingPlayers.size()); }
    /// Brings back the wingmen who left the fight when their leader died.
    void ReturnWingmenToGameplay();
    /// Null if this player is not dying, or is the only or last one (see IsLastPlayerDying).
    PlayerDeathHandler* GetDyingPlayer(const PlayerAircraft* player);
    /// Counts dying pilots. AircraftDeath calls it with true. Call it with false when a wingman's or player's death is over.
    void SetWingmanIsDying(bool isDying);

    // ---- players who fly in the leader's formation while the level moves the squad
    /// Binds the other players to the leader's formation, and returns whether any was bound. Call FreeEnslavedPlayers once for
    /// each call of this function.
    bool EnslaveMultiPlayer();
    void FreeEnslavedPlayers(float delay);
    bool PlayerisEnslaved(const PlayerAircraft* playerAircraft) const;
    void ChangeLeader(PlayerAircraft* newLeader, PlayerAircraft* oldLeader);

    // ---- changes for the number of players and for the difficulty
    std::vector<DifficultyModifier> multiplayerModifier;            // for 1 player, for 2, …
    std::vector<DifficultyModifier> difficultySettingsModifier;     // by GameDifficulty
    DifficultyModifier multiplayer;                                 // what applies in this run, from the lists above
    DifficultyModifier difficulty;

    void SetupModifiers();
    float currentDropScoreMod() const { return multiplayer.dropScoreMod * difficulty.dropScoreMod; }
    float currentExtraLiveDropChance() const { return multiplayer.extraLiveDropChance + difficulty.extraLiveDropChance; }

    void OnCreate() override;
    void UpdateMe() override;

private:
    // ---- a scene that is opened directly
    bool OpenDirectly();
    static void StartPlatformServices();
    static Routine StartStore();
    static LevelData* ChooseLevel(const LevelLoadingHelper& settings);
    static void PrepareProfile(const LevelData& level);
    static void AddTestPlayers(int count, CampaignFaction side);
    static void UseDifficultyOf(LevelLoadingHelper& settings);
    Routine StartFromGameScene(Ref<LevelData> levelData);

    // ---- the set-up
    void BeginRun(const LevelData& levelData);
    void PreloadPlayers();
    Routine PrepareUnits();
    Routine PrepareDisplays();
    Routine PrepareFriendsAndFoes();
    Routine PrepareField();
    Routine PrepareBackground();
    void StartTimeline();
    void ShowCombatInfo();
    Routine FinishSetUp();

    // ---- in every frame
    bool DoesAnyPlayer(bool (PlayerInput::*press)() const) const;
    void HandlePauseInput();
    void HandleEndScreenInput();
    void UpdateTimeSlowDown();
    bool MayTogglePause() const;

    // ---- deaths
    enum PlayerDeath : std::int32_t { NobodyDies, DeathBegins, SlowMotion, WaitingForEnd };

    void StartSinglePlayerDeath(PlayerAircraft* aircraft);
    void AddDyingPlayer(PlayerAircraft* aircraft);
    void RemoveWingmenFromGameplay();
    void HandleSinglePlayerDeath();
    void ShowDramaticDeath();
    void BeginPlayerDeath();
    void EndPlayerDeath();
    void HandleMultiplayerDeath();
    bool MustHurry(const PlayerDeathHandler& dying) const;
    void Revive(PlayerAircraft* aircraft);

    // ---- players in the leader's formation
    bool EnslaveAdditionalPlayers();
    bool EnslaveSpecificPlayer(PlayerAircraft* enslaveMe);
    static void FreeSpecificPlayer(PlayerAircraft* freeMe, const WingmanBaseMotion* slaveMotion);
    Routine FreeEnslavePlayers(float additionalDelay);

    std::shared_ptr<LevelData> levelOfThisRun;

    engine::BlockCount& HoldersOf(Side side, Freedom freedom) const;
    mutable std::array<std::array<engine::BlockCount, freedomCount>, 2> holders;    // by Side, by Freedom
    bool gameActionAllowed = false;                     // set by ToggleGameAction
    bool isLevelExecutionEnabled = false;
    GameState prePauseGameState = GameState::GAMEPLAY;

    bool timeSlowdownActive = false;
    float timeSlowdownTimer = 0;
    std::shared_ptr<TimeScaleChange> timeSlowdownChangeTask;

    PlayerDeath playerDeathState = NobodyDies;          // how far the only or last player's death has come
    float playerDeathStateTimer = 0;
    float playerDeathSlowMoMod = 0.25f;
    float playerDeathDurationMod = 1;                   // seconds from the slow motion's end until the death is over
    Ref<PlayerAircraft> dyingPlayer;
    engine::Blocks lostSafety;              // keeps the last player from being hurt once the run is lost
    std::vector<Ref<Wingman>> leaderlessWingmen;
    engine::Blocks leaderlessSafety;
    std::vector<PlayerDeathHandler> dyingPlayers;
    int dyingWingmanCounter = 0;
    int colorID = 0;                                    // identifies the red tint that a death gives the ground; 0: none

    int enslavementCounter = 0;
    engine::OrderedMap<Ref<PlayerAircraft>, std::shared_ptr<WingmanBaseMotion>> enslavedPlayers;
};

} // namespace Vask

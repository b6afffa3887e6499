/*
 * Sets up a level in stages spread over many frames, so that no single frame carries the whole
 * load. InitializeAsync awaits the stages in a fixed order: first the run's own copy of the level
 * data, because later stages read it through currentLevelData, then the pools, the HUD, wingmen
 * and missions, the battle area, and the map with its timeline. Managers that a level should have
 * go through SetUp or SetUpAsync, which log a missing one and carry on. isInitializing is true
 * from BeginRun to the end of FinishSetUp, where isInitialized takes over.
 */
#include "flow/game/GameController.h"

#include "audio/SoundFxHandler.h"
#include "core/time/VaskTime.h"
#include "core/types/GameConstants.h"
#include "core/update/UpdateManager.h"
#include "database/Database.h"
#include "database/levels/LevelData.h"
#include "database/units/AircraftData.h"
#include "database/units/GroundUnitData.h"
#include "engine/base/Log.h"
#include "engine/object/ClassInfo.h"
#include "flow/game/GlobalController.h"
#include "flow/loading/LevelLoadingHelper.h"
#include "frontend/popups/PopupManager.h"
#include "frontend/results/IngameScreenManager.h"
#include "hud/HUDManager.h"
#include "hud/indicators/HUD_LevelProgress.h"
#include "hud/labels/CombatInfoHandler.h"
#include "hud/player/HUDPlayerLifeHandler.h"
#include "hud/player/WingmanRespawnDisplay.h"
#include "level/timeline/EventDataPreloader.h"
#include "level/timeline/EventManager.h"
#include "level/timeline/LevelExecutionManager.h"
#include "missions/MissionManager.h"
#include "missions/drops/DropManager.h"
#include "missions/drops/DropPool.h"
#include "missions/drops/PoolDict.h"
#include "motion/formations/FormationPreloader.h"
#include "save/profile/CurrentProfile.h"
#include "save/profile/UserProfile.h"
#include "save/statistics/GlobalStatisticsManager.h"
#include "save/statistics/RunStatisticsManager.h"
#include "save/statistics/ScoreCalculator.h"
#include "skills/debuffs/DebuffHandler.h"
#include "skills/pilot/PilotSkill.h"
#include "skills/pilot/PilotSystem.h"
#include "story/cutscenes/CinematicBarsController.h"
#include "story/cutscenes/SkipHandler.h"
#include "story/dialogue/DialogueBox.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/contacts/CollisionSystem.h"
#include "units/ground/GroundUnitSpawner.h"
#include "units/pools/ActiveBattleParticipants.h"
#include "units/pools/AircraftPool.h"
#include "units/pools/BossPreloader.h"
#include "weapons/pool/ProjectilePool.h"
#include "wingmen/WingmanManager.h"
#include "world/background/BackgroundObjectsManager.h"
#include "world/background/GroundWeapon.h"
#include "world/background/LevelBackgroundLayer.h"
#include "world/background/LevelBackgroundManager.h"
#include "world/camera/ALTITUDE.h"
#include "world/camera/CameraSystem.h"
#include "world/effects/EffectsPool.h"
#include "world/layers/OutlineChanger.h"
#include "world/layers/VisibilityManager.h"
#include "world/screen/CrackedGlass.h"
#include "world/screen/ScreenEffects.h"
#include "world/screen/VignetteOverlay.h"
#include "world/weather/CloudManager.h"
#include "world/weather/Daylight.h"
#include "world/weather/WeatherManager.h"

namespace Vask {

using engine::LogError;

namespace {

/// Returns whether the scene has a manager, and logs an error if not. The level starts all the same.
template<class Manager>
bool Has(const Ref<Manager>& manager) {
    if (!manager) LogError("The game scene has no ", engine::ClassInfo::Of<Manager>().name);
    return bool(manager);
}

template<class Manager, class... Param>
void SetUp(Ref<Manager> manager, Param... param) {
    if (Has(manager)) manager->Initialize(param...);
}

// The manager and the parameters are taken by value, so that the coroutine holds its own copies
// while it is suspended. References could dangle once the caller's temporaries are gone.
template<class Manager, class... Param>
Routine SetUpAsync(Ref<Manager> manager, Param... param) {
    if (Has(manager)) co_await manager->InitializeAsync(param...);
}

/// Initializes and returns a part of the HUD. Returns null, without logging an error, if the scene lacks it.
template<class Display>
Ref<Display> SetUpIfThere() {
    Ref display = engine::FindAnywhere<Display>();
    if (display) display->Initialize();
    return display;
}

// A factor is overwritten only if the level sets the matching flag. Otherwise it keeps the value
// it has at this moment.
void UseAltitudesOf(const LevelData& level) {
    if (level.useNewAltitudeHigh) ALTITUDE::HIGH.scaleFactor = level.newAltitudeHigh;
    if (level.useNewAltitudeMiddle) ALTITUDE::MIDDLE.scaleFactor = level.newAltitudeMiddle;
    if (level.useNewAltitudeLow) ALTITUDE::LOW.scaleFactor = level.newAltitudeLow;
}

void SetUpOutlines(Wingman* wingman) {
    if (!wingman) return;
    // The search includes inactive children, so an outline that is switched off at this point is
    // still prepared for the time it is shown.
    for (OutlineChanger* outline : wingman->object->GetAllInChildren<OutlineChanger>(engine::WithInactive))
        outline->SetupOutlineSprites(wingman);
}

constexpr int spawnersPerFrame = 20;

} // namespace

// levelData must not be null, since it is dereferenced at once. Each stage is awaited before the
// next begins, so a stage may rely on what the earlier ones have set up.
Routine GameController::InitializeAsync(Ref<LevelData> levelData) {
    BeginRun(*levelData);
    co_await NextFrame();
    SetUp(activeBattleParticipants);
    co_await NextFrame();
    PreloadPlayers();
    SetupModifiers();
    SetUp(UpdateManager::Instance());
    SetUp(CollisionSystem::Instance());
    co_await NextFrame();

    co_await PrepareUnits();
    co_await PrepareDisplays();
    co_await PrepareFriendsAndFoes();
    co_await PrepareField();
    co_await PrepareBackground();
    co_await FinishSetUp();
}

// Does the work that the other stages depend on, without a pause in between. The reset of the
// statics comes first, so that it can't undo the debuff flag and the altitudes written after it.
void GameController::BeginRun(const LevelData& levelData) {
    engine::ResetLevelStatics();
    DebuffHandler::s_MultipleDebuffHandling = levelData.campaignSide == CampaignFaction::AXIS;
    UseAltitudesOf(levelData);
    isInitializing = true;
    VaskTime::ResetAllTimeScales();
    // Harden is applied to the copy, so the record that was passed in isn't the object being
    // changed for a hard run. currentLevelData only points into levelOfThisRun, which therefore
    // has to stay in place for as long as the level is used.
    levelOfThisRun = levelData.CopyForRun();
    if (CurrentDifficulty() == GameDifficulty::HARD) levelOfThisRun->Harden();
    currentLevelData = levelOfThisRun.get();
}

// ---- the players

// The aircraft that a developer has chosen for the first player's pilot, or null.
static AircraftData* ChosenAircraft(const LevelLoadingHelper& settings) {
    const WINGMAN_NAME pilot = settings.setSpecificPlayerWingman ? settings.specificPlayerWingmanName
                                                                 : GameConstants::GetFirstPlayerWingmanName(CurrentCampaign());
    // The pilot's number is the index into two parallel lists, and a value from _MAX upwards falls
    // back to entry 0. Both lists are checked for length: pilot 5 with three entries in
    // setSpecificAircrafts yields null instead of a read past the end.
    const auto index = pilot < WINGMAN_NAME::_MAX ? std::size_t(pilot) : 0;
    const bool isChosen = index < settings.setSpecificAircrafts.size() && settings.setSpecificAircrafts[index];
    return isChosen && index < settings.selectedAircraftIDs.size() ? Database::FindItem(settings.selectedAircraftIDs[index]) : nullptr;
}

// Picks one of three sources. A preview aircraft takes slot 0 alone, unless a specific pilot is
// set, and the registered players are then ignored. Otherwise each registered player is preloaded,
// and if there are none, slot 0 is preloaded so that the level has a player.
void GameController::PreloadPlayers() {
    if (!Has(activeBattleParticipants)) return;
    Ref settings = LevelLoadingHelper::Instance();
    if (settings && settings->playerPreviewAircraft && !settings->setSpecificPlayerWingman) {
        activeBattleParticipants->PreloadPlayer(0, settings->playerPreviewAircraft.Get());
        return;
    }
    AircraftData* chosen = settings ? ChosenAircraft(*settings) : nullptr;
    const auto players = GlobalController::Instance()->players;
    // The slot number is passed on, not a running count: with players in slots 0 and 2, the calls
    // use 0 and 2. They share the same chosen aircraft, which may be null.
    for (std::size_t i = 0; i < players.size(); ++i)
        if (players[i]) activeBattleParticipants->PreloadPlayer(int(i), chosen);
    if (std::ranges::any_of(players, [](const auto& player) { return bool(player); })) return;

    activeBattleParticipants->PreloadPlayer(0, chosen);
}

// ---- pools

Routine GameController::PrepareUnits() {
    // Without a map layer the loop ends before its first pass, because the condition tests map
    // before it reads the size.
    Ref map = engine::FindAnywhere<LevelBackgroundLayer>();
    for (int i = 0; map && i < int(map->levelGroundUnits.size()); ++i) {
        if (Ref spawner = map->levelGroundUnits[std::size_t(i)]) spawner->Init();
        // Empty entries count too, as the test uses the index. The wait falls after entries 0, 20,
        // 40 and so on, so 45 spawners take three waits.
        if (i % spawnersPerFrame == 0) co_await NextFrame();
    }
    SetUp(PoolDict::Instance());
    co_await NextFrame();
    SetUp(ProjectilePool::Instance());
    co_await NextFrame();
    co_await SetUpAsync(EffectsPool::Instance());
    SetUp(dropManager);
    co_await NextFrame();
    co_await SetUpAsync(AircraftPool::Instance(), currentLevelData);
    SetUp(EventDataPreloader::Instance(), currentLevelData);
    co_await NextFrame();
}

// ---- HUD, aircraft and the battle area

Routine GameController::PrepareDisplays() {
    co_await SetUpAsync(hudManager);
    co_await SetUpAsync(popupManager);
    if (Ref screens = IngameScreenManager::Instance(); Has(screens)) screens->InitializeScreens();
    co_await NextFrame();
    // The bars and the vignette are optional parts and are skipped without a log entry. The
    // cracked glass isn't handled here, because it needs the players' aircraft, which come from
    // WingmanManager in the next stage.
    if (Ref effects = ScreenEffects::Instance(); Has(effects)) {
        if (effects->cinematicBars) effects->cinematicBars->InitializeController();
        if (effects->vignetteOverlay) effects->vignetteOverlay->InitializeVignettes();
    }
    co_await NextFrame();
}

Routine GameController::PrepareFriendsAndFoes() {
    SetUp(PilotSystem::Instance());
    co_await NextFrame();
    SetUp(WingmanManager::Instance());
    co_await SetUpAsync(FormationPreloader::Instance(), currentLevelData);
    co_await NextFrame();
    SetUp(BossPreloader::Instance(), currentLevelData);
    SetUp(missionManager);
    co_await NextFrame();

    Ref effects = ScreenEffects::Instance();
    Ref wingmen = WingmanManager::Instance();
    // This must follow the setup of WingmanManager, whose active player aircraft are handed to the
    // glass.
    if (effects && effects->crackedGlass && wingmen)
        effects->crackedGlass->InitializeGlassCrackSystem(wingmen->GetActivePlayerAircrafts());
    if (hudManager && hudManager->levelProgressHUD) hudManager->levelProgressHUD->Initialize();
    SetUp(runStatisticsManager);
    // Stays null if the scene has no such display, so code that uses playerLifeHandler has to
    // allow for that.
    playerLifeHandler = SetUpIfThere<HUDPlayerLifeHandler>();
    SetUpIfThere<WingmanRespawnDisplay>();
    co_await NextFrame();
}

Routine GameController::PrepareField() {
    SetUpIfThere<DialogueBox>();
    SetUp(eventManager, currentLevelData);
    SetUp(VisibilityManager::Instance());
    Ref camera = CameraSystem::Instance();
    SetUp(camera);
    // A missing pool has already been logged in PrepareUnits, so here it is just skipped. The
    // wingmen's projectiles are finished before the players' are begun.
    Ref projectiles = ProjectilePool::Instance();
    if (projectiles) co_await projectiles->GenerateWingmanProjectilesAsync();
    if (projectiles) co_await projectiles->GeneratePlayerProjectilesAsync();
    const int players = GlobalController::Instance()->RegisteredPlayerCount;
    if (Ref effects = EffectsPool::Instance()) co_await effects->FillFor(players);
    SoundFxHandler::FillFor(players);
    // The camera is focused only after its own setup above.
    if (camera) camera->FocusBattleArea(0);
    SetUp(DropPool::Instance());
    co_await SetUpAsync(weatherManager);
}

// ---- the map and the timeline

Routine GameController::PrepareBackground() {
    // The background manager has to finish first, because StartTimeline reads its lists of ground
    // units and ground weapons.
    co_await SetUpAsync(levelBackgroundManager, GlobalController::Instance()->levelPrefab);
    StartTimeline();
    co_await SetUpAsync(CloudManager::Instance(), currentLevelData);
}

// Collects the ground units and guns of the map and hands them to the projectile pool before the
// timeline is set up. Duplicates are kept: two spawners of the same unit add its data twice.
// Without a background manager the pool receives two empty lists.
void GameController::StartTimeline() {
    std::vector<GroundUnitData*> groundUnits;
    std::vector<Ref<WeaponData>> groundWeapons;
    if (levelBackgroundManager) {
        for (const Ref<GroundUnitSpawner>& spawner : levelBackgroundManager->mapGroundUnits)
            if (spawner) groundUnits.push_back(spawner->SpawnedGroundUnitData());
        for (const Ref<GroundWeapon>& gun : levelBackgroundManager->groundWeapons)
            if (gun) groundWeapons.push_back(Database::FindItem(gun->weaponID));
    }
    if (Ref projectiles = ProjectilePool::Instance()) {
        projectiles->InitializeGroundUnits(groundUnits);
        projectiles->InitializeGroundWeapons(groundWeapons);
    }
    if (const auto* daylight = engine::FindAnywhere<Daylight>(); daylight && levelBackgroundManager)
        daylight->Shine(currentLevelData->skyLight, *levelBackgroundManager);
    // The order matters to listeners: when onLevelLoaded runs, levelExecutionManager has had its
    // setup, but InitializeMissionObjects hasn't been called yet.
    SetUp(levelExecutionManager);
    onLevelLoaded();
    if (Has(backgroundObjectsManager)) backgroundObjectsManager->InitializeMissionObjects();
}

// ---- the last steps

void GameController::ShowCombatInfo() {
    if (!combatInfo) return;
    Ref user = UserProfile::Instance();
    Ref settings = LevelLoadingHelper::Instance();
    // A preview level shows the combat info even if the profile has it switched off. The three
    // detail settings still come from the profile.
    const bool isShown = user->showCombatInfo || (settings && settings->isPreviewLevel);
    combatInfo->object->SetActive(isShown);
    if (isShown) combatInfo->InitializeCombatInfo(user->showCombatInfoDamage, user->showCombatInfoHeal, user->showCombatInfoPlayer);
}

// Runs after the other stages, since it reads the wingmen and releases the ground units that were
// held back. The leader's outlines and those of the NPC wingmen are prepared in different frames
// to split the work.
Routine GameController::FinishSetUp() {
    collectedLevelMedals = 0;
    ShowCombatInfo();
    Ref wingmen = WingmanManager::Instance();
    if (wingmen) SetUpOutlines(wingmen->leader.Get());
    co_await NextFrame();

    if (wingmen)
        for (const Ref<Wingman>& wingman : wingmen->allNPCWingmen) SetUpOutlines(wingman.Get());
    SetUp(SkipHandler::Instance());
    GlobalController::Instance()->RegisterDelayedGroundUnits();
    SetUp(GlobalStatisticsManager::Instance(), true);
    SetUp(ScoreCalculator::Instance());
    isInitializing = false;
    // Counts one life per active player, so two players give 2, and it assumes 1 without a
    // WingmanManager. The extra lives are kept apart, in availablePlayerExtraLives, which
    // SetupModifiers fills. There is no wait between the two flags, so no frame passes with both
    // of them false.
    availablePlayerLives = wingmen ? int(wingmen->GetActivePlayers().size()) : 1;
    isInitialized = true;
}

} // namespace Vask

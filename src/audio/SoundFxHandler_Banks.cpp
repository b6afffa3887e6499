/*
 * Loads and unloads the banks of sounds, and works out which banks a level, a storybook or the
 * menus need. The loaders pass names to Load, which records a new bank in banks and starts
 * LoadBank at once; the routine they return has little left to do but wait for that batch in
 * WaitFor. Between levels, UnLoadSoundGroups gives banks back through Unload. The isLoading flag
 * in the shared records keeps a bank from being loaded twice or unloaded halfway. FinishInit must
 * have run before a level ends, as it subscribes UnLoadSoundGroups to that event.
 */
#include "audio/SoundFxHandler.h"

#include "content/AssetBundleManager.h"
#include "content/DLCUtil.h"
#include "core/VaskUtil.h"
#include "database/DatabaseLoadingHelper.h"
#include "database/events/EventData_Stage.h"
#include "database/levels/LevelData.h"
#include "database/units/AircraftData.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/content/Scenes.h"
#include "engine/sound/SoundBank.h"
#include "engine/text/Utf.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "motion/formations/FormationPreloader.h"
#include "save/profile/CurrentProfile.h"

#include <algorithm>
#include <stdexcept>

namespace Vask {

// A bank is a scene in a bundle of its own. In it, the object with the bank's name makes the sound groups.
const SoundFxHandler::BankKind SoundFxHandler::masterBanks{"", "sounds_dsgs_"};
const SoundFxHandler::BankKind SoundFxHandler::levelBanks{"LEVEL_", "sounds_dsgs_"};
// Load puts scenePrefix before the bank's name to get the scene, and bundlePrefix before the scene
// in lower case to get the bundle. SPLASH thus gives the scene LEVEL_PLAYLIST_SPLASH and the
// bundle sounds_playlists_level_playlist_splash.
const SoundFxHandler::BankKind SoundFxHandler::playlistBanks{"LEVEL_PLAYLIST_", "sounds_playlists_"};

namespace {

// UnLoadSoundGroups goes through all of these after a level, and Unload ignores those that are not
// loaded. A group added to bossBanks belongs here too, or its bank stays loaded. HELICOPTER and
// UFO_SMALL, which BankOfAircraft can return, are not listed, so their banks stay for later
// levels.
constexpr SoundGroup banksOfLevels[] = {
    SoundGroup::BOSS_UFO, SoundGroup::BOSS_LOCOMOTIVE, SoundGroup::BOSS_TWINS, SoundGroup::BOSS_SCORPION, SoundGroup::BOSS_SHIP,
    SoundGroup::BOSS_HYDRA, SoundGroup::BOSS_HELICOPTER, SoundGroup::BOSS_SATELLITE, SoundGroup::BOSS_WOLFPACK,
    SoundGroup::BOSS_CARRIER, SoundGroup::BOSS_EAGLE, SoundGroup::BOSS_SNAKE, SoundGroup::ZEPPELIN, SoundGroup::JUNKERS,
    SoundGroup::DOUGLAS, SoundGroup::CROWS, SoundGroup::BOSS_DEMO_EAGLE};

struct BanksOfRecord {
    std::string_view guid;
    std::vector<SoundGroup> groups;
};
// The key is the boss's database id. One boss can need several banks, as the row with BOSS_SNAKE
// and CROWS shows. LoadBankOfBoss throws for an id without a row, so a new boss needs one here.
const BanksOfRecord bossBanks[] = {
    {"3b2b3169-da7b-47b2-b28f-8c5fa1afeddb", {SoundGroup::BOSS_UFO}},
    {"88a94a8f-4060-4791-9fe5-8884cc27bbeb", {SoundGroup::BOSS_LOCOMOTIVE}},
    {"b3db5911-ad81-43a3-8512-f6ce542a1bb7", {SoundGroup::BOSS_TWINS}},
    {"fb97d65f-2301-4125-900c-1b4468ab2da3", {SoundGroup::BOSS_SCORPION}},
    {"cd2bf4dd-7763-4d92-bf2e-0a1118b2a8ee", {SoundGroup::BOSS_SHIP}},
    {"dcb37110-9760-4ce8-ac01-9bb00858b556", {SoundGroup::BOSS_HYDRA}},
    {"beb09706-e8ad-402e-8a43-bd93198f2e11", {SoundGroup::BOSS_HELICOPTER}},
    {"5588f7e3-90ae-4a32-ae5f-61d1769d0558", {SoundGroup::BOSS_SATELLITE}},
    {"3abe4e44-afe9-48d8-893f-f6599b18c516", {SoundGroup::BOSS_WOLFPACK}},
    {"a2da76ba-5d17-4a3d-8b47-92fdf044da80", {SoundGroup::BOSS_CARRIER}},
    {"0e5306c7-003c-4256-b558-c3f10ba74676", {SoundGroup::BOSS_EAGLE}},
    {"8e5bc757-b843-45cc-bed1-5df2f426b5a0", {SoundGroup::BOSS_SNAKE, SoundGroup::CROWS}},
    {"b57b85f3-bfab-4600-bb3a-1462dace8f0d", {SoundGroup::BOSS_DEMO_EAGLE}},
};
constexpr struct {
    std::string_view guid;
    SoundGroup group;
} aircraftBanks[] = {
    {"c7065d4b-9bc9-40b5-aa00-91a9ef4e6ceb", SoundGroup::ZEPPELIN},
    {"5e0f3a96-2c71-4d0b-8f54-a1b7c9d2e301", SoundGroup::ZEPPELIN},     // the green zeppelin
    {"ba701931-69ea-491f-b109-c03a42d887f2", SoundGroup::JUNKERS},
    {"596dae69-46d5-4b08-b11f-2dfaf3a0f48e", SoundGroup::DOUGLAS},
    {"5e0f3a96-2c71-4d0b-8f54-a1b7c9d2e302", SoundGroup::DOUGLAS},      // the green aircraft of this type
};

std::string NameOfBank(SoundGroup group) { return engine::ToText("DSG_", group); }

// InitializeLevelSoundsAsync calls this first, so an unknown side throws before any bank of the
// level has begun to load.
std::string NameOfSide(const LevelData& level) {
    if (level.campaignSide != CampaignFaction::ALLIES && level.campaignSide != CampaignFaction::AXIS)
        throw std::runtime_error("Unknown faction");
    return engine::ToText("DSG_", level.campaignSide, "_");
}

// The order decides when several rules fit: the table wins over the database, and a helicopter
// filed under CROWS gets the CROWS bank, not HELICOPTER. An empty result means that the aircraft
// needs no bank of its own, and LoadBanksOfUnits then loads nothing for it.
std::optional<SoundGroup> BankOfAircraft(const std::string& guid) {
    for (const auto& row : aircraftBanks)
        if (row.guid == guid) return row.group;
    Ref records = DatabaseLoadingHelper::Instance();
    const AircraftData* aircraft = records && !guid.empty() ? records->GetAircraftData(guid) : nullptr;
    if (aircraft && aircraft->DBItemSubFolder.find("CROWS") != std::string::npos) return SoundGroup::CROWS;
    if (aircraft && aircraft->engineType == EngineType::HELICOPTER) return SoundGroup::HELICOPTER;
    if (aircraft && aircraft->engineType == EngineType::UFO_SMALL) return SoundGroup::UFO_SMALL;
    return {};
}

} // namespace

// ---- start-up

void SoundFxHandler::OnCreate() {
    Singleton::OnCreate();
    if (Instance() == this) engine::KeepAcrossScenes(object);
}

// Loads the sounds if the game was started without the menu. Otherwise the start-up scene does so, by InitAsync.
void SoundFxHandler::OnFirstTick() {
    Ref global = GlobalController::Instance();
    if (!global || global->StartWithSplashMenu) return;
    // Unlike InitAsync, this does not wait for the banks before FinishInit. That works because
    // LoadBank calls InitSoundGroups again whenever a bank has come in.
    FinishInit();
    Start(LoadMasterDSGs(true));
}

Routine SoundFxHandler::InitAsync() {
    Routine banksAreThere = LoadMasterDSGs(false);
    co_await std::move(banksAreThere);
    FinishInit();
}

// May run more than once, since the dictionary is emptied first and AddUnique does not subscribe
// twice. The dictionary points into soundFxPool, so the pool must not grow or be reordered
// afterwards unless this runs again.
void SoundFxHandler::FinishInit() {
    soundFxDictionary.clear();
    for (SoundFxEntry& row : soundFxPool) soundFxDictionary.emplace(row.soundFxLabel, &row.soundFx);
    InitSoundGroups();
    GameController::onInbetweenLevel->AddUnique(this, &SoundFxHandler::UnLoadSoundGroups);
    CreateSoundInstance();
    CancelVolumeChange();
}

void SoundFxHandler::InitSoundGroups() {
    for (SoundFxEntry& row : soundFxPool) row.soundFx.Initialize();
}

void SoundFxHandler::BackToSplashReset() {
    for (auto bank = banks.begin(); bank != banks.end();)
        if (bank->first.ends_with("_GENERAL")) bank = banks.Erase(bank);
        else ++bank;
    for (SoundFxEntry& row : soundFxPool) row.soundFx.Reset();
}

// ---- which banks are wanted

Routine SoundFxHandler::LoadMasterDSGs(bool fastLoading) {
    Loads loads;
    for (const char* name : {"DSG_MASTER_1", "DSG_MASTER_2", "DSG_MASTER_EXPLOSIONSCRASHES", "DSG_MASTER_PILOTSYSTEM", "DSG_MASTER_UI",
                             "DSG_MASTER_WEAPONS"})
        Load(loads, name, masterBanks, fastLoading);
    if (DLCUtil::IsDLCInstalled(DLC::AXIS_DLC))
        for (const char* name : {"DSG_MASTER_AXISCAMPAIGN", "DSG_MASTER_PILOTSYSTEM_AXISCAMPAIGN", "DSG_MASTER_WEAPONS_AXISCAMPAIGN"})
            Load(loads, name, masterBanks, fastLoading);
    return WaitFor(std::move(loads));
}

Routine SoundFxHandler::LoadPlaylists(bool fastLoading) {
    Loads loads;
    for (const char* name : {"LOADINGSCREEN", "LOADINGSCREENLOOP", "MAINMENU", "MAINMENULOOP", "STORYBOOK", "SPLASH"})
        Load(loads, name, playlistBanks, fastLoading);
    if (DLCUtil::IsDLCInstalled(DLC::AXIS_DLC)) Load(loads, "STORYBOOK_AXIS", playlistBanks, fastLoading);
    return WaitFor(std::move(loads));
}

Routine SoundFxHandler::LoadSoundGroup(SoundGroup soundGroup, bool fastLoading) {
    Loads loads;
    const bool isInOthers = soundGroup == SoundGroup::INGAME_BASIC || soundGroup == SoundGroup::STORYBOOK ||
                            soundGroup == SoundGroup::AIRCRAFTPACK_01_WEAPONS;
    if (!isInOthers) Load(loads, NameOfBank(soundGroup), levelBanks, fastLoading);
    return WaitFor(std::move(loads));
}

Routine SoundFxHandler::InitializeLevelSoundsAsync(Ref<LevelData> levelData, bool fastLoading) {
    const std::string side = NameOfSide(*levelData);
    // Signs are dropped and both numbers get at least two digits: chapter -2 and level 5 give
    // 02_05.
    const std::string place = engine::Format("{0:00}_{1:00}", std::abs(levelData->chapterNumber), std::abs(levelData->levelNumber));
    Loads loads;
    Load(loads, levelBankNames.emplace_back(side + place), levelBanks, fastLoading);
    // This name is not added to levelBankNames, so the bank outlives the level, and the next level
    // of the same side finds it already loaded.
    Load(loads, side + "GENERAL", levelBanks, fastLoading);
    LoadBanksOfUnits(loads, *levelData);
    LoadBankOfBoss(loads, *levelData);
    ongoingVocals.clear();
    return ListenToFightAfter(std::move(loads));
}

// The damage events are registered after the wait, so that this batch of banks is there before a
// hit can set off a shout. The list is taken by value because a coroutine can outlive the
// variables of its caller.
Routine SoundFxHandler::ListenToFightAfter(Loads loads) {
    Routine loading = WaitFor(std::move(loads));
    co_await std::move(loading);
    RegisterVocalEvents(true);
}

void SoundFxHandler::LoadBanksOfUnits(Loads& loads, const LevelData& level) {
    const GameDifficulty difficulty = CurrentDifficulty();
    for (const LevelBlockData& block : level.blocks) {
        // Blocks for another difficulty add no banks. LoadBankOfBoss has no such filter.
        if (!FormationPreloader::BlockHasCorrectDifficulty(block, difficulty)) continue;
        for (const LevelBlockElement& element : block.elements) {
            if (!element.spawnUnit) continue;
            for (const std::string& aircraft : element.spawnUnit->aircraftDataIDs)
                if (const std::optional<SoundGroup> group = BankOfAircraft(aircraft)) Load(loads, NameOfBank(*group), levelBanks, false);
        }
    }
}

// Loads the sounds of the level's boss, and looks at the first boss event alone, because a level has only one boss.
void SoundFxHandler::LoadBankOfBoss(Loads& loads, const LevelData& level) {
    for (const LevelBlockData& block : level.blocks) {
        for (const LevelBlockElement& element : block.elements) {
            const auto* boss = element.event ? dynamic_cast<const EventData_Boss*>(element.event->eventData.get()) : nullptr;
            if (!boss) continue;
            const std::string& guid = boss->bossDataDBItemID;
            const auto* row = std::ranges::find(bossBanks, guid, &BanksOfRecord::guid);
            if (row == std::end(bossBanks)) throw std::runtime_error("Unknown Boss Id: " + guid);
            for (SoundGroup group : row->groups) Load(loads, NameOfBank(group), levelBanks, false);
            return;
        }
    }
}

Routine SoundFxHandler::InitializeStorybookSoundsAsync(std::string storyBookName, bool fastLoading) {
    Loads loads;
    Load(loads, levelBankNames.emplace_back("DSG_" + storyBookName), levelBanks, fastLoading);
    return WaitFor(std::move(loads));
}

void SoundFxHandler::UnLoadSoundGroups(bool) {
    for (SoundGroup group : banksOfLevels) Unload(NameOfBank(group));
    // The list is swapped for an empty one first, because Unload may add names to levelBankNames
    // while this loop runs. A bank that is still loading thus lands in the new list and gets its
    // turn at the next call.
    for (const std::string& name : std::exchange(levelBankNames, {})) Unload(name);
    InitSoundGroups();
    RegisterVocalEvents(false);
    vocalsBlockedCounter = 1;       // the next level begins with the shouts blocked, until an event allows them
}

// ---- loading and unloading a bank

void SoundFxHandler::Load(Loads& loads, std::string name, const BankKind& kind, bool fastLoading) {
    Bank* known = banks.Find(name);
    // A record that is not loading and has no sounds is left over from a load that found no sound
    // object, so it is tried again. A bank that is still loading is not added to loads, so the
    // wait of this caller does not cover it.
    if (known && (known->isLoading || known->sounds)) return;
    const std::string scene = kind.scenePrefix + name;
    const std::string bundle = kind.bundlePrefix + engine::ToLower(scene);
    Ref bundles = AssetBundleManager::Instance();
    if (!bundles || !bundles->AssetBundleExists(bundle)) return;
    // The record must exist before LoadBank starts, because LoadBank reads the scene and the
    // bundle from it, and because isLoading turns away a second Load of the same name, as when
    // many aircraft share a bank.
    banks[name] = {.sounds = nullptr, .scene = scene, .bundle = bundle, .isLoading = true};
    loads.push_back(Start(LoadBank(std::move(name), fastLoading)));
}

// The name is taken by value because the routine goes on after Load has returned. With fastLoading
// there is no wait for the bundle or the groups, but the scene is loaded asynchronously either
// way.
Routine SoundFxHandler::LoadBank(std::string name, bool fastLoading) {
    // A copy, because banks may gain or lose records while this routine waits.
    const Bank bank = banks[name];
    Ref bundles = AssetBundleManager::Instance();
    if (fastLoading) bundles->LoadAssetBundle(bank.bundle, AssetBundleLifecycleMode::MANUAL);
    else co_await bundles->LoadAssetBundleAsync(bank.bundle, AssetBundleLifecycleMode::MANUAL);
    std::shared_ptr<engine::AsyncOp> loading = engine::Scenes::LoadAsync(bank.scene, engine::Scenes::Beside);
    co_await loading;

    SceneObject* creator = engine::FindObject(name);
    Ref sounds = creator ? creator->Get<engine::SoundBank>() : nullptr;
    if (sounds) {
        // This must come before Scenes::Unload, or the object would go away together with its
        // scene.
        engine::KeepAcrossScenes(creator);
        if (fastLoading) sounds->CreateGroups();
        else co_await sounds->CreateGroupsOverTime();
    } else {
        engine::LogError("DSG NOT FOUND: ", name);
    }
    engine::Scenes::Unload(bank.scene);
    // If no sound object was found, this stores null: a later Load can then try again, and Unload
    // still gives back the bundle.
    banks[name].sounds = sounds;
    banks[name].isLoading = false;
    InitSoundGroups();
}

// The loads already run side by side, so waiting for them one after the other takes about as long
// as the slowest. An empty list ends at once.
Routine SoundFxHandler::WaitFor(Loads loads) {
    for (const RoutineHandle& load : loads)
        while (load) co_await NextFrame();
}

// Unloads a bank. If it is still loading, it will be unloaded after the next level.
void SoundFxHandler::Unload(const std::string& name) {
    const Bank* found = banks.Find(name);
    if (!found) return;
    if (found->isLoading) {
        VaskUtil::AddUnique(levelBankNames, name);
        return;
    }
    // The record is copied because found points into banks and must not be used after Erase.
    const Bank bank = *found;
    banks.Erase(name);
    if (bank.sounds) {
        bank.sounds->RemoveGroups();
        engine::Destroy(bank.sounds->object);
    }
    AssetBundleManager::Instance()->UnloadAssetBundle(bank.bundle, true);
}

} // namespace Vask

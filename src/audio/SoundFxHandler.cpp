#include "audio/SoundFxHandler.h"

#include "content/AssetBundleManager.h"
#include "content/DLCUtil.h"
#include "core/VaskUtil.h"
#include "database/LevelData.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/content/Scenes.h"
#include "engine/object/Fields.h"
#include "engine/sound/Sound.h"
#include "engine/sound/SoundBank.h"
#include "engine/text/Utf.h"

namespace Vask {

FIELDS(SoundFxHandler, UpdateBaseMono)

static constexpr char bundlePrefix[] = "sounds_dsgs_";
static constexpr char levelPrefix[] = "LEVEL_";

void SoundFxHandler::OnCreate() {
    Singleton::OnCreate();
    if (Instance() == this) engine::KeepAcrossScenes(object);
}

Routine SoundFxHandler::LoadMasterDSGs(bool fastLoading) {
    Loads loads;
    for (const char* name : {"DSG_MASTER_1", "DSG_MASTER_2", "DSG_MASTER_EXPLOSIONSCRASHES", "DSG_MASTER_PILOTSYSTEM", "DSG_MASTER_UI",
                             "DSG_MASTER_WEAPONS"})
        LoadDsg(loads, name, "", bundlePrefix, fastLoading);
    if (DLCUtil::IsDLCInstalled(DLC::AXIS_DLC))
        for (const char* name : {"DSG_MASTER_AXISCAMPAIGN", "DSG_MASTER_PILOTSYSTEM_AXISCAMPAIGN", "DSG_MASTER_WEAPONS_AXISCAMPAIGN"})
            LoadDsg(loads, name, "", bundlePrefix, fastLoading);
    return WaitFor(std::move(loads));
}

Routine SoundFxHandler::LoadPlaylists(bool fastLoading) {
    Loads loads;
    for (const char* name : {"LOADINGSCREEN", "LOADINGSCREENLOOP", "MAINMENU", "MAINMENULOOP", "STORYBOOK", "SPLASH"})
        LoadDsg(loads, name, "LEVEL_PLAYLIST_", "sounds_playlists_", fastLoading);
    if (DLCUtil::IsDLCInstalled(DLC::AXIS_DLC)) LoadDsg(loads, "STORYBOOK_AXIS", "LEVEL_PLAYLIST_", "sounds_playlists_", fastLoading);
    return WaitFor(std::move(loads));
}

Routine SoundFxHandler::LoadSoundGroup(SoundGroup soundGroup, bool fastLoading) {
    Loads loads;
    LoadDsg(loads, engine::ToText("DSG_", soundGroup), levelPrefix, bundlePrefix, fastLoading);
    return WaitFor(std::move(loads));
}

Routine SoundFxHandler::InitializeLevelSoundsAsync(Ref<LevelData> levelData, bool fastLoading) {
    const std::string side = engine::ToText("DSG_", levelData->campaignSide, "_");
    const std::string place = engine::Format("{0:00}_{1:00}", std::abs(levelData->chapterNumber), std::abs(levelData->levelNumber));
    Loads loads;
    LoadDsg(loads, side + place, levelPrefix, bundlePrefix, fastLoading);
    LoadDsg(loads, side + "GENERAL", levelPrefix, bundlePrefix, fastLoading);
    return WaitFor(std::move(loads));
}

// What was asked for before may still be on its way.
Routine SoundFxHandler::InitAsync() { return LoadMasterDSGs(false); }

void SoundFxHandler::BackToSplashReset() {
    std::erase_if(loadedDSGs, [](const std::string& name) { return name.ends_with("_GENERAL"); });
}

void SoundFxHandler::StopAllSoundFx() {
    for (engine::PlayedSound& sound : engine::Sound::Playing()) sound.Stop();
}

void SoundFxHandler::LoadDsg(Loads& loads, const std::string& dsgName, std::string_view sceneStart, std::string_view bundleStart,
                             bool fastLoading) {
    const std::string sceneName = std::string(sceneStart) + dsgName;
    const std::string bundleName = std::string(bundleStart) + engine::ToLower(sceneName);
    if (!AssetBundleManager::Instance()->AssetBundleExists(bundleName) || !VaskUtil::AddUnique(loadedDSGs, dsgName)) return;
    loads.push_back(Start(LoadDsgInternal(dsgName, sceneName, bundleName, fastLoading)));
}

Routine SoundFxHandler::LoadDsgInternal(std::string dsgName, std::string sceneName, std::string bundleName, bool fastLoading) {
    Ref bundles = AssetBundleManager::Instance();
    if (fastLoading) bundles->LoadAssetBundle(bundleName, AssetBundleLifecycleMode::MANUAL);
    else co_await bundles->LoadAssetBundleAsync(bundleName, AssetBundleLifecycleMode::MANUAL);
    std::shared_ptr<engine::SceneLoading> loading = engine::Scenes::LoadAsync(sceneName, engine::Scenes::Beside);
    co_await std::static_pointer_cast<engine::AsyncOp>(loading);

    SceneObject* bank = engine::FindObject(dsgName);
    if (!bank) {
        engine::LogError("DSG NOT FOUND: ", dsgName);
        co_return;
    }
    engine::KeepAcrossScenes(bank);
    engine::Scenes::Unload(sceneName);
    Ref sounds = bank->Get<engine::SoundBank>();
    if (fastLoading) sounds->CreateGroups();
    else co_await sounds->CreateGroupsOverTime();
}

Routine SoundFxHandler::WaitFor(Loads loads) {
    for (const RoutineHandle& load : loads)
        while (load) co_await NextFrame();
}

} // namespace Vask

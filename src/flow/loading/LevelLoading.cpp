/*
 * Splits the loading of a level into coroutine steps that must run in the order of their list.
 * Sounds, music, effects, level data and the background come first, then the caller's step that
 * opens the game scene, then the setup of the level and the wait for sounds. The steps share the
 * level in the global controller, the list of pending sounds and the name of the open map's
 * bundle, which CloseMap needs later.
 */
#include "flow/loading/LevelLoading.h"

#include "audio/SfxBackgroundLoader.h"
#include "audio/SnippetsHandler.h"
#include "audio/SoundFxHandler.h"
#include "content/ResourceUtil.h"
#include "core/types/GameConstants.h"
#include "database/DatabaseLoadingHelper.h"
#include "database/levels/LevelData.h"
#include "engine/text/Utf.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "world/background/LevelBackgroundLayer.h"
#include "world/effects/EffectsPool.h"

#include <stdexcept>

namespace Vask {

static Ref<LevelData> Level() { return GlobalController::Instance()->levelDataToLoad; }

std::vector<LevelLoading::Step> LevelLoading::Steps(const Step& openGameScene) {
    using Member = Routine (LevelLoading::*)();
    std::vector<Step> steps;
    const auto add = [&](std::initializer_list<Member> members) {
        // Each step keeps a pointer to this object, which must therefore outlive the list.
        for (Member member : members) steps.emplace_back([this, member] { return (this->*member)(); });
    };
    add({&LevelLoading::LoadSounds, &LevelLoading::PrepareMusic, &LevelLoading::InitializeEffectsPool,
         &LevelLoading::LoadCutsceneData, &LevelLoading::LoadBossData, &LevelLoading::LoadMap, &LevelLoading::FindMap});
    // Stands before SetUpLevel, which uses the GameController without a test for null. An empty
    // step is left out.
    if (openGameScene) steps.push_back(openGameScene);
    add({&LevelLoading::SetUpLevel, &LevelLoading::FinishSounds, &LevelLoading::WaitForClips});
    return steps;
}

// Keeps the routines instead of awaiting them, so the steps in between need not wait for the
// sounds. FinishSounds awaits them near the end.
Routine LevelLoading::LoadSounds() {
    Ref handler = SoundFxHandler::Instance();
    if (!handler) co_return;
    for (SoundGroup engines : {SoundGroup::JET_HEAVY, SoundGroup::JET_LIGHT, SoundGroup::PROPELLER_HEAVY, SoundGroup::PROPELLER_LIGHT})
        sounds.push_back(handler->LoadSoundGroup(engines, false));
    sounds.push_back(handler->InitializeLevelSoundsAsync(Level(), false));
}

Routine LevelLoading::PrepareMusic() {
    Ref music = SnippetsHandler::Instance();
    if (!music) co_return;
    co_await music->InitializeAsync(Level());
    // Music is ready when the counter reaches 3; a counter of 1 shows a third of the progress.
    for (; music->setupCounter < 3; co_await NextFrame()) showProgress(float(music->setupCounter) / 3);
}

// Fills the effects pool if there is one. The first level has none yet: its game scene brings the pool, which then stays.
Routine LevelLoading::InitializeEffectsPool() {
    Ref pool = EffectsPool::Instance();
    if (!pool) co_return;
    co_await pool->InitializeAsync();
    showProgress(pool->InitializeProgress);
}

Routine LevelLoading::LoadCutsceneData() {
    DatabaseLoadingHelper::Instance()->LoadAssetsOfTypeCutscene(*Level());
    showProgress(1);
    co_return;
}

Routine LevelLoading::LoadBossData() {
    DatabaseLoadingHelper::Instance()->LoadAssetsOfTypeBoss(*Level());
    showProgress(1);
    co_return;
}

Routine LevelLoading::LoadMap() {
    const std::string scene = GameConstants::GetSceneNameByLevelPath(Level()->prefabPath, Level()->campaignSide);
    // The bundle is named after the last part of the scene's path, in lower case: "maps/Desert"
    // gives "backgrounds_desert". Without a slash, rfind returns npos, adding 1 wraps to 0, and
    // the whole name is used.
    openMap = "backgrounds_" + engine::ToLower(std::string_view(scene).substr(scene.rfind('/') + 1));
    co_await AssetBundleManager::Instance()->LoadAssetBundleAsync(*openMap, AssetBundleLifecycleMode::MANUAL);
    std::shared_ptr<engine::AsyncOp> loading = ResourceUtil::LoadSceneAsync(scene, engine::Scenes::Beside);
    for (; !loading->IsDone(); co_await NextFrame()) showProgress(loading->Progress());
    co_await NextFrame();
}

Routine LevelLoading::FindMap() {
    auto* layer = engine::FindAnywhere<LevelBackgroundLayer>();
    if (!layer) throw std::runtime_error("the background has no LevelBackgroundLayer");
    // Keeps the topmost object above the layer, so that others can reach the whole background
    // through it.
    GlobalController::Instance()->levelPrefab = &layer->object->Root();
    co_await NextFrame();
    showProgress(1);
}

void LevelLoading::CloseMap() {
    // Taking the name out of openMap makes a second call do nothing, as does a call before any map
    // was loaded.
    const std::string map = std::exchange(*openMap, {});
    if (!map.empty()) AssetBundleManager::Instance()->UnloadAssetBundle(map, true);
}

Routine LevelLoading::SetUpLevel() { return GameController::Instance()->InitializeAsync(Level()); }

Routine LevelLoading::FinishSounds() {
    for (Routine& operation : sounds) co_await std::move(operation);
    // The routines were moved from while being awaited, so the list must be empty before
    // LoadSounds fills it again.
    sounds.clear();
}

Routine LevelLoading::WaitForClips() {
    // Without a loader in the scenes there are no clips to wait for, and the step ends at once.
    Ref clips = engine::FindAnywhere<SfxBackgroundLoader>();
    if (!clips) co_return;
    clips->StartCounting();
    for (; !clips->AllClipsLoaded; co_await NextFrame()) showProgress(clips->Progress);
    showProgress(1);
}

} // namespace Vask

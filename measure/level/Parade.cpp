// The most crowded seconds of the parade in the game itself, without drawing, beside the same sky without enemies.

#include "../Allocations.h"
#include "core/update/FrameOrder.h"
#include "database/levels/LevelData.h"
#include "engine/app/App.h"
#include "engine/app/Frame.h"
#include "engine/base/Application.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/base/Static.h"
#include "engine/content/Assets.h"
#include "engine/content/Loading.h"
#include "engine/content/Scenes.h"
#include "engine/draw/Screen.h"
#include "flow/game/GameController.h"
#include "flow/loading/LevelLoadingHelper.h"
#include "level/timeline/LevelExecutionManager.h"
#include "units/pools/ActiveBattleParticipants.h"

#include <benchmark/benchmark.h>

#include <filesystem>

using namespace engine;
using namespace Vask;

namespace {

constexpr int framesUntilFull = 6 * 60, measuredFrames = 4 * 60;

/// The take-off and the crowd, which stays for a minute.
void KeepTheCrowd(LevelData& level, bool withEnemies) {
    LevelBlockData crowd = *std::ranges::find(level.blocks, "All together", &LevelBlockData::caption);
    if (!withEnemies) std::erase_if(crowd.elements, [](const LevelBlockElement& element) { return bool(element.spawnUnit); });
    crowd.delayToNext = 60;
    level.blocks = {level.blocks.front(), crowd};
}

bool OpenParade(bool withEnemies) {
    Frame::Reset();
    ResetStatics();
    SetContentFolder(std::filesystem::read_symlink("/proc/self/exe").replace_filename("content").string());
    App::OpenAllBundles();
    const Asset* parade = Assets::Load<LevelData>("Assets/DLC/AxisCampaign/Resource/Database/LevelData/LEVEL_PARADE.asset");
    if (!parade) return false;
    Application::SetHeadless(true);
    Loading::SetSpread(false);
    Random::Play().Seed(1);
    Screen::width = 1280;
    Screen::height = 720;
    SetFrameOrder();
    LevelLoadingHelper::wishes = LevelWishes{.level = parade->guid, .changeLevel = [=](LevelData& level) { KeepTheCrowd(level, withEnemies); }};
    Scenes::Load("GameScene_Phone", Scenes::Alone);
    Ref game = GameController::Instance();
    for (int patience = 60 * 60; game && patience > 0; --patience) {
        if (game->isInitialized && game->levelExecutionManager->GetCurrentBlockIndex() == 1) return true;
        Frame::Step();
    }
    return false;
}

void Fly(benchmark::State& state, bool withEnemies) {
    const LogCapture quiet;
    if (!OpenParade(withEnemies)) return state.SkipWithError("the parade does not begin");
    for (int i = 0; i < framesUntilFull; ++i) Frame::Step();
    state.counters["enemies"] = GameController::Instance()->activeBattleParticipants->GetEnemiesCountOnPlayerAltitude();
    const std::size_t atFirst = Allocations();
    int askingFrames = 0;
    for (auto _ : state) {
        const std::size_t before = Allocations();
        Frame::Step();
        askingFrames += Allocations() != before;
    }
    state.counters["allocations"] = double(Allocations() - atFirst);
    state.counters["in_frames"] = askingFrames;
    Frame::Reset();
    ResetStatics();
}

void parade_crowd(benchmark::State& state) { Fly(state, true); }
void parade_crowd_reference(benchmark::State& state) { Fly(state, false); }

BENCHMARK(parade_crowd)->Iterations(measuredFrames)->Unit(benchmark::kMicrosecond);
BENCHMARK(parade_crowd_reference)->Iterations(measuredFrames)->Unit(benchmark::kMicrosecond);

} // namespace

// The most crowded seconds of the parade in the game itself, without drawing, beside the same sky without enemies.

#include "../Allocations.h"
#include "../OpenLevel.h"
#include "engine/app/Frame.h"
#include "engine/base/Log.h"
#include "flow/game/GameController.h"
#include "units/pools/ActiveBattleParticipants.h"

#include <benchmark/benchmark.h>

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

void Fly(benchmark::State& state, bool withEnemies) {
    const LogCapture quiet;
    const auto change = [=](LevelData& level) { KeepTheCrowd(level, withEnemies); };
    if (!OpenLevel("Assets/DLC/AxisCampaign/Resource/Database/LevelData/LEVEL_PARADE.asset", change)) return state.SkipWithError("the parade does not begin");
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
    CloseLevel();
}

void parade_crowd(benchmark::State& state) { Fly(state, true); }
void parade_crowd_reference(benchmark::State& state) { Fly(state, false); }

BENCHMARK(parade_crowd)->Iterations(measuredFrames)->Unit(benchmark::kMicrosecond);
BENCHMARK(parade_crowd_reference)->Iterations(measuredFrames)->Unit(benchmark::kMicrosecond);

} // namespace

// Measures whole frames of the game, without drawing, while 500 medals sink down the screen. For comparison, the reference
// has no medals.

#include "../Allocations.h"
#include "../OpenLevel.h"
#include "engine/app/Frame.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "flow/game/GameController.h"
#include "missions/drops/Drop.h"
#include "missions/drops/DropManager.h"
#include "save/profile/UserProfile.h"

#include <benchmark/benchmark.h>

using namespace engine;
using namespace Vask;

namespace {

void KeepTheTakeOff(LevelData& level) {
    level.blocks.resize(2);
    level.blocks[1].elements = {level.blocks[0].elements.back()};
    level.blocks[1].delayToNext = 600;
}

// Measures frames with `count` medals. They start in the upper half of the screen, so that the player collects none
// of them during the measurement.
void SinkMedals(benchmark::State& state, int count) {
    const LogCapture quiet;
    if (!OpenLevel("Assets/Resource/Database/LevelData/LEVEL_ALLIES_01_01.asset", {.level = {}, .changeLevel = &KeepTheTakeOff}))
        return state.SkipWithError("the level does not begin");
    UserProfile::Instance()->showTutorials = false;
    for (int i = 0; i < 40 * 60; ++i) Frame::Step();        // until the dialogue and explanations of the start are over
    for (int i = 0; i < count; ++i) {
        const Vec3 place(Random::Play().Float(-8, 8), Random::Play().Float(3, 5), 0);
        GameController::Instance()->dropManager->DropSpecificItems({DropItem::Some(DropType::MEDAL, 1)}, place, nullptr, false, {});
    }
    for (int i = 0; i < 25; ++i) Frame::Step();
    std::size_t allocations = 0;
    for (auto _ : state) {
        const std::size_t before = Allocations();
        Frame::Step();
        allocations += Allocations() - before;
    }
    state.counters["allocations"] = double(allocations);
    state.counters["medals"] = double(FindAllAnywhere<Drop>(ActiveOnly).size());
    CloseLevel();
}

void medals_500(benchmark::State& state) { SinkMedals(state, 500); }
void medals_500_reference(benchmark::State& state) { SinkMedals(state, 0); }

BENCHMARK(medals_500)->Iterations(60)->Unit(benchmark::kMicrosecond);
BENCHMARK(medals_500_reference)->Iterations(60)->Unit(benchmark::kMicrosecond);

} // namespace

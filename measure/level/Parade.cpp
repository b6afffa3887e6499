// Measures whole frames of the game, without drawing, in two situations:
// - the most crowded seconds of the parade, which is a test level with every enemy; for comparison, the reference has no enemies
// - four players who use all their skills; for comparison, the reference has no skills

#include "../Allocations.h"
#include "../OpenLevel.h"
#include "database/levels/LevelData.h"
#include "engine/app/Frame.h"
#include "engine/base/Log.h"
#include "flow/game/GameController.h"
#include "level/timeline/LevelExecutionManager.h"
#include "tools/flight/SkillBarrage.h"
#include "tools/flight/TestPilot.h"
#include "units/pools/ActiveBattleParticipants.h"

#include <benchmark/benchmark.h>

using namespace engine;
using namespace Vask;

namespace {

constexpr int framesUntilFull = 6 * 60, measuredFrames = 4 * 60, framesOfFight = 40 * 60;

/// Shortens the parade to its take-off and the section in which all enemies come together, and makes this section last a minute.
/// Without `withEnemies`, no enemies come.
void KeepTheCrowd(LevelData& level, bool withEnemies) {
    LevelBlockData crowd = *std::ranges::find(level.blocks, "All together", &LevelBlockData::caption);
    if (!withEnemies) std::erase_if(crowd.elements, [](const LevelBlockElement& element) { return bool(element.spawnUnit); });
    crowd.delayToNext = 60;
    level.blocks = {level.blocks.front(), crowd};
}

bool OpenParade(std::string_view name, LevelWishes wishes, std::string_view skills = "none") {
    return OpenLevel(ToText("Assets/DLC/AxisCampaign/Resource/Database/LevelData/", name, ".asset"), wishes, skills);
}

void Fly(benchmark::State& state, bool withEnemies) {
    const LogCapture quiet;
    const auto change = [=](LevelData& level) { KeepTheCrowd(level, withEnemies); };
    if (!OpenParade("LEVEL_PARADE", {.level = {}, .changeLevel = change})) return state.SkipWithError("the parade does not begin");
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

void Fight(benchmark::State& state, std::string_view name, std::string_view skills) {
    const LogCapture quiet;
    const auto prolong = [](LevelData& level) { SkillBarrage::Prolong(level, 5); };
    if (!OpenParade(name, {.level = {}, .players = 4, .changeLevel = prolong}, skills)) return state.SkipWithError("the parade does not begin");
    SceneObject* flight = SceneObject::Make("Test flight");
    flight->Add<SkillBarrage>();
    flight->Add<TestPilot>()->aim = PilotAim::TOUR;
    for (int i = 0; i < framesUntilFull; ++i) Frame::Step();
    for (auto _ : state) Frame::Step();
    CloseLevel();
}

void skills_allies(benchmark::State& state) { Fight(state, "LEVEL_PARADE_SKILLS", "all"); }
void skills_allies_reference(benchmark::State& state) { Fight(state, "LEVEL_PARADE_SKILLS", "none"); }
void skills_axis(benchmark::State& state) { Fight(state, "LEVEL_PARADE_SKILLS_AXIS", "all"); }
void skills_axis_reference(benchmark::State& state) { Fight(state, "LEVEL_PARADE_SKILLS_AXIS", "none"); }

BENCHMARK(skills_allies)->Iterations(framesOfFight)->Unit(benchmark::kMicrosecond);
BENCHMARK(skills_allies_reference)->Iterations(framesOfFight)->Unit(benchmark::kMicrosecond);
BENCHMARK(skills_axis)->Iterations(framesOfFight)->Unit(benchmark::kMicrosecond);
BENCHMARK(skills_axis_reference)->Iterations(framesOfFight)->Unit(benchmark::kMicrosecond);
BENCHMARK(parade_crowd)->Iterations(measuredFrames)->Unit(benchmark::kMicrosecond);
BENCHMARK(parade_crowd_reference)->Iterations(measuredFrames)->Unit(benchmark::kMicrosecond);

} // namespace

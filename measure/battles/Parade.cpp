// Measures whole frames, up to what the graphics device gets, in the test levels with every enemy and every skill.

#include "../OpenLevel.h"
#include "database/levels/LevelData.h"
#include "engine/app/Frame.h"
#include "engine/base/Text.h"
#include "engine/draw/DrawList.h"
#include "engine/draw/Drawing.h"
#include "tools/flight/SkillBarrage.h"
#include "tools/flight/TestPilot.h"

#include <benchmark/benchmark.h>

using namespace engine;
using namespace Vask;

namespace {

constexpr int framesUntilFull = 6 * 60;

void Step() {
    Frame::Step();
    Drawing::Gather();
}

/// Shortens the parade to its take-off and the section in which all enemies come together, and makes this section last a minute.
void KeepTheCrowd(LevelData& level) {
    LevelBlockData crowd = *std::ranges::find(level.blocks, "All together", &LevelBlockData::caption);
    crowd.delayToNext = 60;
    level.blocks = {level.blocks.front(), crowd};
}

void OpenParade(std::string_view name, LevelWishes wishes, std::string_view skills = "none") {
    OpenLevel(ToText("Assets/DLC/AxisCampaign/Resource/Database/LevelData/", name, ".asset"), wishes, skills);
}

void Crowd(benchmark::State& state) {
    OpenParade("LEVEL_PARADE", {.level = {}, .changeLevel = KeepTheCrowd});
    for (int i = 0; i < framesUntilFull; ++i) Step();
    for (auto _ : state) Step();
    CloseLevel();
}

void Skills(benchmark::State& state, std::string_view level) {
    const auto prolong = [](LevelData& level) { SkillBarrage::Prolong(level, 5); };
    OpenParade(level, {.level = {}, .players = 4, .changeLevel = prolong}, "all");
    SceneObject* flight = SceneObject::Make("Test flight");
    flight->Add<SkillBarrage>();
    flight->Add<TestPilot>()->aim = PilotAim::TOUR;
    for (int i = 0; i < framesUntilFull; ++i) Step();
    for (auto _ : state) Step();
    CloseLevel();
}

BENCHMARK(Crowd)->Name("a parade of 29 enemies")->Iterations(4 * 60);
BENCHMARK_CAPTURE(Skills, allies, "LEVEL_PARADE_SKILLS")
    ->Name("four allied players with all skills")->Iterations(40 * 60)->Repetitions(1);
BENCHMARK_CAPTURE(Skills, axis, "LEVEL_PARADE_SKILLS_AXIS")
    ->Name("four axis players with all skills")->Iterations(40 * 60)->Repetitions(1);

} // namespace

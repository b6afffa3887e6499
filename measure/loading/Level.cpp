#include "../OpenLevel.h"

#include <benchmark/benchmark.h>

// Players wait longer, because a game with a window also decodes pictures.
static void Level(benchmark::State& state) {
    for (auto _ : state) {
        LoadLevel("Assets/Resource/Database/LevelData/LEVEL_ALLIES_01_01.asset", {});
        state.PauseTiming();
        CloseLevel();
        state.ResumeTiming();
    }
}

BENCHMARK(Level)->Name("starting in the first level, without pictures")->Unit(benchmark::kSecond);

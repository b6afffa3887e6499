#include "engine/base/Files.h"
#include "engine/base/Log.h"

#include <benchmark/benchmark.h>

#include <cstdio>

namespace {

/// Prints a line for each measurement as soon as it is done: the time of its fastest repetition, and how much of a frame that is.
/// Measurements in seconds are of something that players wait for, and count as part of a second. A measurement named "a: b" is for
/// comparison with "a", and its line has only "b".
class Table : public benchmark::BenchmarkReporter {
public:
    bool ReportContext(const Context&) override {
        std::puts("All measurements take half a minute. A frame lasts 16.7 ms. The work of a graphics card is not measured.\n"
                  "Indented lines are for comparison: another way to do the same, or another size.\n");
        return true;
    }

    void ReportRuns(const std::vector<Run>& runs) override {
        const Run& first = runs.front();
        if (first.run_type == Run::RT_Aggregate) return;
        double seconds = 1e9;
        for (const Run& run : runs) seconds = std::min(seconds, run.cpu_accumulated_time / double(run.iterations));

        const std::string& name = first.run_name.function_name;
        // The library reports failures differently in each version, but the time of a failed run is always 0.
        if (first.real_accumulated_time == 0) throw std::runtime_error(name + " has failed");
        const bool isWaiting = first.time_unit == benchmark::kSecond;
        if (const std::size_t colon = name.find(": "); colon != name.npos)
            std::printf("    %-42s %8.3f ms\n", name.c_str() + colon + 2, seconds * 1000);
        else
            std::printf("%-46s %8.3f ms %5.1f %% of a %s\n", name.c_str(), seconds * 1000, seconds * (isWaiting ? 100 : 6000),
                        isWaiting ? "second" : "frame");
        std::fflush(stdout);
    }
};

} // namespace

int main(int argc, char** argv) {
    benchmark::Initialize(&argc, argv);
    if (benchmark::ReportUnrecognizedArguments(argc, argv)) return 1;
    const engine::LogCapture quiet;         // the game's log would come between the lines of the table
    Table table;
    const std::size_t measured = benchmark::RunSpecifiedBenchmarks(&table);
    engine::RemovePath(engine::DataFolder());       // the saves and the content that measurements have made
    return measured == 0;
}

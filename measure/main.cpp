#include <benchmark/benchmark.h>

#include <cstdio>
#include <tuple>

namespace {

/// Shows the fastest repetition of each measurement. Many measurements have a reference, mostly the plainest code for the same
/// work. At the end, shows the reference's time divided by the measurement's own time.
class PairReporter : public benchmark::ConsoleReporter {
public:
    PairReporter() : ConsoleReporter(OO_None) {}

    // Prints nothing about the machine, because only the ratios at the end count.
    bool ReportContext(const Context& context) override {
        name_field_width_ = context.name_field_width;
        return true;
    }

    void ReportRuns(const std::vector<Run>& runs) override {
        const Run* fastest = nullptr;
        for (const Run& run : runs) {
            if (run.run_type != Run::RT_Iteration) continue;
            // The library reports failures differently in each version, but the time of a failed run is always 0.
            if (run.real_accumulated_time == 0) hasFailed = true;
            if (!fastest || Seconds(run) < Seconds(*fastest)) fastest = &run;
        }
        if (fastest) shown.push_back(*fastest);
    }

    void Finalize() override {
        std::sort(shown.begin(), shown.end(), [](const Run& a, const Run& b) {
            return std::tie(a.family_index, a.per_family_instance_index) < std::tie(b.family_index, b.per_family_instance_index);
        });
        std::map<std::string, double> seconds;
        for (const Run& run : shown) seconds[run.run_name.function_name + "/" + run.run_name.args] = Seconds(run);

        ConsoleReporter::ReportRuns(shown);
        std::puts("");
        for (const Run& run : shown) {
            const auto& [name, args] = std::tie(run.run_name.function_name, run.run_name.args);
            auto reference = seconds.find(name + "_reference/" + args);
            if (reference == seconds.end()) continue;
            std::printf("%s%s%s … ratio %.2f\n", name.c_str(), args.empty() ? "" : "/", args.c_str(),
                        reference->second / Seconds(run));
        }
    }

    bool hasFailed = false;

private:
    static double Seconds(const Run& run) {
        bool isWallClock = run.run_name.time_type == "real_time";
        return (isWallClock ? run.real_accumulated_time : run.cpu_accumulated_time) / double(run.iterations);
    }

    std::vector<Run> shown;
};

} // namespace

int main(int argc, char** argv) {
    benchmark::Initialize(&argc, argv);
    if (benchmark::ReportUnrecognizedArguments(argc, argv)) return 1;
    PairReporter reporter;
    std::size_t count = benchmark::RunSpecifiedBenchmarks(&reporter);
    return count == 0 || reporter.hasFailed;
}

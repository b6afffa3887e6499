/*
 * Renders each recipe, prints a line of measurements for each sound and saves it as a WAV file.
 * Problems are collected over all recipes and printed last, so one faulty recipe does not keep the
 * others from being heard.
 */
#include "packer/synth/Listen.h"

#include "packer/synth/SoundFile.h"
#include "packer/synth/Synth.h"

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <fmt/core.h>
#include <fstream>
#include <iterator>

namespace packer {
namespace {

void Describe(const Sound& sound) {
    double power = 0;
    float peak = 0;
    for (float x : sound.samples) {
        power += double(x) * x;
        peak = std::max(peak, std::abs(x));
    }
    // An empty sound is divided by 1 instead of 0.
    const double mean = power / std::max<size_t>(sound.samples.size(), 1);
    // The small addends keep the logarithms finite: silence shows as -120 dB in both columns, and
    // a peak of 1 as 0 dB.
    fmt::print("{:<28}{:6.2f} s  peak {:5.1f} dB  mean {:5.1f} dB{}\n", sound.name, sound.Seconds(),
               20 * std::log10(peak + 1e-6f), 10 * std::log10(mean + 1e-12), sound.loops ? "  loop" : "");
}

}

int Listen(const std::vector<std::string>& recipes, const std::string& folder) {
    std::filesystem::create_directories(folder);
    SoundProblems problems;
    for (const std::string& recipe : recipes) {
        std::ifstream stream(recipe);
        if (!stream) problems.push_back({recipe, 0, "", "there is no such file"});
        const std::string text{std::istreambuf_iterator<char>(stream), {}};
        for (const Sound& sound : stream ? Synthesise(text, recipe, problems) : std::vector<Sound>()) {
            Describe(sound);
            std::ofstream(std::filesystem::path(folder) / (sound.name + ".wav"), std::ios::binary) << WavOf(sound);
        }
    }
    for (const SoundProblem& problem : problems) fmt::print("{}\n", problem.Line());
    return problems.empty() ? 0 : 1;
}

}

#include "packer/Recipes.h"

#include "packer/synth/SoundFile.h"
#include "packer/synth/Synth.h"

#include "engine/base/Files.h"
#include "engine/content/BundleFile.h"

#include <atomic>
#include <thread>

namespace packer {

namespace {

struct Played {
    std::string name;
    std::string file;
};

std::vector<Played> Play(Recipe& recipe) {
    SoundProblems problems;
    std::vector<Played> played;
    for (const Sound& sound : Synthesise(recipe.texts[0], recipe.file, problems))
        played.push_back({sound.name, FileOf(sound)});
    for (const SoundProblem& problem : problems) recipe.problems.push_back(problem.Line());
    return played;
}

} // namespace

void Recipe::Read() {
    texts.push_back(engine::ReadFile(file).value_or(""));
    for (const std::string& used : FilesUsedBy(texts[0], file)) texts.push_back(engine::ReadFile(used).value_or(""));
}

void PlayRecipes(const std::vector<Recipe*>& recipes) {
    std::vector<std::vector<Played>> played(recipes.size());
    std::atomic<std::size_t> next = 0;
    auto work = [&] {
        for (std::size_t i; (i = next++) < recipes.size();) played[i] = Play(*recipes[i]);
    };
    std::vector<std::jthread> workers;
    const std::size_t most = std::min<std::size_t>(recipes.size(), std::thread::hardware_concurrency());
    while (workers.size() + 1 < most) workers.emplace_back(work);
    work();
    workers.clear();
    for (std::size_t i = 0; i < recipes.size(); ++i) {
        engine::BundleWriter writer;
        for (const Played& sound : played[i])
            writer.Add(recipes[i]->path + "/" + sound.name + ".wav", "", "AudioClip", {}, sound.file);
        if (!played[i].empty()) recipes[i]->packed = writer.Finish();
    }
}

} // namespace packer

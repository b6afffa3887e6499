/*
 * Synthesises the sounds of a recipe into a bundle, or takes the bundle from the cache. Play forms
 * the key with AddRecipeTo, so a change to the recipe or to a file it uses leads to a new
 * synthesis.
 */
#include "packer/Recipes.h"

#include "packer/Cache.h"
#include "packer/Makers.h"
#include "packer/synth/SoundFile.h"
#include "packer/synth/Synth.h"

#include "engine/base/Files.h"
#include "engine/content/BundleFile.h"

namespace packer {

void AddRecipeTo(Digest& digest, const std::string& file) {
    // A file that cannot be read counts as an empty text, here and in Play.
    const std::string text = engine::ReadFile(file).value_or("");
    digest.Add(engine::PathName(file)).Add(text);
    for (const std::string& used : FilesUsedBy(text, file)) digest.Add(engine::ReadFile(used).value_or(""));
}

void Recipe::Play(Cache& cache) {
    Digest digest;
    AddRecipeTo(digest.Add(makers::sounds).Add(path), file);
    packed = cache.GetOrMake(digest.Text(), [&](bool& isGood) {
        SoundProblems found;
        const std::vector<Sound> sounds = Synthesise(engine::ReadFile(file).value_or(""), file, found);
        for (const SoundProblem& problem : found) problems.push_back(problem.Line());
        // A result with problems is not good, since a bundle from the cache would come without its
        // messages.
        isGood = found.empty();
        engine::BundleWriter writer;
        for (const Sound& sound : sounds) writer.Add(path + "/" + sound.name + ".wav", "", "AudioClip", {}, FileOf(sound));
        // Without sounds the result is an empty string and not an empty bundle, so callers can
        // test `packed`.
        return sounds.empty() ? std::string() : writer.Finish();
    });
}

} // namespace packer

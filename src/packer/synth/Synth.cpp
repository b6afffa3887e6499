/*
 * Turns the text of a recipe into sounds. The fields present decide whether it is read as a song,
 * a band or an effect, and it is played only if reading found no problems. Each take of an effect
 * plays a varied copy of its patch, passes through the patch's finish, is trimmed or cut to one
 * turn of its loop, and is scaled to the wanted peak last.
 */
#include "packer/synth/Synth.h"

#include "packer/synth/Fields.h"
#include "packer/synth/Patch.h"
#include "packer/synth/Song.h"

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <fmt/core.h>
#include <tuple>

namespace packer {
namespace {

/// A sound effect: a patch played once, or several times with small differences.
struct Effect {
    Patch patch;
    float length = 0;         // seconds that the layers are held, or of the loop; 0: until all is silent
    bool loops = false, stereo = false;
    float peak = -1;          // decibels of the loudest sample
    int variations = 1;
    float varyPitch = 0.6f, varyLevel = 1.5f, varyTime = 0;    // semitones, decibels, seconds; either way

    void Read(Fields& fields);
    Sound Play(const std::string& name, int take) const;

private:
    Patch Varied(int take) const;
};

void Effect::Read(Fields& fields) {
    fields.Read("length", length, {0.01f, 120});
    fields.Read("loop", loops);
    fields.Read("stereo", stereo);
    fields.Read("peak", peak, {-60, 0});
    fields.Read("variations", variations, {1, 16});
    if (fields.Has("vary")) {
        Fields vary = fields.Inner("vary");
        vary.Read("pitch", varyPitch, {0, 24});
        vary.Read("level", varyLevel, {0, 24});
        vary.Read("time", varyTime, {0, 1});
    }
    patch.Read(fields);
    if (length == 0 && loops) fields.Complain("loop", "a loop needs a \"length\" in seconds");
    // With neither a length nor layers that end, a sound played once would have no end.
    if (length == 0 && !loops && fields.Clean() && !patch.EndsByItself())
        fields.Complain("layers", "give each layer a \"decay\" or a \"length\", or the sound a \"length\"");
}

Patch Effect::Varied(int take) const {
    Patch varied = patch;
    // The seed depends on nothing but the take, so the same recipe gives the same variations each
    // time.
    Random random(4000 + take);
    for (Layer& layer : varied.layers) {
        const float pitch = varyPitch * random.Next();
        const float level = varyLevel * random.Next();
        const float time = varyTime * random.Next();
        if (take == 0) continue;      // the first take is the recipe as it is written
        for (auto& point : layer.transpose.points) point.value += pitch;
        for (auto& point : layer.level.points) point.value += level;
        for (auto& hit : layer.hits) hit.first = std::max(0.0f, hit.first + time);
        // Filters follow the pitch by the same ratio, to keep their place relative to the tone: 12
        // semitones up give exp2(1) = 2, 12 down give 0.5.
        for (Curve* filter : {&layer.colour.high, &layer.colour.low, &layer.colour.band})
            for (auto& point : filter->points) point.value *= std::exp2(pitch / 12);
    }
    return varied;
}

Sound Effect::Play(const std::string& name, int take) const {
    const size_t whole = Samples(length);
    Note note;
    // Each take has a seed of its own: 1, 98, 195 and so on.
    note.seed = 1 + 97 * take;
    note.length = loops ? 0 : length;
    if (loops) {
        note.loop = length;
        // A loop of 1 second with a tail of 2.5 gives 2 + 2 = 4 turns. Read complains about a loop
        // without a length, so the divisor is not 0 here.
        note.turns = 2 + int(patch.Tail() / length);     // by the last turn filters and echoes have settled
    }
    Stereo signal = Varied(take).Play(note);
    // The finish thus gets the same peak however many layers add up. The lower bound keeps silence
    // from a division by zero.
    signal.Scale(1 / std::max(signal.Peak(), 0.0001f));
    // A loop becomes an exact number of turns, so that its last one can be cut out; other sounds
    // get room for their tail to ring out.
    signal.Resize(loops ? note.turns * whole : signal.Size() + Samples(patch.Tail()));
    const Span span{signal.Size(), loops ? whole : 0};
    patch.Finish(signal, span);
    RemoveRumble(signal, span);
    if (loops) {
        signal.KeepLastTurn(whole);
    } else {
        // A thousandth of the peak is 60 decibels below it. Frames at the end are dropped only
        // where both channels are quieter than that.
        const float silence = 0.001f * signal.Peak();
        size_t end = signal.Size();
        while (end > 1 && std::abs(signal.left[end - 1]) < silence && std::abs(signal.right[end - 1]) < silence) end--;
        signal.Resize(end);
        // Fades out the last 0.01 seconds, or all of a shorter sound. The last frame is multiplied
        // by 0, so the cut makes no click.
        const size_t fade = std::min<size_t>(end, Samples(0.01f));
        for (size_t i = 0; i < fade; i++) {
            signal.left[end - 1 - i] *= i / float(fade);
            signal.right[end - 1 - i] *= i / float(fade);
        }
    }
    // Take 0 keeps the plain name and take 1 gets "_2".
    Sound sound{take ? fmt::format("{}_{}", name, take + 1) : name, sampleRate, stereo ? 2 : 1, loops, {}};
    sound.samples.reserve(signal.Size() * sound.channels);
    for (size_t i = 0; i < signal.Size(); i++) {
        if (stereo) sound.samples.insert(sound.samples.end(), {signal.left[i], signal.right[i]});
        else sound.samples.push_back(0.5f * (signal.left[i] + signal.right[i]));
    }
    // Measured only now, because mixing to mono can change the peak: 1 on the left and −1 on the
    // right cancel out. As all takes end at the same peak, varied levels change the balance of the
    // layers rather than the loudness of a take.
    float loudest = 0.0001f;
    for (float x : sound.samples) loudest = std::max(loudest, std::abs(x));
    for (float& x : sound.samples) x *= Gain(peak) / loudest;
    return sound;
}

}

std::string SoundProblem::Line() const {
    return file + (line > 0 ? fmt::format(":{}", line) : "") + ": " + (field.empty() ? "" : field + ": ") + text;
}

std::vector<Sound> Synthesise(const std::string& recipe, const std::string& file, SoundProblems& problems) {
    // Gathered apart from the caller's list, so that problems of earlier recipes neither keep this
    // one from playing nor get sorted again.
    SoundProblems found;
    Song song;
    Effect effect;
    enum { Music, Band, Noise } kind = Noise;
    {
        Fields fields(recipe, file, found);
        // Songs are asked for first, since a song may hold instruments too; instruments alone make
        // a band.
        kind = fields.Has("pieces") || fields.Has("patterns") ? Music : fields.Has("instruments") ? Band : Noise;
        if (kind == Music) song.Read(fields);
        else if (kind == Band) song.ReadBand(fields);
        else if (found.empty()) effect.Read(fields);
        else fields.Names();        // otherwise each field would be reported as unknown
    }
    // Stable, so problems on the same line stay in the order in which they were found.
    std::stable_sort(found.begin(), found.end(), [](const SoundProblem& a, const SoundProblem& b) {
        return std::tie(a.file, a.line) < std::tie(b.file, b.line);
    });
    problems.insert(problems.end(), found.begin(), found.end());
    // A band has nothing to play by itself; it is read only to find its problems.
    if (!found.empty() || kind == Band) return {};
    if (kind == Music) return song.Play();

    std::vector<Sound> takes;
    const std::string name = std::filesystem::path(file).stem();
    for (int take = 0; take < effect.variations; take++) takes.push_back(effect.Play(name, take));
    return takes;
}

std::vector<std::string> FilesUsedBy(const std::string& recipe, const std::string& file) {
    // Dropped here, because Synthesise reads the same text and reports them.
    SoundProblems reportedLater;
    Fields fields(recipe, file, reportedLater);
    std::string band;
    fields.Read("band", band);
    if (band.empty()) return {};
    // The band's path is relative to the recipe's folder: "band.yaml" named in "music/a.yaml"
    // gives "music/band.yaml".
    return {(std::filesystem::path(file).parent_path() / band).string()};
}

}

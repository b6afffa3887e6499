/*
 * Reads music from fields and renders it into samples. Read takes in chords and instruments first,
 * then patterns, sections and pieces, because each checks its names against what was read before.
 * Play renders each piece, adding up one Track per instrument, whose notes come from StrokesOf,
 * and then levels the pieces together. Positions are counted in bars until BarSeconds turns them
 * into seconds. Rendering looks names up without checking them again, so it relies on a Read
 * without complaints.
 */
#include "packer/synth/Song.h"

#include "packer/synth/Fields.h"
#include "packer/synth/Harmony.h"

#include <algorithm>
#include <cmath>
#include <fmt/core.h>
#include <sstream>

namespace packer {
namespace {

constexpr float longestPiece = 600;    // seconds

std::vector<std::string> WordsOf(const std::string& text) {
    std::istringstream stream(text);
    std::vector<std::string> words;
    for (std::string word; stream >> word;) words.push_back(word);
    return words;
}

/// Splits an instrument's row in a pattern into steps and bar lines. Blanks separate them, as in "C4 - . E4 |". In a row of mere
/// strokes, such as "x..o", each letter is a step.
std::vector<std::string> StepsOf(const std::string& row) {
    std::string spread;
    const bool drums = row.find_first_not_of("xXo.-| \n") == std::string::npos;
    for (char letter : row) spread += drums || letter == '|' ? std::string{' ', letter, ' '} : std::string{letter};
    return WordsOf(spread);
}

/// Calls `work`, which applies filters or echoes to the signal. A loop is repeated for `seconds` more before that, and only its
/// last turn is kept, so that the echoes of its end are heard at its beginning.
template <typename Work>
void Settled(Stereo& signal, bool loops, float seconds, Work work) {
    const size_t period = loops ? signal.Size() : 0;
    // A loop of 2 seconds with 0.5 more is worked on for 2.5 seconds, and what is kept comes from
    // the stretch between 0.5 and 2.5.
    if (loops) signal.Repeat(period + Samples(seconds));
    work(Span{signal.Size(), period});
    if (loops) signal.KeepLastTurn(period);
}

template <typename Map>
std::vector<std::string> NamesOf(const Map& map) {
    std::vector<std::string> names;
    for (const auto& entry : map) names.push_back(entry.first);
    return names;
}

}

void Song::Read(Fields& fields) {
    if (fields.Has("band")) {
        Fields band = fields.Other("band");
        if (fields.Clean()) ReadBand(band);
        else band.Names();
    }
    // The song's own entries come after those of the band, so a chord here replaces one of the
    // same name, and an instrument is read into the one already there.
    if (fields.Clean()) ReadBand(fields);
    if (!fields.Clean()) return void(fields.Names());       // otherwise every pattern would complain about its instruments, too
    fields.Read("tempo", tempo, {30, 300});
    fields.Read("beats", beats, {1, 16});
    fields.Read("loudness", loudness, {-60, -6});
    if (fields.Has("master")) {
        Fields inner = fields.Inner("master");
        ReadColour(inner, master);
    }
    ReadAll(fields, "patterns", &Song::ReadPattern);
    ReadAll(fields, "sections", &Song::ReadSection);
    ReadAll(fields, "pieces", &Song::ReadPiece);
    // The check looks up sections and patterns by name, which only works if they all exist.
    if (fields.Clean()) CheckHarmony(fields.Inner("pieces"));
}

void Song::CheckHarmony(Fields fields) const {
    fields.Names();
    for (const Piece& piece : pieces)
        for (const std::string& clash : ClashesOf(TonesOf(piece), BarSeconds())) fields.Complain(piece.name, clash);
}

void Song::ReadBand(Fields& fields) {
    if (fields.Has("chords")) {
        Fields inner = fields.Inner("chords");
        for (const std::string& name : inner.Names()) {
            std::string notes;
            inner.Read(name, notes);
            // PitchesOf looks among the chords first, so such a chord would hide the note.
            if (PitchOf(name)) inner.Complain(name, "a chord may not be named like a single note");
            chords[name].clear();
            for (const std::string& note : WordsOf(notes)) {
                if (const auto pitch = PitchOf(note)) chords[name].push_back(*pitch);
                else inner.Complain(name, "\"" + note + "\" is no note; write notes like \"A3 C#4 E4\"");
            }
        }
    }
    // With instruments from a band, a song need not have its own. Otherwise ReadAll is called even
    // if the entry is missing, to complain about it.
    if (instruments.empty() || fields.Has("instruments")) ReadAll(fields, "instruments", &Song::ReadInstrument);
}

void Song::ReadAll(Fields& fields, const std::string& kind, void (Song::*read)(Fields, const std::string&)) {
    Fields inner = fields.Inner(kind);
    const std::vector<std::string> names = inner.Names();
    if (names.empty()) fields.Complain(kind, "music needs at least one entry here");
    for (const std::string& name : names) (this->*read)(inner.Inner(name), name);
}

void Song::ReadInstrument(Fields fields, const std::string& name) {
    Instrument& instrument = instruments[name];
    fields.Read("volume", instrument.level, {-60, 24});
    fields.Read("pan", instrument.pan, {-1, 1});
    if (fields.Has("duck")) {
        Fields duck = fields.Inner("duck");
        duck.Read("by", instrument.duckedBy);
        duck.Read("amount", instrument.duckAmount, {0, 60});
        duck.Read("time", instrument.duckTime, {0.01f, 4});
    }
    instrument.patch.Read(fields);
}

void Song::ReadPattern(Fields fields, const std::string& name) {
    int steps = 16;
    fields.Read("steps", steps, {1, 192});
    for (const std::string& instrument : fields.Names())
        if (instrument != "steps") patterns[name][instrument] = ReadRow(fields, instrument, steps);
}

std::vector<float> Song::PitchesOf(const std::string& text) const {
    const auto chord = chords.find(text);
    if (chord != chords.end()) return chord->second;
    std::vector<float> pitches;
    std::istringstream stream(text);
    for (std::string note; std::getline(stream, note, '+');) {
        const auto pitch = PitchOf(note);
        if (!pitch) return {};
        pitches.push_back(*pitch);
    }
    return pitches;
}

// Turns the words of a row into strokes whose times are bars from the row's beginning. `step`
// counts through the whole row, and `bar` is the number of the bar being filled, from 1.
Song::Row Song::ReadRow(Fields& pattern, const std::string& name, int steps) {
    std::string text;
    pattern.Read(name, text);
    const auto instrument = instruments.find(name);
    if (instrument == instruments.end()) {
        pattern.Complain(name, "no instrument has this name; there are: " + Joined(NamesOf(instruments)));
        return {};
    }
    std::vector<Stroke> strokes;
    int step = 0, bar = 1;
    const auto closeBar = [&] {
        // With 16 steps a bar, a second bar that ends at step 30 has 14 steps. After the
        // complaint, counting goes on at 32, so that one mistake does not shift the bars after it.
        const int found = step - (bar - 1) * steps;
        if (found != steps)
            pattern.Complain(name, fmt::format("bar {} has {} steps; {} would be right", bar, found, steps));
        step = bar++ * steps;
    };
    bool sounding = false;
    for (std::string word : StepsOf(text)) {
        if (word == "|") {
            // A bar line that closes no steps is skipped, so lines at the beginning or twice in a
            // row add no bar.
            if (step > (bar - 1) * steps) closeBar();
            continue;
        }
        const float start = step++ / float(steps);
        if (word == "-") {
            // Lengthens the last note by one step. After a silent step or a strike, whose length
            // is 0, it only takes up time.
            if (sounding && strokes.back().length > 0) strokes.back().length += 1.0f / steps;
            continue;
        }
        sounding = word != ".";
        if (!sounding) continue;
        if (word == "x" || word == "X" || word == "o") {
            if (!instrument->second.patch.EndsByItself())
                pattern.Complain(name, "\"" + word + "\" strikes instruments that end by themselves; write notes here, "
                                       "or give all layers of the instrument a decay");
            // The length of 0 leaves the end to the sound itself, and also keeps strikes out of
            // the harmony check.
            strokes.push_back({start, 0, {440}, word == "x" ? 1.0f : Gain(word == "X" ? 3 : -8)});
            continue;
        }
        float gain = 1;
        if (word.size() > 1 && (word.back() == '!' || word.back() == '?')) {
            gain = Gain(word.back() == '!' ? 3 : -7);
            word.pop_back();
        }
        const std::vector<float> pitches = PitchesOf(word);
        if (pitches.empty())
            pattern.Complain(name, "\"" + word + "\" is neither a note like C#4, notes like A3+E4, nor one of the chords");
        // Added even after a complaint, because a following "-" expects a stroke to lengthen.
        strokes.push_back({start, 1.0f / steps, pitches, gain});
    }
    if (step > (bar - 1) * steps) closeBar();
    if (bar == 1) pattern.Complain(name, "the row is empty; \".\" is a silent step");
    return {float(bar - 1), strokes};
}

std::vector<std::string> Song::Known(Fields& fields, const std::string& field, const std::string& text,
                                     const std::vector<std::string>& names) {
    std::vector<std::string> words = WordsOf(text);
    for (const std::string& word : words)
        if (std::find(names.begin(), names.end(), word) == names.end())
            fields.Complain(field, fmt::format("\"{}\" does not exist; there are: {}", word, Joined(names)));
    return words;
}

void Song::ReadSection(Fields fields, const std::string& name) {
    Section& section = sections[name];
    int bars = 8;
    fields.Read("bars", bars, {1, 256});
    section.bars = float(bars);
    fields.Read("harsh", section.isHarsh);
    std::vector<std::string> tracks;
    fields.Read("tracks", tracks);
    for (const std::string& track : tracks) {
        section.tracks.push_back(Known(fields, "tracks", track, NamesOf(patterns)));
        // StrokesOf divides by the number of patterns in a track, so an empty one has to be
        // reported here.
        if (section.tracks.back().empty())
            fields.Complain("tracks", "a track names the patterns that follow one another");
    }
    if (tracks.empty())
        fields.Complain("tracks", "expected a list of tracks, each naming patterns like \"beat beat fill\"");
    if (!fields.Has("mix")) return;
    Fields mix = fields.Inner("mix");
    for (const std::string& instrument : mix.Names()) {
        Known(mix, instrument, instrument, NamesOf(instruments));
        mix.Read(instrument, section.mix[instrument], {-80, 24});
    }
}

void Song::ReadPiece(Fields fields, const std::string& name) {
    Piece piece{name, {}, false, 0};
    std::string play;
    fields.Read("play", play);
    piece.sections = Known(fields, "play", play, NamesOf(sections));
    if (piece.sections.empty()) fields.Complain("play", "expected the sections that follow one another");
    fields.Read("loop", piece.loops);
    fields.Read("tail", piece.tail, {0, 20});
    if (piece.loops && piece.tail > 0)
        fields.Complain("tail", "a loop needs no tail, because its end sounds on into its beginning");
    // BarsOf throws if a section does not exist, so the names must be right before the length is
    // worked out.
    if (fields.Clean() && BarsOf(piece) * BarSeconds() > longestPiece)
        fields.Complain("play", fmt::format("a piece may last {} seconds at most", longestPiece));
    pieces.push_back(piece);
}

float Song::BarsOf(const Piece& piece) const {
    float bars = 0;
    for (const std::string& name : piece.sections) bars += sections.at(name).bars;
    return bars;
}

/// Returns all strokes of an instrument. Their times are bars from the beginning of the piece.
std::vector<Song::Stroke> Song::StrokesOf(const Piece& piece, const std::string& instrument) const {
    std::vector<Stroke> strokes;
    float sectionStart = 0;
    for (const std::string& sectionName : piece.sections) {
        const Section& section = sections.at(sectionName);
        const auto mix = section.mix.find(instrument);
        for (const auto& track : section.tracks) {
            float start = 0;
            // The patterns of a track start over until the section is full. With patterns of one
            // bar, "beat beat fill" fills 8 bars as beat beat fill beat beat fill beat beat.
            for (size_t next = 0; start < section.bars; next++) {
                const Pattern& pattern = patterns.at(track[next % track.size()]);
                float longest = 1;
                for (const auto& [name, row] : pattern) longest = std::max(longest, row.bars);
                const auto row = pattern.find(instrument);
                // A row shorter than the longest one is repeated: one bar beside four is played
                // four times, and a row of three is cut off in its second round. A row of 0 bars
                // would never end here, so ReadRow must complain about empty rows.
                for (float at = start; row != pattern.end() && at < start + longest; at += row->second.bars) {
                    for (Stroke stroke : row->second.strokes) {
                        // `stroke` is a copy. The end check and the mix need its time within the
                        // section, so the section's own start is added after them. A note struck
                        // before the end keeps its full length.
                        stroke.start += at;
                        if (stroke.start >= std::min(start + longest, section.bars)) break;
                        if (mix != section.mix.end()) stroke.gain *= Gain(mix->second.At(stroke.start, section.bars));
                        stroke.start += sectionStart;
                        stroke.isHarsh = section.isHarsh;
                        strokes.push_back(stroke);
                    }
                }
                start += longest;
            }
        }
        sectionStart += section.bars;
    }
    return strokes;
}

/// Returns the notes that can clash: all with a pitch that are loud enough, except in harsh sections.
std::vector<Tone> Song::TonesOf(const Piece& piece) const {
    std::vector<Tone> tones;
    for (const auto& [name, instrument] : instruments) {
        if (!instrument.patch.FollowsNotes()) continue;
        // A stroke's gain holds its accent and the section's mix, but not the instrument's volume.
        // Pitches become whole semitones, where 440 hertz is 69 and 220 is 57.
        for (const Stroke& stroke : StrokesOf(piece, name))
            for (float pitch : stroke.pitches)
                if (!stroke.isHarsh && stroke.length > 0 && stroke.gain > Gain(-16))
                    tones.push_back({stroke.start, stroke.start + stroke.length, int(std::lround(69 + 12 * std::log2(pitch / 440))), name});
    }
    return tones;
}

void Song::Duck(Stereo& track, const Piece& piece, const Instrument& instrument) const {
    std::vector<float> gain(track.Size(), 1.0f);
    const size_t dip = Samples(instrument.duckTime), rise = Samples(0.004f);
    const float depth = 1 - Gain(-instrument.duckAmount);
    for (const Stroke& stroke : StrokesOf(piece, instrument.duckedBy)) {
        const size_t start = Samples(stroke.start * BarSeconds());
        // Each stroke pulls the gain down within 4 milliseconds, which avoids a click, and then
        // lets it rise again. An amount of 12 decibels gives a depth of 0.75; halfway through, a
        // quarter of that is left, a gain of 0.81. Where dips overlap, the lower gain counts.
        for (size_t i = 0; i < dip && start + i < gain.size(); i++) {
            const float way = i / float(dip), in = std::min(1.0f, i / float(rise));
            gain[start + i] = std::min(gain[start + i], 1 - depth * in * (1 - way) * (1 - way));
        }
    }
    for (size_t i = 0; i < gain.size(); i++) {
        track.left[i] *= gain[i];
        track.right[i] *= gain[i];
    }
}

Stereo Song::Track(const Piece& piece, const std::string& name, Instrument& instrument) {
    const size_t length = Samples(BarsOf(piece) * BarSeconds());
    const std::vector<Stroke> strokes = StrokesOf(piece, name);
    Stereo track;
    if (strokes.empty()) return track;
    track.Resize(length);
    int take = 0;
    for (const Stroke& stroke : strokes) {
        const float seconds = stroke.length * BarSeconds();
        // Short notes get 1, 2, 0 and so on, and a long note starts the count again. The number
        // goes into both the seed and the key below, so each version is kept separately.
        take = seconds < 0.5f ? (take + 1) % 3 : 0;     // three versions of short notes take turns, to sound less like a machine
        for (float pitch : stroke.pitches) {
            // Equal notes are rendered once and then reused, also by later pieces.
            Stereo& sound = instrument.played[{pitch, seconds, take}];
            if (!sound.Size()) sound = instrument.patch.Play({pitch, seconds, uint32_t(take + 1)});
            track.Add(sound, Samples(stroke.start * BarSeconds()), stroke.gain);
        }
    }

    // Sounds may have made the track longer than the piece. In a loop the overhang is added to the
    // beginning; otherwise it is cut after the tail, which also gives echo and reverb room to
    // fade.
    if (piece.loops) track.Wrap(length);
    else track.Resize(length + Samples(piece.tail));
    const Patch& patch = instrument.patch;
    Settled(track, piece.loops, patch.Tail(), [&](const Span& span) { patch.Finish(track, span); });
    // Comes after Finish, so that echo and reverb are turned down as well.
    if (!instrument.duckedBy.empty()) Duck(track, piece, instrument);
    return track;
}

Stereo Song::Render(const Piece& piece) {
    Stereo all;
    for (auto& [name, instrument] : instruments) {
        Stereo track = Track(piece, name, instrument);
        const float gain = Gain(instrument.level);
        // A pan of 0.5 halves the left side and leaves the right as it is.
        for (float& x : track.left) x *= gain * std::min(1.0f, 1 - instrument.pan);
        for (float& x : track.right) x *= gain * std::min(1.0f, 1 + instrument.pan);
        all.Add(track, 0, 1);
    }
    const size_t tail = Samples(piece.tail), end = all.Size();
    // Fades from 1 to almost 0 over the tail. Without a tail the loop does not run, so nothing is
    // divided by 0.
    for (size_t i = end - std::min(tail, end); i < end; i++) {
        const float left = (end - i) / float(tail), fade = left * left * (3 - 2 * left);
        all.left[i] *= fade;
        all.right[i] *= fade;
    }
    return all;
}

std::vector<Sound> Song::Play() {
    std::vector<Stereo> rendered;
    float peak = 0, loudest = -100;
    // One peak for all pieces keeps their differences in loudness. Scaling comes before the
    // master, because distortion depends on the level.
    for (const Piece& piece : pieces) peak = std::max(peak, rendered.emplace_back(Render(piece)).Peak());
    for (size_t i = 0; i < pieces.size(); i++) {
        Stereo& music = rendered[i];
        music.Scale(1 / std::max(peak, 0.001f));
        Settled(music, pieces[i].loops, 0.5f, [&](const Span& span) {
            master.Apply(music, span);
            RemoveRumble(music, span);
        });
        loudest = std::max(loudest, music.Loudness());
    }
    std::vector<Sound> sounds;
    for (size_t i = 0; i < pieces.size(); i++) {
        Stereo& music = rendered[i];
        // Has to wait until the last piece is mastered and `loudest` is known. With a `loudness`
        // of −16 and a loudest piece of −12, all sink by 4 decibels, so a piece at −20 ends at
        // −24. The limiter follows, since this step can lift peaks over its ceiling.
        music.Scale(Gain(loudness - loudest));
        Limit(music, Gain(-1), pieces[i].loops);
        Sound& sound = sounds.emplace_back(Sound{pieces[i].name, sampleRate, 2, pieces[i].loops, {}});
        sound.samples.reserve(2 * music.Size());
        for (size_t n = 0; n < music.Size(); n++)
            sound.samples.insert(sound.samples.end(), {music.left[n], music.right[n]});
    }
    return sounds;
}

}

#pragma once

#include "packer/synth/Patch.h"

#include <map>
#include <string>
#include <tuple>
#include <vector>

namespace packer {

struct Sound;
struct Tone;

/// Music written as in a tracker: instruments, patterns of notes in text, sections of patterns, pieces of sections.
class Song {
public:
    void Read(Fields& fields);
    /// Instruments and chords only, which several songs may share.
    void ReadBand(Fields& fields);
    /// Returns the sound of all pieces. All get louder or quieter by the same factor, so a quiet piece stays quieter than a
    /// loud one.
    std::vector<Sound> Play();

private:
    struct Instrument {
        Patch patch;
        float level = 0, pan = 0;                             // decibels; −1 … 1
        std::string duckedBy;                                 // an instrument whose strokes make this one quieter
        float duckAmount = 6, duckTime = 0.2f;                // decibels, seconds
        std::map<std::tuple<float, float, int>, Stereo> played;    // sounds of earlier notes, by pitch, seconds and version
    };
    /// A note, a chord or the beat of a drum.
    struct Stroke {
        float start, length;                // bars; length 0: until it has ended by itself
        std::vector<float> pitches;
        float gain;
        bool isHarsh = false;
    };
    struct Row {
        float bars = 0;
        std::vector<Stroke> strokes;
    };
    using Pattern = std::map<std::string, Row>;
    struct Section {
        float bars = 0;
        bool isHarsh = false;                                 // its notes may clash
        std::vector<std::vector<std::string>> tracks;         // for each track, the patterns that it plays one after another
        std::map<std::string, Curve> mix;                     // by instrument: decibels over the bars
    };
    struct Piece {
        std::string name;
        std::vector<std::string> sections;
        bool loops = false;
        float tail = 0;                                       // seconds it rings on after its last bar
    };

    void ReadAll(Fields& fields, const std::string& kind, void (Song::*read)(Fields, const std::string&));
    void ReadInstrument(Fields fields, const std::string& name);
    void ReadPattern(Fields fields, const std::string& name);
    void ReadSection(Fields fields, const std::string& name);
    void ReadPiece(Fields fields, const std::string& name);
    Row ReadRow(Fields& pattern, const std::string& instrument, int steps);
    std::vector<float> PitchesOf(const std::string& text) const;
    std::vector<std::string> Known(Fields& fields, const std::string& field, const std::string& text,
                                   const std::vector<std::string>& names);

    void CheckHarmony(Fields fields) const;

    Stereo Render(const Piece& piece);
    std::vector<Tone> TonesOf(const Piece& piece) const;
    std::vector<Stroke> StrokesOf(const Piece& piece, const std::string& instrument) const;
    Stereo Track(const Piece& piece, const std::string& name, Instrument& instrument);
    void Duck(Stereo& track, const Piece& piece, const Instrument& instrument) const;
    float BarsOf(const Piece& piece) const;
    float BarSeconds() const { return beats * 60.0f / tempo; }

    float tempo = 120;          // beats a minute
    int beats = 4;              // in a bar
    float loudness = -16;       // decibels of the loudest piece's mean power
    Colour master;
    std::map<std::string, std::vector<float>> chords;
    std::map<std::string, Instrument> instruments;
    std::map<std::string, Pattern> patterns;
    std::map<std::string, Section> sections;
    std::vector<Piece> pieces;
};

}

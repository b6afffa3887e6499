#pragma once

#include <string>
#include <vector>

namespace packer {

/// A finished sound. It is made from a recipe, a file that describes an effect or a song. One recipe may give several sounds:
/// takes of an effect, which differ a little, or the pieces of a song.
struct Sound {
    std::string name;             // of the recipe's file, with "_2" for a second take; for music the name of the piece
    int rate = 48000;             // sample frames a second
    int channels = 1;
    bool loops = false;           // its end runs into its beginning without a seam
    std::vector<float> samples;   // −1 … 1, the channels in turn

    float Seconds() const { return samples.size() / float(channels) / rate; }
};

/// Something wrong in a recipe, and what would be right.
struct SoundProblem {
    std::string file;
    int line = 0;                 // from 1; 0 when the whole file is meant
    std::string field;            // as "layers[1].decay"
    std::string text;

    std::string Line() const;     // "cannon.yaml:12: layers[1].decay: …"
};
using SoundProblems = std::vector<SoundProblem>;

/// Plays a recipe. The samples depend only on its text and on the files of FilesUsedBy. `file` is its path: for messages, the
/// names of effects, and to find those files. Everything wrong is added to the problems; a recipe with problems gives no sound.
/// README.md beside this file describes the language.
std::vector<Sound> Synthesise(const std::string& recipe, const std::string& file, SoundProblems& problems);

/// Returns the other files that the sounds of this recipe depend on.
std::vector<std::string> FilesUsedBy(const std::string& recipe, const std::string& file);

}

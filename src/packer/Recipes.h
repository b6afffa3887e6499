#pragma once

#include <string>
#include <vector>

namespace packer {

class Cache;
class Digest;

/// Adds the name and text of a recipe (see below), and the texts of the files that it uses.
void AddRecipeTo(Digest& digest, const std::string& file);

/// A recipe is a file that describes how to synthesise sounds or music. Play does so, and puts the sounds into a bundle.
struct Recipe {
    Recipe(std::string file, std::string path) : file(std::move(file)), path(std::move(path)) {}

    std::string file;
    std::string path;                   // the folder of the sounds in the game, such as "Assets/Sounds"

    std::string packed;                 // the bytes of the bundle; empty if no sound could be made
    std::vector<std::string> problems;

    void Play(Cache& cache);
};

} // namespace packer

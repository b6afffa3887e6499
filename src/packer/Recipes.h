#pragma once

#include <string>
#include <vector>

namespace packer {

class Cache;
class Digest;

/// Adds a recipe's name and text, and the texts of the files that it uses.
void AddRecipeTo(Digest& digest, const std::string& file);

/// A recipe for sounds or music, and what was made of it.
struct Recipe {
    Recipe(std::string file, std::string path) : file(std::move(file)), path(std::move(path)) {}

    std::string file;
    std::string path;                   // of the folder in the project that its sounds go into

    std::string packed;                 // a bundle with its sounds; empty when they could not be played
    std::vector<std::string> problems;

    void Play(Cache& cache);
};

} // namespace packer

#pragma once

#include <string>
#include <vector>

namespace packer {

/// A sound or song as it is written, and what became of it.
struct Recipe {
    Recipe(std::string file, std::string path) : file(std::move(file)), path(std::move(path)) {}

    std::string file;
    std::string path;                   // of the folder in the project that its sounds go into
    std::vector<std::string> texts;     // its own, then those it uses
    std::string digest;

    std::string packed;                 // a bundle with its sounds; empty when they could not be played
    std::vector<std::string> problems;

    void Read();
};

/// Several at once, on all processors.
void PlayRecipes(const std::vector<Recipe*>& recipes);

} // namespace packer

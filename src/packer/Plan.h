#pragma once

#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

namespace engine {
class Problems;
}

namespace packer {

/// A part of the game that is delivered on its own: the base game, a campaign, an aircraft pack.
struct Package {
    std::string name;       // "BaseGame"; its bundles lie in a folder of this name
    int number = 0;         // the game's number for this package
    std::string folder;     // below assets/
    std::string path;       // of the folder in which the game finds its assets: "Assets/DLC/AxisCampaign"
};

/// assets/bundles.yaml: the packages, and which bundle an asset goes into.
class Plan {
public:
    Plan(const std::filesystem::path& file, engine::Problems& problems);

    std::vector<Package> packages;
    std::vector<std::string> languages;     // that every text is written in

    /// Returns the name of the asset's bundle, such as "basegame_art"; empty when no rule fits.
    std::string BundleOf(std::string_view path, const Package& package) const;

private:
    struct Rule {
        std::string pattern;        // below the package's path; * stands for any text
        std::string bundle;         // {name} stands for the asset's name, {*} for the text of the first * after its last slash
    };
    std::vector<Rule> rules;
};

} // namespace packer

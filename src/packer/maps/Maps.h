#pragma once

#include "packer/Item.h"
#include "packer/maps/LandKit.h"

#include <filesystem>
#include <list>

namespace packer {

class Cache;
class Checker;

/// Makes the land below the levels: a template for each map that a text file in assets/maps/ describes. The README there tells
/// how to write such a file.
class Maps {
public:
    Maps(std::filesystem::path assets, const Package& package, Items& items, engine::Problems& problems)
        : assets(std::move(assets)), package(package), items(items), problems(problems) {}

    /// Called when all drawings have been read. Adds the picture and material of each map's ground, and an empty template.
    void PaintGrounds(Cache& cache);
    /// Called when all other assets are finished. Fills the maps' templates.
    void Furnish(Checker& checker);

    /// What the maps of one landscape, such as the desert, are built from: its kinds of ground, its roads and rivers, and its
    /// scenery.
    struct Kit {
        LandKit land;
        engine::Data text;
        std::string digest;         // empty if the kit has mistakes
    };
    struct Map {
        std::string name, source;
        std::string path;           // how the paths of its assets begin, such as ".../Maps/Isles1"
        std::string kitName;
        const Kit* kit = nullptr;
        MapText text;
        std::string digest;
        std::string painted;        // a bundle file from the content cache, with the ground's pictures and the next two fields
        engine::Data layout;        // a list for each piece of scenery: [name, x, y, angle, scale, red, green, blue]
        engine::Data water;         // the corners, each [x, y], of the one outline around all water

        std::string TilePath(int number) const;
    };

private:
    void ReadKit(const std::filesystem::path& file, const std::string& name);
    void ReadMap(const std::filesystem::path& file, const std::string& name);
    void AddAssets(Map& map);
    Item& Add(const Map& map, const std::string& path, std::string_view className, engine::Data data);

    std::filesystem::path assets;
    const Package& package;
    Items& items;
    engine::Problems& problems;
    engine::OrderedMap<std::string, Kit> kits;
    std::list<Map> maps;
};

} // namespace packer

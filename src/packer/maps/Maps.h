#pragma once

#include "packer/Item.h"
#include "packer/maps/LandKit.h"

#include <filesystem>
#include <list>

namespace packer {

class Cache;
class Checker;

/// Makes templates of the texts in assets/maps/; its README says how they are written.
class Maps {
public:
    Maps(std::filesystem::path assets, const Package& package, Items& items, engine::Problems& problems)
        : assets(std::move(assets)), package(package), items(items), problems(problems) {}

    /// Once the drawings are there: adds each map's pictures and materials, and its template, still empty.
    void PaintGrounds(Cache& cache);
    /// Once all assets can be loaded: fills the templates.
    void Furnish(Checker& checker);

    struct Kit {
        LandKit land;
        engine::Data text;
        std::string digest;         // empty if the kit has mistakes
    };
    struct Map {
        std::string name, source;
        std::string path;           // of its assets, without an ending
        std::string kitName;
        const Kit* kit = nullptr;
        MapText text;
        std::string digest;
        std::string painted;        // a bundle: the pages of its ground picture, and where its pieces stand
        engine::Data layout;        // for each piece: name, x, y, angle, scale, red, green, blue
        engine::Data water;         // the corners of its outline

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

/*
 * Turns the text files of kits and maps into finished assets, in two phases. PaintGrounds reads
 * the kits, then the maps, paints each valid map's ground or takes it from the cache, and unpacks
 * the result into items: pages, tiles and a material. Furnish runs later, when the other assets
 * exist; it packs what the maps need into a bundle in memory and has PaintMap fill the templates
 * from it. The phases share the lists of kits and maps, and mistakes are collected as problems,
 * which keep Furnish from painting.
 */
#include "packer/maps/Maps.h"

#include "packer/Cache.h"
#include "packer/Checker.h"
#include "packer/Inheritance.h"
#include "packer/Makers.h"
#include "packer/Plan.h"
#include "packer/Workers.h"
#include "packer/maps/GroundPicture.h"
#include "packer/maps/MapPainter.h"

#include "engine/base/Files.h"
#include "engine/base/Text.h"
#include "engine/content/Bundle.h"
#include "engine/content/BundleFile.h"
#include "engine/content/FieldData.h"
#include "engine/content/Template.h"
#include "engine/draw/Sprite.h"

namespace packer {

namespace fs = std::filesystem;
using engine::Data;
using engine::ToText;

namespace {

constexpr std::string_view kitEnding = ".kit.yaml", mapEnding = ".map.yaml";
constexpr int painters = 3;         // maps painted at the same time; each takes some hundred megabytes

// Pack names the pages by this and AddAssets refers to them by it, so both must use the same
// numbers.
std::string PagePath(const Maps::Map& map, int page) { return ToText(map.path, ".ground_", page, ".png"); }

struct Painted {
    std::vector<Placed> pieces;
    std::vector<std::string> pages;
    std::vector<Vec2> water;
};

Painted Paint(const Maps::Map& map) {
    const Terrain terrain(map.kit->land, map.text);
    Painted painted{LayOut(terrain), {}, terrain.WaterOutline()};
    for (const engine::Picture& page : GroundPicture(terrain, painted.pieces).pages) painted.pages.push_back(page.ToPng());
    return painted;
}

std::string Pack(const Maps::Map& map, const Painted& painted) {
    Data layout = Data::EmptyList();
    // A piece is known here by a pointer into the kit, which means nothing once it is stored. The
    // loop finds the entry with the same address and writes its name instead, which the painter
    // looks up again.
    for (const Placed& placed : painted.pieces)
        for (const auto& [name, piece] : map.kit->land.pieces)
            if (&piece == placed.piece)
                layout.Add(Data::List{name, placed.at.x, placed.at.y, placed.angle, placed.scale, placed.light.r, placed.light.g, placed.light.b});
    Data water = Data::EmptyList();
    for (Vec2 corner : painted.water) water.Add(Data::List{corner.x, corner.y});
    engine::BundleWriter writer;
    writer.Add("layout", "", "", layout, "");
    writer.Add("water", "", "", water, "");
    for (std::size_t i = 0; i < painted.pages.size(); ++i) writer.Add(PagePath(map, int(i)), "", "Texture", {}, painted.pages[i]);
    return writer.Finish();
}

/// Reads the file of a map or of a Maps::Kit. If it says `use: Name`, the fields that it lacks come from the file with that name,
/// which cannot use a third one.
std::optional<Data> ReadText(const fs::path& file, Digest& digest, engine::Problems& problems) {
    const std::string text = engine::ReadFile(file.string()).value_or("");
    digest.Add(text);
    std::optional<Data> data = engine::ParseYaml(text, file.string(), problems);
    const Data used = data ? (*data)["use"] : Data();
    if (!used.IsText()) return data;
    const std::string name = file.filename().string();
    // The ending is taken over from the first dot on, so `use: Dunes` in Isles.map.yaml leads to
    // Dunes.map.yaml in the same folder. An empty file counts as absent.
    const fs::path base = file.parent_path() / (used.Text() + name.substr(name.find('.')));
    const std::string baseText = engine::ReadFile(base.string()).value_or("");
    if (baseText.empty()) {
        problems.Add(used, ToText("there is no file ", base.string(), " to use"));
        return std::nullopt;
    }
    // The digest covers the base file too; otherwise a change there would leave the old ground in
    // the cache.
    digest.Add(baseText);
    data->Remove("use");
    FillFrom(*data, engine::ParseYaml(baseText, base.string(), problems).value_or(Data()));
    return data;
}

void AddWithNeeds(const Item& item, std::set<const Item*>& all) {
    // An item that is already in the set is not followed again, so items that use each other in a
    // circle do not recurse forever.
    if (all.insert(&item).second)
        for (const Item* used : item.uses) AddWithNeeds(*used, all);
}

} // namespace

std::string Maps::Map::TilePath(int number) const { return ToText(path, ".tile_", number, ".sprite"); }

void Maps::PaintGrounds(Cache& cache) {
    std::set<fs::path> files;
    std::error_code absent;
    for (const fs::directory_entry& entry : fs::directory_iterator(assets / "maps", absent)) files.insert(entry.path());
    // Kits come first because ReadMap looks them up and keeps pointers to them. The set of files
    // is sorted, so the order does not depend on how the folder is listed.
    for (const auto& [ending, read] : {std::pair{kitEnding, &Maps::ReadKit}, {mapEnding, &Maps::ReadMap}})
        for (const fs::path& file : files)
            if (const std::string name = file.filename().string(); name.ends_with(ending))
                (this->*read)(file, name.substr(0, name.size() - ending.size()));
    if (maps.empty()) return;

    // Each call writes to the `painted` field of its own map alone, and the list does not change
    // meanwhile. AddAssets changes the shared items and problems, so it runs afterwards, one map
    // at a time.
    ForEachAtOnce(maps.size(), [&](std::size_t number) {
        Map& map = *std::next(maps.begin(), std::ptrdiff_t(number));
        map.painted = cache.GetOrMake(Digest().Add(makers::maps).Add(map.digest).Text(), [&](bool&) { return Pack(map, Paint(map)); });
    }, painters);
    for (Map& map : maps) AddAssets(map);
}

void Maps::ReadKit(const fs::path& file, const std::string& name) {
    engine::Problems own;
    Digest digest;
    // The kit is entered even if it turns out to have mistakes. Its digest then stays empty, which
    // tells ReadMap to skip the map quietly instead of reporting an unknown kit.
    Kit& kit = kits[name];
    kit.text = ReadText(file, digest, own).value_or(Data());
    kit.land.Read(kit.text, own);
    for (auto& [pieceName, piece] : kit.land.pieces) {
        piece.sprite = ToText(package.path, "/Art/world/land/", name, "/", pieceName, ".sprite");
        engine::Sprite sprite;
        if (const Item* drawing = items.Find(piece.sprite)) {
            Data measures = drawing->data;
            measures.Remove("texture");
            engine::ReadFields(measures, sprite);
        } else {
            own.Add(kit.text["pieces"][pieceName], ToText("there is no picture \"", pieceName, "\" in art/world/land/", name));
        }
        piece.size = sprite.GetBounds().Size();
        // The sizes come from the drawings and not from the kit's text, so they must be added for
        // a resized drawing to change the cache key. The space keeps 1 and 23 apart from 12 and 3.
        digest.Add(ToText(piece.size.x, " ", piece.size.y));
    }
    if (own.IsEmpty()) kit.digest = digest.Text();
    for (const std::string& line : own.Lines()) problems.AddAt("", line);
}

void Maps::ReadMap(const fs::path& file, const std::string& name) {
    Map map;
    map.name = name;
    map.source = file.string();
    map.path = ToText(package.path, "/Maps/", name);
    Add(map, map.path + ".prefab", "Template", Data::EmptyMap());      // even if the map has mistakes, because levels refer to it
    Digest digest;
    const std::optional<Data> data = ReadText(file, digest, problems);
    if (!data) return;
    map.kitName = (*data)["kit"].Text();
    map.kit = kits.Find(map.kitName);
    if (!map.kit) {
        std::vector<std::string_view> names;
        for (const auto& kit : kits) names.push_back(kit.first);
        return problems.Add(data->Find("kit") ? (*data)["kit"] : *data,
                            ToText("there is no kit \"", map.kitName, "\"", engine::Suggest(map.kitName, names)));
    }
    if (map.kit->digest.empty()) return;        // its mistakes have been reported
    engine::Problems own;
    map.text.Read(*data, map.kit->land, own);
    // The path belongs in the digest because the cached bundle contains page names that begin with
    // it. Without it, two maps with the same text would share one bundle, and one of them would
    // get the other's pages.
    map.digest = digest.Add(map.kit->digest).Add(map.path).Text();
    for (const std::string& line : own.Lines()) problems.AddAt("", line);
    if (own.IsEmpty()) maps.push_back(std::move(map));
}

Item& Maps::Add(const Map& map, const std::string& path, std::string_view className, Data data) {
    Item& item = items.At(path);
    item.package = &package;
    item.source = map.source;
    item.className = className;
    item.data = std::move(data);
    return item;
}

void Maps::AddAssets(Map& map) {
    const std::unique_ptr<engine::BundleFile> bundle = engine::BundleFile::OpenBytes(std::move(map.painted), map.source);
    if (!bundle) return problems.AddAt(map.source, ToText("its picture in the content cache is damaged; delete the folder ", Cache::SharedFolder().string()));
    for (const engine::BundleEntry& entry : bundle->Entries()) {
        engine::BundleFile::Piece piece = bundle->Read(entry).value_or(engine::BundleFile::Piece());
        if (entry.path == "layout") map.layout = std::move(piece.data);
        else if (entry.path == "water") map.water = std::move(piece.data);
        else Add(map, entry.path, entry.className, {}).bytes = std::move(piece.bytes);
    }
    constexpr int pixels = GroundPicture::pixelsPerUnit;
    const float height = map.text.Height();
    // If a tile were 10 units high and a page held 40, y = 50 would give tile 5, cut from page 1
    // at 10 units above its `bottom`. A page must hold a whole number of tiles, since a sprite has
    // one texture.
    for (int y = 0; y < int(height); y += MapText::tileHeight) {
        const Data::List rect{0, GroundPicture::bottom + y % GroundPicture::unitsOnPage * pixels,
                              2 * mapHalfWidth * pixels, MapText::tileHeight * pixels};
        Add(map, map.TilePath(y / MapText::tileHeight), "Sprite",
            Data::Map{{"texture", PagePath(map, y / GroundPicture::unitsOnPage)}, {"rect", rect}, {"pixelsPerUnit", pixels}});
    }
    const LandKit& kit = map.kit->land;
    // The grain is the size nearest to 5 by count that fits the height a whole number of times, so
    // that it meets itself where the map repeats. A height of 64 gives 13 grains of about 4.92.
    const Data numbers = Data::Map{{"_GrainSize", height / std::round(height / 5)}, {"_Surf", kit.surf}, {"_Glow", kit.glow},
                                   {"_Fray", 2.2f * kit.ragged}};
    Add(map, map.path + ".mat", "Material", Data::Map{{"shader", "Land"}, {"numbers", numbers}});
}

// Fills the template of each map by PaintMap. PaintMap works with real sprites and templates, so all assets that it needs are
// loaded first, as the game loads them.
void Maps::Furnish(Checker& checker) {
    if (maps.empty()) return;
    std::set<const Item*> needed;
    // Returns the path of the asset and marks it as needed, with everything it uses. On failure it
    // reports a problem and returns an empty path, so that the search goes on and further mistakes
    // are found in the same run.
    const auto need = [&](const Data& name, const std::type_info& type) {
        const Items::Search search = items.Find(name.Text(), type, &package);
        if (search.found.size() != 1) {
            problems.Add(name, ToText("maps need exactly one asset called \"", name.Text(), "\"", engine::Suggest(name.Text(), search.others)));
            return std::string();
        }
        AddWithNeeds(*search.found[0], needed);
        return search.found[0]->path;
    };
    const std::string settings = need("LevelEditorSettings", typeid(engine::Asset));
    for (auto& [name, kit] : kits) {
        for (auto& [pieceName, piece] : kit.land.pieces) {
            need(piece.sprite, typeid(engine::Asset));
            // The name is replaced by the path that the painter loads. It is looked up from the
            // kit's text, so that a problem can point to its place there.
            if (!piece.moving.empty()) piece.moving = need(kit.text["pieces"][pieceName]["moving"], typeid(engine::Template));
            if (!piece.effect.empty()) piece.effect = need(kit.text["pieces"][pieceName]["effect"], typeid(engine::Template));
        }
    }
    for (const Item& item : items.All())
        if (item.path.starts_with(package.path + "/Maps/")) needed.insert(&item);
    // Earlier problems count as well, not just those from `need`. The templates then stay empty.
    if (!problems.IsEmpty()) return;

    constexpr std::size_t pngHead = 24;     // bytes at the beginning of a picture that tell its size; the rest is not needed
    engine::BundleWriter writer;
    for (const Item* item : needed) writer.Add(item->path, item->guid, item->className, item->data, std::string_view(item->bytes).substr(0, pngHead));
    engine::Bundle* all = engine::Bundle::OpenBytes(writer.Finish(), "maps");
    for (const Map& map : maps) {
        // The bundle was written before this, so it still has the empty template; the painted data
        // goes into the item alone.
        Item& item = *items.Find(map.path + ".prefab");
        item.data = PaintMap(map, *all, settings, problems);
        checker.Check(item);
    }
    // Closed after the last map, because PaintMap loads its assets from this bundle for every one.
    all->Close(true);
}

} // namespace packer

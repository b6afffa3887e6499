/*
 * Writes the lists in which the game looks up its records. AddOrganizers collects the records,
 * sorted by path, and runs one Organizer per package over them; Add takes the package's own
 * records, and AddTeaser gives the base game a preview of aircraft from other packages. Each
 * finished list becomes a new item and goes through the Checker at once. A last list in the base
 * game names the record classes.
 */
#include "packer/Organizers.h"

#include "database/DatabaseOrganizer.h"
#include "database/LevelData.h"
#include "engine/base/Text.h"
#include "engine/content/AssetKind.h"
#include "engine/content/FieldData.h"
#include "engine/object/ClassInfo.h"
#include "packer/Checker.h"

namespace packer {

using engine::Data;
using Vask::DatabaseOrganizer;

namespace {

constexpr std::string_view resourceFolder = "/Resource/";

/// The record without its pictures, which are still being packed.
template<class Record>
Record Read(const Item& item) {
    // Path and GUID belong to the item and not to its data, so they are set apart from the fields.
    Record record;
    record.path = item.path;
    record.guid = item.guid;
    engine::ReadFields(item.data, record);
    return record;
}

/// A summary, with the pictures of the record under their names there.
template<class Summary>
Data Summarize(const Summary& summary, const Item& item, std::initializer_list<std::pair<const char*, const char*>> pictures) {
    // Each pair is the name in the summary, then the name in the record. The pictures are taken
    // straight from the item's data, since the typed record behind the summary lacks them.
    Data data = engine::WriteFields(summary);
    for (auto [to, from] : pictures) data.Set(to, item.data[from]);
    return data;
}

// Gathers the lists of one package. Add and AddTeaser append to them in the order of the calls, so
// the caller's sorting decides the order in the result.
class Organizer {
public:
    Organizer(const Package& package, engine::Problems& problems) : package(package), problems(problems) {}

    // The record must lie in the package's Resource folder, because that prefix is cut off by its
    // length alone. For a package at Assets/DLC/AxisCampaign, the record
    // Assets/DLC/AxisCampaign/Resource/Database/Levels/One.asset gives the name "One" and the
    // folder "Database/Levels".
    void Add(const Item& item, Vask::DatabaseItemType kind) {
        std::string_view place = item.Stem();
        place.remove_prefix(package.path.size() + resourceFolder.size());
        std::size_t slash = place.rfind('/');
        infos.Add(engine::WriteFields(DatabaseOrganizer::DatabaseLoadingInfo{
            std::string(place.substr(slash + 1)), std::string(place.substr(0, slash)), item.guid, kind}));
        if (kind == Vask::DatabaseItemType::LEVELDATA)
            levels.Add(Summarize(DatabaseOrganizer::AbstractLevelData(Read<Vask::LevelData>(item)), item, {{"MenuIcon", "menuLevelIcon"}}));
        if (kind == Vask::DatabaseItemType::AIRCRAFTDATA)
            aircraft.Add(Summarize(DatabaseOrganizer::AbstractAircraftData(Read<Vask::AircraftData>(item)), item,
                                   {{"AircraftMenuIcon", "menuIcon"}, {"AircraftMenuIconLocked", "menuIconLocked"},
                                    {"AircraftMenuIconTeaser", "menuIconTeaser"}, {"AircraftDropIcon", "dropIcon"},
                                    {"AircraftResultsIcon", "resultsIcon"}}));
    }

    /// An aircraft of another package that this one shows while that is not there.
    void AddTeaser(const Item& item, const Package& other) {
        // An aircraft that no campaign lets the player select gets no teaser.
        if (item.data["selectableAsPlayerCampaignList"].Count() == 0) return;
        // A teaser is shown while the other package is absent, so its pictures must not lie there.
        // The slash after the path keeps a package "Assets/DLC/Axis" from matching
        // "Assets/DLC/AxisCampaign". The first such picture is reported and the teaser is left
        // out.
        for (const char* icon : {"menuIconLocked", "menuIconTeaser"})
            if (const Data& picture = item.data[icon]; picture.Text().starts_with(other.path + "/"))
                return problems.Add(picture, engine::ToText("it is shown while ", other.name, " is not installed; put the picture into ", package.name));
        teasers.Add(Summarize(DatabaseOrganizer::AbstractAircraftTeaserData{item.guid, Vask::DLC(other.number), {}, {}}, item,
                              {{"AircraftMenuIconLocked", "menuIconLocked"}, {"AircraftMenuIconTeaser", "menuIconTeaser"}}));
    }

    // Moves the lists out, so call it once, after the last Add.
    Data Finish() {
        return Data::Map{{"DatabaseLoadingInfos", std::move(infos)}, {"AbstractLevelDataInfos", std::move(levels)},
                         {"AbstractAircraftDataInfos", std::move(aircraft)}, {"AbstractAircraftTeaserDataInfos", std::move(teasers)}};
    }

private:
    const Package& package;
    engine::Problems& problems;
    // They start as empty lists, so a package without levels, say, still writes a list and not a
    // missing value.
    Data infos = Data::EmptyList(), levels = Data::EmptyList(), aircraft = Data::EmptyList(), teasers = Data::EmptyList();
};

} // namespace

void AddOrganizers(Items& items, const std::vector<Package>& packages, Checker& checker, engine::Problems& problems) {
    // These pointers stay in use while `write` adds further items, so Items must not move the ones
    // it holds.
    std::vector<const Item*> records;
    for (const Item& item : items.All())
        if (const engine::ClassInfo* type = item.Class(); type && type->Is(engine::ClassInfo::Of<Vask::DatabaseItem>())) records.push_back(&item);
    if (records.empty()) return;
    std::ranges::sort(records, {}, &Item::path);

    // The other items were checked before this one existed, so it is checked here, once its data
    // is complete.
    auto write = [&](const Package& package, std::string_view name, Data data) {
        Item& item = items.At(engine::ToText(package.path, resourceFolder, name, ".asset"));
        item.className = "DatabaseOrganizer";
        item.source = item.path;
        item.package = &package;
        item.data = std::move(data);
        checker.Check(item);
    };
    const Package& baseGame = packages.front();
    for (const Package& package : packages) {
        Organizer organizer(package, problems);
        for (const Item* item : records) {
            Vask::DatabaseItemType kind = Vask::KindOfClass(*item->Class());
            // Packages are compared by address, so `packages` must be the same vector that the
            // items' package pointers lead into.
            if (item->package == &package) organizer.Add(*item, kind);
            else if (&package == &baseGame && kind == Vask::DatabaseItemType::AIRCRAFTDATA) organizer.AddTeaser(*item, *item->package);
        }
        write(package, "Database/DatabaseOrganizer", organizer.Finish());
    }

    Data classes = Data::EmptyList();
    // NONE ends the loop, so a new kind has to stand before it to be listed. Kinds without a class
    // are passed over.
    for (int kind = 0; kind < int(Vask::DatabaseItemType::NONE); ++kind)
        if (const engine::ClassInfo* type = Vask::ClassOfKind(Vask::DatabaseItemType(kind))) classes.Add(type->name);
    write(baseGame, "DatabaseOrganizer", Data::Map{{"DerivedDatabaseItemTypes", std::move(classes)}});
}

} // namespace packer

/*
 * Turns parsed data into landscape kits and maps, and reports mistakes at the spot in the text
 * where they stand. A kit has to be read before its maps, because a map's letters, ways and pieces
 * are looked up in it, and the map then keeps pointers to the kit's entries. Within a map, the
 * rows come first, since they give the height against which places are checked. Problems are
 * gathered, so that one reading can report several, and steps that would build on broken input are
 * skipped.
 */
#include "packer/maps/LandKit.h"

#include "engine/base/Text.h"
#include "engine/content/FieldData.h"
#include "engine/object/Fields.h"

#include <charconv>

namespace packer {

using engine::Data;
using engine::Problems;
using engine::ToText;

// The list for Piece leaves out `sprite` and `size`, which come from the drawings and not from the
// text of the kit.
FIELDS(Lamp, void, at, size, isStreet, color)
FIELDS(Piece, void, tall, isRound, room, order, sways, floats, varies, moving, effect, top, lamps, cone)
FIELDS(Scatter, void, pieces, density, cover, scale, shore, steepest, turn, crosswise, grid)
FIELDS(Parcels, void, size, bend, split, colors, furrows, border, borderColor, lining, inset, lined)
FIELDS(Ground, void, letter, height, slope, relief, bumps, steps, colors, blend, grain, cracks, parcels, scatter)
FIELDS(Way, void, width, bend, isWater, color, core, verge, ruts, laid, bridge, fronts, beside, apart)
FIELDS(LandKit, void, deep, shine, shallows, shelf, surf, glow, beach, beachWidth, bank, ragged, cliffs, cliffsFrom, snow, snowFrom,
       shade, grounds, ways, pieces)

namespace {

// In units. On a higher map, the game could not switch off all sprites out of view (see MapRendererManager::rows). A lower one
// does not fill the largest view.
constexpr int highestMap = 500, lowestMap = 24;
constexpr std::size_t columns = 2 * mapHalfWidth;

// The result points into `all`, so the kit must outlive whatever stores it. It is null if the name
// is unknown; the problem is then already reported, and callers may go on to look for more.
template<class Entry>
const Entry* Named(const engine::OrderedMap<std::string, Entry>& all, const Data& name, std::string_view kind, Problems& problems) {
    if (const Entry* found = all.Find(name.Text())) return found;
    std::vector<std::string_view> names;
    for (const auto& entry : all) names.push_back(entry.first);
    problems.Add(name, ToText("the kit has no ", kind, " \"", name.Text(), "\"", engine::Suggest(name.Text(), names)));
    return nullptr;
}

void CheckKeys(const Data& data, const std::vector<std::string_view>& known, Problems& problems) {
    for (const auto& [key, value] : data.Members())
        if (!std::ranges::count(known, key.Text()))
            problems.Add(value, ToText("there is no \"", key.Text(), "\" here", engine::Suggest(key.Text(), known)));
}

// If the key is absent, returns `data` itself, so that a message can name its line.
const Data& Required(const Data& data, std::string_view key) { return data.Find(key) ? data[key] : data; }

} // namespace

void LandKit::Read(const Data& data, Problems& problems) {
    engine::ReadFields(data, *this, &problems);
    // Takes a single name, as in `laid`, as well as a list, as in `beside`. It looks at the data
    // instead of the fields already filled in, so that a message points to the wrong name itself.
    const auto check = [&](const Data& names) {
        if (names.IsText()) Named(pieces, names, "piece", problems);
        for (const Data& name : names) Named(pieces, name, "piece", problems);
    };
    // Written as a negation so that NaN is refused too. A lower bound on `apart` matters to
    // Planter::Pace, which could not advance along a course with a step of 0.
    const auto checkSize = [&](const Data& where, float size) {
        if (!(size >= 0.2f)) problems.Add(where, "sizes and distances are 0.2 at least");
    };
    // The letters of the grounds seen so far. A letter must be a single byte, because ReadRows
    // takes each byte of a row as one column, and it can't be a blank, because a blank in a row is
    // reported as a hole.
    std::string letters;
    for (const auto& [name, ground] : grounds) {
        const Data& text = data["grounds"][name];
        if (ground.letter.size() != 1 || ground.letter == " " || letters.find(ground.letter) != letters.npos)
            problems.Add(text, ToText("\"", name, "\" needs one letter that no other ground has"));
        letters += ground.letter;
        for (const Data& scatter : text["scatter"]) check(scatter["pieces"]);
        check(text["parcels"]["lining"]);
        checkSize(text, ground.bumps.x);
        // The smaller side is enough to check: if it reaches the minimum, so does the larger one.
        if (ground.parcels) checkSize(text, std::min(ground.parcels->size.x, ground.parcels->size.y));
    }
    for (const auto& [name, way] : ways) {
        for (const char* key : {"laid", "bridge", "fronts", "beside"}) check(data["ways"][name][key]);
        checkSize(data["ways"][name], way.apart);
    }
}

// After a problem, `routes` and `things` may hold null pointers, so a map with problems must not
// be laid out: Planter uses them without a check.
void MapText::Read(const Data& data, const LandKit& kit, Problems& problems) {
    CheckKeys(data, {"kit", "seed", "rows", "ways", "things"}, problems);
    // The remainder keeps the product well within an int, whatever number the map gives: 123456
    // becomes 23456 and then 2345600.
    seed = int(data["seed"].Integer() % 100000) * 100;
    ReadRows(Required(data, "rows"), kit, problems);
    // Places are compared with Height(), which means nothing while the rows are faulty. Problems
    // that were in the list before this call stop the reading here too.
    if (!problems.IsEmpty()) return;
    ReadRoutes(data["ways"], kit, problems);
    for (const Data& thing : data["things"]) {
        CheckKeys(thing, {"piece", "at", "angle", "scale"}, problems);
        things.push_back({Named(kit.pieces, Required(thing, "piece"), "piece", problems), ReadPlace(Required(thing, "at"), problems),
                          thing["angle"].Float(), std::clamp(thing["scale"].Float(1), 0.1f, 4.0f)});
    }
}

// Sorts the rows by height first, so that their keys may come in any order, then checks them from
// the lowest up. `legend` lists the letters of the kit for the messages.
void MapText::ReadRows(const Data& data, const LandKit& kit, Problems& problems) {
    std::string letters, legend;
    for (const auto& [name, ground] : kit.grounds) {
        letters += ground.letter;
        legend += ToText(legend.empty() ? "" : ", ", ground.letter, " ", name);
    }
    std::vector<const Data*> texts;
    for (const auto& [key, row] : data.Members()) {
        // Stays -1, and is refused below, if the key does not begin with a number or the number
        // does not fit into an int.
        int y = -1;
        std::from_chars(key.Text().data(), key.Text().data() + key.Text().size(), y);
        if (y < 0 || y % rowHeight != 0) {
            problems.Add(row, ToText("\"", key.Text(), "\" is no height of a row; those are 0, 2, 4 and so on"));
        } else if (y >= highestMap - rowHeight) {
            // Summed in 64 bits, since a key close to the largest int would overflow when the
            // height of a row is added.
            problems.Add(row, ToText("this row reaches y = ", y + std::int64_t(rowHeight), "; a map must end below ", highestMap));
        } else {
            // Heights that have been skipped stay null. With the keys 0 and 4 there are three
            // entries, and the middle one, for row 2, is null.
            texts.resize(std::max(texts.size(), std::size_t(y / rowHeight + 1)));
            texts[std::size_t(y / rowHeight)] = &row;
        }
    }
    // A refused key has no entry in `texts`, so going on could report its row as missing as well.
    if (!problems.IsEmpty()) return;
    for (std::size_t i = 0; i < texts.size(); ++i) {
        if (!texts[i]) {
            // There is a row to be found from here on, because `texts` only ever grows to take one
            // at its end.
            const Data* above = *std::find_if(texts.begin() + std::ptrdiff_t(i), texts.end(), std::identity());
            return problems.Add(*above, ToText("there is a hole below this row: the row ", i * rowHeight, " is missing"));
        }
        const std::string& row = rows.emplace_back(texts[i]->Text());
        const std::size_t odd = row.find_first_not_of(letters);
        // Column 0 lies at the left side of the map, at x = -mapHalfWidth. If no letter is odd,
        // this number is meaningless and stays unused.
        const int x = int(odd) - int(mapHalfWidth);
        if (odd != row.npos && row[odd] == ' ') problems.Add(*texts[i], ToText("there is a hole at x = ", x, "; fill it with one of ", legend));
        else if (odd != row.npos) problems.Add(*texts[i], ToText("the kit has no ground \"", row[odd], "\" (x = ", x, "); it has ", legend));
        else if (row.size() != columns)
            problems.Add(*texts[i], ToText(row.size() < columns ? "there is a hole: " : "",
                                           "this row has ", row.size(), " letters and needs ", columns));
    }
    // Sprites are 4 units high and rows 2, hence the even number: 13 rows make 26 units, which
    // leaves a rest of 2. A map without rows has the height 0 and is refused here too.
    if (Height() < lowestMap || int(Height()) % tileHeight != 0)
        problems.Add(data, ToText("the map is ", Height(), " high; it needs an even number of rows, ", lowestMap / rowHeight, " at least"));
}

Vec2 MapText::ReadPlace(const Data& data, Problems& problems) const {
    constexpr float reach = mapHalfWidth + 2;       // roads and rivers may lead out of the map at its sides
    const bool isPair = data.IsList() && data.Count() == 2 && data.Items()[0].IsNumber() && data.Items()[1].IsNumber();
    const Vec2 place = isPair ? Vec2(data.Items()[0].Float(), data.Items()[1].Float()) : Vec2(0);
    // The comparison is negated so that NaN fails. Both y = 0 and y = Height() are allowed, as
    // ways end there to go on across the seam.
    if (!isPair || !(std::abs(place.x) <= reach && place.y >= 0 && place.y <= Height()))
        problems.Add(data, ToText("a place on this map is [x, y], with x from -", reach, " to ", reach, " and y from 0 to ", Height()));
    return place;
}

void MapText::ReadRoutes(const Data& data, const LandKit& kit, Problems& problems) {
    for (const Data& text : data) {
        CheckKeys(text, {"way", "through"}, problems);
        // Each item adds a route, even if its way is unknown, so that routes[i] belongs to item i
        // when the ends are checked.
        Route& route = routes.emplace_back(Route{Named(kit.ways, Required(text, "way"), "way", problems), {}});
        for (const Data& place : text["through"]) route.through.push_back(ReadPlace(place, problems));
        if (route.through.size() < 2 || std::ranges::adjacent_find(route.through) != route.through.end())
            problems.Add(text, "`through` needs two places at least, and no place twice in a row");
    }
    // The check below needs a first and a last place in each route, which a faulty one may lack.
    if (!problems.IsEmpty()) return;
    for (std::size_t i = 0; i < routes.size(); ++i) {
        for (Vec2 end : {routes[i].through.front(), routes[i].through.back()}) {
            // On a map 40 high, the end [3, 0] needs a partner at [3, 40]. Comparing exactly works
            // because y is 0 or the height itself and x is taken over unchanged.
            const Vec2 opposite(end.x, Height() - end.y);
            const auto goesOn = [&](const Route& other) {
                return other.way == routes[i].way && (other.through.front() == opposite || other.through.back() == opposite);
            };
            // The route itself counts as a partner, so a single one from [3, 0] to [3, 40] passes.
            // Ends away from these two edges are free.
            if ((end.y == 0 || end.y == Height()) && std::ranges::none_of(routes, goesOn))
                problems.Add(data.Items()[i], ToText("this way ends at the edge where the map repeats, so another one of its kind must end at [",
                                                     opposite.x, ", ", opposite.y, "]"));
        }
    }
}

} // namespace packer

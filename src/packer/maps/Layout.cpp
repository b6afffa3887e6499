/*
 * Decides which pieces stand on a map, and where, how large, how turned and how bright they are.
 * Planter works through the map in a fixed order, from what the author has placed to what is
 * scattered at random, and the earlier piece keeps its ground. Every piece ends up in Put, which
 * adds it to the list and marks its ground in `taken`; most later steps go through TryToPut, which
 * reads those marks first. All steps draw from one random sequence that starts from the map's
 * seed, so an added, dropped or moved draw changes everything laid out after it.
 */
#include "packer/maps/Layout.h"

#include "engine/base/Random.h"

namespace packer {

namespace {

Vec2 Direction(float degrees) { return {std::cos(degrees * engine::RadiansPerDegree), std::sin(degrees * engine::RadiansPerDegree)}; }
// The reverse of Direction, with results from -180 to 180.
float AngleOf(Vec2 way) { return std::atan2(way.y, way.x) * engine::DegreesPerRadian; }
Vec2 LeftOf(Vec2 way) { return {-way.y, way.x}; }

class Planter {
public:
    explicit Planter(const Terrain& terrain) : terrain(terrain), random(std::uint64_t(terrain.map.seed)), taken(terrain.map.Height(), 12) {}

    // Things, laid pieces and bridges are put down without any test, so they must come before all
    // that has to give way to them. All ways are followed before the first is bordered, so that a
    // house beside one way can't stand on the rails of another. The list is moved out at the end,
    // so a Planter serves only once.
    std::vector<Placed> PlantAll() {
        for (const MapText::Thing& thing : terrain.map.things) Put({thing.piece, thing.at, thing.angle, thing.scale});
        for (const MapText::Route& route : terrain.map.routes) Follow(route);
        for (const MapText::Route& route : terrain.map.routes) Border(route);
        for (const Terrain::Region& region : terrain.regions)
            if (region.plan)
                for (const ParcelPlan::Parcel& parcel : region.plan->All()) Line(region, parcel);
        for (const Terrain::Region& region : terrain.regions)
            for (const Scatter& scatter : region.ground->scatter) Strew(region, scatter);
        return std::move(all);
    }

private:
    // Values of `taken` where something stands: `crowded` for trees and the like, `built` for houses and the like. The crowns of
    // trees may reach over each other, but not over roofs.
    static constexpr float crowded = 1, built = 2;

    const Piece* PieceCalled(const std::string& name) const { return terrain.kit.pieces.Find(name); }
    // `names` must not be empty; the callers check that.
    const Piece* OneOf(const Names& names) { return PieceCalled(names[std::size_t(random.Int(0, int(names.size())))]); }

    void Put(Placed placed) {
        // The map repeats upwards, so a piece at y = Height() is the same as one at 0.
        placed.at.y = engine::Repeat(placed.at.y, terrain.map.Height());
        placed.light = Vec3(1 - random.Float(0, placed.piece->varies));
        // Round pieces lose some red in addition, which shifts their hue as well as their
        // brightness. With `varies` at 0.1, red lies between 0.81 and 1, the other two between 0.9
        // and 1.
        if (placed.piece->isRound) placed.light.r *= 1 - random.Float(0, placed.piece->varies);
        all.push_back(placed);
        taken.Within(placed.at - placed.Reach(), placed.at + placed.Reach(), [&](float& value, Vec2 place) {
            // The larger value wins, so a tree beside a house does not turn `built` ground into
            // `crowded`.
            if (placed.Covers(place, placed.piece->room)) value = std::max(value, placed.piece->room < 0.8f ? crowded : built);
        });
    }

    /// Puts a piece down unless something is in its way, and returns whether it has done so. The middle of the piece must lie in
    /// `region`, if that is not null. If `region` is water, the whole piece must lie on water, otherwise on land.
    bool TryToPut(const Placed& placed, const Terrain::Region* region) {
        const bool isWater = region && region->ground->IsWater();
        if (std::abs(placed.at.x) > mapHalfWidth || (region && terrain.ClaimAt(placed.at, isWater).first != region)) return false;
        // Even a piece with little `room` is tested over three quarters of its size, so that a
        // crown does not hang over water, a road or a roof.
        const float part = placed.piece->room, whole = std::max(part, 0.75f);
        // Testing the middle by itself also settles pieces too small to cover any `place` below.
        bool fits = (terrain.shore(placed.at) < 0) == isWater;
        taken.Within(placed.at - placed.Reach() * whole, placed.at + placed.Reach() * whole, [&](float& value, Vec2 place) {
            // `fits` is assigned anew for each place, so without the first test a later place
            // could undo a refusal.
            if (!fits || !placed.Covers(place, whole)) return;
            // A tree with a `room` of 0.5 is stopped by a roof within 0.75 of its size, but by
            // another tree only within 0.45. A house with 1 is stopped by anything within 0.9, so
            // neighbours may touch.
            const bool isInTheWay = (value == built && part < 0.8f) || (value > 0 && placed.Covers(place, part * 0.9f));
            fits = !isInTheWay && (terrain.shore(place) < 0) == isWater;
            for (const Terrain::Network& network : terrain.networks) fits &= network.way->isWater || network.beyond(place) > 0.06f;
        });
        if (fits) Put(placed);
        return fits;
    }

    /// Divides a course into equal parts of about `step` units, and calls `see(place, direction)` for the middle of each part.
    template<class See>
    static void Pace(const std::vector<Vec2>& course, float step, const See& see) {
        float length = 0;
        for (std::size_t i = 1; i < course.size(); ++i) length += glm::distance(course[i - 1], course[i]);
        // Rounding the number of parts up makes them shorter than asked, never longer: a course of
        // 10 with a step of 3 gets four parts of 2.5, with middles at 1.25, 3.75, 6.25 and 8.75.
        step = length / std::ceil(length / step);
        float ahead = step / 2;
        for (std::size_t i = 1; i < course.size(); ++i) {
            const float stretch = glm::distance(course[i - 1], course[i]);
            const Vec2 direction = (course[i] - course[i - 1]) / stretch;
            for (; ahead < stretch; ahead += step) see(course[i - 1] + direction * ahead, direction);
            // Carries the rest over the corner. If the first stretch is 3 long, the place at 3.75
            // lies 0.75 into the next. `ahead` never drops below 0, so a stretch of length 0,
            // which has no direction, gets no call.
            ahead -= stretch;
        }
    }

    void Follow(const MapText::Route& route) {
        const Way& way = *route.way;
        const std::vector<Vec2> course = Terrain::Course(route);
        // The step is a little shorter than the piece, so that neighbours overlap and leave no
        // gaps.
        if (const Piece* laid = PieceCalled(way.laid))
            Pace(course, laid->size.x * 0.95f, [&](Vec2 place, Vec2 direction) { Put({laid, place, AngleOf(direction)}); });
        if (const Piece* bridge = PieceCalled(way.bridge)) Bridge(course, way, *bridge);
    }

    void Bridge(const std::vector<Vec2>& course, const Way& way, const Piece& span) {
        constexpr float narrowest = 0.13f;      // units from the shore to the middle of the water; narrower water gets no bridge
        // Makes the span stick out 0.15 on each side of the way.
        const float scale = (way.width + 0.3f) / span.size.y;
        // Spans are held back until the run over water ends, because only then is it known whether
        // the water was wide enough anywhere.
        std::vector<Placed> spans;
        float middle = 0;
        const auto finish = [&] {
            if (middle > narrowest) std::ranges::for_each(spans, [&](const Placed& placed) { Put(placed); });
            spans.clear();
            middle = 0;
        };
        Pace(course, span.size.x * scale * 0.95f, [&](Vec2 place, Vec2 direction) {
            const Vec2 out = LeftOf(direction) * (way.width / 2 + 0.25f);
            const float left = terrain.shore(place + out), right = terrain.shore(place - out);
            // Both sides must be near water, so a way along a shore gets no bridge. Up to 0.15
            // inland still counts, which lets the bridge reach onto its banks.
            if (std::max(left, right) >= 0.15f) return finish();
            spans.push_back({&span, place, AngleOf(direction), scale});
            // The shore distance is negative on water. With -0.2 on the left and 0.1 on the right,
            // `middle` becomes 0.2, enough for a bridge.
            middle = std::max({middle, -left, -right});
        });
        // For a run that lasts to the end of the course.
        finish();
    }

    void Border(const MapText::Route& route) {
        const Way& way = *route.way;
        const std::vector<Vec2> course = Terrain::Course(route);
        if (!way.fronts.empty())
            for (float side : {-1.0f, 1.0f}) {
                // Kept until it has found a plot. Drawing a new house at every step would favour
                // small ones, which fit sooner.
                const Piece* house = OneOf(way.fronts);
                // The tiny step lets the next house stand as soon as the last one leaves room,
                // which is what makes the row close up.
                Pace(course, 0.04f, [&](Vec2 place, Vec2 direction) {
                    const Vec2 plot = place + LeftOf(direction) * side * ((way.width + house->size.y) / 2 + 0.25f);
                    const Terrain::Region* region = terrain.ClaimAt(plot, false).first;
                    if (region && region->ground->IsTown() && TryToPut({house, plot, AngleOf(direction)}, region)) house = OneOf(way.fronts);
                });
            }
        if (way.beside.empty()) return;
        Pace(course, way.apart, [&](Vec2 place, Vec2 direction) {
            for (float side : {-1.0f, 1.0f}) {
                const Piece* piece = OneOf(way.beside);
                // The piece's scaled depth counts, so large and small ones keep the same gap of
                // 0.1 to the way. A way 0.5 wide and a piece 0.8 deep at scale 1.1 give 0.79.
                const float scale = 1 + random.Float(-1, 1) * piece->varies, out = (way.width + piece->size.y * scale) / 2 + 0.1f;
                TryToPut({piece, place + LeftOf(direction) * side * out, AngleOf(direction), scale}, nullptr);
            }
        });
    }

    void Line(const Terrain::Region& region, const ParcelPlan::Parcel& parcel) {
        const Parcels& parcels = *region.ground->parcels;
        const Vec2 low = parcel.low + parcels.inset, high = parcel.high - parcels.inset;
        // Runs counterclockwise, so LeftOf points into the parcel on every side. The first corner
        // is repeated so that side 3 has an end.
        const Vec2 corners[] = {{low.x, high.y}, low, {high.x, low.y}, high, {low.x, high.y}};
        if (parcels.lining.empty()) return;
        // The lower and upper sides come first and so get the corners.
        for (int side : {1, 3, 0, 2}) {
            // Without an inset, the pieces stand on the borders, which neighbours share. So each parcel lines only its left and
            // its lower border.
            if ((parcels.inset == 0 && side > 1) || random.Value() > parcels.lined) continue;
            const float length = glm::distance(corners[side], corners[side + 1]);
            const Vec2 along = (corners[side + 1] - corners[side]) / length;
            for (float done = 0; done < length;) {
                const Piece* piece = OneOf(parcels.lining);
                // With an inset, the piece moves inwards by half its depth, so that its outer edge
                // and not its middle is on the line.
                const float width = piece->size.x * (parcels.inset > 0 ? 1 : 0.85f), back = parcels.inset > 0 ? piece->size.y / 2 : 0;
                const Vec2 onPlan = corners[side] + along * (done + width / 2) + LeftOf(along) * back, place = region.plan->ToMap(onPlan);
                // Borders may be bent on the map, so the angle comes from a second point slightly
                // further along.
                const bool fits = done + width <= length + 0.05f &&
                                  TryToPut({piece, place, AngleOf(region.plan->ToMap(onPlan + along * 0.1f) - place)}, &region);
                // After a failure, a short step and a newly drawn piece, perhaps a narrower one,
                // get another chance.
                done += fits ? width : 0.07f;
            }
        }
    }

    // Only for towns, as it uses the plan and the parcels unchecked. Keeps strewn pieces behind
    // the houses that line the block.
    static bool IsYard(const Terrain::Region& town, Vec2 place) {
        const Vec2 onPlan = town.plan->ToPlan(place);
        return town.plan->At(onPlan).Inside(onPlan) > town.ground->parcels->inset + 0.1f;
    }

    void Strew(const Terrain::Region& region, const Scatter& scatter) {
        if (scatter.pieces.empty()) return;
        const float mapHeight = terrain.map.Height();
        // Gives each Scatter its own clumps; otherwise all of them would crowd into the same
        // spots.
        const Vec2 shift(0, random.Float(0, mapHeight));
        // Counts tries over the whole map, not just the region, so a small region gets its fair
        // part of them and the density holds everywhere.
        for (int tries = int(std::min(scatter.density, 30.0f) * mapHeight * 2 * mapHalfWidth); tries > 0; --tries) {
            Vec2 place{random.Float(-mapHalfWidth, mapHalfWidth), random.Float(0, mapHeight)};
            // Many tries land on the same crossing of the grid; once a piece stands there, it is
            // in the way of the others.
            if (scatter.grid.x > 0 && scatter.grid.y > 0) place = glm::round(place / scatter.grid) * scatter.grid;
            if (region.share(place) < 0.05f || (region.ground->IsTown() && !IsYard(region, place))) continue;
            // With `patchy` at 0.2 and `broad` at -0.5, `clump` is 0.39: pieces stand here with a
            // cover of 0.4, but not with 0.3.
            const float inland = terrain.shore(place), clump = 0.5f + 0.45f * terrain.patchy(place + shift) + 0.4f * terrain.broad(place + shift);
            if (inland < scatter.shore.x || inland > scatter.shore.y || (scatter.cover < 1 && clump > scatter.cover)) continue;
            const Vec2 sample = (place + Vec2(mapHalfWidth, 0)) * terrain.height.perUnit;
            if (glm::length(terrain.height.SlopeAt(int(sample.x), int(sample.y))) > scatter.steepest) continue;
            // Inside braces, the random draws happen from left to right; as plain arguments of a
            // call, their order would be open.
            TryToPut({OneOf(scatter.pieces), place, random.Float(-scatter.turn, scatter.turn) + (random.Value() < scatter.crosswise ? 90.0f : 0),
                      random.Float(scatter.scale.x, scatter.scale.y)}, &region);
        }
    }

    const Terrain& terrain;
    engine::Random random;
    // Above 0 where something stands; Put alone writes to it.
    Field taken;
    std::vector<Placed> all;
};

} // namespace

bool Placed::Covers(Vec2 place, float part) const {
    const Vec2 along = Direction(angle), away = place - at;
    // Turns the offset into the piece's own axes, in which its edge lies at 1. A piece of 2 by 1
    // turned by 90 degrees covers a place 0.8 above its middle (0.8), but not one 0.8 beside it
    // (1.6). With a `part` of 0 it covers nothing.
    const Vec2 own = Vec2(glm::dot(away, along), glm::dot(away, LeftOf(along))) / (piece->size * (scale * part / 2));
    return piece->isRound ? glm::dot(own, own) < 1 : std::abs(own.x) < 1 && std::abs(own.y) < 1;
}

std::vector<Placed> LayOut(const Terrain& terrain) { return Planter(terrain).PlantAll(); }

} // namespace packer

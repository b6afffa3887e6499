/*
 * Turns the letters and routes of a map into sampled fields that describe its land and water. The
 * constructor makes the noise first, then a soft share for each ground in use, the distances to
 * the ways, the shore, and finally height and depth. This order is needed, because each step reads
 * the fields of those before it. Most borders are looked up at strayed places, which makes them
 * ragged. ParcelPlan works apart from these fields: it computes parcels on a straight plan, and
 * converts places between plan and map.
 */
#include "packer/maps/Terrain.h"

namespace packer {

using engine::LerpUnclamped;
using engine::Pi;

// ---- parcels: fields, or the blocks of a town

ParcelPlan::ParcelPlan(const Parcels& parcels, const MapText& map)
    : parcels(parcels), mapHeight(map.Height()), rows(std::max(1, int(map.Height() / parcels.size.y))), seed(map.seed) {}

// The wave count is whole, so the shift is the same at the lower and the upper end of the map. A
// height of 100 gives ceil(2.5) = 3 waves.
float ParcelPlan::Sideways(float y) const { return parcels.bend * 1.3f * std::sin(y / mapHeight * 2 * Pi * std::ceil(mapHeight / 40)); }
float ParcelPlan::Upwards(float x) const { return parcels.bend * (0.14f * x + 0.7f * std::sin(x * 0.21f + float(seed))); }

// Reverses ToMap. The sideways shift depends on y on the map and the upward shift on x on the
// plan, so each is computed from a coordinate that is already known. Swapping the two steps would
// break this.
Vec2 ParcelPlan::ToPlan(Vec2 place) const {
    const float x = place.x - Sideways(place.y);
    return {x, place.y - Upwards(x)};
}

Vec2 ParcelPlan::ToMap(Vec2 onPlan) const {
    const float y = onPlan.y + Upwards(onPlan.x);
    return {onPlan.x + Sideways(y), y};
}

ParcelPlan::Parcel ParcelPlan::At(Vec2 onPlan) const {
    // Guesses the cell as if the borders were evenly spaced, then steps back once if the value
    // lies before the real border. This relies on borders being moved upwards only, and by less
    // than a cell.
    const auto find = [](float value, float size, const auto& border) {
        const int guess = Floor(value / size);
        return value < border(guess) ? guess - 1 : guess;
    };
    const float rowHeight = mapHeight / float(rows);
    // The wrapped row picks the shift, so the pattern of rows repeats after the height of the map.
    const auto bottom = [&](int row) { return (float(row) + 0.3f * Chance(Wrap(row, rows), 0, seed)) * rowHeight; };
    const int row = find(onPlan.y, rowHeight, bottom), ownRow = Wrap(row, rows);
    // Halving the row makes rows 0 and 1 share their column borders, then 2 and 3, and so on.
    const auto left = [&](int column) { return (float(column) + 0.5f * Chance(column, ownRow / 2, seed + 1)) * parcels.size.x; };
    const int column = find(onPlan.x, parcels.size.x, left);
    // Doubling leaves an odd number free for a split. Row 2, column -3 gives (2000 - 3 + 500) * 2
    // = 4994, and its lower half gets 4995. Numbers stay unique while columns are within -500 to
    // 499.
    Parcel parcel{{left(column), bottom(row)}, {left(column + 1), bottom(row + 1)}, (ownRow * 1000 + column + 500) * 2};
    if (Chance(parcel.number, 0, seed + 2) < parcels.split) {
        // The cut goes across the longer side, and the parcel shrinks to the half that contains
        // the place.
        const int axis = parcel.high.x - parcel.low.x > parcel.high.y - parcel.low.y ? 0 : 1;
        const float middle = (parcel.low[axis] + parcel.high[axis]) / 2;
        (onPlan[axis] < middle ? parcel.high : parcel.low)[axis] = middle;
        parcel.number += onPlan[axis] < middle;
    }
    return parcel;
}

// Collects the parcels by probing the plan at a fifth of the parcel size. The map drops repeated
// hits and orders the result by number. A parcel across the lower end shares its number with the
// one at the upper end, and the later, upper one replaces it.
std::vector<ParcelPlan::Parcel> ParcelPlan::All() const {
    engine::OrderedMap<int, Parcel> found;
    const Vec2 step = parcels.size / 5.0f;
    for (float y = 0; y < mapHeight; y += step.y)
        for (float x = -mapHalfWidth - 2; x < mapHalfWidth + 2; x += step.x) {
            const Parcel parcel = At({x, y});
            found[parcel.number] = parcel;
        }
    std::vector<Parcel> all;
    for (const auto& entry : found) all.push_back(entry.second);
    return all;
}

// ---- the land

Terrain::Terrain(const LandKit& kit, const MapText& map) : kit(kit), map(map) {
    // The added seed keeps the noises independent of each other. Finer noise needs more samples
    // per unit.
    const auto noise = [&](int perUnit, float size, int octaves, int seed, float strength) {
        const Noise source(map.Height(), size, map.seed + seed);
        return Field::Of(map.Height(), perUnit, [&](Vec2 place) { return source.Cloudy(place, octaves) * strength; });
    };
    broad = noise(coarse, 8, 3, 0, 1);
    patchy = noise(2 * coarse, 2, 3, 10, 1);
    rough = noise(fine, 0.45f, 2, 20, 1);
    strayX = noise(coarse, 3.2f, 3, 30, 0.55f * kit.ragged);
    strayY = noise(coarse, 3.2f, 3, 40, 0.7f * kit.ragged);
    for (const auto& [name, ground] : kit.grounds) {
        // Grounds that the map doesn't use get no region, which saves their fields and all later
        // passes over them.
        if (std::ranges::none_of(map.rows, [&](const std::string& row) { return row.find(ground.letter) != row.npos; })) continue;
        const Field letters = Letters([](const Ground& each, const Ground* asked) { return &each == asked; }, &ground);
        // Blurring turns the hard letter squares into shares that fade across a border. The region
        // points into the kit, which must outlive this object.
        Region& region = regions.emplace_back(Region{&ground, letters.Blurred(0.3f + kit.ragged), {}});
        if (ground.parcels) region.plan.emplace(*ground.parcels, map);
    }
    LayWays();
    DrawShore();
    RaiseLand();
}

Field Terrain::Letters(bool (*counts)(const Ground&, const Ground*), const Ground* asked) const {
    // The table is indexed by the letter's byte. The cast keeps letters with a negative char value
    // inside it, and letters without a ground count as 0.
    float values[256] = {};
    for (const auto& [name, ground] : kit.grounds) values[std::uint8_t(ground.letter[0])] = counts(ground, asked);
    return Field::Of(map.Height(), coarse, [&](Vec2 place) {
        return values[std::uint8_t(map.rows[std::size_t(place.y / MapText::rowHeight)][std::size_t(place.x + mapHalfWidth)])];
    });
}

Terrain::Claim Terrain::ClaimAt(Vec2 place, bool isWater) const {
    const Vec2 strayed = Strayed(place);
    Claim claim;
    // Starting below 0 lets even a share of 0 win, so `first` is null only if no region of the
    // wanted sort exists.
    float best = -1, next = -1, shift = 0;
    for (const Region& region : regions) {
        shift += 7;         // so that each region has its own noise
        if (region.ground->IsWater() != isWater) continue;
        float share = region.share(strayed);
        // Noise is limited to the border zone, so that it can't disturb places that clearly belong
        // to one region or to none.
        if (share > 0.02f && share < 0.98f) share *= 1 + kit.ragged * 0.14f * rough(place + Vec2(0, shift));
        if (share > best) {
            // The former leader moves to second place. Shares of 0.3 and then 0.6 end as best 0.6
            // and next 0.3.
            next = std::exchange(best, share);
            claim.second = std::exchange(claim.first, &region);
        } else if (share > next) {
            next = share;
            claim.second = &region;
        }
    }
    // Shares of 0.6 and 0.2 give a lead of 0.4 / 0.8 = 0.5. Without a real rival the lead stays 1,
    // which also avoids dividing by 0.
    if (next > 0.001f) claim.lead = (best - next) / (best + next);
    return claim;
}

std::vector<Vec2> Terrain::Course(const MapText::Route& route) {
    constexpr int piecesOfBend = 12;
    const std::vector<Vec2>& places = route.through;
    std::vector<Vec2> course{places.front()};
    for (std::size_t i = 1; i + 1 < places.size(); ++i) {
        const auto towards = [&](Vec2 other) {
            // The limit of 0.49 keeps the bends at both ends of a piece from overlapping. On a
            // piece of 4 units, a bend of 3 is cut to 1.96.
            return engine::MoveTowards(places[i], other, std::min(route.way->bend, glm::distance(places[i], other) * 0.49f));
        };
        const Vec2 from = towards(places[i - 1]), to = towards(places[i + 1]);
        for (int step = 0; step <= piecesOfBend; ++step) {
            const float part = float(step) / piecesOfBend;
            // This is a quadratic Bézier curve with the corner as its control point, so it leaves
            // and joins the straight pieces without a kink.
            course.push_back(engine::Lerp(engine::Lerp(from, places[i], part), engine::Lerp(places[i], to, part), part));
        }
    }
    course.push_back(places.back());
    // A bend of 0 yields the same point many times. LayWays divides by the squared length of each
    // piece, so repeated points must go.
    course.erase(std::unique(course.begin(), course.end()), course.end());
    return course;
}

void Terrain::LayWays() {
    constexpr float reach = 1.5f;
    for (const auto& [name, way] : kit.ways) {
        if (!std::ranges::count(map.routes, &way, &MapText::Route::way)) continue;
        // The field starts at `reach`, and pieces can only lower it. That is why distances end at
        // 1.5.
        Field& beyond = networks.emplace_back(Network{&way, Field(map.Height(), fine / 2, reach)}).beyond;
        for (const MapText::Route& route : map.routes) {
            const std::vector<Vec2> course = route.way == &way ? Course(route) : std::vector<Vec2>();
            const Vec2 spring = route.through.front();
            const bool hasSpring = way.isWater && spring.y > 0 && spring.y < map.Height() && std::abs(spring.x) < mapHalfWidth;
            for (std::size_t i = 1; i < course.size(); ++i) {
                const Vec2 from = course[i - 1], along = course[i] - from;
                // Samples beyond this margin are at least `reach` away from the edge and could not
                // change.
                const float margin = reach + way.width / 2;
                beyond.Within(glm::min(from, course[i]) - margin, glm::max(from, course[i]) + margin, [&](float& value, Vec2 place) {
                    const Vec2 nearest = from + along * engine::Clamp01(glm::dot(place - from, along) / glm::dot(along, along));
                    // A river that begins inside the map widens from its spring and has its full
                    // width 5 units away. The ramp starts at -1, so it isn't closed at the spring
                    // itself.
                    const float grown = hasSpring ? Ramp(-1, 5, glm::distance(nearest, spring)) : 1;
                    value = std::min(value, glm::distance(place, nearest) - way.width * grown / 2);
                });
            }
        }
    }
}

void Terrain::DrawShore() {
    // In `dry`, values above 0 are land and values below 0 are water. The steps below raise or
    // lower it, and only the line where it crosses 0 becomes the shore.
    const Field land = Letters([](const Ground& each, const Ground*) { return !each.IsWater(); }, nullptr).Blurred(0.3f + kit.ragged);
    Field dry = Field::Of(map.Height(), fine, [&](Vec2 place) {
        const float share = land(Strayed(place)) - 0.5f;
        // Noise applies only near the coast. Further away it could make stray lakes or islands.
        return std::abs(share) > 0.4f ? share : share + kit.ragged * (0.09f * patchy(place) + 0.025f * rough(place));
    });
    for (const Region& region : regions) {
        const Vec3 cracks = region.ground->cracks;
        if (cracks.x <= 0) continue;
        const Noise plates(map.Height(), cracks.x, map.seed + 50), shards(map.Height(), cracks.x / 2.6f, map.seed + 55);
        dry.Each([&](int x, int y, Vec2 place) {
            const float share = dry.At(x, y) < 0 ? 0 : region.share(Strayed(place));
            if (share < 0.2f) return;
            const Vec2 jagged = place + 0.09f * Vec2(patchy(place), patchy(place + Vec2(0, 9))) + 0.02f * rough.At(x, y);
            Noise::Plate plate = plates.PlateAt(jagged);
            // Some plates break into shards, more of them deep inside the region. A shard either
            // sinks, through an edge below 0, or adds its own borders as cracks.
            if (plate.chance < cracks.z * 2 * share) {
                const Noise::Plate shard = shards.PlateAt(jagged);
                plate.edge = shard.chance < cracks.z * 1.5f ? -0.1f : std::min(plate.edge, shard.edge * 1.3f);
            }
            // Cracks widen towards the middle of the region. Subtracting 0.02 closes the
            // narrowest, as a gap below 0 leaves the plate's edge dry.
            const float gap = cracks.y * (Ramp(0.2f, 0.9f, share) * (1 + 0.9f * broad(place) + 0.4f * patchy(place))) - 0.02f;
            dry.At(x, y) = std::min(dry.At(x, y), plate.edge - gap / 2);
        });
    }
    for (const auto& [way, beyond] : networks) {
        if (!way->isWater && !way->color) continue;
        dry.Each([&](int x, int y, Vec2 place) {
            if (beyond(place) > 1.4f) return;
            const float away = beyond(place);
            // The ground below a road becomes land. Where the road crosses a river, a bridge covers that land. Near a road,
            // rivers run straight, so that they are equally wide on both sides of the bridge. Streams of lava get narrower
            // towards a road, and end before it.
            if (!way->isWater) {
                // Land reaches 0.08 units past the edge of the road.
                dry.At(x, y) = std::max(dry.At(x, y), 0.08f - away);
                return;
            }
            // Starts above 1.5, where the ramp for `freedom` ends, so a river without a road
            // nearby winds fully.
            float toRoad = 2;
            for (const Network& road : networks)
                if (road.way->color) toRoad = std::min(toRoad, road.beyond(place));
            // `cooled` exceeds half the width, so it closes the stream. For a width of 2, the
            // middle has -1, and 1.2 is added close to a road, which gives 0.2: dry.
            const float freedom = Ramp(0.3f, 1.5f, toRoad), cooled = way->core.a > 0 ? way->width * 0.6f * Ramp(1.3f, 0.15f, toRoad) : 0;
            const float wild = kit.ragged * way->width * (0.16f * patchy(place) + 0.03f * rough.At(x, y));
            dry.At(x, y) = std::min(dry.At(x, y), LerpUnclamped(away, beyond(OnWay(place)), freedom) + freedom * wild + cooled);
        });
    }
    // Shares and distances were mixed above, so the field is measured anew from its zero line to
    // hold real units.
    shore = dry.DistanceToZero();
}

float Terrain::Bumps(const Ground& ground, const Noise& noise, Vec2 place) const {
    if (ground.relief == Relief::HILLS) return 0.5f + 0.5f * noise.Cloudy(place, 3, 0.42f);
    if (ground.relief == Relief::PEAKS) {
        // The noise cuts the land into plates. Each plate is a mountain with a sharp crest in its middle, and valleys run along
        // its edges. Plates of a third of the size add smaller crests.
        const Vec2 bent = place + (Strayed(place) - place) * 0.5f;
        const Noise::Plate plate = noise.PlateAt(bent);
        // The chance of a plate scales its mountain, so that neighbours differ in height.
        const float massif = plate.edge / ground.bumps.x * (0.5f + 1.5f * plate.chance) + 0.5f * noise.Ridged(bent, 2);
        const float spurs = noise.PlateAt(bent * 3.0f).edge / ground.bumps.x * 0.62f;
        // Small crests grow with the mountain below them, which keeps the valleys smoother than
        // the summits.
        return massif + (spurs + 0.17f * noise.Ridged(bent * 3.0f, 4)) * (0.55f + massif);
    }
    if (ground.relief == Relief::RIDGES) return noise.Ridged(place + (Strayed(place) - place) * 0.35f, 5);
    // There are larger and smaller dunes, which run in different directions. Noise decides which of them a place shows. Each dune
    // rises slowly from the upper left, and then falls steeply.
    const auto train = [&](float size, float slant, Vec2 shift) {
        constexpr float crest = 0.68f;
        // Rounds to a whole number of dunes over the map's height, so that the pattern fits at
        // both ends. A height of 100 and a size of 7 give 14.
        const float waves = std::round(map.Height() / size) / map.Height();
        const float phase = (place.x * slant - place.y) * waves + 0.62f * noise.Cloudy(place + shift, 2, 0.3f), part = phase - float(Floor(phase));
        // With the crest at 0.68, a part of 0.34 is halfway up the gentle side, and 0.84 is
        // halfway down the steep one.
        const float rise = part < crest ? part / crest : (1 - part) / (1 - crest);
        return rise * (0.35f + 0.65f * rise);
    };
    const float turn = Ramp(-0.5f, 0.5f, noise.Cloudy(place + Vec2(3, 17), 1));
    return LerpUnclamped(0.6f * train(ground.bumps.x * 0.42f, 0.9f, {9, 5}), train(ground.bumps.x * 0.7f, 0.45f, {0, 0}), turn);
}

void Terrain::Raise(const Region& region) {
    const Ground& ground = *region.ground;
    const Field share = ground.slope > 1 ? region.share.Blurred(ground.slope) : region.share;
    const Noise noise(map.Height(), ground.bumps.x, map.seed + 60);
    // Slopes below 1 squeeze the rise into a narrow band around the border: 0.4 gives 0.2, so the
    // land climbs between shares of 0.3 and 0.7. Slopes above 1 spread it by blurring instead.
    const float sheer = std::min(ground.slope, 1.0f) / 2;
    height.Each([&](int x, int y, Vec2 place) {
        const float inland = shore.At(x, y);
        float part = inland <= 0 ? 0 : share(Strayed(place));
        if (part < 0.001f) return;
        if (ground.slope < 1) part = Ramp(0.5f - sheer, 0.5f + sheer, part + 0.1f * patchy(place) + 0.03f * rough.At(x, y));
        else if (ground.slope > 1) part *= Ramp(0, 0.8f, part) * Ramp(-0.3f, ground.slope, inland);
        float own = part * (ground.height + ground.bumps.y * Bumps(ground, noise, place));
        if (ground.steps > 0) {
            const float step = own / ground.steps, whole = float(Floor(step));
            // Makes terraces, blended by 0.8 so that they aren't quite flat. With steps of 0.5, a
            // height of 0.6 is step 1.2, whose terrace lies at 0.5, and the result is 0.52.
            own = LerpUnclamped(own, (whole + Ramp(0.3f, 0.7f, step - whole)) * ground.steps, 0.8f);
        }
        // Regions add up, each weighted by its share, so heights blend across borders. The bank
        // brings the land down to 0 at the shore.
        height.At(x, y) += own * Ramp(0, kit.bank, inland);
    });
}

void Terrain::RaiseCone(const MapText::Thing& thing) {
    const float radius = thing.piece->cone.x * thing.scale, top = thing.piece->cone.y * thing.scale;
    const float crater = thing.piece->size.x * thing.scale * 0.62f / radius;
    const Noise gullies(100, 1, map.seed + 70);
    // The area is larger than the radius because the noise below can push the foot of the cone
    // outwards.
    height.Within(thing.at - radius * 1.15f, thing.at + radius * 1.15f, [&](float& value, Vec2 place) {
        const Vec2 out = (place - thing.at) / radius;
        const float far = glm::length(out) * (1 + 0.06f * patchy(place));
        if (far >= 1) return;
        const float flank = (1 - std::max(far, crater)) / (1 - crater);
        // The noise is read by direction, not by distance, so ribs run straight down the flank.
        // The 0.001 prevents a division by 0 in the centre.
        const float ribs = gullies.Ridged(out / (glm::length(out) + 0.001f) * 2.2f + thing.at + 0.1f * patchy(place), 3) * Ramp(crater, 0.5f, far);
        // The flank is 1 at the rim and throughout the crater, whose floor is then sunk by 0.22. A
        // top of 10 gives 10 at the rim and 7.8 in the centre.
        const float cone = top * (flank * flank * 0.7f + flank * 0.3f + ribs * flank * 0.22f - 0.22f * Ramp(crater, crater * 0.55f, far));
        // The old land returns towards the foot, where the cone is 0, so no step shows there.
        value = value * Ramp(0.2f, 1, far) + cone * Ramp(0, 0.7f, shore(place));
    });
}

// Cones come after all regions because they replace part of the height already there. Ways come
// last, to level the finished land.
void Terrain::RaiseLand() {
    height = Field(map.Height(), fine);
    Field floor(map.Height(), coarse);
    for (const Region& region : regions) {
        if (!region.ground->IsWater()) Raise(region);
        // Land counts as slightly deep, so the floor doesn't vanish where the blur mixes land into
        // water.
        const float deep = region.ground->IsWater() ? -region.ground->height : 0.5f;
        floor.Each([&](int x, int y, Vec2) { floor.At(x, y) += region.share.At(x, y) * deep; });
    }
    for (const MapText::Thing& thing : map.things)
        if (thing.piece->cone.x > 0) RaiseCone(thing);

    floor = floor.Blurred(0.3f + kit.ragged);
    depth = Field::Of(map.Height(), fine / 2, [&](Vec2 place) {
        // The product `out * (2 - out)` deepens quickly at first and then levels off: halfway out
        // it is already 0.75.
        const float out = engine::Clamp01(-shore(place) / kit.shelf * (1 + 0.35f * patchy(place))), deep = floor(Strayed(place));
        return engine::Clamp01(out * (2 - out) * deep * (1.1f + 0.22f * patchy(place + Vec2(0, 31)) + 0.1f * broad(place)));
    });

    // Taken before any way is levelled, so that crossing roads aim for the same height.
    const Field level = height.Blurred(0.5f);
    for (const auto& [way, beyond] : networks)
        if (way->color)
            height.Each([&](int x, int y, Vec2 place) {
                if (shore.At(x, y) <= 0) return;
                height.At(x, y) = LerpUnclamped(height.At(x, y), std::max(level.At(x, y), 0.12f), Ramp(0.3f, 0, beyond(place)));
            });
}

std::vector<Vec2> Terrain::WaterOutline() const {
    constexpr float step = 2, ashore = 0.3f;        // units; no water is seen further inland than `ashore`
    // Where the water in each row begins and ends, from left to right.
    std::vector<Vec2> rows(std::size_t(map.Height() / step), {mapHalfWidth, -mapHalfWidth});
    shore.Each([&](int x, int y, Vec2 place) {
        if (shore.At(x, y) > ashore) return;
        Vec2& row = rows[std::size_t(place.y / step)];
        row = {std::min(row.x, std::floor(place.x / step) * step), std::max(row.y, std::ceil(place.x / step) * step)};
    });
    rows.front() = rows.back() = {-mapHalfWidth, mapHalfWidth};
    // The outline must be a single shape. So a row without water gets a narrow strip that joins the water below and above it.
    for (std::size_t i = 1; i < rows.size(); ++i) {
        const Vec2 below = rows[i - 1];
        if (rows[i].x > rows[i].y) rows[i] = {below.x, below.x + step};
        // Neighbouring rows must overlap by one step at least. Above a row from 0 to 4, one from 6
        // to 10 is widened to 2 to 10.
        rows[i] = {std::min(rows[i].x, below.y - step), std::max(rows[i].y, below.x + step)};
    }
    std::vector<Vec2> outline;
    const auto add = [&](float x, std::size_t row) {
        // Drops the middle one of three points on a vertical line.
        if (outline.size() > 1 && outline.back().x == x && outline[outline.size() - 2].x == x) outline.pop_back();
        outline.emplace_back(x, float(row) * step);
    };
    // Goes up the right ends and then down the left ends, which closes the shape counterclockwise.
    for (std::size_t i = 0; i < rows.size(); ++i) add(rows[i].y, i), add(rows[i].y, i + 1);
    for (std::size_t i = rows.size(); i-- > 0;) add(rows[i].x, i + 1), add(rows[i].x, i);
    return outline;
}

} // namespace packer

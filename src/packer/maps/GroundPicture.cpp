/*
 * Paints the ground of a map into pages of pixels, each with a tile of fine grain below it. The
 * constructor of GroundPicture builds a Brush, which first works out the crops and the shadows of
 * land and pieces, and then asks it for one pixel after another. Brush::At picks water, land or a
 * mix of both by the distance to the shore, and Land lays soil, cliffs, snow, beach and ways over
 * each other before it applies the light. The fields share one grid, so x and y mean the same
 * sample in all of them.
 */
#include "packer/maps/GroundPicture.h"

#include <array>
#include <map>

namespace packer {

using engine::Clamp01;
using engine::Lerp;
using engine::Pixel;

namespace {

constexpr float sunRise = 0.8f;     // the slope of the sun's rays, which come from the upper left

Vec3 Rgb(const Color& color) { return {color.r, color.g, color.b}; }
Vec3 Over(Vec3 below, const Color& above, float part = 1) { return Lerp(below, Rgb(above), above.a * part); }

Pixel ToPixel(Vec3 color, float alpha) {
    // Adding 0.5 rounds to the nearest step: 0.5 becomes 128, and 1 becomes 255.5, which is cut to
    // 255.
    const auto byte = [](float value) { return std::uint8_t(Clamp01(value) * 255 + 0.5f); };
    return {byte(color.r), byte(color.g), byte(color.b), byte(alpha)};
}

/// 1 on level ground, more on slopes that face the sun.
float Sunshine(Vec2 slope) { return std::max(0.0f, 1 + (slope.x - slope.y) * 0.707f / sunRise) / std::sqrt(1 + glm::dot(slope, slope)); }

/// 0..1: how deep each place lies in the shadow of what is to its upper left.
Field Shadows(const Field& tops, const Field& ground) {
    // How much a ray sinks on its way to the next sample diagonally: at 20 samples per unit, 0.8 *
    // 1.414 / 20 = 0.057 units.
    const float drop = sunRise * 1.414f / tops.perUnit;
    Field ceiling = tops, shadows = tops;
    // Goes downwards, since a sample needs the finished one to its upper left. It starts 8 units
    // above the top, where the rows wrap to the bottom of the map, so shadows also fall across the
    // seam. Over 8 units a ray sinks by about 9.
    for (int y = tops.height + 8 * int(tops.perUnit); y >= 0; --y)
        for (int x = 0; x < tops.width; ++x) ceiling.At(x, y) = std::max(tops.At(x, y), ceiling.At(x - 1, y + 1) - drop);
    // A ray that passes 0.045 above the ground gives half a shadow, which makes the edges soft.
    // Under a piece the ceiling is at least the top of the piece, so the ground there is dark.
    shadows.Each([&](int x, int y, Vec2) { shadows.At(x, y) = Ramp(0, 0.09f, ceiling.At(x, y) - ground.At(x, y)); });
    return shadows.Blurred(0.05f);
}

/// A farmland region is divided into parcels with crops. Where the edge of a crop would reach beyond the region, the crop is made
/// smaller, and the rest of its parcel is pasture. Returns, by the parcel's number, how far the crop's corners are from those of
/// the parcel. Leaves out parcels on which the crop would get too small.
std::map<int, ParcelPlan::Parcel> Crops(const Terrain& terrain, const Terrain::Region& region) {
    constexpr int samples = 9;              // along each side
    constexpr float step = 0.08f, least = 0.4f;     // parts of a parcel: by how much a crop is cut at once, and the smallest crop
    // Counts how many of the nine points along a side belong to another region or to none.
    const auto outside = [&](Vec2 from, Vec2 to) {
        int count = 0;
        for (int i = 0; i < samples; ++i)
            count += terrain.ClaimAt(region.plan->ToMap(Lerp(from, to, float(i) / (samples - 1))), false).first != &region;
        return count;
    };
    std::map<int, ParcelPlan::Parcel> crops;
    for (const ParcelPlan::Parcel& parcel : region.plan->All()) {
        ParcelPlan::Parcel crop = parcel;
        const Vec2 size = crop.high - crop.low, cut = size * step;
        // The cuts are parts of the whole parcel, so seven along one axis leave 0.44 of it, and an
        // eighth ends the loop without storing a crop.
        while (glm::all(glm::greaterThan(crop.high - crop.low, size * least))) {
            const Vec2 low = crop.low, high = crop.high, lowRight(high.x, low.y), highLeft(low.x, high.y);
            // The order left, right, bottom, top matters below: the index halved is the axis, and
            // an even index means the low corner. Index 3 thus lowers the top edge.
            const std::array sides{outside(low, highLeft), outside(lowRight, high), outside(low, lowRight), outside(highLeft, high)};
            const auto worst = std::ranges::max_element(sides);
            if (*worst == 0) {
                crops[crop.number] = {crop.low - parcel.low, crop.high - parcel.high, crop.number};
                break;
            }
            const auto side = worst - sides.begin();
            (side % 2 == 0 ? crop.low : crop.high)[int(side / 2)] += side % 2 == 0 ? cut[int(side / 2)] : -cut[int(side / 2)];
        }
    }
    return crops;
}

/// Tells the colour and alpha of every pixel of the ground. Alpha is 0.5 at the shore, less on water, and more on land, where it
/// depends on whether the ground is sand, plants or rock.
class Brush {
public:
    // The terrain is kept by reference, and the crops are found by the addresses of its regions,
    // so it must outlive the brush and its regions must not move.
    Brush(const Terrain& terrain, std::vector<Placed>& pieces) : terrain(terrain), kit(terrain.kit), around(terrain.height.Blurred(0.6f)) {
        for (const Terrain::Region& region : terrain.regions)
            if (region.plan && region.ground->parcels->furrows > 0) crops[&region] = Crops(terrain, region);
        const Field ofLand = Shadows(terrain.height, terrain.height);
        onWater = ofLand.Blurred(1.6f);
        Field tops = terrain.height;
        for (Placed& placed : pieces) {
            // Changes the caller's pieces: their light is dimmed by the shadow of the land. Since
            // it multiplies, painting with the same pieces twice would dim them twice.
            if (placed.piece->cone.x == 0 && placed.piece->varies > 0) placed.light *= Lerp(Vec3(1), Rgb(kit.shade), 0.85f * ofLand(placed.at));
            if (placed.piece->tall <= 0) continue;
            // `place` goes on beyond the top and bottom of the map while `top` is the wrapped
            // sample, so a piece on the seam casts its shadow on both sides of it.
            tops.Within(placed.at - placed.Reach(), placed.at + placed.Reach(), [&](float& top, Vec2 place) {
                if (!placed.Covers(place, placed.piece->isRound ? 0.8f : 0.92f)) return;
                const float crown = placed.piece->isRound ? 1 + 0.35f * terrain.rough(place) : 1;
                // Where pieces overlap, the highest top counts, whatever their order.
                top = std::max(top, terrain.height(place) + placed.piece->tall * placed.scale * crown);
            });
        }
        shadows = Shadows(tops, terrain.height);
        // Taking `ofLand` off leaves the shadows of pieces, which stay at full strength. Those of
        // the land count for 0.4 and are the blurred ones. This has to come after `shadows` is
        // finished.
        onWater.Each([&](int x, int y, Vec2) { onWater.At(x, y) = std::max(0.4f * onWater.At(x, y), shadows.At(x, y) - ofLand.At(x, y)); });
    }

    Pixel At(int x, int y) const {
        const Vec2 place = shadows.PlaceOf(x, y);
        const float inland = terrain.shore.At(x, y), reach = 1.0f / Terrain::fine;
        // Water further out than the narrow strip at the shore needs no land worked out, and
        // likewise the other way round below.
        if (inland < -reach) {
            const Paint water = Water(x, y, place);
            return ToPixel(water.color, water.alpha);
        }
        const Paint land = Land(x, y, place);
        const Vec3 color = inland > reach ? land.color : Lerp(Water(x, y, place).color, land.color, Ramp(-reach, reach * 0.5f, inland));
        // Alpha rises from 0.5 at the shore to 0.6 at about 0.22 units inland. What the grain adds
        // to 0.6 comes in between 0.1 and 0.3: at 0.4 inland, a land alpha of 0.8 is reached in
        // full.
        return ToPixel(color, std::min(0.5f + inland * shoreSlope, 0.6f) + (land.alpha - 0.6f) * Ramp(0.1f, 0.3f, inland));
    }

private:
    static constexpr float shoreSlope = 0.45f;      // how much alpha grows with each unit inland
    struct Paint {
        Vec3 color;
        float alpha;
    };
    static float AlphaOf(Grain grain) { return 0.6f + 0.2f * float(grain); }
    static Paint Mixed(const Paint& below, const Paint& above, float part) {
        return {Lerp(below.color, above.color, part), Lerp(below.alpha, above.alpha, part)};
    }

    Paint Water(int x, int y, Vec2 place) const {
        constexpr float thickest = 0.33f;           // greatest alpha away from the shore; above it the shader shows surf
        // `out` is the distance from the shore across the water, and so above 0 there.
        const float depth = terrain.depth(place), out = -terrain.shore.At(x, y), shadow = onWater.At(x, y);
        Vec3 color = Rgb(kit.shallows.Evaluate(depth));
        // Looks for a region only in shallow water. Its colours have faded out at a depth of 0.8,
        // so stopping there leaves no visible edge.
        if (const Terrain::Claim claim = depth < 0.8f ? terrain.ClaimAt(place, true) : Terrain::Claim(); claim.first) {
            const float heads = Ramp(0, 0.55f, terrain.patchy(place + Vec2(0, 13)) + 0.7f * terrain.rough.At(x, y));
            color = Over(color, claim.first->ground->colors.Evaluate(heads),
                         Ramp(0, 0.5f, claim.lead) * Ramp(0.8f, 0.5f, depth) * Ramp(0.1f, 0.5f, out));
        }
        for (const auto& [way, beyond] : terrain.networks) {
            if (way->core.a == 0) continue;
            // Is 0 at the edge of the way and grows towards its middle. The noise makes the edge
            // uneven.
            const float middle = -beyond(terrain.OnWay(place)) / way->width + 0.12f * terrain.patchy(place);
            color = Over(color, way->core, Ramp(0.14f, 0.42f, middle) * Ramp(0.08f, 0.2f, out) * Ramp(0.75f, 0.35f, out));
        }
        const float swell = 0.07f * (1 + terrain.broad(place));
        // The first term is 0.5 at the shore and falls there by shoreSlope for each unit, just as
        // alpha does on the land side, so alpha crosses the shore without a kink. Half a unit out
        // it is about 0.25. The greatest term wins, so shallows, swell or shadow take over further
        // out.
        const float cover = std::max({0.5f * std::exp(-2 * shoreSlope * out * (1 + out)), thickest * Ramp(1.05f, 0.55f, depth),
                                      swell, thickest * shadow});
        return {color * Lerp(Vec3(1), Rgb(kit.shade), shadow), cover};
    }

    Paint Soil(const Terrain::Region& region, int x, int y, Vec2 place) const {
        const Ground& ground = *region.ground;
        const float patch = 0.5f + 0.3f * terrain.broad(place) + 0.3f * terrain.patchy(place) + 0.08f * terrain.rough.At(x, y);
        Paint paint{Rgb(ground.colors.Evaluate(Clamp01(patch))), AlphaOf(ground.grain)};
        if (!region.plan) return paint;
        const Parcels& parcels = *ground.parcels;
        const Vec2 onPlan = region.plan->ToPlan(place);
        ParcelPlan::Parcel parcel = region.plan->At(onPlan);
        // A region listed here has had its crops fitted to its border. A parcel without an entry,
        // or a place outside the cut crop, returns early and stays plain soil, as pasture.
        if (const auto own = crops.find(&region); own != crops.end()) {
            const auto crop = own->second.find(parcel.number);
            if (crop == own->second.end()) return paint;
            parcel.low += crop->second.low;
            // The stored offset is 0 or below, so adding it makes the crop smaller.
            parcel.high += crop->second.high;
            if (parcel.Inside(onPlan) < -parcels.border / 2) return paint;
        }
        // Depends on the parcel's number, the trait and the map's seed alone, so all pixels of a
        // parcel agree. Each trait needs a number of its own, or two traits would vary together.
        const auto chance = [&](int which) { return Chance(parcel.number, which, terrain.map.seed); };
        const float inside = parcel.Inside(onPlan) - parcels.border / 2;
        if (!parcels.colors.empty()) {
            const Color& crop = parcels.colors[std::size_t(chance(1) * float(parcels.colors.size()))];
            // At a middling patch of 0.5 and a chance of 0.5 the factor is 0.84 + 0.06 + 0.1 = 1,
            // so the brightness varies around the crop's own colour.
            paint.color = Over(paint.color, crop) * (0.84f + 0.12f * chance(2) + 0.2f * patch);
        }
        if (chance(3) < 0.75f) {
            // The comparison gives 0 or 1 and so picks the axis across which the furrows lie. One
            // furrow is 0.17 to 0.31 units wide.
            const float across = (onPlan - parcel.low)[chance(4) < 0.5f] / (0.17f + 0.14f * chance(5));
            paint.color *= 1 + parcels.furrows * (0.4f + chance(6)) * std::sin(across * 2 * engine::Pi) * Ramp(0.05f, 0.16f, inside);
            paint.alpha = AlphaOf(Grain::SAND) + 0.08f;
        }
        const Color pavement = (parcels.borderColor * 1.45f).WithAlpha(1);
        // The pavement has to come before the border, whose thin line is drawn over its outer
        // edge.
        if (ground.IsTown()) paint.color = Over(paint.color, pavement, Ramp(0.14f, 0.1f, inside));
        paint.color = Over(paint.color, parcels.borderColor, Ramp(0.025f, -0.025f, inside));
        return paint;
    }

    Paint Land(int x, int y, Vec2 place) const {
        const Terrain::Claim claim = terrain.ClaimAt(place, false);
        Paint paint = claim.first ? Soil(*claim.first, x, y, place) : Paint{Vec3(0.4f), 0.6f};
        // At a lead of 0 the ramp gives exactly 0.5, so the colours of two regions meet at equal
        // shares where they swap places as first and second. With a blend of 0 the condition
        // fails, which also avoids a ramp of no length.
        if (const float blend = claim.second ? std::min(claim.first->ground->blend, claim.second->ground->blend) : 0; claim.lead < blend)
            paint = Mixed(paint, Soil(*claim.second, x, y, place), Ramp(blend, -blend, claim.lead));

        const float height = terrain.height.At(x, y), rough = terrain.rough.At(x, y), patchy = terrain.patchy(place);
        const Vec2 slope = terrain.height.SlopeAt(x, y);
        // `hollow` is above 0 where the ground lies lower than its surroundings, and below 0 on
        // bumps.
        const float steep = glm::length(slope), hollow = around.At(x, y) - height;
        // Mixes colour and alpha alike, so a cover brings its grain along. Later covers hide
        // earlier ones, which makes the order of the calls below matter.
        const auto cover = [&](const Color& color, Grain grain, float part) { paint = Mixed(paint, {Rgb(color), AlphaOf(grain)}, color.a * part); };
        if (const float bare = Ramp(0.8f, 1.2f, steep / kit.cliffsFrom + 0.15f * rough); bare > 0)
            cover(kit.cliffs.Evaluate(engine::PingPong(height * 1.7f + 0.25f * patchy, 1)), Grain::ROCK, bare);
        // Snow lies lower down in hollows, and needs more height on steep ground.
        cover(kit.snow, Grain::SAND, Ramp(-0.14f, 0.14f, height - kit.snowFrom + 0.3f * patchy + 0.12f * rough + hollow * 2.5f - 0.2f * steep));
        const float narrow = 1 + kit.ragged * (0.45f * patchy + 0.35f * terrain.broad(place) + 0.1f * rough);
        // `up` runs from 0 at the water to 1 where the beach ends. The factor `narrow` varies with
        // the noise and makes that end ragged.
        if (const float up = terrain.shore.At(x, y) / kit.beachWidth * narrow; up < 1)
            cover(kit.beach.Evaluate(Clamp01(up)), Grain::SAND, 1);

        for (const auto& [way, beyond] : terrain.networks) {
            // Below 0 on the way itself. A way without a colour gets 1 and is skipped by the next
            // line.
            const float away = way->color ? beyond(place) + 0.012f * kit.ragged * rough : 1;
            if (away > 0.2f) continue;
            cover(way->verge, Grain::SAND, Ramp(0.16f, 0.1f, away));
            // The ruts are darkest at 0.24 of the way's width within its edge.
            const float worn = 1 + 0.06f * patchy - way->ruts * Ramp(0.14f, 0.03f, std::abs(away / way->width + 0.24f));
            cover((*way->color * worn).WithAlpha(way->color->a), Grain::SAND, Ramp(0.03f, -0.03f, away));
        }

        const float sun = std::min(Sunshine(slope), 1.45f) * (1 - shadows.At(x, y));
        const Vec3 shade = Rgb(kit.shade);
        // Comes last, so that all covers are lit alike. A sun of 0 leaves the shade colour, 1
        // leaves the paint as it is, and up to 1.45 brightens it. Hollows lose up to 22 percent,
        // and bumps gain up to 10.
        paint.color *= (shade + (1.0f - shade) * sun) * (1 - std::clamp(hollow * 1.1f, -0.1f, 0.22f));
        return paint;
    }

    const Terrain& terrain;
    const LandKit& kit;
    std::map<const Terrain::Region*, std::map<int, ParcelPlan::Parcel>> crops;
    Field around;       // the height, smoothed
    Field shadows;
    Field onWater;      // shadows on water; those of mountains are weak there, because water reflects the sky
};

/// Paints a fine pattern in each colour channel: sand in the red one, plants in the green one, rock in the blue one. Alpha is
/// noise, which makes the edges between colours ragged. The texture repeats: its rim shows the opposite side again.
engine::Picture MakeGrain() {
    // The noise repeats after the side without both rims, which is why a rim shows what lies at
    // the opposite side.
    constexpr int side = GroundPicture::grainSide, period = side - 2 * GroundPicture::rim;
    const Noise ripples(period, 40, 1), specks(period, 3, 11), tufts(period, 34, 21), stones(period, 96, 31), edges(period, 14, 41);
    // Whole factors keep the repetition: a step of one period in x moves the result by two periods
    // and minus one. They also shrink the bumps by the root of 5, about 2.2.
    const auto askew = [](Vec2 at) { return Vec2(2 * at.x + at.y, 2 * at.y - at.x); };     // hides the lattice of the noise
    // Height to the lower right less height to the upper left: above 0 on slopes that face the
    // upper left, where the sun stands.
    const auto lit = [&](Vec2 at, const auto& height) { return height(askew(at + Vec2(0.6f, -0.6f))) - height(askew(at - Vec2(0.6f, -0.6f))); };
    engine::Picture grain{side, side, std::vector<Pixel>(side * side)};
    for (int y = 0; y < side; ++y) {
        for (int x = 0; x < side; ++x) {
            const Vec2 at(x, side - y);
            const float speck = specks.Cloudy(at, 1);
            // There are 56 waves along y and 28 along x in one period. Both are whole numbers, so
            // the ripples meet at the rim.
            const float ripple = std::sin((at.y - at.x * 0.5f) * 2 * engine::Pi * 56 / period + 7 * ripples.Cloudy(at, 2));
            const float sand = 0.06f * speck + 0.05f * ripple * Ramp(-0.5f, 0.6f, ripples.Cloudy(at + 100.0f, 1));
            const float growth = 0.05f * speck + 0.33f * lit(at, [&](Vec2 place) { return tufts.Cloudy(place, 3, 0.6f); });
            const float rock = 0.04f * speck + 1.05f * lit(at, [&](Vec2 place) { return stones.Ridged(place, 4); });
            grain.At(x, y) = ToPixel(glm::round(Vec3(sand, growth, rock) * 64.0f) / 64.0f + 0.5f, 0.5f + std::round(edges.Cloudy(at, 2) * 12) / 30);
        }
    }
    return grain;
}

} // namespace

GroundPicture::GroundPicture(const Terrain& terrain, std::vector<Placed>& pieces) {
    // Made once, at the first use, and then shared by all ground pictures.
    static const engine::Picture grain = MakeGrain();
    // Building the brush changes the light of `pieces`, so the caller's pieces differ after this.
    const Brush brush(terrain, pieces);
    const int width = terrain.height.width, all = terrain.height.height;
    for (int first = 0; first < all; first += unitsOnPage * pixelsPerUnit) {
        // The last page may be shorter than the others. The rims repeat rows of the neighbouring
        // pages, and the grain needs further rows below.
        const int rows = std::min(all - first, unitsOnPage * pixelsPerUnit) + 2 * rim, height = rows + grainSide;
        engine::Picture& page = pages.emplace_back(engine::Picture{width, height, std::vector<Pixel>(std::size_t(width) * height)});
        for (int row = 0; row < rows; ++row)
            for (int x = 0; x < width; ++x) page.At(x, rows - 1 - row) = brush.At(x, Wrap(first + row - rim, all));
        // The map must be at least grainSide samples wide, or a row of grain would run into the
        // next row of the page.
        for (int y = 0; y < grainSide; ++y) std::copy_n(&grain.At(0, y), grainSide, &page.At(0, rows + y));
    }
}

} // namespace packer

#pragma once

#include "packer/maps/LandKit.h"

namespace packer {

/// Divides a map into parcels: fields, or the blocks of a town. On a plan, they are rectangles in straight rows. On the map, the
/// plan is bent, so that the borders are curves.
class ParcelPlan {
public:
    ParcelPlan(const Parcels& parcels, const MapText& map);

    struct Parcel {
        Vec2 low, high;     // its lower left and upper right corner on the plan
        int number;

        /// Units to the nearest border; below 0 outside.
        float Inside(Vec2 onPlan) const { return std::min({onPlan.x - low.x, high.x - onPlan.x, onPlan.y - low.y, high.y - onPlan.y}); }
    };
    Parcel At(Vec2 onPlan) const;
    std::vector<Parcel> All() const;
    Vec2 ToPlan(Vec2 place) const;
    Vec2 ToMap(Vec2 onPlan) const;

private:
    float Sideways(float y) const;
    float Upwards(float x) const;

    const Parcels& parcels;
    float mapHeight;
    int rows;
    int seed;
};

/// The shape of the land. A map's text draws the land with letters, each of which stands for a kind of ground.
class Terrain {
public:
    static constexpr int fine = 24, coarse = 6;     // samples per unit

    Terrain(const LandKit& kit, const MapText& map);

    /// Where one kind of ground is.
    struct Region {
        const Ground* ground;
        Field share;        // 0..1: how far a place belongs to the region
        std::optional<ParcelPlan> plan;
    };
    /// All roads, all rivers, or all other ways of one kind.
    struct Network {
        const Way* way;
        Field beyond;       // units to the nearest edge of such a way, 1.5 at most; below 0 on the way
    };

    const LandKit& kit;
    const MapText& map;
    std::vector<Region> regions;
    std::vector<Network> networks;
    Field broad, patchy, rough;     // noise of three sizes
    Field shore;                    // units inland, 6 at most; below 0 on the water
    Field height;                   // 0 on the water
    Field depth;                    // of the water, from 0 at the shore to 1 where no floor shows

    /// The two regions that a place belongs to most; null if there are none. `lead` is 0 in the middle of the border between
    /// them, where both are equal, and 1 where only the first counts.
    struct Claim {
        const Region *first = nullptr, *second = nullptr;
        float lead = 1;
    };
    /// With `isWater`, only regions of water are considered, otherwise only regions of land.
    Claim ClaimAt(Vec2 place, bool isWater) const;
    /// Returns an outline around all water, whose corners are multiples of 2 units. The lowest and the highest 2 units of the map
    /// are always inside it.
    std::vector<Vec2> WaterOutline() const;
    /// Shifts a place a little, by noise. Rivers wind because the distance to them is measured from the shifted place.
    Vec2 OnWay(Vec2 place) const { return engine::Lerp(place, Strayed(place), 0.8f); }
    /// Returns the points of a route, with its corners rounded.
    static std::vector<Vec2> Course(const MapText::Route& route);

private:
    /// Shifts a place a little, by noise. The letter at the shifted place decides what ground the original place has. Otherwise,
    /// coasts and borders would follow the letters' squares.
    Vec2 Strayed(Vec2 place) const { return place + Vec2(strayX(place), strayY(place)); }
    /// Returns 1 for places whose letter stands for a ground for which `counts(ground, asked)` is true, and 0 for all others.
    Field Letters(bool (*counts)(const Ground&, const Ground*), const Ground* asked) const;
    void LayWays();
    void DrawShore();
    void RaiseLand();
    void Raise(const Region& region);
    void RaiseCone(const MapText::Thing& thing);
    float Bumps(const Ground& ground, const Noise& noise, Vec2 place) const;

    Field strayX, strayY;
};

} // namespace packer

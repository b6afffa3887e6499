#pragma once

#include "packer/maps/LandKit.h"

namespace packer {

/// Cuts a map into fields or blocks. They lie in rows of a plan, which is bent to fit the land.
class ParcelPlan {
public:
    ParcelPlan(const Parcels& parcels, const MapText& map);

    struct Parcel {
        Vec2 low, high;     // on the plan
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

/// The shape of the land that a map's text describes.
class Terrain {
public:
    static constexpr int fine = 24, coarse = 6;     // samples to a unit

    Terrain(const LandKit& kit, const MapText& map);

    /// Where one kind of ground is.
    struct Region {
        const Ground* ground;
        Field share;        // 0..1: how far a place belongs to the region
        std::optional<ParcelPlan> plan;
    };
    /// All ways of one kind.
    struct Network {
        const Way* way;
        Field beyond;       // units from their edges; below 0 on them
    };

    const LandKit& kit;
    const MapText& map;
    std::vector<Region> regions;
    std::vector<Network> networks;
    Field broad, patchy, rough;     // noise of three sizes
    Field shore;                    // units inland; below 0 on the water
    Field height;                   // 0 on the water
    Field depth;                    // 0..1

    /// To which region a place belongs, the runner-up, and by how much the first leads, 0..1.
    struct Claim {
        const Region *first = nullptr, *second = nullptr;
        float lead = 1;
    };
    /// Returns which regions claim a place: either among those of water, or among those of land.
    Claim ClaimAt(Vec2 place, bool isWater) const;
    /// Returns an outline around all water, on a grid of 2 units. It includes the whole lowest and highest row.
    std::vector<Vec2> WaterOutline() const;
    /// Shifts a place a little. Rivers are looked up there, so that they wind.
    Vec2 OnWay(Vec2 place) const { return engine::Lerp(place, Strayed(place), 0.8f); }
    /// Returns the points of a route, with its corners rounded.
    static std::vector<Vec2> Course(const MapText::Route& route);

private:
    /// Shifts a place a little. The map's letters are looked up there, so that outlines do not show their squares.
    Vec2 Strayed(Vec2 place) const { return place + Vec2(strayX(place), strayY(place)); }
    /// 1 where the map's letter stands for a ground that `counts`, 0 elsewhere. `asked` is passed on to `counts`.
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

#pragma once

#include "packer/maps/Terrain.h"

namespace packer {

/// A piece on the map.
struct Placed {
    const Piece* piece;
    Vec2 at;
    float angle = 0;            // degrees
    float scale = 1;
    Vec3 light{1};              // colour of the light that it stands in

    /// Whether the piece, scaled by `part`, covers a place.
    bool Covers(Vec2 place, float part) const;
    float Reach() const { return glm::length(piece->size) * scale / 2; }
};

/// All that stands on a map: what its text names, what lies along its ways, and what its grounds bring.
std::vector<Placed> LayOut(const Terrain& terrain);

} // namespace packer

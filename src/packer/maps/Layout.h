#pragma once

#include "packer/maps/Terrain.h"

namespace packer {

/// A piece of scenery, such as a house or a tree, and how it stands on the map.
struct Placed {
    const Piece* piece;
    Vec2 at;
    float angle = 0;            // degrees
    float scale = 1;
    Vec3 light{1};              // tint of its sprite: random, and darker where the land casts a shadow

    /// Returns whether the piece would cover a place if it were shrunk to `part` of its size.
    bool Covers(Vec2 place, float part) const;
    float Reach() const { return glm::length(piece->size) * scale / 2; }
};

/// Returns all pieces of a map: those that its file places, those along its roads and other ways, and those that belong to its
/// kinds of ground, such as the trees of a forest.
std::vector<Placed> LayOut(const Terrain& terrain);

} // namespace packer

#pragma once

#include "engine/draw/Texture.h"
#include "packer/maps/Layout.h"

namespace packer {

/// The painted ground of a map, on textures (pages) for the shader "Land". At the top of a page is a stretch of the map, with
/// `rim` more pixels of the map above and below it. At the bottom is the grain: a fine pattern of sand, plants and rock, which
/// the shader adds to the ground.
///
/// The ground's alpha is 0.5 at the shore. Below 0.5 is water: the lower the alpha, the more the moving waves below the picture
/// show through. On land, alpha chooses the grain: 0.6 is sand, 0.8 plants, 1 rock.
struct GroundPicture {
    static constexpr int pixelsPerUnit = Terrain::fine;
    static constexpr int unitsOnPage = 128;
    static constexpr int rim = 16;                  // pixels
    static constexpr int grainSide = 512;
    static constexpr int bottom = grainSide + rim;  // pixels below the stretch of the map: its lower rim, then the grain

    std::vector<engine::Picture> pages;

    /// `pieces` are the houses, trees and other things that stand on the map. Paints their shadows too, and dims the `light` of
    /// those that stand in the shadow of a mountain, unless their `varies` is 0.
    GroundPicture(const Terrain& terrain, std::vector<Placed>& pieces);
};

} // namespace packer

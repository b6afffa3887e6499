#pragma once

#include "engine/draw/Texture.h"
#include "packer/maps/Layout.h"

namespace packer {

/// The painted ground of a map, on pages for the shader "Land"; Shaders.cpp tells what alpha means there. At the top of a page
/// is a stretch of the map with a rim, below it the grain: a fine texture of sand, growth and rock.
struct GroundPicture {
    static constexpr int pixelsPerUnit = Terrain::fine;
    static constexpr int unitsOnPage = 128;
    static constexpr int rim = 16;                  // pixels
    static constexpr int grainSide = 512;
    static constexpr int bottom = grainSide + rim;  // pixels below the stretch of the map

    std::vector<engine::Picture> pages;

    /// Paints the shadows of the pieces too, and dims the `light` of pieces that stand in the shadow of the land.
    GroundPicture(const Terrain& terrain, std::vector<Placed>& pieces);
};

} // namespace packer

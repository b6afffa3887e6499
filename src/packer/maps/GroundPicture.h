#pragma once

#include "engine/draw/Texture.h"
#include "packer/maps/Layout.h"

namespace packer {

/// The ground of a map in colour, light and shadow, on pages as the shader "Land" reads them: at the top a stretch of the
/// map with a rim, below it the grain.
struct GroundPicture {
    static constexpr int pixelsPerUnit = Terrain::fine;
    static constexpr int unitsOnPage = 128;
    static constexpr int rim = 16;                  // pixels
    static constexpr int grainSide = 512;
    static constexpr int bottom = grainSide + rim;  // where the stretch begins

    std::vector<engine::Picture> pages;

    /// The pieces throw their shadows on it, and learn which light they stand in.
    GroundPicture(const Terrain& terrain, std::vector<Placed>& pieces);
};

} // namespace packer

#pragma once

#include "core/types/ComponentTypes.h"

namespace Vask {

/// A grid over the map with a place for the camera in each cell, so that it rests while the pin hops about nearby.
class MenuMapCamAnchor : public Component {
public:
    float m_DistX = 2, m_DistY = 3;             // the size of a cell
    int m_Width = 20, m_Height = 7;             // cells
    Vec2 m_GridStartPoint{-12.5f, 7};           // the upper left corner
    Vec2 m_Offset;                              // of the camera from the middle of the cell

    Vec2 m_MapReach{INFINITY};                  // from the middle of the map to its frame, which stays out of the picture

    /// That of the nearest cell, for a camera that sees so far.
    Vec2 GetNewAnchor(Vec2 pos, Vec2 sight) const;
};

} // namespace Vask

#pragma once

#include "core/types/ComponentTypes.h"

namespace Vask {

/// A grid over the map with a place for the camera in each cell, so that the camera rests while the pin moves within a cell.
/// The places are the children: one for the whole top row, then one for each cell of the other rows.
class MenuMapCamAnchor : public Component {
public:
    float m_DistX = 2, m_DistY = 3;             // the size of a cell
    int m_Width = 20;                           // cells in a row
    Vec2 m_GridStartPoint{-12.5f, 7};           // the upper left corner

    SceneObject& GetNewAnchor(Vec2 pos) const;
};

} // namespace Vask

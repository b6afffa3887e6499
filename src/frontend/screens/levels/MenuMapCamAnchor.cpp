/*
 * Maps a position to the camera place of its grid cell.
 */
#include "frontend/screens/levels/MenuMapCamAnchor.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(MenuMapCamAnchor, Component, m_DistX, m_DistY, m_Width, m_GridStartPoint)

SceneObject& MenuMapCamAnchor::GetNewAnchor(Vec2 pos) const {
    // Position (0, 0) gives column 6 and row 2, so child 6 + 20 * 1 + 1 = 27. In row 0 the sum is
    // at most 0 for columns up to 19, and the clamp yields child 0.
    const int column = int((pos.x - m_GridStartPoint.x) / m_DistX), row = int((m_GridStartPoint.y - pos.y) / m_DistY);
    return *object->Child(std::clamp(column + m_Width * (row - 1) + 1, 0, object->ChildCount() - 1));
}

} // namespace Vask

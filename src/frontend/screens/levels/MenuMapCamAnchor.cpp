#include "frontend/screens/levels/MenuMapCamAnchor.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(MenuMapCamAnchor, Component, m_DistX, m_DistY, m_Width, m_Height, m_GridStartPoint, m_Offset, m_MapReach)

Vec2 MenuMapCamAnchor::GetNewAnchor(Vec2 pos, Vec2 sight) const {
    const auto middle = [](float way, float cell, int cells) { return (std::clamp(std::floor(way / cell), 0.0f, float(cells - 1)) + 0.5f) * cell; };
    const Vec2 cell = m_GridStartPoint + m_Offset + Vec2(middle(pos.x - m_GridStartPoint.x, m_DistX, m_Width), -middle(m_GridStartPoint.y - pos.y, m_DistY, m_Height));
    const Vec2 free = glm::max(m_MapReach - sight, Vec2(0));
    return glm::clamp(cell, -free, free);
}

} // namespace Vask

#include "frontend/screens/levels/MenuMapCamAnchor.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(MenuMapCamAnchor, Component, m_DistX, m_DistY, m_Width, m_Height, m_GridStartPoint, m_Offset)

Vec2 MenuMapCamAnchor::GetNewAnchor(Vec2 pos) const {
    const auto middle = [](float way, float cell, int cells) { return (std::clamp(std::floor(way / cell), 0.0f, float(cells - 1)) + 0.5f) * cell; };
    return m_GridStartPoint + m_Offset + Vec2(middle(pos.x - m_GridStartPoint.x, m_DistX, m_Width), -middle(m_GridStartPoint.y - pos.y, m_DistY, m_Height));
}

} // namespace Vask

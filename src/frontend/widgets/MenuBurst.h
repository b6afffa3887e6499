#pragma once

#include "core/types/ComponentTypes.h"

namespace engine {
class Image;
class Sprite;
}

namespace Vask {

/// Sparks that fly apart on a screen.
class MenuBurst : public Component {
public:
    Ref<engine::Sprite> m_Sprite;
    Color m_Color;
    int m_Count = 16;
    float m_Size = 64;              // width of the largest spark, in canvas units
    Vec2 m_Reach{200, 200};         // how far the farthest spark flies, sideways and up, in canvas units
    float m_Duration = 0.9f;        // seconds

    void Play();

    void OnDeactivated() override;

private:
    Routine Fly();
    void Pose(float part) const;

    std::vector<Ref<engine::Image>> sparks;
    RoutineHandle flight;
};

} // namespace Vask

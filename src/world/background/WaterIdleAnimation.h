/*
 * Declares the component with its settings and the state it keeps for each floating object. The
 * rest pose, phase and range are set at the first tick and only read afterwards.
 */
#pragma once

#include "core/types/ComponentTypes.h"

#include <vector>

namespace engine {
class Renderer;
}

namespace Vask {

/// Rocks all that has the tag "WaterIdle". What lies close together moves together.
class WaterIdleAnimation : public Component {
public:
    float m_IdleSpeed = 1;
    float m_IdleMoveDirection_X = 0.1f;
    float m_IdleMoveDirection_Y = 0.1f;

    void OnFirstTick() override;
    void Tick() override;

private:
    struct WaterIdleObject {
        Ref<SceneObject> idleObject;
        Ref<engine::Renderer> idleRenderer;
        Vec3 defaultPosition;
        float defaultAngle = 0;
        float customIdleRange = 0;
        float customIdleStart = 0;              // phase
    };
    using WaterIdleGroup = std::vector<WaterIdleObject*>;

    // The groups point into `waterIdleObjects`, so that list must not grow while they are in use.
    std::vector<WaterIdleGroup> Groups();
    void MoveTo(const WaterIdleObject& floating) const;

    std::vector<WaterIdleObject> waterIdleObjects;
    // Already multiplied by `m_IdleSpeed`, so it is a phase and not seconds.
    float m_time = 0;
};

} // namespace Vask

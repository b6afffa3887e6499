#pragma once

#include "core/types/ComponentTypes.h"

#include <vector>

namespace engine {
class SpriteRenderer;
}

namespace Vask {

/// Four arrows around a target of the mission. They close in, back off and make a quarter turn, again and again.
class PointingArrowsController : public Component {
public:
    enum class POINTING_STATE : std::uint8_t { IN, OUT, ROTATING };

    std::vector<Ref<SceneObject>> arrow;                    // from the lower left on, counter-clockwise; their y axes point inwards
    std::vector<Ref<engine::SpriteRenderer>> renderer;
    float speed = 2;                                        // units, and quarter turns, a second
    float radius = 0;                                       // distance from the middle to each arrow, along x and along y
    bool blocked = false;                                   // hidden, and at rest

    /// Makes arrows from Prefabs/UI/PointingArrows: initialised, at the parent's origin and seen by the parent's camera.
    static PointingArrowsController* Make(SceneObject* parent, float radius, float sizeMod);

    void Initialize(float newRadius, float sizeMod);
    void Toggle(bool isShown);
    /// Only deactivates the arrows.
    void DestroyMe() { object->SetActive(false); }

    void Tick() override;

private:
    void Move(float seconds);
    void Turn(float seconds);

    POINTING_STATE state = POINTING_STATE::IN;
    float crossedDistance = 0;                              // units of the current move
    float rotationAngle = 0;                                // degrees of the current turn
};

} // namespace Vask

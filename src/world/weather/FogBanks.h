#pragma once

#include "core/types/ComponentTypes.h"
#include "engine/base/MinMax.h"

#include <vector>

namespace engine { class ParticleSystem; }

namespace Vask {

/// Fog that drifts with the ground: all particle systems of an object and its children. Without an object it does nothing.
class FogBanks {
public:
    FogBanks() = default;
    /// The template's speeds are for ground that passes at one unit a second.
    FogBanks(SceneObject& effect, float density, const std::vector<Color>& colors, float scrollSpeed);

    /// Multiplies the template's density.
    void SetDensity(float factor) const;
    /// Call this before Recolor: the fog then fades from the colours that it has now.
    void BeginRecoloring();
    void Recolor(Color newColor, float progress);
    /// Shows the colours that Recolor has mixed, with an opacity that reaches `alpha` when `progress` is 1. Does nothing before
    /// BeginRecoloring.
    void BlendOpacity(float alpha, float progress) const;

    void ChangeSpeed(float scrollSpeed, float seconds);
    /// Sets the upward speeds of one particle system, from least to most.
    void SetSpeed(std::size_t index, Vec2 speeds) const;
    void Update(float step);

private:
    struct Bank {
        Ref<engine::ParticleSystem> system;
        engine::MinMaxCurve rate;
        Vec2 speeds;
        engine::MinMaxGradient colors, formerColors;
    };

    void Drift(float scrollSpeed) const;

    std::vector<Bank> banks;
    bool wasRecolored = false;
    float currentSpeed = 1, targetSpeed = 1;        // of the ground
    bool isChangingSpeed = false;
    float speedTimer = 0, speedDuration = 0;
};

} // namespace Vask

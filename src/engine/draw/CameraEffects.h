#pragma once

#include "engine/base/Math.h"
#include "engine/object/Component.h"

#include <vector>

namespace engine {

/// Changes a camera's part of the picture after the camera has drawn, together with what earlier cameras drew there. Put it on
/// the camera's object; several effects run in their order on the object.
class CameraEffect : public Component {
public:
    struct Step {
        const char* shader;             // a name in `ScreenShaders`
        Vec4 values{0};
        Color color{};
    };
    /// Appends the shaders to run; none if they would change nothing.
    virtual void AddSteps(std::vector<Step>& steps) const = 0;
};

/// Darkens the corners, and shifts red and blue apart towards them.
class ColorFringeEffect final : public CameraEffect {
public:
    float aberration = 0;               // pixels between red and blue at the edge, in a picture 1080 high; may be negative
    float vignette = 0;                 // 0..1: how dark the corners are

    void AddSteps(std::vector<Step>& steps) const override;
};

class BlurEffect final : public CameraEffect {
public:
    float blurSize = 0;                 // how far it reaches: pixels in a picture 1080 high

    void AddSteps(std::vector<Step>& steps) const override;
};

class GreyscaleEffect final : public CameraEffect {
public:
    float strength = 1;                 // 0..1
    float rampOffset = 0;               // added to the brightness

    void AddSteps(std::vector<Step>& steps) const override;
};

/// A colour laid over the picture.
class ColorOverlayEffect final : public CameraEffect {
public:
    Color color{0, 0, 0, 0};

    void AddSteps(std::vector<Step>& steps) const override;
};

} // namespace engine

#pragma once

#include "engine/base/Math.h"
#include "engine/object/Component.h"

#include <vector>

namespace engine {

/// One step over the whole picture of a camera. Put it on the camera's object; several work in their order there, on
/// everything that was drawn so far.
class CameraEffect : public Component {
public:
    struct Step {
        const char* shader;             // of ScreenShaders
        Vec4 values{0};
        Color color{};
    };
    /// Appends what is to be done; nothing when it would not show.
    virtual void AddSteps(std::vector<Step>& steps) const = 0;
};

/// Darker corners and colours that part towards them.
class ColorFringeEffect final : public CameraEffect {
public:
    float aberration = 0;               // pixels at the edge, at a height of 1080; either sign
    float vignette = 0;                 // 0..1: how dark the corners are

    void AddSteps(std::vector<Step>& steps) const override;
};

class BlurEffect final : public CameraEffect {
public:
    float blurSize = 0;                 // pixels at a height of 1080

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

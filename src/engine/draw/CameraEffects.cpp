#include "engine/draw/CameraEffects.h"

#include "engine/draw/Screen.h"
#include "engine/object/Fields.h"

namespace engine {

FIELDS(CameraEffect, Component)
FIELDS(ColorFringeEffect, CameraEffect, aberration, vignette)
FIELDS(BlurEffect, CameraEffect, blurSize)
FIELDS(GreyscaleEffect, CameraEffect, strength, rampOffset)
FIELDS(ColorOverlayEffect, CameraEffect, color)

namespace {

// Converts pixels of a picture 1080 pixels high to pixels of the current picture.
float Scaled(float pixels) { return pixels * float(Screen::height) / 1080; }

} // namespace

void ColorFringeEffect::AddSteps(std::vector<Step>& steps) const {
    if (aberration != 0 || vignette > 0) steps.push_back({"ColorFringe", {Scaled(aberration), vignette, 0, 0}});
}

void BlurEffect::AddSteps(std::vector<Step>& steps) const {
    if (blurSize <= 0) return;
    const float way = Scaled(blurSize);
    constexpr float samples = 6;        // on each side, as in the shader "Blur"
    for (float reach : {way / samples, way}) {
        // The samples of the wide blur lie `way / samples` apart. If that is over a pixel, a finer blur first fills the gaps.
        if (reach < way && reach <= 1) continue;
        steps.push_back({"Blur", {reach, 0, 0, 0}});
        steps.push_back({"Blur", {0, reach, 0, 0}});
    }
}

void GreyscaleEffect::AddSteps(std::vector<Step>& steps) const {
    if (strength > 0) steps.push_back({"Greyscale", {strength, rampOffset, 0, 0}});
}

void ColorOverlayEffect::AddSteps(std::vector<Step>& steps) const {
    if (color.a > 0) steps.push_back({"Overlay", Vec4(0), color});
}

} // namespace engine

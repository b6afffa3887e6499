/*
 * Controls the particle systems under one object through records of their starting values. The
 * constructor tints and thins the colours before it records them. The setters scale the records
 * and not the live values, so SetStrength(0.5) called twice still gives half. Only MakeWindy and a
 * completed Recolor rewrite a record.
 */
#include "world/weather/Precipitation.h"

#include "engine/object/SceneObject.h"
#include "engine/particles/ParticleSystem.h"

namespace Vask {

Precipitation::Precipitation(SceneObject& effect, Color tint, float alphaMod) : object(&effect) {
    for (auto* system : effect.GetAllInChildren<engine::ParticleSystem>(engine::WithInactive)) {
        // The first particle system hides more of the battle than the others, so `alphaMod` counts twice for it.
        const float thinned = layers.empty() ? alphaMod * alphaMod : alphaMod;
        engine::MinMaxGradient colors = system->startColor;
        colors.min = colors.min * tint * Color{1, 1, 1, thinned};
        // Tint aside, an alphaMod of 0.5 multiplies the opacity of the first system by 0.25 and
        // 0.0625, and that of the others by 0.5 and 0.25.
        colors.max = colors.max * tint * Color{1, 1, 1, thinned * thinned};
        system->startColor = colors;
        layers.push_back({system, system->emission.rate, system->forceX, system->forceY, colors, system->colorOverLife.maxOverTime,
                          system->simulationSpeed});
    }
}

void Precipitation::Begin() const {
    SetActive(true);
    for (const Layer& layer : layers) layer.system->RunAhead(layer.system->startLifetime.max, false);
}

void Precipitation::SetStrength(float factor) const {
    for (const Layer& layer : layers) layer.system->emission.rate = Scaled(layer.rate, factor);
}

void Precipitation::SetStorm(float factor) const {
    for (const Layer& layer : layers) {
        layer.system->forceX = Scaled(layer.forceX, factor);
        layer.system->forceY = Scaled(layer.forceY, factor);
    }
}

void Precipitation::MakeWindy() {
    // This changes the record alone. The particles feel the wind at the next SetStorm.
    if (!layers.empty() && layers.front().forceX.max == 0 && layers.front().forceY.max == 0) layers.front().forceX = layers.front().forceY = 1;
}

void Precipitation::Recolor(Color newColor, float progress) {
    for (Layer& layer : layers) {
        layer.system->startColor = Recolored(layer.colors, newColor, progress);
        // Until then the record keeps the old colour, so that each call blends from the same
        // start.
        if (progress >= 1) layer.colors = layer.system->startColor;
    }
}

void Precipitation::SetOpacity(float opacity) const {
    for (const Layer& layer : layers) {
        std::vector<engine::Gradient::AlphaKey> alphas = layer.colorOverLife.AlphaKeys();
        for (engine::Gradient::AlphaKey& key : alphas) key.alpha *= opacity;
        layer.system->colorOverLife = engine::Gradient(layer.colorOverLife.ColorKeys(), std::move(alphas));
    }
}

void Precipitation::SetActive(bool active) const {
    if (object) object->SetActive(active);
}

void Precipitation::SetFrozen(bool frozen) const {
    // Multiplying the recorded speed gives each layer its own speed back after the freeze.
    for (const Layer& layer : layers) layer.system->simulationSpeed = layer.simulationSpeed * (frozen ? 0.001f : 1);
}

} // namespace Vask

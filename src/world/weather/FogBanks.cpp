/*
 * Drives several particle systems as one fog. The constructor records the rate, speeds and colours
 * of each, and later calls scale these records, so repeated calls do not add up. Recolouring has a
 * fixed order: BeginRecoloring stores the live colours, Recolor mixes from them, and BlendOpacity
 * writes the mix to the systems.
 */
#include "world/weather/FogBanks.h"

#include "engine/object/SceneObject.h"
#include "engine/particles/ParticleSystem.h"
#include "world/weather/Precipitation.h"

namespace Vask {

FogBanks::FogBanks(SceneObject& effect, float density, const std::vector<Color>& colors, float scrollSpeed) : currentSpeed(scrollSpeed) {
    for (auto* system : effect.GetAllInChildren<engine::ParticleSystem>(engine::WithInactive)) {
        if (!colors.empty()) system->startColor = {colors.front(), colors.back()};
        // Recorded before SetDensity and Drift run, because they overwrite the live values that
        // they scale.
        banks.push_back({system, system->emission.rate, {system->velocityY.min, system->velocityY.max}, system->startColor, {}});
    }
    SetDensity(density);
    Drift(scrollSpeed);
    for (const Bank& bank : banks) bank.system->RunAhead(bank.system->startLifetime.max, false);
}

void FogBanks::SetDensity(float factor) const {
    for (const Bank& bank : banks) bank.system->emission.rate = Scaled(bank.rate, factor);
}

void FogBanks::BeginRecoloring() {
    wasRecolored = true;
    for (Bank& bank : banks) bank.formerColors = bank.system->startColor;
}

void FogBanks::Recolor(Color newColor, float progress) {
    if (!wasRecolored) return;
    for (Bank& bank : banks) bank.colors = Recolored(bank.formerColors, newColor, progress);
}

void FogBanks::BlendOpacity(float alpha, float progress) const {
    if (!wasRecolored) return;
    const auto blend = [&](Color color) { return engine::Lerp(color, color.WithAlpha(alpha), progress); };
    for (const Bank& bank : banks) bank.system->startColor = {blend(bank.colors.min), blend(bank.colors.max)};
}

void FogBanks::ChangeSpeed(float scrollSpeed, float seconds) {
    targetSpeed = scrollSpeed;
    speedTimer = 0;
    speedDuration = seconds;
    isChangingSpeed = true;
}

void FogBanks::Update(float step) {
    if (!isChangingSpeed) return;
    isChangingSpeed = speedTimer < speedDuration;
    // With both ends equal, the Lerp below lands on the target even if the timer has overshot the
    // duration.
    if (!isChangingSpeed) currentSpeed = targetSpeed;
    Drift(engine::Lerp(currentSpeed, targetSpeed, speedTimer / speedDuration));
    speedTimer += step;
}

void FogBanks::Drift(float scrollSpeed) const {
    for (std::size_t i = 0; i < banks.size(); ++i) SetSpeed(i, banks[i].speeds * scrollSpeed);
}

void FogBanks::SetSpeed(std::size_t index, Vec2 speeds) const {
    // An index past the end is ignored, as is a negative one cast to size_t. The next Drift
    // overwrites these speeds.
    if (index < banks.size()) banks[index].system->velocityY = {speeds.x, speeds.y};
}

} // namespace Vask

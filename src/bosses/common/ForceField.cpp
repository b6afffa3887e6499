/*
 * Turns the time since activation into one signed strength a frame, through forceCurve and
 * maxForce, and applies it to the steering of living players. The field has no effect until
 * Initialize or SetMaxForce gives it a full force. Only deactivation resets the timer.
 */
#include "bosses/common/ForceField.h"

#include "core/time/VaskTime.h"
#include "motion/MotionHandler.h"
#include "motion/motions/PlayerMotion.h"
#include "units/aircraft/PlayerAircraft.h"
#include "wingmen/WingmanManager.h"

namespace Vask {

FIELDS(ForceField, Component, forceCurve)

void ForceField::Initialize(float newMaxForce) {
    maxForce = newMaxForce;
    DeactivateForceField();
}

void ForceField::ActivateForceField(Force newForce, float secondsTillMaxStrength) {
    force = newForce;
    durationTillMaxStrength = std::max(secondsTillMaxStrength, 0.001f);
}

void ForceField::DeactivateForceField() {
    force = Force::DEACTIVATED;
    timer = 0;
}

void ForceField::Tick() {
    Ref wingmen = WingmanManager::Instance();
    if (!IsActive() || !wingmen || VaskTime::isPaused) return;
    timer += VaskTime::gameplayAndFX.deltaTime;
    const float strength = forceCurve.Evaluate(engine::Clamp01(timer / durationTillMaxStrength)) * maxForce;
    const float pull = force == Force::PULLING ? strength : -strength;
    // Close to its middle the field weakens. Otherwise it would shake players there to and fro.
    constexpr float calm = 1.5f;
    for (const PlayerAircraft* player : wingmen->GetLivingPlayers()) {
        const Vec2 way(object->Position() - player->object->Position());
        // From 1.5 units outwards the divisor is the distance, so the full strength applies. At
        // 0.75 units it is half, and in the very middle 0, without a division by 0.
        if (auto* steered = dynamic_cast<PlayerMotion*>(player->motionHandler->GetCurrentBaseMotion().get()))
            steered->ApplyInputModifier(way * (pull / std::max(glm::length(way), calm)));
    }
}

} // namespace Vask

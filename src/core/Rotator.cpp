/*
 * Both components turn their object about its local z axis by adding degrees to its present
 * angles, so the turn builds on the pose that the object already has.
 */
#include "core/Rotator.h"

#include "core/time/VaskTime.h"
#include "core/types/EngineTypes.h"
#include "engine/base/Random.h"
#include "engine/object/Fields.h"
#include "engine/object/SceneObject.h"
#include "engine/object/Time.h"

namespace Vask {

FIELDS(Rotator, Component, rotationSpeed, clockwise, randomStart, useVaskTime)
FIELDS(LoadingSpinner, Component, m_speed)

static void Turn(SceneObject& object, float degrees) { object.SetLocalAngles(object.LocalAngles() + Vec3(0, 0, degrees)); }

void Rotator::OnFirstTick() {
    // Uses the random numbers for looks, so that a random start does not disturb those that decide
    // the game.
    if (randomStart) Turn(*object, engine::Random::Looks().Float(0, 360));
}

void Rotator::Tick() {
    const float delta = useVaskTime ? VaskTime::gameplayAndFX.deltaTime : engine::Time::deltaTime;
    Turn(*object, clockwise ? rotationSpeed * delta : -rotationSpeed * delta);
}

void LoadingSpinner::Tick() {
    // The step is not scaled by the frame's length: 0.1 degrees a frame is 6 degrees a second at
    // 60 frames a second. The unscaled time only tells whether time has passed.
    if (engine::Time::unscaledDeltaTime > 0) Turn(*object, -m_speed);
}

} // namespace Vask

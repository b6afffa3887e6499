/*
 * Swings the object between two limits, starting at a random angle and in a random direction.
 * Updates come either from the parent aircraft or, without one, from the UpdateManager, never from
 * both.
 */
#include "motion/AirMineSwingManager.h"

#include "core/time/VaskTime.h"
#include "core/update/UpdateManager.h"
#include "engine/base/Random.h"
#include "units/aircraft/Aircraft.h"

#include <algorithm>

namespace Vask {

FIELDS(AirMineSwingManager, UpdateBaseMono, m_MaxSwingAngle, m_MaxSwingSpeed, m_RotationSpeed)

void AirMineSwingManager::OnFirstTick() {
    angle = engine::Random::Play().Float(-m_MaxSwingAngle, m_MaxSwingAngle) - 2;
    m_SwingRight = engine::Random::Play().Int(0, 2) == 0;
    object->SetAngles({0, 0, angle});
    parentAircraft = object->Parent() ? object->Parent()->Get<Aircraft>() : nullptr;
    if (parentAircraft) parentAircraft->DoOnUpdate.AddUnique(this, &AirMineSwingManager::UpdateByAircraft);
    else UpdateManager::RegisterWhenAvaliable(this, UpdateType::UPDATE, UpdateCategory::System, true);
}

void AirMineSwingManager::UpdateMe() {
    const float deltaTime = VaskTime::player.deltaTime;
    // A limit of 0 or less would break the division and the clamping below.
    if (VaskTime::isPaused || deltaTime == 0 || m_MaxSwingAngle <= 0) return;
    const float step = m_RotationSpeed.Evaluate(angle / m_MaxSwingAngle) * m_MaxSwingSpeed * deltaTime;
    angle = std::clamp(m_SwingRight ? angle + step : angle - step, -m_MaxSwingAngle, m_MaxSwingAngle);
    // The direction follows from the side reached, so the swing can't get stuck flipping at a
    // limit. The curve must be above 0 at -1 and 1, or the mine stops there.
    if (std::abs(angle) >= m_MaxSwingAngle) m_SwingRight = angle < 0;
    object->SetAngles({0, 0, angle});
}

void AirMineSwingManager::OnTeardown() {
    if (parentAircraft) parentAircraft->DoOnUpdate.Remove(this, &AirMineSwingManager::UpdateByAircraft);
}

} // namespace Vask

#pragma once

#include "core/update/UpdateBase.h"
#include "engine/base/Curve.h"

namespace Vask {

class Aircraft;

/// Swings a mine to and fro about its own middle. If the mine's parent is an aircraft, only while that aircraft is in play.
class AirMineSwingManager : public UpdateBaseMono {
public:
    float m_MaxSwingAngle = 35;             // degrees
    float m_MaxSwingSpeed = 5;              // degrees a second
    engine::Curve m_RotationSpeed = engine::Curve::Constant(1);     // factor of the speed, by angle / m_MaxSwingAngle (-1 to 1)

    void OnFirstTick() override;
    void UpdateMe() override;
    void OnTeardown() override;

private:
    void UpdateByAircraft(Aircraft*) { UpdateMe(); }

    float angle = 0;
    bool m_SwingRight = true;               // counter-clockwise
    Ref<Aircraft> parentAircraft;
};

} // namespace Vask

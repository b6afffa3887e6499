#pragma once

#include "core/types/ComponentTypes.h"
#include "engine/base/Curve.h"
#include "world/layers/IHaveRenderer.h"

namespace Vask {

/// Flies from a place to something that moves, and switches itself off there.
class ThrownObject : public Component, public IHaveRenderer {
public:
    engine::Curve scaleCurve;           // the object's scale over its flight, whose time runs from 0 to 1

    void InitializeThrownObject();
    void ThrowMeAt(SceneObject* newTarget, float seconds, Vec2 from);

    ALTITUDE* Altitude() const override { return altitude; }
    void SetAltitude(ALTITUDE* newAltitude) override { altitude = newAltitude; }
    void Tick() override;

private:
    ALTITUDE* altitude = nullptr;
    Ref<SceneObject> target;
    Vec2 launchPosition{0};
    float timeTillImpact = 0;
    float timer = 0;
};

} // namespace Vask

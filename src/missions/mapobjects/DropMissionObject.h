#pragma once

#include "core/types/ComponentTypes.h"
#include "engine/object/Event.h"

namespace Vask {

/// Cargo on a parachute. Once it is active, it is thrown out backwards and then sinks onto its parent's place, ever smaller.
class DropMissionObject : public Component {
public:
    Ref<SceneObject> swingingParachute;         // on while it falls
    Ref<SceneObject> effect;                    // on from the impact
    Ref<SceneObject> finalObject;               // what stays
    float delayedObjectActivation = -1;         // seconds from the impact until finalObject is there
    bool parentEffectToFinalObjectParent = false;
    float timeTillImpact = 0;                   // seconds of sinking
    float finalScale = 0;
    bool scaleFinalObject = false;
    float shotOutTime = 0.5f;                   // seconds
    float shotOutSpeed = 2;                     // units a second
    float additionalTargetOffset = 0;           // along y

    engine::Event<> onImpact;

    void OnFirstTick() override;

private:
    Routine Fall();
    void Land();
};

} // namespace Vask

#pragma once

#include "core/types/ComponentTypes.h"
#include "engine/object/Event.h"

namespace Vask {

/// Cargo that a player drops by parachute. Once it is active, it moves a little down the screen. Then it sinks to the ground at
/// its parent's place, ever smaller.
class DropMissionObject : public Component {
public:
    Ref<SceneObject> swingingParachute;         // active while the cargo falls
    Ref<SceneObject> effect;                    // active from the impact on
    Ref<SceneObject> finalObject;               // what stays on the ground
    float delayedObjectActivation = -1;         // seconds from the impact until finalObject is there; below 0 at once
    bool parentEffectToFinalObjectParent = false;
    float timeTillImpact = 0;                   // seconds of sinking
    float finalScale = 0;
    bool scaleFinalObject = false;
    float shotOutTime = 0.5f;                   // seconds
    float shotOutSpeed = 2;                     // units a second
    float additionalTargetOffset = 0;           // how far above its parent's place the cargo lands, in units

    engine::Event<> onImpact;

    void OnFirstTick() override;

private:
    Routine Fall();
    void Land();
};

} // namespace Vask

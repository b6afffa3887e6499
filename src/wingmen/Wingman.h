#pragma once

#include "core/CoreTypes.h"
#include "units/Aircraft.h"
#include "wingmen/WingmanTypes.h"

namespace Vask {

class DodgeAbility;
class Hindrance;
class Pilot;

/// An aircraft of the friendly side: a computer pilot's, or a player's.
class Wingman : public Aircraft {
public:
    WINGMAN_NAME wingmanName = WINGMAN_NAME::DORRAN_QUILL;
    WingmanState state = WingmanState::ACTIVE;
    bool isPlayer = false;
    bool PerformingLayerChange = false;         // it is on its way to another altitude
    Ref<SceneObject> anchor;            // its place in the formation
    Ref<DodgeAbility> dodgeAbility;
    Ref<Hindrance> hindrance;
    Ref<Pilot> pilotClass;

    /// Back in the fight with full health, unless it is on its way already.
    void ReviveThisWingman(bool playWelcomeSound);
};

} // namespace Vask

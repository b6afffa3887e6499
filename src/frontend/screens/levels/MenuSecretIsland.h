#pragma once

#include "core/types/ComponentTypes.h"

namespace Vask {

/// Shows or hides the secret island, which is on the map once the squad has found it.
class MenuSecretIsland : public Component {
public:
    float m_FadingTime = 1.5f;      // seconds

    void ShowMap(bool show, bool instant);

private:
    Routine FadeIsland(Color targetColor, float seconds);

    RoutineHandle fading;
};

} // namespace Vask

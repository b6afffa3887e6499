#pragma once

#include "core/Singleton.h"

namespace Vask {

/// The manager that lives for the whole run: game state, players, what to load next.
class GlobalController : public Singleton<GlobalController> {
public:
    bool LoadMenu = false;          // a menu or storybook load is under way
    float skipTimeScale = 1;        // what the time channels run faster by
    bool fastForward = false;       // a skip is running

    void OnCreate() override;
};

} // namespace Vask

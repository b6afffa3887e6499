#pragma once

#include "engine/base/Static.h"
#include "frontend/widgets/CanvasManager.h"

namespace Vask {

/// The map of the campaign. So far it starts the first level.
class LevelScreenManager : public CanvasManager {
public:
    static inline engine::Static<bool> s_IsOpen = false;

    void StartSelectedLevel();

    void TransitionIn(bool withMenuTags) override;
    void TransitionOut(const Elements& ignoreElements) override;
    void Tick() override;
    void OnTeardown() override { s_IsOpen = false; }
};

} // namespace Vask

#pragma once

#include "core/Singleton.h"
#include "core/types/HudTypes.h"

namespace Vask {

/// Explains to the player what is new.
class GameplayInfoHandler : public Singleton<GameplayInfoHandler> {
public:
    bool tutorialBoxActive = false;
    bool qualityDisplayActive = false;      // a crate waits for the player

    /// Points at something on the screen, once for each profile. Those of a group come together; -1 is no group.
    void EnqueueInfoLabel(GameplayInfoLabelType /*type*/, SceneObject* /*anchor*/, CanvasType /*canvas*/, LineDrawDirection /*direction*/,
                          int /*group*/) {}
};

} // namespace Vask

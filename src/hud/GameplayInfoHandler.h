#pragma once

#include "core/Singleton.h"

namespace Vask {

/// Explains to the player what is new.
class GameplayInfoHandler : public Singleton<GameplayInfoHandler> {
public:
    bool tutorialBoxActive = false;
    bool qualityDisplayActive = false;      // a crate waits for the player
};

} // namespace Vask

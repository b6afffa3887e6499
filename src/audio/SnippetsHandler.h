#pragma once

#include "core/Singleton.h"

namespace Vask {

class LevelData;

/// Plays the music of a level, piece by piece.
class SnippetsHandler : public Singleton<SnippetsHandler> {
public:
    int setupCounter = 0;               // main pools of the level that are loaded; 3 when it is ready

    Routine InitializeAsync(Ref<LevelData> levelData);
    void StopNow(bool stopAlsoInterruptPlayer, bool stopCoroutines, bool removeSnippets);
};

} // namespace Vask

#pragma once

#include "core/Singleton.h"

namespace Vask {

/// Plays the music of a level, piece by piece.
class SnippetsHandler : public Singleton<SnippetsHandler> {
public:
    void StopNow(bool stopAlsoInterruptPlayer, bool stopCoroutines, bool removeSnippets);
};

} // namespace Vask

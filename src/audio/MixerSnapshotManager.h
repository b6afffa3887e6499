#pragma once

#include "audio/AudioTypes.h"
#include "core/Singleton.h"

namespace Vask {

/// Moves the mixer with the situation of the game.
class MixerSnapshotManager : public Singleton<MixerSnapshotManager> {
public:
    SnapshotType currentSnapshotType = SnapshotType::GAMEPLAY;

    /// False when it stays as it is.
    bool ChangeMixerSnapshot(SnapshotType newSnapshotType);
};

} // namespace Vask

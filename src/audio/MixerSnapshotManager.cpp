#include "audio/MixerSnapshotManager.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(MixerSnapshotManager, UpdateBaseMono)

bool MixerSnapshotManager::ChangeMixerSnapshot(SnapshotType newSnapshotType) {
    return std::exchange(currentSnapshotType, newSnapshotType) != newSnapshotType;
}

} // namespace Vask

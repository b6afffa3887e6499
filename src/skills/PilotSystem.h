#pragma once

#include "core/Singleton.h"
#include "engine/base/BlockCount.h"

namespace Vask {

/// The pilots in a level and what they have learned.
class PilotSystem : public Singleton<PilotSystem> {
public:
    void Initialize() {}

    /// A formation adds itself, or takes that back.
    void SetEnemiesComingFromSouth(bool areComing) {
        if (areComing) enemiesFromSouth.Add();
        else enemiesFromSouth.Release();
    }
    bool thereAreEnemiesComingFromSouth() const { return enemiesFromSouth.Blocked(); }

private:
    engine::BlockCount enemiesFromSouth;
};

} // namespace Vask

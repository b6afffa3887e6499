#pragma once

#include "core/types/ComponentTypes.h"

namespace Vask {

class Wingman;

/// Erupts on the map.
class Volcano : public Component {
public:
    /// Once a level.
    void Initialize() {}

    // ---- for an earthquake
    void SpawnVolcano() {}
    void DespawnVolcano() {}
    void SetEruptionDamage(float /*coreDamageMin*/, float /*coreDamageMax*/) {}
    void SetSkilledWingman(Wingman* /*wingman*/) {}
};

} // namespace Vask

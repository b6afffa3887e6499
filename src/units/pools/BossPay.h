#pragma once

#include "core/types/ComponentTypes.h"
#include "database/units/DropData.h"

#include <map>

namespace Vask {

class Boss;

/// Pays for a boss bit by bit: half of its points and medals come with its health, at every weak spot that breaks and every
/// tenth in between; the rest comes at its end. It sits beside the boss.
class BossPay : public Component {
public:
    /// What is still owed.
    void PayAllPoints() { PayPoints(1); }
    /// In all, on the player's difficulty.
    static int PointsFor(const Boss& boss);

    void Tick() override;

private:
    void PayPoints(float part);
    void DropMedals(const Boss& boss, float part);

    float paidHealth = 0;               // the part of its health that has been paid for
    int paidWeakSpots = 0, paidPoints = 0;
    std::map<const DropItem*, int> fallen;
};

} // namespace Vask

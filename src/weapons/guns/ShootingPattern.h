#pragma once

#include "core/types/WeaponTypes.h"

#include <vector>

namespace Vask {

/// A step of a pattern: some of a boss's weapons fire together.
struct ShootingPatternSegment {
    explicit ShootingPatternSegment(int weaponCount = 0) : weaponsToFire(std::size_t(weaponCount)) {}

    std::vector<bool> weaponsToFire;        // in the order of the boss's weapons
    float delayToNext = 0;                  // seconds
    int specialSignal = -1;                 // number of an extra action of the boss; -1: none
    bool prewarmTrigger = false;            // the weapons only show the warning before a shot
    bool makeEditorNewLine = false;
};

/// How a boss fires, shot by shot.
struct ShootingPattern {
    float delayToNext = 1;                  // seconds
    std::vector<ShootingPatternSegment> shootingPatternSegments{ShootingPatternSegment(1)};
    NextShootingPatternType nextPattern = NextShootingPatternType::NEXT;
};

} // namespace Vask

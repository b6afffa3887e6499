#pragma once

#include "core/types/ComponentTypes.h"
#include "database/units/BossData.h"
#include "weapons/guns/ShootingPattern.h"

#include <span>

namespace engine {
class Data;
class FieldReader;
}

namespace Vask {

class BossWeapon;

/// The rhythms in which the guns of one phase fire, beside the boss in its template. Authors write a pattern as one line:
///
///     patterns:
///       - "w..w 0.8 !0, (x... 0.2, ...x 0.2)*4, - 1.5 random"
///
/// A segment has a sign for each gun of the phase (x fires, w warms up, - alone is nobody), then the seconds until the next
/// one, then its signal if it has one. Brackets repeat. `random` or `repeat` at the end chooses the next pattern.
class ShootingPatternList : public Component {
public:
    using Weapons = std::span<const Ref<BossWeapon>>;       // of the phase; none for those that it does not use

    std::vector<ShootingPattern> shootingPatterns;
    int weaponsCount = 1;
    std::vector<bool> validWeapons{true};       // unless it is written: those that a pattern names
    int phaseIndex = 0;
    int difficultyIndex = 0;                    // the lowest that it serves
    std::string name;

    int shootingPatternPointer = 0;
    int shootingPatternSegmentPointer = 0;      // the one that comes next
    int currentSpecialSignal = -1;              // of the last one

    bool Uses(std::size_t weapon) const { return weapon < validWeapons.size() && validWeapons[weapon]; }
    /// Fires a segment. This and the next three give the seconds until the next one.
    float ApplyNextShootingPatternToWeapons(Weapons bossWeapons);
    float SkipCurrentShootingPattern();
    /// -1 for one that it does not have.
    float GotoShootingPattern(int patternIndex);
    float SwitchToRandomShootingPattern();
    void Reset() { shootingPatternPointer = shootingPatternSegmentPointer = 0; }
    /// Gives every row an entry for each gun of the phase. True when that has changed something.
    bool Validate(const BossData::BossPhaseData& phaseData);

    void OnCreate() override;
    static void PrepareSource(engine::Data& source, engine::FieldReader& reader);
};

} // namespace Vask

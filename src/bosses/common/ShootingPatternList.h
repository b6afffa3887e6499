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

/// How the guns of one phase fire: a component beside the boss in its template. Authors write a pattern as one line:
///
///     patterns:
///       - "w..w 0.8 !0, (x... 0.2, ...x 0.2)*4, - 1.5 random"
///
/// A segment has a sign for each gun of the phase (x fires, w warms up, . rests; a single - lets all rest), then the seconds
/// until the next segment, then perhaps a signal. Signals make the boss do more than fire, such as charge: !0 is the first of the
/// names that Boss::specialSignalNames returns. `*4` plays the segment or brackets before it four times. At the end, `random`
/// lets any other pattern follow, and `repeat` the same one again; otherwise the next in the list follows.
class ShootingPatternList : public Component {
public:
    using Weapons = std::span<const Ref<BossWeapon>>;       // all guns of the phase; null for guns that the list does not use

    std::vector<ShootingPattern> shootingPatterns;
    int weaponsCount = 1;
    std::vector<bool> validWeapons{true};       // for each gun: whether a pattern uses it; the template may set this itself
    int phaseIndex = 0;
    /// The lowest GameDifficulty for this list. If several lists of a phase fit, the one with the highest value is used.
    int difficultyIndex = 0;
    std::string name;

    int shootingPatternPointer = 0;
    int shootingPatternSegmentPointer = 0;      // the segment that comes next
    int currentSpecialSignal = -1;              // of the segment that was played last; -1 for none

    bool Uses(std::size_t weapon) const { return weapon < validWeapons.size() && validWeapons[weapon]; }
    /// Plays a segment. This function and the next three return the seconds until the next segment.
    float ApplyNextShootingPatternToWeapons(Weapons bossWeapons);
    float SkipCurrentShootingPattern();
    /// Returns -1 if there is no such pattern.
    float GotoShootingPattern(int patternIndex);
    float SwitchToRandomShootingPattern();
    void Reset() { shootingPatternPointer = shootingPatternSegmentPointer = 0; }
    /// Gives each segment an entry for each gun of the phase. Returns whether that has changed anything.
    bool Validate(const BossData::BossPhaseData& phaseData);

    void OnCreate() override;
    static void PrepareSource(engine::Data& source, engine::FieldReader& reader);
};

} // namespace Vask

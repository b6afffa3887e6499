#pragma once

#include "bosses/common/ShootingPatternList.h"

namespace Vask {

class VaskTimeInformation;

/// The patterns of a phase and the guns that they fire, from Boss::PrepareShootingPatternWeapons.
struct PatternWeapons {
    Ref<ShootingPatternList> list = {};
    std::vector<Ref<BossWeapon>> weapons = {};      // as in the phase; none for those that the list does not use
    bool isPrepared = false;
};

/// The clock that plays a list of patterns. A boss has one, and turns it to each phase as that begins.
class ShootingPatternModule {
public:
    ShootingPatternModule();
    ShootingPatternModule(const PatternWeapons& phase, const VaskTimeInformation* timeRef, bool allowShootingOutsideBattleArea = true);

    float reloadModifier = 1;                   // how much faster it runs
    bool allowShootingOutsideBattleArea = true; // counts from the next Reset on
    int signal = -1;                            // of the last segment
    int previousSignal = -1;                    // what that was an update ago

    /// From the first pattern, with these guns allowed to fire.
    void Reset(const PatternWeapons& phase);
    /// Only the clock.
    void Reset();
    /// In every frame in which it shall run. True when a segment has been played. It stands while the bars of a scene are
    /// there, and while one of its guns is blocked.
    bool Update();
    /// Whether this update has brought the signal, after another one or none.
    bool SignalBegan(int wanted) const { return signal == wanted && previousSignal != wanted; }

    // The next update plays a segment.
    void SkipPattern();
    void GotoPattern(int patternIndex);
    void GotoRandomPattern();

    Ref<ShootingPatternList> shootingPatterns;
    std::vector<Ref<BossWeapon>> bossWeapons;

private:
    bool IsHeld() const;

    const VaskTimeInformation* timeRef;
    float timer = 0;                            // seconds until the next segment
};

} // namespace Vask

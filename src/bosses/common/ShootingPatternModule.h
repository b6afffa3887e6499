#pragma once

#include "bosses/common/ShootingPatternList.h"

namespace Vask {

class VaskTimeInformation;

/// The patterns of a phase and the guns that they fire, from Boss::PrepareShootingPatternWeapons.
struct PatternWeapons {
    Ref<ShootingPatternList> list = {};
    std::vector<Ref<BossWeapon>> weapons = {};      // all guns of the phase; null for guns that the list does not use
    bool isPrepared = false;
};

/// Plays the patterns of the current phase. A boss has one module, and resets it for each phase.
class ShootingPatternModule {
public:
    ShootingPatternModule();
    ShootingPatternModule(const PatternWeapons& phase, const VaskTimeInformation* timeRef, bool allowShootingOutsideBattleArea = true);

    float reloadModifier = 1;                   // factor of the patterns' speed: 2 is twice as fast
    bool allowShootingOutsideBattleArea = true; // takes effect with the next Reset(phase)
    // What the last played segment asks of the boss besides firing: an index in Boss::specialSignalNames, -1 for nothing.
    int signal = -1;
    int previousSignal = -1;                    // `signal` before the last Update

    /// Begins with the first pattern of this phase, and allows its guns to fire.
    void Reset(const PatternWeapons& phase);
    /// Resets only the timer and `reloadModifier`.
    void Reset();
    /// Advances the patterns by a frame. Returns true when a segment has been played. Waits while the black bars of a
    /// cutscene are there, and while one of the guns may not fire.
    bool Update();
    /// Returns whether the last Update has changed `signal` to this one.
    bool SignalBegan(int wanted) const { return signal == wanted && previousSignal != wanted; }

    // After these, the next Update plays the first segment of the new pattern.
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

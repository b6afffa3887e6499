#pragma once

#include "bosses/common/Boss.h"
#include "support/game/BattleTest.h"

#include <map>

namespace Vask {

/// What BossProof has to know about a boss to test it.
struct BossRow {
    std::string level;
    /// Called in every frame of a fight that is played to its end. For bosses that need more than hits on their weak spots: drop
    /// a bomb, break an egg.
    std::function<void(Boss&)> help = {};
    float patience = 60;                // seconds that a phase, or the way to it, may take
};

/// Takes a boss through its real level. In every phase the game is paused, the player dies and comes back, fire and the like take
/// hold of the weak spots, the phase is skipped, and the level is left and begun again. Then the fight is played out on EASY, and
/// on HARD with four players. No phase may get stuck, no pilot may stay immortal or unable to move or fire, and each fight has to
/// begin as the first one did. A boss has a file in proofs/:
///
///     TEST_F(BossProof, Ufo) { Prove({.level = "LEVEL_ALLIES_01_05"}); }
class BossProof : public BattleTest {
protected:
    void Prove(const BossRow& row);

    // ---- for a boss's own tests, too
    /// Opens the fight, skips all phases before `phase`, and returns in the first frame of `phase`. The players can be hurt, but
    /// not killed.
    void OpenFight(BattlePlan plan, int phase = 0);
    template<class Kind = Boss>
    static Kind& TheBoss() { return dynamic_cast<Kind&>(BossOfLevel()); }
    /// Skips the running phase, up to the beginning of the next one if there is one.
    void SkipPhase();
    /// Takes this fraction of its full health from each weak spot that a shot could hurt now.
    static void HitWeakSpots(float part);
    /// Returns whether the phase can be skipped now. Set this for a boss whose phases cannot be skipped at every moment.
    std::function<bool()> maySkip;

private:
    using Survey = std::map<std::string, std::string>;

    static Boss& BossOfLevel();
    static bool IsFighting();
    static void KeepPlayersAlive(bool keep);
    void WaitForPhase(int phase);
    Survey Look() const;
    std::string WhatHoldsTheSquad() const;
    void Pause();
    void DieAndComeBack();
    static void Afflict();
    void PlayOut(const BossRow& row, GameDifficulty difficulty, int players);
    void ExpectVictory();

    float patience = 60;
};

} // namespace Vask

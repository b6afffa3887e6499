#pragma once

#include "missions/Mission.h"
#include "missions/MissionManager.h"
#include "support/game/BattleTest.h"

#include <map>

namespace Vask {

class VaskModularUnit;

/// What the proof has to know about a kind of mission. Each step may take as long as it needs, and wait for what it needs.
struct MissionRow {
    BattlePlan plan;
    /// Solves a part of the mission, so that its label shows it. The more is going on when this returns, the better the proof.
    std::function<void()> getHalfway;
    /// `solve` and `fail` go on from halfway. Where the end of the level decides, they call FinishLevel.
    std::function<void()> solve;
    std::function<void()> fail = {};        // none for a kind that cannot fail
    std::function<bool()> showsHalfway = {};        // for a kind whose label changes only its colours
};

/// Takes a mission with its real content through four tries: left halfway, begun again and solved, begun again and failed, and
/// left under its stamp. A try has to begin as the first one did, and an end has to leave clocks, timeline and statistics in
/// order. Each kind has a file in proofs/ with its rows:
///
///     TEST_F(MissionProof, War) { Prove({.plan = {.level = "LEVEL_ALLIES_01_01"}, .getHalfway = …, .solve = …, .fail = …}); }
class MissionProof : public BattleTest {
protected:
    void Prove(const MissionRow& row);

    // ---- for the rows
    static MissionManager& Missions() { return *MissionManager::OfLevel(); }
    static MissionState Outcome() { return Mission::Current()->state; }
    /// Returns what the HUD shows of the mission.
    static std::string Label();
    static void FinishLevel() { Missions().OnLevelFinish(); }
    /// Lets the first player shoot the victim down in one hit.
    void ShootDown(VaskModularUnit* victim);

private:
    using Survey = std::map<std::string, std::string>;

    Survey Look() const;
    void GetHalfway(const MissionRow& row);
    void ExpectEnd(MissionState wanted);
    void BeginAgainAs(const Survey& first, const char* after);
};

} // namespace Vask

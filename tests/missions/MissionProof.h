#pragma once

#include "missions/Mission.h"
#include "missions/MissionManager.h"
#include "support/game/BattleTest.h"

#include <map>

namespace Vask {

class VaskModularUnit;

/// Tells MissionProof how to play one kind of mission. Each function plays a part of it, and returns when that part is over.
struct MissionRow {
    BattlePlan plan;
    /// Solves a part of the mission, so that its label in the HUD changes. Should return while much is going on, because the
    /// proof also leaves the level at this moment, and then looks whether anything of the mission is left in the next try.
    std::function<void()> getHalfway;
    /// `solve` and `fail` go on from there until the mission is solved or has failed. If that is only decided at the end of the
    /// level, they call FinishLevel.
    std::function<void()> solve;
    std::function<void()> fail = {};        // null for a kind that cannot fail
    /// Returns whether the HUD shows that a part is solved. Only for a kind whose label keeps its text then, and changes colours.
    std::function<bool()> showsHalfway = {};
};

/// Takes a mission with its real content through four tries: left halfway, begun again and solved, begun again and failed, and
/// left while the stamp with its result is on the screen. A try has to begin as the first one did. After an end, time has to
/// run at its normal speed, no progress bar may be left, and only a solved mission may count as solved. The rows are in proofs/:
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

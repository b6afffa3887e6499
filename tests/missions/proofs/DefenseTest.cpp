/*
 * Plays escort levels and a small plan of its own, damages the guarded aircraft directly, and
 * compares the label, the bar and the outcome. Each test opens a plan and then waits for the
 * mission to report its ward as spawned, because the helpers dereference the static `fosterling`
 * without a check.
 */
#include "missions/MissionProof.h"

#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "flow/game/GameController.h"
#include "hud/HUDManager.h"
#include "hud/player/HUD_PlayerUI_Element.h"
#include "hud/widgets/ProgressBarController.h"
#include "missions/kinds/Mission_Defense.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/health/HealthHandler.h"
#include "wingmen/FormationTarget.h"
#include "world/camera/ALTITUDE.h"

using namespace Vask;

namespace {

class Defense : public MissionProof {
protected:
    static Aircraft& Ward() { return **Mission_Defense::fosterling; }
    static void Hurt(float points) { Ward().healthHandler->DealDamage(points, nullptr, true); }
    void WaitForWard() {
        StepUntil([] { return Mission::Current<Mission_Defense>()->HasSpawned(); }, 60);
    }

    // The ward starts with 200 points, and its spawn point lies outside the area that the timeline
    // assigns, so it has to fly there first.
    const BattlePlan wounded{
        .timeline = "- EventData_DefenseMissionChange: {bottomLeft: [0.2, 0.1], topRight: [0.3, 0.2]}",
        .record = "missionDataContainer: {MissionData_Defense: {fosterlingID: Escort, fosterlingHP: 200, fosterlingAltitude: MIDDLE, spawnPosition: [0, -0.6]}}"};
};

TEST_F(Defense, WoundedOrArmed) {
    for (const char* level : {"LEVEL_ALLIES_02_04", "LEVEL_ALLIES_04_04"})
        Prove({.plan = {.level = level}, .getHalfway = [&] { WaitForWard(), StepSeconds(1), Hurt(50); }, .solve = FinishLevel, .fail = [] { Hurt(10000); }});
}

TEST_F(Defense, HalfItsHealthCountsAsAllAndOnlyDeathAsNothing) {
    Open(wounded);
    WaitForWard();
    const auto bar = [] { return Missions().missionProgressBarControllers.front()->progressBarLeft->fillAmount; };
    // The maximum is 400 but the record gives 200, and these 200 count as 100 %. Losing 100
    // therefore shows 50 %, and losing 99 more leaves one point, which still reads 1 % and not 0.
    EXPECT_EQ(Ward().healthHandler->currentMaxHp, 400);
    EXPECT_EQ(Label(), "100 %");
    Hurt(100);
    EXPECT_EQ(Label(), "50 %");
    EXPECT_FLOAT_EQ(bar(), 0.475f);
    Hurt(99);
    EXPECT_EQ(Label(), "1 %");
    Game()->hudManager->hudPlayerElements.front()->Fade(0.3f, 0);
    Step(2);
    EXPECT_EQ(engine::CanvasGroup::StateOf(*Missions().missionProgressBarControllers.front()->object).alpha, 1) << "also when the first player is out";
    FinishLevel();
    // This takes the last point (200 - 100 - 99 - 1 = 0), but after the level has ended, so the
    // success has to stand.
    Hurt(1);
    EXPECT_EQ(Outcome(), MissionState::Succeeded);
}

TEST_F(Defense, ItKeepsToItsAreaDrawsTheEnemyAndClimbsWithTheSquad) {
    Open(wounded);
    WaitForWard();
    StepSeconds(5);
    EXPECT_GT(Ward().object->Position().x, 2);
    EXPECT_GT(Ward().object->Position().y, 0.5f);
    EXPECT_EQ(Missions().EnemyTarget()->target.Get(), static_cast<IHasHealthHandler*>(&Ward()));
    RunEvent("EventData_DefenseMissionChange: {setWaitingTime: true, eventDuration: 3, bottomLeft: [-0.3, -0.3], topRight: [-0.2, -0.2]}");
    const Vec3 resting = Ward().object->Position();
    // The wait of 2.5 seconds stays below the event's duration of 3, during which the ward must
    // hold its place although its new area is elsewhere.
    StepSeconds(2.5f);
    EXPECT_LT(glm::distance(Ward().object->Position(), resting), 0.3f);
    RunEvent("EventData_LayerChange: {targetAltitudeEnum: HIGH, eventDuration: 1}");
    StepUntil([&] { return Ward().altitude == &ALTITUDE::HIGH; }, 5);
}

} // namespace

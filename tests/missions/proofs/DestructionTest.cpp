/*
 * Bombs targets on the map and checks how hits are timed, counted, shown and heard. Hovering over
 * a target raises the bomb's progress until it falls; its impact adds to the target's hits, and a
 * destroyed target raises the mission's count, which decides label and outcome. The helpers wait
 * for these counters to change, while some tests call `Hit` on a target directly to skip the
 * flying.
 */
#include "missions/MapMissionProof.h"

#include "core/VaskUtil.h"
#include "core/time/VaskTime.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/ui/CanvasGroup.h"
#include "hud/AntiObfuscator.h"
#include "missions/kinds/Mission_Destruction.h"
#include "missions/mapobjects/BombingTarget.h"
#include "missions/mapobjects/DroppedBomb.h"
#include "missions/mapobjects/PointingArrowsController.h"
#include "units/ground/GroundUnit.h"
#include "units/health/DestructionStatesHolder.h"
#include "units/health/HealthHandler.h"

using namespace Vask;

namespace {

class Destruction : public MapMissionProof {
protected:
    static Mission_Destruction& Raid() { return *Mission::Current<Mission_Destruction>(); }
    static BombingTarget& Target(int index) { return *Raid().bombingTargets.at(std::size_t(index)); }
    static DroppedBomb& Bomb() { return *Raid().droppedBombs.front(); }
    // `fields` is a bare, comma-separated list; the braces around it are added here.
    static BattlePlan Harbour(std::string_view fields) {
        return Over("LEVEL_ALLIES_02_01", wakeAll, engine::ToText("missionDataContainer: {MissionData_Destruction: {", fields, "}}"));
    }
    // Waits for the count to exceed its value at the start, so the target must still be standing
    // when this is called.
    void Destroy(int index) {
        const int before = Raid().destoyedObjects;
        Visit(*Target(index).graphicalRepresentation);
        StepUntil([&] { return Raid().destoyedObjects > before; });
    }
    void Prove(const BattlePlan& plan) {
        // Halfway means one target destroyed and a bomb in the air over the second. The solution
        // first waits for that bomb to count as the second destruction and then goes on with index
        // 2, as visiting target 1 again would wait for a destruction that has already happened.
        MissionProof::Prove({.plan = plan,
                             .getHalfway = [&] {
                                 Destroy(0);
                                 Visit(*Target(1).graphicalRepresentation);
                                 StepUntil([] { return Bomb().IsFalling(); });
                             },
                             .solve = [&] {
                                 StepUntil([] { return Raid().destoyedObjects == 2; });
                                 for (int i = 2; Outcome() == MissionState::Active; ++i) Destroy(i);
                             },
                             .fail = FinishLevel});
    }

    const BattlePlan strait = Over("LEVEL_ALLIES_05_01", "- EventData_BackgroundSpawn: {usedState: SELECTED, spawnFaction: AXIS, activationCount: 9, inRandomCount: 9}");
};

TEST_F(Destruction, Buildings) { Prove(Over("LEVEL_ALLIES_02_01")); }

TEST_F(Destruction, GroundUnits) { Prove(strait); }

TEST_F(Destruction, ABombTakesAnUnbrokenHoverAndTheLookFollowsItsHit) {
    Open(Harbour("destroysRequiredHard: 1, hitsPerTargetHard: 4, dropDuration: 2"));
    const SceneObject& pump = *Target(0).graphicalRepresentation;
    const auto look = [&] {
        std::string shown;
        for (const auto& state : pump.Get<DestructionStatesHolder>()->destructionStates)
            if (state->IsActive()) shown += state->name.Text();
        return shown;
    };
    Visit(pump);
    // The hover takes 2 seconds, so the pause falls in its middle. Two paused seconds would
    // complete it if progress ran on. Play does not resume at once after the second toggle, hence
    // the wait for `isPaused` to clear.
    StepUntil([] { return Bomb().bombProgress > 1; });
    Game()->TogglePause();
    StepSeconds(2);
    Game()->TogglePause();
    StepUntil([] { return !VaskTime::isPaused; });
    EXPECT_NEAR(Bomb().bombProgress, 1, 0.1f);
    FlyAside();
    // Leaving the target discards the whole progress instead of letting it drain.
    EXPECT_EQ(Bomb().bombProgress, 0);
    EXPECT_FALSE(IsHeard("ParachuteLoading"));

    SteerOver(pump);
    StepUntil([] { return Bomb().bombProgress > 0; });
    // `StepUntil` returns the seconds it took, which makes the cycle measurable: 2 to load, 1.5 to
    // fall and hit, 1 until the next bomb starts loading. With 4 hits required, each takes 25 %
    // off the label.
    EXPECT_NEAR(StepUntil([] { return Bomb().IsFalling(); }), 2, 0.06f);
    EXPECT_NEAR(StepUntil([] { return Label() == "75 %"; }), 1.5f, 0.06f);
    EXPECT_NEAR(StepUntil([] { return Bomb().bombProgress > 0; }), 1, 0.06f);
    EXPECT_EQ(look(), "Whole");
    StepUntil([] { return Label() == "50 %"; });
    EXPECT_NEAR(StepUntil([&] { return look() == "Damaged"; }), 0.4f, 0.06f);

    // Two of the four hits are already in, so five more overshoot the requirement. One destroyed
    // target is enough here, and the mission succeeds at once, while the ruin appears with a
    // delay.
    Target(0).Hit(5);
    EXPECT_EQ(Outcome(), MissionState::Succeeded);
    StepUntil([&] { return look() == "Ruin"; });
    // Nothing is expected after these two calls; a destroyed target merely has to get through
    // them.
    Target(0).Activate();
    Target(0).RemoveMissionProperty(true);
}

TEST_F(Destruction, ASubmarineIgnoresShotsAndOutlastsAFailure) {
    Open(strait);
    Step(2);
    const SceneObject& berth = *Target(0).graphicalRepresentation;
    const Ref<HealthHandler> health = Target(0).healthHandler;
    // The player has to survive while hanging 3 units below the berth and firing at it.
    PlayerPlane()->healthHandler->godMode = true;
    ScrollTo(berth);
    Steer(Vec2(Target(0).object->Position()) - Vec2(0, 3));
    HoldFire();
    StepSeconds(2);
    EXPECT_EQ(health->hp, health->currentMaxHp);
    Target(0).Hit(1);
    // One bomb takes half the health and 2 points more: a maximum of 100 would leave 48. Gunfire
    // before it has taken nothing.
    EXPECT_EQ(health->hp, health->currentMaxHp / 2 - 2);
    // The level ends with targets still standing. That must stop them from sensing players without
    // killing them.
    FinishLevel();
    StepSeconds(1);
    EXPECT_FALSE(health->IsDead());
    EXPECT_FALSE(Target(0).IsSensing());
}

TEST_F(Destruction, WhatIsLeftAfterwardsIsNoLongerMarkedAndTheDisplaysStaySolid) {
    Open(Over("LEVEL_ALLIES_02_01"));
    FlyAside();
    BombingTarget& spared = *Raid().bombingTargets.back();
    ScrollTo(*spared.graphicalRepresentation);
    const ObfuscatorObject& display = Game()->antiObfuscator->obfuscatingElements.at(1);
    // Moves a display over the target on the screen, gives it a second to fade, and tells whether
    // it is still opaque. It must be see-through over a target that still matters and solid over
    // one that does not.
    const auto isSolidOver = [&](const BombingTarget& target) {
        display.groupToFade.front()->object->SetPosition(VaskUtil::WorldToScreenPoint(target.object->Position()));
        StepSeconds(1);
        return display.groupToFade.front()->alpha == 1;
    };
    EXPECT_FALSE(isSolidOver(spared));
    Target(0).Hit(9);
    EXPECT_TRUE(isSolidOver(Target(0))) << "it is destroyed";
    // Goes through the targets from the front until the mission is solved. `spared` is the last of
    // the list and must still be without a hit by then.
    for (int i = 1; Outcome() == MissionState::Active; ++i) Target(i).Hit(9);
    // Switching the target off and on again, as when it comes back into sight, must not bring its
    // arrows back although it senses players again.
    spared.Deactivate(false);
    spared.Activate();
    EXPECT_EQ(spared.currentHits, 0);
    EXPECT_TRUE(spared.IsSensing());
    EXPECT_FALSE(spared.arrows->renderer.front()->IsEnabled());
    StepSeconds(4);     // success slows the game
    EXPECT_TRUE(isSolidOver(spared));
}

TEST_F(Destruction, TheLastPlayersDoTheWorkOfAll) {
    BattlePlan plan = Harbour("destroysRequired: 1, destroysRequiredExtreme: 2, hitsPerTargetExtreme: 2, setHitsPerPlayer: true");
    plan.players = 3;
    plan.difficulty = GameDifficulty::HARD;
    Open(plan);
    // Three players on HARD get the values of the Extreme fields: 2 targets, and 2 hits times 3
    // players, which makes 6.
    EXPECT_EQ(Label(), "0/2");
    EXPECT_EQ(Target(0).requiredHits, 6);
    // Without extra lives the third player is out after the kill, and the hits of those who remain
    // must weigh more.
    Game()->availablePlayerExtraLives = 0;
    Kill(PlayerPlane(2));
    StepUntil([] { return Bomb().currentHitValue == 2; });
}

TEST_F(Destruction, ALevelBombsTheFirstTargetOnceMoreThanItSays) {
    Open(Harbour("destroysRequiredHard: 2, hitsPerTargetHard: 9"));
    RunEvent("EventData_MissionDestroy: {forcedHits: 4, eventDuration: 4}");
    StepSeconds(2.5f);
    // The counts fit one hit at the start and one after each second: 3 by 2.5 seconds, and 5
    // rather than 4 over the whole duration. Nine hits are required, so the target outlasts them
    // all.
    EXPECT_EQ(Target(0).currentHits, 3);
    StepSeconds(4);
    EXPECT_EQ(Target(0).currentHits, 5);
    EXPECT_EQ(Target(1).currentHits, 0);
}

TEST_F(Destruction, NothingHangsInTheAirOrInTheEarWhenItIsOver) {
    for (const bool isRunLost : {false, true}) {
        for (const bool isFalling : {false, true}) {
            SCOPED_TRACE(engine::ToText("lost ", isRunLost, ", falling ", isFalling));
            Open(Over("LEVEL_ALLIES_02_01"));
            Visit(*Target(0).graphicalRepresentation);
            // The sound tells which stage the bomb is in, loading or falling, so the end strikes
            // in exactly that stage.
            StepUntil([&] { return IsHeard(isFalling ? "ParachuteSuccessBomb" : "ParachuteLoading"); });
            if (isRunLost) {
                LoseTheRun();
            } else {
                FinishLevel();
                StepSeconds(0.3f);
                // A bomb that is loading or in the air when the level ends must not hit any more.
                EXPECT_EQ(Target(0).currentHits, 0);
            }
            EXPECT_FALSE(Bomb().bombTransform->IsActive());
            EXPECT_FALSE(IsHeard("ParachuteSuccessBomb") || IsHeard("ParachuteLoading"));
            BeginAgain();
            EXPECT_EQ(VaskTime::gameplayAndFX.GetTimeScale(), 1);
        }
    }
}

TEST_F(Destruction, ArrowsComeBackToTheirCorners) {
    Open();
    PointingArrowsController& arrows = *PointingArrowsController::Make(Make("Thing"), 0.2f, 1);
    const SceneObject& first = *arrows.arrow.front();
    // Starts above the corner's distance from the centre, 0.65 * sqrt(2) = 0.919, so the first
    // frame already replaces it.
    float nearest = 1;
    StepUntil([&] {
        nearest = std::min(nearest, glm::length(first.Position()));
        return arrows.object->LocalAngles().z > 89.99f;
    });
    // The arrow moves in from 0.919 by 0.75 * 0.65 = 0.4875, which leaves 0.432. After the quarter
    // turn it is back at the full distance, in the next corner.
    EXPECT_NEAR(nearest, 0.65f * (std::sqrt(2.0f) - 0.75f), 0.001f);
    EXPECT_NEAR(glm::distance(first.Position(), Vec3(0.65f, -0.65f, 0)), 0, 0.001f);
}

} // namespace

/*
 * Steers a player into searchlights on purpose and checks what an alarm changes. Contact with a
 * `PlayerSpotter` or a direct hit on an enemy raises `alarmsTriggered`; the alarm allows wingmen,
 * other shooters and pilot skills to act, and a pause with an immortal player follows before the
 * lights work again. The tests read these states from the mission, the game and the static skill
 * switch, so a level that ends in any phase has to put them back in order.
 */
#include "missions/MapMissionProof.h"

#include "engine/draw/MeshRenderer.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "hud/indicators/HUD_MissionIndicator.h"
#include "hud/labels/BitmapFontLabel.h"
#include "hud/player/HUD_PlayerUI_Element.h"
#include "input/Player.h"
#include "missions/kinds/Mission_Stealth.h"
#include "missions/mapobjects/PlayerSpotter.h"
#include "skills/pilot/PilotSkill.h"
#include "units/contacts/ColliderHandler.h"
#include "units/ground/GroundUnitSpawner.h"
#include "units/health/HealthHandler.h"
#include "weapons/guns/Weapon.h"
#include "world/background/LevelBackgroundManager.h"

using namespace Vask;
using AlarmState = Mission_Stealth::AlarmState;

namespace {

class Stealth : public MapMissionProof {
protected:
    static BattlePlan Hidden(const char* level) {
        return Over(level, "- EventData_Visibility: {changeStealthMissionVisibility: true, stealthMissionVisibility: false}");
    }
    static Mission_Stealth& Sneak() { return *Mission::Current<Mission_Stealth>(); }
    const SceneObject& Tower() const { return *Game()->levelBackgroundManager->mapGroundUnits.front()->object; }
    // Finds the light among active objects, so the tower usually has to be scrolled into view
    // first. A light shrunk to nothing during an alarm is still found.
    PlayerSpotter& Light() const { return *Tower().GetInChildren<PlayerSpotter>(engine::ActiveOnly); }
    void GetCaught() {
        // Compares with the count at the start, so a second call waits for a further alarm,
        // however long the lights stay off in between.
        const int before = Sneak().alarmsTriggered;
        ScrollTo(Tower());
        StepUntil([&] {
            // The light moves, so the plane is sent to its current centre in each frame.
            Steer(Light().colliderHandler->Colliders.front()->currentMainCollider);
            return Sneak().alarmsTriggered > before;
        });
    }
    void ProveLevel(const char* level) {
        Prove({.plan = Hidden(level), .getHalfway = [&] { GetCaught(); }, .solve = FinishLevel,
               .fail = [&] { GetCaught(), GetCaught(); },
               .showsHalfway = [] {
                   const auto& signs = Missions().missionIndicator->missionProgressText->GetRendererList();
                   // After one alarm the first sign of the label has the alarm colour and the
                   // second does not, so the colour must not spread over the whole text.
                   return signs[0]->color == Mission_Stealth::ALARM_COLOR && signs[1]->color != Mission_Stealth::ALARM_COLOR;
               }});
    }
    // True if at least one of the three is allowed. The opposite of false is therefore not that
    // all are allowed, which is why the tests check the three one by one after an alarm.
    bool MayAnybodyFight() const { return Game()->IsShootingForWingmanAllowed() || Game()->IsShootingForRestAllowed() || PilotSkill::globalSkillsToggle(); }
};

TEST_F(Stealth, Cones) { ProveLevel("LEVEL_ALLIES_03_01"); }
TEST_F(Stealth, Circles) { ProveLevel("LEVEL_AXIS_03_01"); }

TEST_F(Stealth, AnAlarmFreesTheGunsAndThenTheLightsComeBack) {
    Open(Hidden("LEVEL_AXIS_03_01"));
    // The player stays in a defended place for several seconds and must not die before the second
    // alarm.
    PlayerPlane()->healthHandler->keepHealthAtOne = true;
    Step(2);
    EXPECT_FALSE(MayAnybodyFight());
    GetCaught();
    EXPECT_TRUE(Game()->IsShootingForWingmanAllowed() && Game()->IsShootingForRestAllowed() && PilotSkill::globalSkillsToggle());
    EXPECT_FALSE(Game()->AvmNoPanicProgress);
    StepSeconds(1);
    EXPECT_TRUE(IsHeard("StealthAlarm"));
    EXPECT_EQ(Light().object->LocalScale(), Vec3(0));

    // Counted from one second after the alarm, so the whole alarm lasts about 6 seconds.
    EXPECT_NEAR(StepUntil([] { return Sneak().alarmState == AlarmState::PAUSED; }), 5, 0.1f);
    EXPECT_FALSE(MayAnybodyFight());
    EXPECT_TRUE(PlayerPlane()->healthHandler->isImmortal());
    // `GetCaught` left the plane steered at the light, so the next alarm comes as soon as the
    // pause of 3 seconds is over. Immortality ends with it.
    EXPECT_NEAR(StepUntil([] { return Sneak().alarmsTriggered == 2; }), 3, 0.1f);       // the player has stayed in the light
    EXPECT_FALSE(PlayerPlane()->healthHandler->isImmortal());
}

TEST_F(Stealth, AHitIsAnAlarmUnlessItIsADebuffs) {
    Open(Hidden("LEVEL_ALLIES_03_01"));
    Aircraft* foe = SpawnTarget("Gull", {3, 3});
    // The debuff comes first, while the count is still 0; after a real hit it could no longer be
    // told whether the debuff had counted.
    for (const bool isDebuff : {true, false}) {
        DamageInfo hit;
        hit.SetInfo(PlayerPlane(), foe, "Test", isDebuff);
        foe->healthHandler->DealDamage(1, &hit, false);
        EXPECT_EQ(Sneak().alarmsTriggered, isDebuff ? 0 : 1);
    }
}

TEST_F(Stealth, ALightSeesWhereItShinesAndOnlyWhileItsCarrierLives) {
    Open(Hidden("LEVEL_ALLIES_03_01"));
    FlyAside();
    ScrollTo(Tower());
    const PlayerSpotter& onMap = Light();
    const SceneObject& drawn = *onMap.object->Get<Weapon>()->visualWeaponTransform->Find("Light");
    const SubCollider& beam = onMap.colliderHandler->Colliders.front()->subCollider.front();
    // Bottom left corner, plus half the width, plus the full height: the middle of the beam's far
    // edge. The drawn light's own far end must lie within 0.15 of it once it is converted from the
    // map to the battle area.
    const Vec2 tip = beam.currentBottomLeft + beam.currentRightDirection / 2.0f + beam.currentUpDirection;
    EXPECT_LT(glm::distance(Vec2(LevelBackgroundLooper::PlaceInBattle(drawn.ToWorld({0, 1, 0}))), tip), 0.15f);

    Aircraft* patrol = SpawnTarget("GullPatrol", {-4.5f, 3.5f}, "facing: ANGLE, facingAngle: 270");
    Step(3);
    const Collider& headlight = *patrol->object->GetInChildren<PlayerSpotter>(engine::ActiveOnly)->colliderHandler->Colliders.front();
    const Vec2 first = headlight.currentMainCollider;
    float sweep = 0;
    // Sets the health to 0 without dealing damage, so the patrol stays in place but counts as
    // dead. The old value is kept to revive it below.
    const float health = std::exchange(patrol->healthHandler->hp, 0);
    for (int i = 0; i < 120; ++i) {
        // The player follows the headlight for 2 seconds. No alarm may come, and the light still
        // has to move by more than half a unit.
        Steer(headlight.currentMainCollider);
        Step(1);
        sweep = std::max(sweep, glm::distance(first, headlight.currentMainCollider));
    }
    EXPECT_GT(sweep, 0.5f) << "it looks around, though nobody may fight yet";
    EXPECT_EQ(Sneak().alarmsTriggered, 0);
    // Only the health changes here; the alarm that follows within two frames shows that it alone
    // held the light back.
    patrol->healthHandler->hp = health;
    Step(2);
    EXPECT_EQ(Sneak().alarmsTriggered, 1);
}

TEST_F(Stealth, WhereTheFightGoesOnNothingOfTheMissionIsLeft) {
    for (const bool inAlarm : {false, true}) {
        SCOPED_TRACE(inAlarm);
        Open(Hidden("LEVEL_ALLIES_03_01"));
        StepSeconds(1.5f);
        // Reads the colour from the global shader parameters, with zero as the fallback if it has
        // not been set.
        const auto light = [] { return Vec3(engine::GlobalParameters().GetVector(engine::ParameterId("_RGBValue"), Vec4(0))); };
        // Taken after 1.5 seconds, so that the level's own colour has settled and can serve for
        // comparison during the alarm and after the mission.
        const Vec3 night = light();
        if (inAlarm) GetCaught();
        StepSeconds(1.5f);
        EXPECT_EQ(light() != night, inAlarm);
        RunEvent("EventData_PreLevelEnd: {fightGoesOn: true}");
        EXPECT_TRUE(Missions().GetMissionLabel(false).starts_with(inAlarm ? "1/" : "0/")) << "for the results: how many alarms, of how many";
        // The player cannot be hurt for a while after the event; the checks wait until ordinary
        // fighting is possible again.
        StepUntil([&] { return PlayerPlane()->IsFreeTo(Freedom::BE_HURT); }, 5);
        StepSeconds(1);
        StepUntil([&] { return light() == night; }, 10);
        EXPECT_TRUE(Game()->IsShootingForWingmanAllowed() && Game()->IsShootingForRestAllowed() && PilotSkill::globalSkillsToggle());
        EXPECT_EQ(PlayerPlane()->player->playerUi->playerUICanvasGroup->alpha, 1);
    }
}

TEST_F(Stealth, TheSirenEndsWithTheLevelOrTheRunAndTheLastAlarmIsNeverASuccess) {
    enum End { LevelEnds, RunIsLost, LevelEndsInLastAlarm };
    for (const End end : {LevelEnds, RunIsLost, LevelEndsInLastAlarm}) {
        SCOPED_TRACE(end);
        Open(Hidden("LEVEL_AXIS_03_01"));
        // With one alarm allowed, the one that follows is already the last. The level ends while
        // it is still running, and that must be a failure although the end was reached.
        if (end == LevelEndsInLastAlarm) Sneak().allowedAlarms = 1;
        GetCaught();
        if (end == RunIsLost) LoseTheRun();
        else FinishLevel();
        StepSeconds(1.2f);
        EXPECT_FALSE(IsHeard("StealthAlarm"));
        // A lost run is left out, as the test has no mission outcome to wait for there.
        if (end != RunIsLost) StepUntil([&] { return Outcome() == (end == LevelEnds ? MissionState::Succeeded : MissionState::Failed); });
        BeginAgain();
        // The switch is static and outlives the run, so the next one must not start with skills
        // forbidden.
        EXPECT_TRUE(PilotSkill::globalSkillsToggle());
    }
}

} // namespace

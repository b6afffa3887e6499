/*
 * Plays whole battles to check how pilots learn, choose and fire skills, how the dash works for a
 * squad, and when the computer fires. The tests borrow OpenWith and the battle controls from
 * SkillProof but do not call Prove. Most open a battle with a list of skills, show the HUD, use
 * its buttons as a player would and then read cooldowns, positions or the state of the game.
 * Helpers look up planes and displays on each call, so they still work after BeginAgain. Choices
 * and learned skills are kept in the UserProfile, which outlasts a level.
 */
#include "skills/SkillProof.h"

#include "core/types/SkillLabel.h"
#include "engine/input/InputFeed.h"
#include "engine/particles/ParticleSystem.h"
#include "flow/game/GameController.h"
#include "hud/buttons/DashButton.h"
#include "hud/buttons/SpecialAbilityButton.h"
#include "hud/player/HUD_PlayerUI_Element.h"
#include "input/Player.h"
#include "input/PlayerInput.h"
#include "motion/MotionHandler.h"
#include "save/profile/UserProfile.h"
#include "skills/pilot/PilotActiveSkill.h"
#include "skills/pilot/PilotAuraSkill.h"
#include "skills/pilot/PilotBuffSkill.h"
#include "skills/pilot/PilotProcSkill.h"
#include "skills/pilot/PilotSystem.h"
#include "tools/flight/ScreenPlaces.h"
#include "weapons/guns/ShootingHandler.h"
#include "wingmen/DodgeAbility.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/ALTITUDE.h"

using namespace Vask;

namespace {

using enum SkillLabel;
using enum WINGMAN_NAME;

// Adds shortcuts to the player's pilot and HUD, and the gesture that opens the skill wheel.
class Pilots : public SkillProof {
protected:
    Pilot& Own() const { return *PlayerPlane()->pilotClass; }
    HUD_PlayerUI_Element& Display(int player = 0) const { return *PlayerPlane(player)->player->playerUi; }
    void ShowHud() {
        RunEvent("EventData_ShowHUD: {}");
        StepSeconds(2);
    }
    /// Puts a finger on the skill button, and moves it to the first place on the wheel if the wheel has opened. Another finger, which
    /// steers, passes over the button meanwhile.
    void HoldAndChoose(float seconds, int player = 0) {
        const HUD_PlayerUI_Element& display = Display(player);
        const SceneObject& button = *display.skillButton->object;
        const SceneObject& place = *display.skillChoice[0].ChoiceObjectTransform;
        engine::InputFeed::PutFinger(5, *ScreenPlaces::Of(button));
        engine::InputFeed::PutFinger(6, Vec2(300, 300));
        StepSeconds(seconds / 2);
        engine::InputFeed::MoveFinger(6, *ScreenPlaces::Of(button));
        Step(2);
        engine::InputFeed::MoveFinger(6, Vec2(300, 300));
        StepSeconds(seconds / 2);
        engine::InputFeed::LiftFinger(6);
        engine::InputFeed::MoveFinger(5, *ScreenPlaces::Of(button) - Vec2(1, 0));
        // With the wheel closed, the finger leaves the button before it is lifted, so a short hold
        // does not end on it.
        engine::InputFeed::MoveFinger(5, display.IsWheelOpen() ? *ScreenPlaces::Of(place) : Vec2(300, 300));
        StepSeconds(0.2f);
        // The place under the finger grows to 1.2, which shows that the wheel has noticed it.
        EXPECT_NEAR(place.LocalScale().x, display.IsWheelOpen() ? 1.2f : 1, 0.001f);
        engine::InputFeed::LiftFinger(5);
        StepSeconds(0.2f);
    }
    static void Unlock(WINGMAN_NAME pilot, SkillLabel label, int rank) {
        // Goes by reference, to change the profile itself. It only unlocks records that are
        // already there; a label or rank without one is passed over.
        for (SkillSaveData& saved : UserProfile::Instance()->GetSkillSaveData(pilot))
            if (saved.skillLabel == label && saved.skillRank == rank) saved.skillUnlocked = true;
    }
};

TEST_F(Pilots, EveryTreeCanBeLearnedAndEveryRecordFitsItsClass) {
    for (const CampaignFaction side : {CampaignFaction::ALLIES, CampaignFaction::AXIS}) {
        OpenWith("all", {.side = side, .wingmen = 3});
        const PilotSystem& system = *PilotSystem::Instance();
        for (const auto& tree : UserProfile::Instance()->GetPreloadedPilotClassData(side)->pilotClasses) {
            // Finished chapters can be a condition too, so they count as learned from the start.
            std::vector<std::string> learned{"Chapter_1_Finished", "Chapter_2_Finished", "Chapter_3_Finished", "Chapter_4_Finished"};
            for (const auto& node : tree.skillInfos) {
                for (const std::string& need : node.skillDependencies) EXPECT_THAT(learned, testing::Contains(need)) << engine::ToText(node.skillLabel);
                // Is added only after its own conditions were checked, so each node may depend
                // only on chapters and on nodes before it. The order within a tree therefore
                // matters.
                learned.push_back(PilotSkill::SkillDependencyString(node.skillLabel, node.skillRank));
            }
        }
        // Goes through the labels by number, so a label placed after this last one would not be
        // checked.
        for (int label = 0; label <= int(AIRCRAFT_CROWSWARM); ++label) {
            const auto* record = system.GetSpecificSkillData(SkillLabel(label));
            const auto made = SkillTable::Make(SkillLabel(label));
            if (!record || !made) continue;
            // The order of the four casts has to follow the numbers of the skill types, because
            // the type is used as the index below.
            const bool isOfKind[] = {bool(dynamic_cast<PilotActiveSkill*>(made.get())), bool(dynamic_cast<PilotBuffSkill*>(made.get())),
                                     bool(dynamic_cast<PilotProcSkill*>(made.get())), bool(dynamic_cast<PilotAuraSkill*>(made.get()))};
            EXPECT_TRUE(isOfKind[int(record->skillType)]) << record->skillName;
            EXPECT_FALSE(record->skillDescriptionMenuBase.empty()) << record->skillName;
        }
        EXPECT_EQ(system.GetSpecificSkillData(DAMAGE_BOOST)->skillRanks[1].skillAttributeMenuLabels.at(0).attributeValueFullLabel, "+30");
    }
}

TEST_F(Pilots, WhatIsLearnedInALevelJoinsWhatThePilotHas) {
    OpenWith("active_cooldown", {.prepare = [] {
        // Runs after the skills were read, when the records it unlocks exist.
        for (const int rank : {1, 2}) Unlock(DORRAN_QUILL, HEALTH_BOOST, rank);
    }});
    const PilotSkill* boost = Own().GetSpecificSkill(HEALTH_BOOST);
    EXPECT_EQ(boost->rank, 1);
    const float health = PlayerPlane()->healthHandler->currentMaxHp, cooldown = Own().GetCurrentGlobalCooldown();
    // There is nothing to fire yet, so the button is hidden until stealth has been learned.
    EXPECT_FALSE(Display().skillButton->object->IsActiveSelf());

    UserProfile::Instance()->GetSkillSaveData(DORRAN_QUILL).push_back({STEALTH, true, 1});
    PilotSystem::Instance()->RebuildSkills(Own());
    ShowHud();
    // The same object has to remain. If the boost were made or applied again, the health or the
    // cooldown compared below could change a second time.
    EXPECT_EQ(Own().GetSpecificSkill(HEALTH_BOOST), boost);
    EXPECT_EQ(PlayerPlane()->healthHandler->currentMaxHp, health);
    EXPECT_EQ(Own().GetCurrentGlobalCooldown(), cooldown);
    Tap(*Display().skillButton->object);
    Step();
    EXPECT_TRUE(Own().GetSpecificSkill(STEALTH)->isActive);
}

TEST_F(Pilots, TheButtonFiresAndTheWheelChooses) {
    OpenWith("stealth,energy_ray");
    ShowHud();
    const SceneObject& button = *Display().skillButton->object;
    // Too short to open the wheel, so the choice stays as it was. The hold of 1.5 seconds opens
    // it.
    HoldAndChoose(0.2f);
    EXPECT_EQ(Own().SelectedActiveSkill()->skillLabel, ENERGY_RAY);
    HoldAndChoose(1.5f);
    EXPECT_EQ(Own().SelectedActiveSkill()->skillLabel, STEALTH);
    EXPECT_EQ(Own().activeSkillCooldownTimer, 0) << "choosing fires nothing";

    Tap(button);
    StepSeconds(1);
    EXPECT_FALSE(Game()->IsShootingForRestAllowed());
    EXPECT_FALSE(Own().GetSpecificSkill(ENERGY_RAY)->Trigger(false)) << "they share their cooldown";
    StepSeconds(1);
    EXPECT_NEAR(button.LocalScale().x, 1, 1e-4);

    // The timer has to be exactly the same after 3 seconds of pause. StepUntil then returns how
    // long the button took to become ready, which must match what was left.
    const float left = Own().activeSkillCooldownTimer;
    Game()->TogglePause();
    StepSeconds(3);
    Game()->TogglePause();
    EXPECT_EQ(Own().activeSkillCooldownTimer, left);
    EXPECT_NEAR(StepUntil([&] { return Display().skillButton->CurrentButtonState() == ButtonStates::ACTIVE; }, 70), left, 1.5f);

    BeginAgain();
    EXPECT_EQ(Own().SelectedActiveSkill()->skillLabel, STEALTH) << "the choice is remembered";
}

TEST_F(Pilots, EverybodyChoosesForThemselvesAndFindsItAgain) {
    OpenWith("stealth,energy_ray,harlan=rage,harlan=energy_ray,harlan=airbomb,ivra=rage,ivra=stealth", {.players = 3});
    ShowHud();
    // Looks the plane up each time, as BeginAgain starts a new level.
    const auto selected = [&](int player) { return PlayerPlane(player)->pilotClass->SelectedActiveSkill()->skillLabel; };
    // The first choice is noted rather than assumed. Players 1 and 2 must then differ from it,
    // while player 0, who touches nothing, must not.
    const std::array before{selected(0), selected(1), selected(2)};
    HoldAndChoose(0.8f, 1);
    HoldAndChoose(0.8f, 2);
    const std::array chosen{selected(0), selected(1), selected(2)};
    EXPECT_EQ(chosen[0], before[0]);
    EXPECT_NE(chosen[1], before[1]);
    EXPECT_NE(chosen[2], before[2]);
    BeginAgain();
    for (int player = 0; player < 3; ++player) EXPECT_EQ(selected(player), chosen[std::size_t(player)]) << player;
}

TEST_F(Pilots, ASceneOfTheStoryEndsWhatRunsAndHoldsTheRest) {
    OpenWith("stealth");
    PilotSkill& stealth = *Own().GetSpecificSkill(STEALTH);
    Own().SetSkillsBlocked(true);
    EXPECT_FALSE(stealth.Trigger(false));
    Own().SetSkillsBlocked(false);
    EXPECT_TRUE(stealth.Trigger(false));
    // Unlike the block on a single pilot above, this switch also ends a skill that is running, so
    // the enemies may fire again one frame later.
    PilotSkill::SetGlobalSkillsToggle(false);
    Step();
    EXPECT_TRUE(Game()->IsShootingForRestAllowed());
    // Without this the refusal below could come from the cooldown and would prove nothing about
    // the switch. Forcing the trigger with true gets past the switch.
    Own().SetCooldownTimer(0);
    EXPECT_FALSE(stealth.Trigger(false));
    EXPECT_TRUE(stealth.Trigger(true));
}

TEST_F(Pilots, AllPlayersFollowOneFingerAndShareItsButtonsButNotTheirSkills) {
    OpenWith("dash,stealth,harlan=rage,ivra=decoy", {.players = 3});
    ShowHud();
    const auto expectToFollow = [&](std::vector<int> players, float x) {
        Steer({x, -2});
        StepSeconds(4);
        // The last player named has to reach the place itself, the others only have to keep within
        // 2.5 of it. The order of the list therefore matters.
        EXPECT_NEAR(PlayerPlane(players.back())->object->Position().x, x, 0.5f);
        for (int i : players) EXPECT_LT(glm::distance(Vec2(PlayerPlane(i)->object->Position()), {x, -2}), 2.5f) << "player " << i;
    };
    expectToFollow({0, 1, 2}, -1);

    HoldFire();
    for (int i = 0; i < 3; ++i) {
        // The players before this one have already fired, so a timer at 0 shows that their
        // cooldown is not shared.
        EXPECT_EQ(PlayerPlane(i)->pilotClass->activeSkillCooldownTimer, 0) << i;
        Tap(*Display(i).skillButton->object);
        Step();
        EXPECT_GT(PlayerPlane(i)->pilotClass->activeSkillCooldownTimer, 0) << i;
        // The tap on the skill button must not interrupt the fire that is being held.
        EXPECT_TRUE(PlayerPlane(i)->player->input->GetFireState()) << i;
    }
    Steer({6, -2});
    StepSeconds(0.1f);
    Tap(*PlayerPlane()->dashButton->object);
    Step();
    // A single tap on the button of the first player uses up the dash of all three.
    for (int i = 0; i < 3; ++i) EXPECT_FALSE(PilotSystem::Instance()->IsDashReady(i)) << i;
    Steer({0, -2});
    StepSeconds(3);

    // Without extra lives, those killed below stay away and the others have to manage without
    // them.
    Game()->availablePlayerExtraLives = 0;
    Kill(PlayerPlane(2));
    StepSeconds(3);
    expectToFollow({0, 1}, -3);

    // Now the first player is gone, whose plane was steered and whose buttons were used so far.
    // Player 1 alone has to follow the finger and the fire button.
    Kill(PlayerPlane(0));
    StepSeconds(3);
    expectToFollow({1}, 2);
    HoldFire(false);
    Step(2);
    EXPECT_FALSE(PlayerPlane(1)->player->input->GetFireState()) << "the buttons outlast the first player";
    HoldFire();
    Step(2);
    EXPECT_TRUE(PlayerPlane(1)->player->input->GetFireState());
}

TEST_F(Pilots, ADashTakesTheWingmenAlongAndEndsWithItsEnabler) {
    OpenWith("harlan=dash");
    ShowHud();
    const PilotSystem& system = *PilotSystem::Instance();
    const Wingman& ivra = *PlaneOf(IVRA_TELFORD);
    // The guns are blocked during a dash, which serves here as its sign.
    const auto isDashing = [&] { return PlayerPlane()->shootingHandler->IsShootingBlocked(); };
    const auto dashTo = [&](float x) {
        // Steers for a moment before the tap, so that the dash has a direction.
        Steer({x, -2});
        StepSeconds(0.1f);
        Tap(*PlayerPlane()->dashButton->object);
        Step();
    };
    // Stops steering before the tap, as players with a mouse must do to click the button.
    Steer({-6, -2});
    StepSeconds(0.4f);
    StopSteering();
    StepSeconds(0.5f);
    const float start = PlayerPlane()->object->Position().x;
    Tap(*PlayerPlane()->dashButton->object);
    StepUntil([&] { return isDashing(); }, 0.1f);
    StepUntil([&] { return !isDashing(); });
    EXPECT_LT(PlayerPlane()->object->Position().x, start - 3) << "the dash goes on in the direction of the last flight";
    StepUntil([&] { return system.IsDashReady(0); });
    // The target lies far beyond the edge, so the aircraft keeps pressing against it and the dash
    // to the left has no room.
    StepUntil([&] {         // flies to the left edge
        Steer({-30, -2});
        return PlayerPlane()->object->Position().x < -4;
    });
    StepSeconds(1);
    StopSteering();
    const float edge = PlayerPlane()->object->Position().x;
    Tap(*PlayerPlane()->dashButton->object);
    StepSeconds(0.5f);
    EXPECT_GT(PlayerPlane()->object->Position().x, edge + 3) << "away from what is in the way";
    StepUntil([&] { return system.IsDashReady(0); });
    {
        // Lasts to the end of this scope, so the aircraft can steer again before the next dash.
        const engine::Block held = PlayerPlane()->Hold(Freedom::STEER);
        dashTo(2);
        EXPECT_TRUE(system.IsDashReady(0)) << "the dash is kept until the aircraft can move again";
    }

    dashTo(-6);
    EXPECT_TRUE(isDashing());
    // The wingman flies at double speed to keep up, and has to be back at 1 when the dash is over.
    EXPECT_EQ(ivra.motionHandler->speedModifier, 2);
    EXPECT_GT(PlayerPlane()->dodgeAbility->dodgingChance, 0.5f);
    StepUntil([&] { return !isDashing(); });
    EXPECT_EQ(ivra.motionHandler->speedModifier, 1);
    // The cooldown counts from the end of the dash, not from the tap.
    EXPECT_NEAR(StepUntil([&] { return system.IsDashReady(0); }), system.dashCooldown, 0.1f);

    dashTo(2);
    EXPECT_TRUE(isDashing());
    // Harlan brings the dash to the squad, so his death in the middle has to end it and take back
    // its effects. It is not ready again without him, and once he is back the full cooldown has to
    // pass.
    Kill(PlaneOf(HARLAN_ASHVALE));
    StepSeconds(10);
    EXPECT_FALSE(isDashing());
    EXPECT_EQ(ivra.motionHandler->speedModifier, 1);
    EXPECT_EQ(PlayerPlane()->dodgeAbility->dodgingChance, 0);
    EXPECT_FALSE(system.IsDashReady(0));
    WingmanManager::Instance()->RespawnWingman(nullptr, false);
    EXPECT_NEAR(StepUntil([&] { return system.IsDashReady(0); }), system.dashCooldown, 0.1f);
}

TEST_F(Pilots, TheLightOfADashEndsWithAnEnablerWhoDoesNotReturn) {
    // Each row gives the lives left and whether the friend uses one first. The friend is killed
    // before the enabler for this, so that the life is asked for in that order.
    for (const auto& [lives, friendTakesOne] : {std::pair{1, false}, {1, true}, {0, false}}) {
        SCOPED_TRACE(engine::ToText(lives, friendTakesOne ? ", for the friend" : ""));
        OpenWith("dash", {.players = 2});
        ShowHud();
        const auto& light = *PlayerPlane(1)->object->Find("WingmanOutline(Clone)")->Get<engine::ParticleSystem>();
        Steer({6, -2});
        StepSeconds(0.1f);
        Tap(*PlayerPlane()->dashButton->object);
        StepSeconds(1);
        EXPECT_TRUE(light.IsEmitting());
        Game()->availablePlayerExtraLives = lives;
        if (friendTakesOne) Kill(PlayerPlane(1));
        Kill(PlayerPlane());
        Step(2);
        // While a life is left, the light stays on at first. With none it has to go out at once.
        // After 20 seconds it must be out in each case.
        EXPECT_EQ(light.IsEmitting(), lives > 0);
        StepSeconds(20);
        EXPECT_FALSE(light.IsEmitting());
    }
}

TEST_F(Pilots, TheComputerFiresAtTheThresholdOfTheProfile) {
    const struct {
        int index;
        float enemyHealth;
        bool fires;
    } rows[] = {{1, 299, false}, {1, 300, true}, {99, 1199, false}, {99, 1200, true}, {-1, 150, true}};
    for (const auto& row : rows) {
        SCOPED_TRACE(&row - rows);
        OpenWith("lisbet=energy_ray", {.side = CampaignFaction::AXIS, .wingmen = 3, .prepare = [&] {
            // The record exists by now, since the skills are read before this runs.
            UserProfile::Instance()->GetSpecificSkillSaveData(LISBET_MORROW, ENERGY_RAY)->skillAutoTriggerValueIndex = row.index;
        }});
        SpawnTarget("Bomber", {8, 4})->healthHandler->SetHP(row.enemyHealth, row.enemyHealth);
        StepSeconds(22);
        // A running cooldown is the trace that the skill was fired at some time in these 22
        // seconds.
        EXPECT_EQ(PlaneOf(LISBET_MORROW)->pilotClass->activeSkillCooldownTimer > 0, row.fires);
    }
}

TEST_F(Pilots, TheComputerFiresDecoysOnlyForPursuers) {
    // A plain enemy is not worth a decoy, but one that aims or one that flies at the player is.
    // The check is asked directly, without waiting for the computer to fire.
    const std::pair<const char*, bool> rows[] = {{"", false}, {"targetInfo: {useTargeting: true}", true}, {"flightType: TARGET_PLAYER", true}};
    for (const auto& [fields, isWorthIt] : rows) {
        OpenWith("decoy");
        SpawnTarget("Gull", {4, 3}, fields);
        StepSeconds(1);
        EXPECT_EQ(PilotSystem::Instance()->SkillAutoTriggerValueCheck(DECOY), isWorthIt) << fields;
    }
}

TEST_F(Pilots, TheComputerPrefersSkillsByTheirWeight) {
    PilotActiveSkill light, heavy;
    light.skillPriorityValue = PilotActiveSkill::TransformSkillPriority(5);
    // The lower number weighs more: 1 is preferred to 5.
    heavy.skillPriorityValue = PilotActiveSkill::TransformSkillPriority(1);
    int chosen = 0;
    for (int i = 0; i < 8000; ++i) chosen += PilotSystem::CheckSkillPriorities({&light, &heavy}) == &heavy;
    // Expects the heavy skill in 7 of 8 draws, so the choice is a matter of chance and the light
    // one still gets its turn. The standard deviation is the root of 8000 * 7/8 * 1/8, about 30,
    // so 90 allows for three of them.
    EXPECT_NEAR(chosen, 7000, 90);
}

} // namespace

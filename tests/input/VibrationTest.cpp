/*
 * Plays rumble sources and checks what reaches the pads. Most tests open a battle, plug in pads,
 * start a source through an event, a kill or a direct call, and let frames pass before they read
 * the engine's motors, because the rumble is worked out while the game steps. The last test needs
 * no pads and asks a node for its values at time 0.
 */
#include "input/vibration/VibrationManager.h"

#include "engine/input/InputFeed.h"
#include "engine/input/Pad.h"
#include "input/Player.h"
#include "input/PlayerInput.h"
#include "support/game/BattleTest.h"
#include "units/aircraft/PlayerAircraft.h"

using namespace Vask;

namespace {

class VibrationTest : public BattleTest {
protected:
    void OpenWithPads(int count) {
        // The pads are plugged in once the level is open, and two frames pass so that they have
        // their slots before a source is played.
        Open({.players = 2});
        for (int device = 0; device < count; ++device) engine::InputFeed::AttachPad(device, "Pad");
        Step(2);
    }
    static engine::Vec2 Motors(int slot) { return engine::Pad::InSlot(slot)->Rumbling(); }
    static VibrationCurve Steady(float strength, float seconds) {
        // Both ends of the curve have the same height, so a test can expect one number at whatever
        // moment it looks within `seconds`.
        const engine::Curve curve = engine::Curve::Linear(0, strength, seconds, strength);
        return {curve, {}, curve, {}};
    }
};

TEST_F(VibrationTest, TheFirstPadFeelsWithEveryPlayerAndOthersWithTheirOwn) {
    OpenWithPads(3);
    RunEvent("EventData_Vibration: {controller: THREE, curve: impact}");
    Step(3);
    EXPECT_GT(Motors(2).x, 0.4f);
    EXPECT_EQ(Motors(0) + Motors(1), engine::Vec2(0));
    StepSeconds(1);

    // This ties the second player to slot 1, so their fall must be felt there and just as strongly
    // in slot 0, but not in slot 2.
    PlayerPlane(1)->player->input->gamePadIndex = 1;
    Kill(PlayerPlane(1));
    StepUntil([&] { return Motors(1).x > 0; }, 5);
    EXPECT_EQ(Motors(0), Motors(1));
    EXPECT_EQ(Motors(2), engine::Vec2(0));
}

TEST_F(VibrationTest, TypesAreWeightedAndAddUp) {
    OpenWithPads(1);
    for (const VibrationType type : {VibrationType::Powerup, VibrationType::Misc_Menu, VibrationType::Weapon_BasicShot})
        VibrationManager::PlayVibration(type, Steady(0.8f, 1), PadSlots{0});
    VibrationManager::SetVibrationStrength(0.5f);
    Step();
    // The weights of the three types add up to 1.5, as 0.8 * 0.5 * 1.5 = 0.6. Powerup alone weighs
    // 1, which the forced source below shows with 0.2 * 0.5 = 0.1.
    EXPECT_NEAR(Motors(0).x, 0.6f, 0.001f);

    VibrationManager::TogglePaused(true);
    // The pause outlasts the one second of the curves, so a rumble afterwards proves that their
    // time stood still.
    StepSeconds(2);
    EXPECT_EQ(Motors(0).x, 0);
    VibrationManager::TogglePaused(false);
    Step();
    EXPECT_GT(Motors(0).x, 0) << "it goes on where it stood";

    VibrationManager::DisableVibration();
    VibrationManager::PlayVibration(VibrationType::Powerup, Steady(1, 1), PadSlots{0});
    VibrationManager::PlayVibration(VibrationType::Powerup, std::make_shared<VibrationSourceNode>(Steady(0.2f, 1), PadSlots{0}), true);
    Step();
    EXPECT_NEAR(Motors(0).x, 0.1f, 0.001f) << "only what is forced";
}

TEST_F(VibrationTest, LoopsLastUntilTheyAreStoppedAndWhatEndsIsLetGo) {
    OpenWithPads(2);
    const auto loop = std::make_shared<VibrationSourceNode>(Steady(1, 0.2f), PadSlots::WithFirst(1), 0.0f);
    // Slot 3 has no pad here. Such a source must still run out and be released, though nobody
    // feels it.
    const auto withoutPad = std::make_shared<VibrationSourceNode>(Steady(1, 0.2f), PadSlots{3});
    for (int round = 0; round < 2; ++round) {
        for (const auto& source : {loop, withoutPad}) VibrationManager::PlayVibration(VibrationType::Powerup, source);
        StepSeconds(1);
        EXPECT_EQ(Motors(1).x, 1) << round;
        loop->Stop();
        StepSeconds(1);
        // One reference each is left in this test, so the manager holds neither source any more.
        // The second round shows that a stopped source can be played again.
        EXPECT_EQ(loop.use_count() + withoutPad.use_count(), 2);
    }
    VibrationManager::PlayVibration(VibrationType::Powerup, loop);
    Leave();
    EXPECT_EQ(Motors(1).x, 0) << "it ends with the level";
}

TEST_F(VibrationTest, AnImpactIsFeltFromItsSide) {
    // The expected values fit a fall that starts after an eighth of the radius and takes two
    // radii: 1 - (1 - 1/8) / 2 = 0.5625 in the middle, and 1 - (2 - 1/8) / 2 = 1/16 on the far
    // side. A radius of 0 must give full strength on both sides. The fractions are exact in
    // binary, so the test may compare them with EXPECT_EQ.
    const struct { float side, radius, left, right; } rows[] = {{1, 1, 1 / 16.0f, 1}, {-1, 1, 1, 1 / 16.0f}, {0, 1, 0.5625f, 0.5625f}, {1, 0, 1, 1}};
    for (const auto& row : rows) {
        RelativeTransformNode node(std::make_shared<VibrationSourceNode>(Steady(1, 1), PadSlots{0}), engine::Vec3(5, 0, 0),
                                   engine::Vec3(5 + row.side, 0, 0), row.radius, row.radius / 8);
        const VibrationKey key = node.GetVibrationKey(0);
        EXPECT_EQ(engine::Vec2(key.LeftValue.LowAmplitude, key.RightValue.LowAmplitude), engine::Vec2(row.left, row.right));
    }
}

} // namespace

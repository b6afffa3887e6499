/*
 * Opens a battle for each test, sets off an effect through the ScreenEffects singleton and
 * compares what the player would see with expected values at chosen moments. Values are read from
 * live objects, such as the alpha of a canvas group, the colour of an overlay or the width of a
 * crack, so game time has to be stepped between a call and its check. ExpectCourse does both for
 * anything that fades or blinks. Effects often run on from one check into the next, so the order
 * of calls within a test matters.
 */
#include "world/screen/ScreenEffects.h"

#include "content/ResourceUtil.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "flow/game/GameController.h"
#include "support/game/BattleTest.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/health/HealthHandler.h"
#include "world/screen/CrackedGlass.h"
#include "world/screen/GameplayScreenFxOverlay.h"
#include "world/screen/ScreenFxCanvas.h"
#include "world/screen/VignetteOverlay.h"

using namespace Vask;

namespace {

class ScreenEffectsTest : public BattleTest {
protected:
    static ScreenEffects& Screen() { return *ScreenEffects::Instance(); }
    static float AlphaOf(const SceneObject& widget) { return engine::CanvasGroup::StateOf(widget).alpha; }

    /// Expects how a value changes. Each pair of `course` is a time, in seconds from now, and the value at that time.
    void ExpectCourse(const std::function<float()>& value, std::initializer_list<std::pair<float, float>> course, float tolerance = 0.06f) {
        // Times count from the call, and each step covers only the gap since the previous pair:
        // 0.15, 0.7, 1.55 steps by 0.15, 0.55 and 0.85 s. They must therefore ascend. A following
        // call starts again at 0 from wherever this one stopped.
        for (float now = 0; const auto& [time, expected] : course) {
            StepSeconds(time - std::exchange(now, time));
            EXPECT_NEAR(value(), expected, tolerance) << "after " << time << " s";
        }
    }
};

TEST_F(ScreenEffectsTest, AWarningBlinksPopsOnceAndEnds) {
    Open();
    const engine::Text& words = *Screen().warningMessage;
    const auto alpha = [&] { return AlphaOf(*words.object); };
    Screen().ShowWarningMessage("Slow", "<", 4, 0.05f, true, false, false);
    // Sent while "Slow" is still up, so it must be ignored: the text is read after both calls.
    Screen().ShowWarningMessage("Dropped", "", 1, 1, false, false, false);
    EXPECT_EQ(words.text, "Slow");
    // The peaks at 0.7 and 3.5 s lie 2.8 s apart, so a third would fall at 6.3 s. Expecting 0
    // there shows that the warning has ended and is not merely between blinks.
    ExpectCourse(alpha, {{0.15f, 0.53f}, {0.7f, 1}, {1.55f, 0.5f}, {2.3f, 0}, {3.5f, 1}, {5, 0}, {6.3f, 0}}, 0.12f);

    Screen().ShowWarningMessage("Pops", ">>", 60, 2, true, false, true);
    // Two windows of 68 frames each keep the largest scale seen. The pop to 1.25 must fall in the
    // first, and the second must stay at 1, which proves that it does not repeat.
    for (const float expected : {1.25f, 1.0f}) {
        float largest = 0;
        for (int frame = 0; frame < 68; ++frame, Step()) largest = std::max(largest, words.object->LocalScale().x);
        EXPECT_NEAR(largest, expected, 0.01f);
    }

    Screen().ShowWarningMessage("Steady", "", 60, 1, false, true, false);
    ExpectCourse(alpha, {{0.1f, 1}, {0.25f, 1}, {0.8f, 1}});
    // The warning was given 60 and has had less than a second, so only the change of game state
    // can hide it.
    Game()->SwitchGameState(GameState::LEVEL_SUCCESS);
    Step(2);
    EXPECT_EQ(alpha(), 0);
}

TEST_F(ScreenEffectsTest, ColoursComeAndGoInTheirTime) {
    using enum FxColorOverlayID;
    Open();
    ScreenFxCanvas& canvas = *Screen().backgroundFx;
    Screen().ShowDeathSkull();
    // Taken as the skull appears and used as the divisor below, so the course reads as a share of
    // the starting opacity whatever that is.
    const float glass = AlphaOf(*Screen().deathSkull->object);
    ExpectCourse([&] { return Screen().deathSkull->color.a * AlphaOf(*Screen().deathSkull->object) / glass; }, {{0.25f, 0.5f}, {1.45f, 1}, {2, 0.5f}, {2.6f, 0}});

    canvas.ColorizeFxOverlay(EVENT_FX, {1, 1, 1, 1}, 2, true);
    ExpectCourse([&] { return canvas.GetFxOverlay(EVENT_FX)->GetColor().a; }, {{0.5f, 0.5f}, {1, 1}, {1.5f, 0.5f}, {2.2f, 0}});

    // The overlay flashes twice, rests for a second, flashes twice again, and so on. EndFxOverlay below interrupts a flash.
    canvas.ColorizeFxOverlay(ADDITIONAL_FX, {1, 1, 1, 1}, 60, 0.5f, {2, 3}, {1, 1});
    const auto flashes = [&] { return canvas.GetFxOverlay(ADDITIONAL_FX)->GetColor().a; };
    // A flash rises for 0.5 s and falls for 0.5 s, so two end at 2 s and the rest lasts until 3 s.
    // The sample at 3.6 s is just past the next peak, at about 0.8, which the wider tolerance
    // allows.
    ExpectCourse(flashes, {{0.5f, 1}, {1, 0}, {1.5f, 1}, {2.5f, 0}, {3, 0}, {3.6f, 1}}, 0.2f);
    canvas.EndFxOverlay(ADDITIONAL_FX);
    ExpectCourse(flashes, {{0.05f, 0}, {1, 0}}, 0);
    for (int i = 0; i < 8; ++i) {
        // With a rise of 0.1 s a second flash would peak at 0.3 s, so darkness there means that
        // one flash came. Eight rounds check that this holds each time after an interrupted run.
        canvas.ColorizeFxOverlay(ADDITIONAL_FX, {1, 1, 1, 1}, 60, 0.1f, {1, 3}, {1, 1});
        ExpectCourse(flashes, {{0.1f, 1}, {0.3f, 0}}, 0.2f);
        canvas.EndFxOverlay(ADDITIONAL_FX);
        StepSeconds(0.1f);
    }

    const auto tint = [&] { return canvas.screenBackground->color.a; };
    canvas.ColorizeFXBackground(ScreenFxPriority::HIGH, 0.2f, 1, {1, 0, 0, 0.8f});
    // Asked for later but with lower priority, so the red tint shows first (0.8 at 0.5 s) and this
    // one appears once red's second is over (0.3 at 1.5 s). With -1 it stays until it is ended by
    // the returned number.
    const int lasting = canvas.ColorizeFXBackground(ScreenFxPriority::LOW, 0.2f, -1, {0, 0, 0, 0.3f});
    ExpectCourse(tint, {{0.5f, 0.8f}, {1.5f, 0.3f}});
    EXPECT_TRUE(canvas.EndColorizeFXBackground(lasting));
    ExpectCourse(tint, {{1, 0}});

    canvas.gameplayScreenOverlay->FadeToColor({0, 1, 0, 0.2f}, 0);
    // The fade starts from the 0.2 set at once by the line above: after 1 of 2 s it is at 0.2 +
    // 0.8 / 2 = 0.6.
    canvas.gameplayScreenOverlay->FadeToAlpha(1, 2);
    ExpectCourse([&] { return canvas.gameplayScreenOverlay->overlay->color.a; }, {{0, 0.2f}, {1, 0.6f}, {3, 1}});
}

TEST_F(ScreenEffectsTest, AnEffectIsMadeOnceAndSizedForTheAltitude) {
    Open({.record = "initialPlayerAltitudeEnum: LOW"});
    ScreenFxCanvas& canvas = *Screen().backgroundFx;
    SceneObject* pattern = ResourceUtil::LoadResourcePrefab("Prefabs/FX/FX_Screens/FX_Screens_Timestop_Start");
    // Counted before the copy is made, so that exactly one more child is expected later.
    const auto others = canvas.backgroundFxObject->ChildCount();
    SceneObject* copy = canvas.SetFxObject(pattern);
    ASSERT_TRUE(copy);
    EXPECT_FALSE(copy->IsActive());

    canvas.StartScreenEffect(pattern, ScreenFxCanvas::UNTIL_ENDED);
    // The pattern and its copy must lead to the same object. The two starts count as two uses, so
    // the first EndScreenEffect below leaves the effect running and the second stops it.
    canvas.StartScreenEffect(copy, ScreenFxCanvas::UNTIL_ENDED);
    StepSeconds(3);
    EXPECT_EQ(canvas.backgroundFxObject->ChildCount(), others + 1);
    EXPECT_TRUE(copy->IsActive());
    EXPECT_FLOAT_EQ(copy->Scale().y, 0.5f);
    for (const bool isStillUsed : {true, false}) {
        canvas.EndScreenEffect(pattern);
        EXPECT_EQ(canvas.backgroundFxActive(), isStillUsed);
    }
    canvas.StartScreenEffect(pattern, 1);
    EXPECT_NEAR(StepUntil([&] { return !copy->IsActive(); }), 1, 0.05f);
}

TEST_F(ScreenEffectsTest, TheGlassFollowsThePlayersHealth) {
    Open();
    CrackedGlass& glass = *Screen().crackedGlass;
    HealthHandler& health = *PlayerPlane()->healthHandler;
    const auto countCracks = [&] {
        int count = 0;
        for (const SceneObject& crack : glass.object->Children()) count += engine::RectTransform::Find(crack)->Width() > 0;
        return count;
    };
    // The health is written directly, so OnDamagedUnit has to be called for the glass to notice.
    // The last row goes up from 0.05 to 0.7 and expects cracks to disappear again, from 10 to 2.
    for (const auto& [part, cracks] : {std::pair{1.0f, 0}, {0.8f, 1}, {0.4f, 6}, {0.05f, 10}, {0.7f, 2}}) {
        health.hp = part * health.currentMaxHp;
        health.OnDamagedUnit();
        StepSeconds(0.4f);
        EXPECT_EQ(countCracks(), cracks) << part;
    }
    glass.OnRevivePlayer();
    ExpectCourse([&] { return glass.GetCanvasAlpha(); }, {{0.5f, 0.5f}, {1.2f, 1}});
    EXPECT_EQ(countCracks(), 0);
}

TEST_F(ScreenEffectsTest, FramesBeatAndSurviveTheStopBeforeThem) {
    using enum VignetteType;
    Open();
    VignetteOverlay& frames = *Screen().vignetteOverlay;
    const float low = frames.bloodFrameMinAlphaDefault, high = frames.bloodFrameMinAlphaHeartbeat;
    const auto blood = [&] { return AlphaOf(*frames.GetVignetteObject(BLOODFRAME)); };
    frames.StartVignette(BLOODFRAME);
    // A quick beat takes 1 s each way and a slow one 2 s each way: high at 1, low at 2, high at 4,
    // low at 6, and high again at about 7. The sample at 3 s is halfway up the slow rise.
    ExpectCourse(blood, {{1, high}, {2, low}, {3, (low + high) / 2}, {4, high}, {6, low}, {7.1f, high}});

    frames.StopVignettes();
    EXPECT_GT(blood(), 0) << "it fades with the others";
    // Starting another frame cuts the fading one off at once, and the stop still under way must
    // not take the new frame with it, hence the full alpha through 1 s.
    frames.StartVignette(FIREFRAME);
    EXPECT_EQ(blood(), 0);
    const auto fire = [&] { return AlphaOf(*frames.GetVignetteObject(FIREFRAME)); };
    ExpectCourse(fire, {{0.3f, 1}, {1, 1}});
    frames.StopVignettes();
    ExpectCourse(fire, {{0.25f, 0.5f}, {0.6f, 0}});
    EXPECT_TRUE(frames.GetVignetteFx(FIREFRAME)->IsPlaying()) << "it burns down";
    frames.StartVignette(FIREFRAME);
    // Stopped in the same frame as it was started, so it must be gone after one step instead of
    // taking the half second measured above.
    frames.StopVignettes();
    Step();
    EXPECT_EQ(fire(), 0) << "one screen gives way to another";
    frames.StartVignette(FIREFRAME);
    ExpectCourse(fire, {{0.25f, 0.5f}, {0.6f, 1}});

    const auto light = [&] { return frames.specialBackground->alpha; };
    frames.ShowSpecialBackground(true);
    ExpectCourse(light, {{0.25f, 0.5f}, {0.6f, 1}});
    frames.ShowSpecialBackground(true);
    ExpectCourse(light, {{0.1f, 1}});           // the next reward is shown in the same light, which does not fade in again
}

TEST_F(ScreenEffectsTest, TheEscortCirclesInMirrorImageAndLeaves) {
    for (const CampaignFaction side : {CampaignFaction::ALLIES, CampaignFaction::AXIS}) {
        Open({.side = side});
        VignetteOverlay& frames = *Screen().vignetteOverlay;
        // Positions are converted to the overlay's own space, where x = 0 is the mirror axis.
        // Inactive children are searched too, so the plane is found even while hidden.
        const auto placeOf = [&](const Ref<SceneObject>& holder) {
            return Vec2(frames.object->ToLocal(holder->FindInChildren("plane_1", engine::WithInactive)->Position()));
        };
        frames.StartVignette(VignetteType::AIRPLANESFRAME);
        for (Vec2 before; const float seconds : {2.0f, 1.0f, 1.0f}) {
            StepSeconds(seconds);
            const Vec2 left = placeOf(frames.aircraftRight), right = placeOf(frames.aircraftLeft);
            EXPECT_LT(glm::distance(left, Vec2(-right.x, right.y)), 1);
            // The exchange stores this position and hands back the last one, so each sample is
            // compared with the one before it to prove that the plane keeps moving.
            EXPECT_GT(glm::distance(left, std::exchange(before, left)), 5);
            EXPECT_LT(std::abs(left.y), 540);
        }
        frames.FadeOutAircraft(0.25f);
        StepSeconds(3);
        EXPECT_GT(placeOf(frames.aircraftLeft).y, 1500);
    }
}

} // namespace

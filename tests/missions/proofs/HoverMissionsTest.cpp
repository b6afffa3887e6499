/*
 * Hovers over people and drop places on the map and checks progress, sounds, visibility and what
 * happens afterwards. A test takes the next unfinished spot, steers onto it with `BeginNext` until
 * progress is under way, and lets `FinishIt` wait for the spot to vanish or the mission to end.
 * `FinishIt` does not steer, so the plane must already be over the spot.
 */
#include "missions/MapMissionProof.h"

#include "engine/draw/SpriteRenderer.h"
#include "engine/particles/ParticleSystem.h"
#include "missions/mapobjects/DropMissionObject.h"
#include "missions/mapobjects/DropSpotMapObject.h"
#include "missions/mapobjects/PickUpMapObject.h"
#include "units/health/HealthHandler.h"
#include "world/background/LevelBackgroundManager.h"
#include "world/background/SpecialInterestObject.h"

using namespace Vask;

namespace {

/// The missions in which players hover over places on the map, to pick something up or to drop something.
class Hovering : public MapMissionProof {
protected:
    /// Returns the lowest place on the map over which the players still have to hover.
    HoverMapObject& NextSpot() const {
        // Inactive spots count as well, since those further up the map may not be switched on yet.
        // A finished spot drops out of the search because its component is gone.
        for (const SpecialInterestObject* thing : Game()->levelBackgroundManager->GetAllMissionObjects())
            if (auto* spot = thing->object->GetInChildren<HoverMapObject>(engine::WithInactive)) return *spot;
        throw std::runtime_error("no spot is left");
    }
    void BeginNext() {
        Visit(*NextSpot().graphicalRepresentation);
        StepUntil([&] { return NextSpot().currentProgress > 0.5f; });
    }
    void FinishIt() {
        // The reference is taken before waiting, because `NextSpot` would move on to another spot,
        // or throw after the last one. It turns null when the spot is destroyed; the outcome
        // covers an end that leaves the spot in place.
        const Ref<HoverMapObject> spot = &NextSpot();
        StepUntil([&] { return !spot || Outcome() != MissionState::Active; });
    }
    void ProveLevel(const char* level) {
        Prove({.plan = Over(level),
               .getHalfway = [&] { BeginNext(), FinishIt(), BeginNext(); },
               .solve = [&] {
                   // The spot begun halfway is finished first, and each later one is begun and
                   // then finished, until the outcome is decided.
                   for (FinishIt(); Outcome() == MissionState::Active; FinishIt()) BeginNext();
               },
               .fail = FinishLevel});
    }
};

TEST_F(Hovering, Swimmers) { ProveLevel("LEVEL_ALLIES_01_02"); }
TEST_F(Hovering, HiddenPeople) { ProveLevel("LEVEL_ALLIES_03_03"); }
TEST_F(Hovering, Crates) { ProveLevel("LEVEL_ALLIES_02_02"); }
TEST_F(Hovering, Guns) { ProveLevel("LEVEL_ALLIES_04_03"); }

TEST_F(Hovering, TheBarDrainsAsItFilledAndItsSoundEndsWithIt) {
    for (const auto& [level, sound] : {std::pair("LEVEL_ALLIES_01_02", "ParachuteBoxLoading"), std::pair("LEVEL_ALLIES_02_02", "ParachuteLoading")}) {
        SCOPED_TRACE(level);
        Open(Over(level));
        BeginNext();
        const HoverMapObject& spot = NextSpot();
        EXPECT_TRUE(IsHeard(sound));
        // Progress counts seconds: from just over 0.5 to 1.2 takes 0.7.
        EXPECT_NEAR(StepUntil([&] { return spot.currentProgress > 1.2f; }), 0.7f, 0.06f);
        Steer(Vec2(5.5f, -3));
        // Compares the progress of the previous frame with the present one and stops at the first
        // fall. The plane needs a moment to leave the spot, so the progress may still rise after
        // the steering.
        StepUntil([&, most = 0.0f]() mutable { return std::exchange(most, spot.currentProgress) > spot.currentProgress; });
        const float gathered = spot.currentProgress;
        StepSeconds(1);
        // It drains at the rate at which it filled, one per second. More than 0.2 is left at this
        // point, yet the sound must already be silent.
        EXPECT_NEAR(spot.currentProgress, gathered - 1, 0.03f);
        EXPECT_FALSE(IsHeard(sound));

        SteerOver(*spot.graphicalRepresentation);
        StepUntil([&] { return IsHeard(sound); });
        LoseTheRun();
        EXPECT_FALSE(IsHeard(sound));
    }
}

TEST_F(Hovering, WhoHasBeenMissedDoesNotWaitForTheMapsNextLap) {
    Open(Over("LEVEL_ALLIES_01_02"));
    const HoverMapObject& missed = NextSpot();
    FlyAside();
    ScrollTo(*missed.graphicalRepresentation);
    EXPECT_TRUE(missed.IsSensing());
    // Moves the map on by one unit a frame, 15 in all, so that the game runs while the spot passes
    // by. When the map is then brought back to the same spot, it must no longer react.
    for (int units = 0; units < 15; ++units, Step()) ++CameraSystem::Instance()->currentBackgroundPosition.y;
    ScrollTo(*missed.graphicalRepresentation);
    EXPECT_FALSE(missed.IsSensing());
}

TEST_F(Hovering, NobodyElseWavesOnceItIsOver) {
    Open(Over("LEVEL_ALLIES_01_02"));
    const std::vector<SpecialInterestObject*> swimmers = Game()->levelBackgroundManager->GetAllMissionObjects();
    const SceneObject &inSight = *swimmers.at(4)->object, &ahead = *swimmers.at(6)->object;
    FlyAside();
    ScrollTo(inSight);
    // Without this the wait below would be over at once and prove nothing.
    ASSERT_TRUE(ahead.IsActive());
    FinishLevel();
    StepUntil([&] { return !ahead.IsActive(); }, 5);         // the end slows the game
    EXPECT_TRUE(inSight.IsActive());
}

TEST_F(Hovering, NothingIsDroppedFromHigherUp) {
    BattlePlan plan = Over("LEVEL_ALLIES_02_02");
    // This replaces the whole record that `Over` may have set, so the scroll speed has to be given
    // along with the altitude.
    plan.record = "{scrollSpeed: 0, initialPlayerAltitudeEnum: MIDDLE}";
    Open(plan);
    Visit(*NextSpot().graphicalRepresentation);
    StepSeconds(3);
    EXPECT_TRUE(NextSpot().IsSensing());
    EXPECT_EQ(NextSpot().currentProgress, 0);
}

TEST_F(Hovering, ADroppedGunFightsOnceItHasLanded) {
    Open(Over("LEVEL_ALLIES_04_03"));
    BeginNext();
    // Gun and place are remembered now, because `NextSpot` returns a different spot once this one
    // is done. The cast throws if the spot is not a drop spot.
    const Ref<SceneObject> gun = dynamic_cast<DropSpotMapObject&>(NextSpot()).drop->finalObject;
    const Vec2 place(NextSpot().object->Position());
    const Ref<Aircraft> foe = SpawnTarget("Bomber", place + Vec2(0, 2.7f));
    const auto isHurt = [&] { return foe->healthHandler->hp < foe->healthHandler->currentMaxHp; };
    FlyAside();
    // The foe is within the gun's reach all the time, so these 3 seconds show that the gun does
    // not fire before it has been dropped.
    StepSeconds(3);
    EXPECT_FALSE(isHurt());
    BeginNext();
    FinishIt();
    // The spot is finished before the gun lands; it stays inactive until the sound of the impact.
    EXPECT_FALSE(gun->IsActive());
    StepUntil([] { return IsHeard("ParachuteFlakHitGround"); });
    EXPECT_LT(glm::distance(Vec2(gun->Position()), place), 0.3f);
    StepUntil(isHurt, 10);
}

TEST_F(Hovering, WhoIsHiddenShowsOnlyUnderAPlayerAndIsSeenFlyingAboard) {
    Open(Over("LEVEL_ALLIES_03_03"));
    const Ref<SceneObject> buried = NextSpot().graphicalRepresentation;
    const auto alpha = [&] { return buried->GetInChildren<engine::SpriteRenderer>(engine::WithInactive)->color.a; };
    FlyAside();
    ScrollTo(*buried);
    engine::ParticleSystem& hint = *buried->GetInChildren<engine::ParticleSystem>(engine::ActiveOnly);
    // Waits for a gap first, so that the particles seen next belong to a new hint and not to one
    // already running.
    StepUntil([&] { return hint.Particles().empty(); });
    StepUntil([&] { return !hint.Particles().empty(); }, 2.3f);
    EXPECT_EQ(alpha(), 0);

    BeginNext();
    // The sprite becomes visible with the hover: about half opaque at a progress of 0.5.
    EXPECT_NEAR(alpha(), 0.5f, 0.1f);
    FlyAside();
    StepUntil([&] { return alpha() == 0; }, 1);
    EXPECT_TRUE(buried->IsActive());

    SteerOver(*buried);
    StepUntil([] { return Label() == "1/6"; });
    // The rescued person moves to the plane's layer and close to the plane, and is destroyed about
    // a second after being counted.
    Step(2);
    EXPECT_EQ(buried->Layer(), PlayerPlane()->object->Layer());
    EXPECT_LT(glm::distance(Vec2(buried->Position()), Vec2(PlayerPlane()->object->Position())), 1);
    EXPECT_NEAR(StepUntil([&] { return !buried; }), 1, 0.1f);
}

} // namespace

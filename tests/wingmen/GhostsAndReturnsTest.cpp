/*
 * Plays whole levels to check what becomes of pilots who are cursed, killed, frozen or sent home.
 * A curse hides the plane and sets a hostile ghost in its place, and the pilot then dies and has
 * to be brought back. Condition puts a plane's state into text, and comparing it before and after
 * shows whether anything was left behind. The first group covers the curse, the second the
 * countdown to a pilot's return and the end of a level. Open starts a fresh level, so rows of a
 * table don't affect each other.
 */
#include "wingmen/SquadTest.h"

#include "core/time/VaskTime.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/particles/ParticleSystem.h"
#include "hud/HUDManager.h"
#include "hud/labels/BitmapFontLabel.h"
#include "hud/player/PlayerAircraftInfoHUD.h"
#include "hud/player/WingmanRespawnDisplay.h"
#include "level/timeline/LevelExecutionManager.h"
#include "save/profile/UserProfile.h"
#include "skills/debuffs/DebuffHandler.h"
#include "story/cutscenes/CinematicBarsController.h"
#include "wingmen/hindrances/Hindrance.h"
#include "world/camera/CameraSystem.h"

using namespace Vask;
using enum WINGMAN_NAME;

namespace {

using GhostCurseTest = SquadTest;

TEST_F(GhostCurseTest, AGhostFightsInItsPilotsPlaceUntilItIsShotDown) {
    Open({.side = CampaignFaction::AXIS, .wingmen = 3});
    Wingman& plane = *PlaneOf(LISBET_MORROW);
    Aircraft& ghost = *WingmanManager::Instance()->GhostOf(&plane);
    Aircraft* witch = SpawnTarget("Gull", {-8, 4});
    // The ghost attacks this player during the test, and a dead player would end the round.
    PlayerPlane()->healthHandler->keepHealthAtOne = true;
    // The second round shows that the counter and the ghost start over after the pilot's return.
    for (int time = 0; time < 2; ++time) {
        SCOPED_TRACE(time);
        // The curse adds up: 5 isn't enough and 10 is, which is why other tests apply 10 at once.
        Curse(plane, 5, witch);
        EXPECT_FALSE(plane.isGhostified);
        Curse(plane, 5, witch);
        ASSERT_TRUE(plane.isGhostified) << Condition(plane);
        StepUntil([&] { return ghost.object->IsActive(); }, 1);
        EXPECT_FALSE(plane.isVisible);
        // The ghost takes its health from the one who cursed, not from the plane it replaces.
        EXPECT_EQ(ghost.GetCurrentHealth(), witch->healthHandler->currentMaxHp);
        EXPECT_EQ(ghost.altitude, plane.altitude);
        // While the ghost is still immortal, this call must leave both the ghost and the curse as
        // they are.
        WingmanManager::Instance()->GhostBusting();
        EXPECT_TRUE(plane.isGhostified) << "it cannot be hurt yet";

        StepSeconds(1);
        EXPECT_NEAR(ghost.object->Find("Look")->Get<engine::SpriteRenderer>()->color.a, 0.5f, 0.01f);
        const float health = PlayerPlane()->GetCurrentHealth();
        StepUntil([&] { return PlayerPlane()->GetCurrentHealth() < health; }, 12);
        // Only after this wait can the same call bring the ghost down and let the pilot die.
        StepUntil([&] { return !ghost.healthHandler->isImmortal(); }, 5);
        WingmanManager::Instance()->GhostBusting();
        EXPECT_TRUE(plane.alreadyDeadOrGone);
        BringBack(plane);
        EXPECT_EQ(plane.ghostCourseCounter, 0);
        // Health that is kept at one could not fall again, and the next round waits for a loss of
        // health.
        PlayerPlane()->healthHandler->Heal(1000, nullptr);
    }
}

TEST_F(GhostCurseTest, AnOutlineLiesBelowItsWingman) {
    Open({.side = CampaignFaction::AXIS, .wingmen = 3});
    WingmanManager::Instance()->ToggleWingmanOutlineForGhostEffect(true);
    const Wingman& plane = *PlaneOf(LISBET_MORROW);
    // The test stops here if there is no outline, since the loop below would use it.
    ASSERT_TRUE(plane.outline && plane.outline->IsEnabled());
    for (const auto& entry : plane.baseRenderer) {
        EXPECT_EQ(plane.outline->sortingLayer, entry.renderer->sortingLayer);
        EXPECT_LT(plane.outline->sortingOrder, entry.renderer->sortingOrder);
    }
}

TEST_F(GhostCurseTest, HoweverItEndsThePilotDiesAndComesBackWhole) {
    // Leaving gameplay for two frames and coming back ends a curse early.
    const auto scene = [&](Wingman&) {
        Game()->SwitchGameState(GameState::CUTSCENE);
        Step(2);
        Game()->SwitchGameState(GameState::GAMEPLAY);
    };
    // Each row says how long the curse runs and what then interrupts it. A tenth of a second is
    // before the ghost appears, and one second is after.
    const struct {
        const char* name;
        float after;        // seconds from the curse to `end`
        std::function<void(Wingman&)> end;
    } ends[] = {
        {"by time", 0, [](Wingman&) {}},
        {"by a scene before the ghost is there", 0.1f, scene},
        {"by a scene while the ghost waits", 1, scene},
        {"by a real death", 1, [&](Wingman& plane) { Kill(&plane); }},
        {"while the pilot cannot die", 1, [&](Wingman& plane) {
             // The scene ends the curse while the pilot can't die. The death has to wait and
             // follow once immortality is lifted, not be forgotten.
             plane.healthHandler->SetImmortal(true);
             scene(plane);
             EXPECT_FALSE(plane.alreadyDeadOrGone);
             plane.healthHandler->SetImmortal(false);
         }},
    };
    // The squad has four planes each time, 1 + 3 or 2 + 2, so the runs differ in who is cursed and
    // who is a player.
    for (const auto& [players, pilot] : {std::pair{1, LISBET_MORROW}, {1, VARRO_KETTEL}, {2, VARRO_KETTEL}}) {
        for (const auto& row : ends) {
            SCOPED_TRACE(engine::ToText(pilot, " with ", players, " players, ", row.name));
            Open({.side = CampaignFaction::AXIS, .players = players, .wingmen = 4 - players});
            // Players may die here, and without spare lives the game would stop at the continue
            // screen.
            Game()->availablePlayerExtraLives = 9;
            Wingman& plane = *PlaneOf(pilot);
            // The others are shielded from the ghost, and the cursed plane alone keeps the ability
            // to die.
            for (Wingman* other : WingmanManager::Instance()->GetLevelWingmen()) other->healthHandler->keepHealthAtOne = other != &plane;
            const std::string before = Condition(plane);
            Curse(plane, 10);
            StepSeconds(row.after);
            row.end(plane);
            StepUntil([&] { return plane.alreadyDeadOrGone; }, 20);
            BringBack(plane);
            EXPECT_EQ(Condition(plane), before);
            // The ghost counts as an enemy, so it must be gone whichever way the curse ended.
            EXPECT_TRUE(Enemies().empty());
        }
    }
}

TEST_F(GhostCurseTest, APlayersRingAndHealthAreGoneMeanwhile) {
    Open({.side = CampaignFaction::AXIS, .players = 2});
    PlayerAircraft& plane = *PlayerPlane();
    plane.healthHandler->ForcedDamage(60, true);
    // Healing is still running when the curse strikes, so it would raise the health again if it
    // were not stopped.
    plane.healthHandler->HealOverTime(60, 2);
    Curse(plane, 10);
    StepUntil([&] { return !plane.isVisible; });
    EXPECT_FALSE(plane.playerHud->object->IsActive());
    EXPECT_EQ(plane.healthHandler->hp, 0) << "nothing heals it";
    StepUntil([&] { return plane.alreadyDeadOrGone; }, 20);
    BringBack(plane);
    EXPECT_TRUE(plane.playerHud->object->IsActive());
}

TEST_F(GhostCurseTest, AFitIsNotSeenMeanwhile) {
    Open({.side = CampaignFaction::AXIS, .wingmen = 1});
    Wingman& plane = *PlaneOf(LISBET_MORROW);
    plane.hindrance->Activate(30, 1);
    // Looks for a running effect on an active object, so an effect that is stopped or hidden with
    // its parent isn't taken for a visible one.
    const auto isSeen = [&] {
        return std::ranges::any_of(plane.object->GetAllInChildren<engine::ParticleSystem>(engine::ActiveOnly), [](const auto* look) {
            return look->object->name.Text().starts_with("FX_Aircraft_Hindrance") && look->IsOn();
        });
    };
    Step(2);
    EXPECT_TRUE(isSeen());
    Curse(plane, 10);
    StepUntil([&] { return !plane.isVisible; });
    // Two frames let the effects follow the change before they are looked at.
    Step(2);
    EXPECT_FALSE(isSeen());
}

TEST_F(GhostCurseTest, WhoLeavesAsAGhostExplodesOnlyTheNextTime) {
    const auto explodes = [] { return engine::FindObject("AircraftExplosionPlayerDead") != nullptr; };
    for (int players : {1, 2}) {
        SCOPED_TRACE(players);
        Open({.side = CampaignFaction::AXIS, .players = players});
        // The deaths below are meant to be followed by a return, not by the end of the game.
        Game()->availablePlayerExtraLives = 9;
        // With two players, the ghost hunts the second one, who has to survive.
        PlayerPlane(players - 1)->healthHandler->keepHealthAtOne = players > 1;
        Curse(*PlayerPlane(), 10);
        StepUntil([&] { return PlayerPlane()->alreadyDeadOrGone; }, 20);
        Step(2);
        // The pilot is gone by the curse and not by a blast, so no explosion may appear.
        EXPECT_FALSE(explodes());
        BringBack(*PlayerPlane());
        // An ordinary death after the return has to explode again. A mark left over from the curse
        // would suppress it.
        Kill(PlayerPlane());
        Step(2);
        EXPECT_TRUE(explodes());
    }
}

TEST_F(GhostCurseTest, AGhostShootsAtWhoHoldsStillAndDoesNotRamThem) {
    for (Vec2 place : {Vec2(0, -3), Vec2(-5, -1)}) {        // at the second place, the ghost begins between player and edge
        SCOPED_TRACE(place.x);
        Open({.side = CampaignFaction::AXIS, .wingmen = 1});
        Steer(place);
        // The player gets two seconds to reach the place and then holds still, which makes them an
        // easy target.
        StepSeconds(2);
        Curse(*PlaneOf(LISBET_MORROW), 10);
        StepUntil([&] { return PlayerPlane()->healthHandler->GetCurrentHealthPercentage() < 1; }, 12);
        // The first loss of health has to be less than half, which tells a shot from a ram.
        EXPECT_GT(PlayerPlane()->healthHandler->GetCurrentHealthPercentage(), 0.5f);
    }
}

TEST_F(GhostCurseTest, AGhostKeepsItsDistanceFromAllFriends) {
    // The casts range from four players to one with three wingmen, so the distance is kept from
    // people and from computer pilots alike.
    for (const auto& [players, cursed] : {std::pair{4, VARRO_KETTEL}, {4, LISBET_MORROW}, {1, VARRO_KETTEL}}) {
        SCOPED_TRACE(engine::ToText(cursed, " with ", players, " players"));
        Open({.side = CampaignFaction::AXIS, .players = players, .wingmen = 4 - players});
        Steer({0, -2});
        StepSeconds(2.3f);
        Curse(*PlaneOf(cursed), 10);
        // The measuring starts when the ghost is already in play, and then covers 300 frames or
        // five seconds.
        StepSeconds(3.4f);
        const Aircraft& ghost = *WingmanManager::Instance()->GhostOf(PlaneOf(cursed));
        float nearest = 10;
        for (int frame = 0; frame < 300; ++frame, Step())
            for (const Wingman* wingman : WingmanManager::Instance()->GetGoodGuys(false, true))
                nearest = std::min(nearest, glm::distance(Vec2(ghost.object->Position()), Vec2(wingman->object->Position())));
        EXPECT_GT(nearest, 1.5f);
    }
}

TEST_F(GhostCurseTest, AGhostRamsNobodyWhoIsInItsPlaceAsItBecomesSolid) {
    Open({.side = CampaignFaction::AXIS, .wingmen = 3});
    Curse(*PlaneOf(LISBET_MORROW), 10);
    StepSeconds(0.5f);
    const Aircraft& ghost = *WingmanManager::Instance()->GhostOf(PlaneOf(LISBET_MORROW));
    // The player is set on the ghost's position again in every frame for four seconds, and so
    // stays in its way however it drifts.
    for (int frame = 0; frame < 240; ++frame, Step()) Steer(Vec2(ghost.object->Position()));
    EXPECT_GT(PlayerPlane()->healthHandler->GetCurrentHealthPercentage(), 0.5f);
    Steer({-6, -4});
    // The ghost may become solid only after the player has left its place. This wait shows that it
    // does so then, and isn't harmless for good.
    StepUntil([&] { return ghost.colliderHandler->MayBeTouched(); }, 4);
}

TEST_F(GhostCurseTest, TheLastPlayerLeavesNoGhostAndFliesOnAfterAContinue) {
    Open({.side = CampaignFaction::AXIS, .wingmen = 1});
    UserProfile::Instance()->gameplayVersion = GameplayVersion::MOBILE_VERSION;
    // With no spare life, losing the only player leads to the continue screen, although a wingman
    // is still flying.
    Game()->availablePlayerExtraLives = 0;
    const std::string before = Condition(*PlayerPlane());
    Curse(*PlayerPlane(), 10);
    StepUntil(GameState::CONTINUE_SCREEN, 5);
    // The ghost has nobody left to hunt, so it must not stay active behind the screen.
    EXPECT_FALSE(WingmanManager::Instance()->GhostOf(PlayerPlane())->object->IsActive());
    StepSeconds(1);
    Tap("Fly on");
    StepSeconds(6);
    // Cuts the text off where the part about visibility begins. If the word is missing, find
    // returns npos and the whole text is compared.
    const auto butForItsLook = [](const std::string& text) { return text.substr(0, text.find("shown")); };
    EXPECT_EQ(butForItsLook(Condition(*PlayerPlane())), butForItsLook(before));
}

class WingmanReturnTest : public SquadTest {
protected:
    // The countdown counts as running for as long as its display at the top is visible.
    bool IsCounting() const { return Game()->hudManager->GetSpecificTopDisplay(TopDisplayGroup::WINGMANRESPAWN)->isCurrentlyVisible; }
    // Returns the seconds it took until the pilot was back, waiting at most 45, so that callers
    // can compare the delay with an expected one.
    float UntilBack(WINGMAN_NAME pilot) { return StepUntil([&] { return !PlaneOf(pilot)->alreadyDeadOrGone; }, 45); }
};

TEST_F(WingmanReturnTest, TheDeadComeBackOneByOneAfterTheCountdown) {
    Open({.wingmen = 3});
    Kill(PlaneOf(IVRA_TELFORD));
    StepSeconds(10);
    EXPECT_TRUE(IsCounting());
    EXPECT_EQ(Game()->hudManager->respawnDisplay->timeLabel->label, "26");
    Kill(PlaneOf(HARLAN_ASHVALE));
    // This is set while the first count is running and must not shorten it: with 26 on the label,
    // the pilot still takes about 25 s. The second pilot's count, which begins after that return,
    // is the one that drops to 5 s.
    Game()->respawnTimeDecrease = 32;
    EXPECT_NEAR(UntilBack(IVRA_TELFORD), 25, 0.1f);
    EXPECT_NEAR(UntilBack(HARLAN_ASHVALE), 5, 0.1f);
    StepSeconds(4);
    EXPECT_FALSE(IsCounting());

    // A continue begins the count anew.
    Kill(PlaneOf(IVRA_TELFORD));
    StepSeconds(3);
    Game()->SwitchGameState(GameState::CONTINUE_SCREEN);
    StepSeconds(1);
    Tap("Fly on");
    // Three seconds had been counted before the screen, so continuing the old count would take
    // about 2 s instead of 5.
    EXPECT_NEAR(UntilBack(IVRA_TELFORD), 5, 0.1f);

    // An event of the level keeps a dead pilot from coming back, until another event calls for the pilot.
    StepSeconds(4);
    Kill(PlaneOf(IVRA_TELFORD));
    RunEvent("EventData_WingmanActivityToggle: {wingmanName: IVRA_TELFORD, denyRespawnIfDead: true}");
    // Eight seconds are longer than the count of five, so a pilot who was merely delayed would
    // show here.
    StepSeconds(8);
    EXPECT_FALSE(IsCounting());
    RunEvent("EventData_WingmanActivityToggle: {wingmanName: IVRA_TELFORD}");
    EXPECT_NEAR(UntilBack(IVRA_TELFORD), 5, 0.1f);
}

TEST_F(WingmanReturnTest, TheCountdownGivesWayToBarsHoweverLateItCame) {
    Open({.wingmen = 3});
    const Ref bars = CinematicBarsController::OfLevel();
    // The bars arrive 0.05, 0.3 or 1 s after the death, to meet the countdown at different stages
    // of its appearance.
    for (const float before : {0.05f, 0.3f, 1.0f}) {
        SCOPED_TRACE(before);
        // The pilot from the round before has to be back and the display gone, or the next death
        // would join an old count.
        StepUntil([&] { return !PlaneOf(IVRA_TELFORD)->alreadyDeadOrGone && !IsCounting(); }, 45);
        Kill(PlaneOf(IVRA_TELFORD));
        StepSeconds(before);
        bars->ShowBars(false);
        StepSeconds(2);
        EXPECT_FALSE(IsCounting());
        bars->HideBars(true, false, 0);
        StepUntil([&] { return bars->currentBarState == CinematicBarState::INACTIVE; }, 3);
        // The countdown returns by itself about half a second after the bars have gone.
        EXPECT_NEAR(StepUntil([&] { return IsCounting(); }, 3), 0.5f, 0.1f);
    }

    StepUntil([&] { return !PlaneOf(IVRA_TELFORD)->alreadyDeadOrGone && !IsCounting(); }, 45);
    Kill(PlaneOf(IVRA_TELFORD));
    StepSeconds(0.2f);
    // With no lives left, the player's death starts the final scene while the pilot's countdown
    // has just begun.
    Game()->availablePlayerExtraLives = 0;
    Kill(PlayerPlane());
    StepUntil([&] { return bars->currentBarState == CinematicBarState::SHOWN; }, 5);
    EXPECT_EQ(State(), GameState::PLAYER_DYING);
    EXPECT_FALSE(IsCounting()) << "the countdown must be gone when the last player falls, too";
}

TEST_F(WingmanReturnTest, WhoStandsStillInTheColdFreezesAndThawsEvenByDying) {
    Open({.wingmen = 3});
    StepSeconds(4);
    // The debuff lasts two seconds and freezes gradually, so half a second later it is still at
    // work and the usual motion is off.
    DebuffData cold;
    cold.debuffType = DebuffEffectType::ICE;
    cold.slowFreeze = true;
    cold.duration = 2;
    // A wingman and a player are tried, and both ways out of the cold: waiting until it ends, and
    // dying in the middle of it.
    for (Wingman* plane : {PlaneOf(IVRA_TELFORD), static_cast<Wingman*>(PlayerPlane())})
        for (bool dies : {false, true}) {
            SCOPED_TRACE(engine::ToText(plane->wingmanName, dies ? " dies" : " waits"));
            const std::string before = Condition(*plane);
            plane->debuffHandler->ApplyDebuff(cold, Vec2(0), nullptr, Vec3(0), false);
            StepSeconds(0.5f);
            EXPECT_FALSE(plane->motionHandler->useBaseMotion());
            if (dies) {
                Kill(plane);
                BringBack(*plane);
            }
            // Together with the half second above this exceeds the two seconds of cold, so the
            // plane must be just as it was before.
            StepSeconds(3);
            EXPECT_EQ(Condition(*plane), before);
        }
}

TEST_F(WingmanReturnTest, EverybodyFliesHomeWhateverHasHappenedToThem) {
    const struct {
        const char* name;
        int player;
        float before;       // seconds from `happens` to the level's end
        std::function<void(Wingman&)> happens;
    } rows[] = {
        {"dead", 0, 3, [&](Wingman& plane) { Kill(&plane); }},
        {"cursed", 0, 0.1f, [&](Wingman& plane) { Curse(plane, 10); }},
        {"cursed long ago", 0, 2, [&](Wingman& plane) { Curse(plane, 10); }},
        {"afraid of heights", 2, 1, [](Wingman& plane) { plane.hindrance->Activate(20, 0); }},
    };
    for (const auto& row : rows) {
        SCOPED_TRACE(row.name);
        Open({.players = 3});
        // Nobody can return on a spare life, so the ending itself has to deal with the fallen
        // player.
        Game()->availablePlayerExtraLives = 0;
        row.happens(*PlayerPlane(row.player));
        StepSeconds(row.before);
        // The level ends in two steps, first the preparation and then the departure, as two events
        // a moment apart.
        RunEvent("EventData_PreLevelEnd: {}");
        StepSeconds(1.5f);
        RunEvent("EventData_PlayerDespawn: {}");
        StepUntil(GameState::LEVEL_SUCCESS, 15);
        StepSeconds(0.5f);
        // All three players are checked, not just the one the row is about, since one who is stuck
        // could hold up the rest.
        for (int player : {0, 1, 2}) EXPECT_FALSE(CameraSystem::Instance()->IsInsideGameCamera(PlayerPlane(player)->object->Position())) << player;
    }
}

TEST_F(WingmanReturnTest, OfThoseWhoStayBehindOnlyWhoIsThereFalls) {
    Open();
    Aircraft* const there = SpawnTarget("Dart", {-3, 2});
    Aircraft* const away = SpawnTarget("Dart", {3, 2});
    // It stays on the list but is switched off, which is what has to spare it.
    away->object->SetActive(false);
    Game()->killOnPlayerDespawn = {Ref<IHasHealthHandler>(there), Ref<IHasHealthHandler>(away)};
    RunEvent("EventData_PlayerDespawn: {}");
    Step(2);
    EXPECT_TRUE(there->alreadyDeadOrGone);
    EXPECT_FALSE(away->alreadyDeadOrGone);
}

TEST_F(WingmanReturnTest, WhoComesBackDuringASceneKeepsTheirOutline) {
    // The bars come after three seconds and are sent away by the next event, so the kill below
    // falls into their retreat.
    Open({.players = 2, .timeline = "[{EventData_CinematicBars: {}, delay: 3}, EventData_CinematicBars: {showBars: false}]"});
    StepSeconds(3.5f);                  // the bars move away
    Kill(PlayerPlane(1));
    StepUntil(GameState::GAMEPLAY);
    StepSeconds(1);
    // A scene hides outlines, so a pilot who returns during one could be left without them when
    // gameplay resumes.
    for (const Ref<engine::Renderer>& outline : PlayerPlane(1)->outlineRenderers) EXPECT_TRUE(outline->IsEnabled());
}

TEST_F(WingmanReturnTest, TheLevelHurtsHealsAndBringsBack) {
    Open({.players = 2, .wingmen = 1});
    const HealthHandler& health = *PlaneOf(IVRA_TELFORD)->healthHandler;
    // The expected values are copied before the first event runs, so they refer to the health at
    // the start. From 100, half off leaves 50, twice the maximum off stops at 1, another half off
    // changes nothing, and the last row restores 100.
    for (const auto& [change, left] : {std::pair{-0.5f, health.hp / 2}, {-2.0f, 1.0f}, {-0.5f, 1.0f}, {1.0f, health.hp}}) {
        RunEvent(engine::ToText("EventData_WingmanHealthChange: {name: IVRA_TELFORD, percentChange: ", change, "}"));
        Step(2);
        EXPECT_EQ(health.hp, left);
    }

    Game()->availablePlayerExtraLives = 0;
    // The flag is turned off beforehand, yet the spawn event below has to hold up the level until
    // the pilot has arrived.
    WingmanManager::Instance()->blockExecutionAtRespawn = false;
    Kill(PlayerPlane(0));
    StepSeconds(3);
    RunEvent("EventData_WingmanSpawn: {wingmanID: 0}");
    StepSeconds(0.5f);
    EXPECT_TRUE(Game()->levelExecutionManager->GetExecutionIsBlocked());
    // The fallen player counts among the living again as soon as the event has run, although there
    // were no spare lives.
    EXPECT_EQ(Game()->availablePlayerLives, 2);
    StepSeconds(4);
    EXPECT_FALSE(Game()->levelExecutionManager->GetExecutionIsBlocked());
    // The returning first player also takes the lead back.
    EXPECT_EQ(WingmanManager::Instance()->leader, PlayerPlane(0));
}

} // namespace

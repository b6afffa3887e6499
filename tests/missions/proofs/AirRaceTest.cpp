/*
 * Flies races against a rival and checks how hits on the player are counted, shown, forgiven and
 * turned into an outcome, and how the rival moves and shoots. A race is built from a record and a
 * timeline whose event spawns the rival; further events then change its position, its shooting or
 * the player's role. Hits are dealt directly to the player's health handler, and the spacing
 * between them matters because they count once a second.
 */
#include "missions/MissionProof.h"

#include "core/VaskUtil.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "hud/AntiObfuscator.h"
#include "hud/indicators/HUD_MissionIndicator.h"
#include "hud/labels/BitmapFontLabel.h"
#include "missions/kinds/Mission_AirRace.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/health/HealthHandler.h"
#include "weapons/guns/Weapon.h"
#include "world/camera/CameraSystem.h"

using namespace Vask;

namespace {

class AirRace : public MissionProof {
protected:
    static BattlePlan Race(std::string fields) {
        return {.timeline = "- EventData_SpawnAirRaceEnemy:",
                .record = "missionDataContainer: {MissionData_AirRace: {enemyID: SilverThing, enemyAltitude: MIDDLE, positionOffset: [0, -2], " + fields + "}}"};
    }
    // Looks the rival up anew at each call, so a lambda made before Open still finds the one of
    // the current battle.
    static Aircraft& Rival() { return **Mission_AirRace::enemy; }
    static float RivalHeight() { return Rival().object->LocalPosition().y; }
    // The default pause is just over the second in which further hits do not count. A shorter one
    // makes the next hit part of the same second.
    void Hit(float pause = 1.1f) {
        PlayerPlane()->healthHandler->DealDamage(1, nullptr, true);
        StepSeconds(pause);
    }
    /// The mission's label has a symbol for each allowed hit, and each hit turns one red. Returns how many are red: the largest
    /// number within a second, because they blink.
    int RedSymbols() {
        const auto isRed = [](const Ref<engine::Image>& symbol) { return symbol->sprite && symbol->color.g == 0; };
        std::ptrdiff_t most = 0;
        // Sixty frames of play pass in each call, which tests that time their hits have to reckon
        // with.
        for (int frame = 0; frame < 60; ++frame, Step(1))
            most = std::max(most, std::ranges::count_if(Missions().missionIndicator->missionProgressText->GetRendererList(), isRed));
        return int(most);
    }
};

TEST_F(AirRace, ChaserAndEvader) {
    for (const char* role : {"playerRole: Chaser", "playerRole: Evader"}) {
        SCOPED_TRACE(role);
        Prove({.plan = Race(role),
               .getHalfway = [&] {
                   EXPECT_EQ(RedSymbols(), 0);
                   Hit();
               },
               .solve = FinishLevel,
               .fail = [&] { Hit(), Hit(0); },
               .showsHalfway = [&] { return RedSymbols() == 1; }});
    }
}

TEST_F(AirRace, HitsCountOnceASecondAndAreForgivenButTheResultKeepsTheWorst) {
    Open(Race("useCustomResetTime: true, customResetTime: 4"));
    StepSeconds(1);
    EXPECT_EQ(Label(), ">>>");
    Hit(0.5f);
    // Comes 0.5 seconds after the first hit and is not counted, so one symbol is red.
    Hit();
    EXPECT_EQ(RedSymbols(), 1);
    Hit();
    EXPECT_EQ(RedSymbols(), 2);
    // The last hit is then 1.1 + 1 + 2.5 = 4.6 seconds old, counting the second spent in
    // RedSymbols, and so past the reset time of 4.
    StepSeconds(2.5f);
    EXPECT_EQ(RedSymbols(), 0);
    Hit();
    FinishLevel();
    EXPECT_EQ(Outcome(), MissionState::Succeeded);
    // The worst count was 2; the single hit after the reset does not replace it.
    EXPECT_EQ(Missions().GetMissionLabel(false), "2/3");
}

TEST_F(AirRace, DisplaysFadeOverARivalBehindTheSquad) {
    Open(Race("playerRole: Evader, fakeStart: true"));
    RunEvent("EventData_ChangeRaceType: {newPlayerRole: Evader, startNow: true}");
    StepSeconds(5);
    const Ref<engine::CanvasGroup> display = Game()->antiObfuscator->obfuscatingElements.at(1).groupToFade.front();
    // Moves the display to the rival's place on the screen, so that the two are sure to overlap.
    display->object->SetPosition(VaskUtil::WorldToScreenPoint(Rival().object->Position()));
    StepSeconds(0.5f);
    EXPECT_LT(display->alpha, 1);
}

TEST_F(AirRace, TheRivalDoesNotHopAsItSetsOff) {
    Open(Race("playerRole: Chaser"));
    StepSeconds(5);
    // Gives the same target position over and over, 0.4 seconds apart, and allows less than 0.03
    // of movement in the first frame after each order.
    for (int way = 0; way < 8; ++way) {
        const Vec3 before = Rival().object->Position();
        RunEvent("EventData_SpawnAirRaceEnemy: {raceCommand: UPDATE_POSITION, newPosition: [0, -2], resetStats: true}");
        Step();
        EXPECT_LT(glm::distance(Rival().object->Position(), before), 0.03f);
        StepSeconds(0.4f);
    }
}

TEST_F(AirRace, ARivalWhoHasWonFliesOffForGood) {
    Open(Race("maxHitsMedium: 2"));
    // The rival counts as seen while its lower rim is below the upper edge of the picture.
    const auto isSeen = [] {
        const float edge = CameraSystem::Instance()->gameCameraBounds.Max().y;
        return Rival().object->Position().y - Rival().radius() < edge;
    };
    StepSeconds(2);
    EXPECT_TRUE(isSeen());
    while (Outcome() != MissionState::Failed) Hit();
    // Neither a new position nor an order to shoot may bring back a rival that has won.
    RunEvent("EventData_SpawnAirRaceEnemy: {raceCommand: UPDATE_POSITION, newPosition: [3, -2], resetStats: true}");
    RunEvent("EventData_SpawnAirRaceEnemy: {raceCommand: TOGGLE_SHOOTING}");
    StepSeconds(6);
    EXPECT_FALSE(isSeen());
    // Taken after the rival has left, so hits from before do not matter; the next six seconds must
    // cost no health.
    const float whole = PlayerPlane()->GetCurrentHealth();
    StepSeconds(6);
    EXPECT_EQ(PlayerPlane()->GetCurrentHealth(), whole);
}

TEST_F(AirRace, AHunterWhoHasWonFallsBackForGood) {
    Open(Race("playerRole: Evader, maxHitsMedium: 1"));
    RunEvent("EventData_SpawnAirRaceEnemy: {raceCommand: UPDATE_POSITION, newPosition: [0, 1]}");
    const auto isSeen = [] { return Rival().object->Position().y + Rival().radius() > CameraSystem::Instance()->gameCameraBounds.Min().y; };
    // The change lasts one second and gets two; then the rival is told to follow and has three to
    // settle.
    const auto changeAltitude = [&](std::string_view altitude) {
        RunEvent(engine::ToText("EventData_LayerChange: {eventDuration: 1, targetAltitudeEnum: ", altitude, "}"));
        StepSeconds(2);
        RunEvent("EventData_SpawnAirRaceEnemy: {raceCommand: UPDATE_ALTITUDE}");
        StepSeconds(3);
    };
    changeAltitude("LOW");
    EXPECT_TRUE(isSeen());
    Hit();
    StepSeconds(5);
    EXPECT_FALSE(isSeen());
    changeAltitude("HIGH");
    EXPECT_FALSE(isSeen()) << "from up there more is in the picture";
}

TEST_F(AirRace, ARivalWhoHasToStopShootingAlsoStopsAiming) {
    const auto toggleShooting = [&](std::string_view how) {
        RunEvent(engine::ToText("EventData_SpawnAirRaceEnemy: {raceCommand: TOGGLE_SHOOTING, shootingToggle: ", how, "}"));
    };
    // Looks at weapons on inactive objects too, so one that is switched off while still aiming is
    // noticed.
    const auto isAiming = [] {
        return std::ranges::any_of(Rival().object->GetAllInChildren<Weapon>(engine::WithInactive), [](const Weapon* weapon) { return weapon->IsPrewarmActive; });
    };
    // Shooting ends in two ways: by the event, or because the single allowed hit decides the race.
    for (const bool hasWon : {false, true}) {
        Open({.timeline = "- EventData_SpawnAirRaceEnemy:",
              .record = "missionDataContainer: {MissionData_AirRace: {enemyID: Stalker, enemyAltitude: MIDDLE, positionOffset: [0, -2], maxHitsMedium: 1}}"});
        StepSeconds(4);
        toggleShooting("false");
        toggleShooting("true");
        StepUntil(isAiming);
        if (hasWon) Hit(0);
        else toggleShooting("false");
        StepSeconds(1);
        EXPECT_FALSE(isAiming()) << hasWon;
    }
}

TEST_F(AirRace, AFakeOneCostsGroundButNoHitsUntilTheRolesChange) {
    Open(Race("fakeStart: true"));
    StepSeconds(4);
    const float resting = RivalHeight(), speed = CameraSystem::Instance()->GetLevelScrollSpeed();
    EXPECT_FALSE(Missions().missionIndicator->missionIcon->IsOn());
    // In a fake race three hits slow the scrolling to less than half and let the rival get ahead,
    // but the mission stays active.
    for (int i = 0; i < 3; ++i) Hit(0.6f);
    EXPECT_LT(CameraSystem::Instance()->GetLevelScrollSpeed(), speed / 2);
    StepSeconds(2);
    EXPECT_GT(RivalHeight(), resting + 1);
    EXPECT_EQ(Outcome(), MissionState::Active);

    RunEvent("EventData_ChangeRaceType: {newPlayerRole: Evader, instant: true, startNow: true}");
    Step(2);
    // The instant change puts the rival from ahead to behind within two frames: with a resting
    // height of 2 it would have to be below -3.
    EXPECT_LT(RivalHeight(), -resting - 1);
    EXPECT_TRUE(Missions().missionIndicator->missionIcon->IsOn());
    Steer({-5, 0});
    StepUntil([&] { return std::abs(Rival().object->Position().x + 5) < 1.5f; }, 10);       // the rival now chases the player
    for (int i = 0; i < 3; ++i) Hit();
    // Three new hits were needed, and the label says 3/3, so those of the fake race were not
    // carried over.
    EXPECT_EQ(Outcome(), MissionState::Failed);
    EXPECT_EQ(Missions().GetMissionLabel(false), "3/3");
}

TEST_F(AirRace, TheRivalShrugsOffShotsAndFiresOnlyWhenTold) {
    Open(Race("maxHitsMedium: 9"));
    const float whole = PlayerPlane()->GetCurrentHealth(), rivals = Rival().GetCurrentHealth();
    HoldFire();
    // Waiting for the shield effect proves that shots do reach the rival; without it, unchanged
    // health would say little.
    StepUntil([] {
        return std::ranges::any_of(Rival().object->GetAllInChildren<engine::ParticleSystem>(engine::ActiveOnly),
                                   [](auto* effect) { return effect->object->name.Text().starts_with("FX_Impact_Shield") && effect->IsPlaying(); });
    });
    StepSeconds(8);
    EXPECT_EQ(Rival().GetCurrentHealth(), rivals);
    EXPECT_EQ(PlayerPlane()->GetCurrentHealth(), whole);
    RunEvent("EventData_SpawnAirRaceEnemy: {raceCommand: TOGGLE_SHOOTING, shootingToggle: false}");
    // After an explicit false, the command without a shootingToggle sets the rival shooting.
    RunEvent("EventData_SpawnAirRaceEnemy: {raceCommand: TOGGLE_SHOOTING}");
    StepUntil([&] { return PlayerPlane()->GetCurrentHealth() < whole; }, 10);
}

} // namespace

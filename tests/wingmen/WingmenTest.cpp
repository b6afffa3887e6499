/*
 * Tests how pilots fly as one formation: they take their places, follow the leader, change size
 * with the altitude, die and return, dodge shots and serve as targets. Begin opens the battle and
 * must come before any use of `game`, `wingmen` or Spawn, because it sets the two pointers. Most
 * tests then call pilots with Spawn, act directly on WingmanManager or an aircraft, let frames
 * pass and read places, sizes and states. Tolerances allow for the slight sway of the aircraft.
 */
#include "engine/draw/Renderer.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "level/timeline/LevelExecutionManager.h"
#include "motion/MotionHandler.h"
#include "support/game/BattleTest.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "weapons/shots/Projectile.h"
#include "wingmen/DodgeAbility.h"
#include "wingmen/WingmanManager.h"
#include "wingmen/hindrances/Hindrance.h"
#include "world/camera/ALTITUDE.h"
#include "world/camera/BattleArea.h"
#include "world/camera/CameraSystem.h"

using namespace Vask;
using enum WINGMAN_NAME;

namespace {

/// A battle of allied players at the highest altitude. The other pilots of the campaign wait to be called.
class WingmenTest : public BattleTest {
protected:
    void Begin(int players = 1) {
        Open({.players = players, .record = "initialPlayerAltitudeEnum: HIGH"});
        game = Game();
        wingmen = WingmanManager::Instance().Get();
    }
    // Gives null for a pilot who is flying already, whether as a wingman or in a player's hands.
    Wingman* Spawn(WINGMAN_NAME pilot, int from = -1) { return wingmen->SpawnWingman(pilot, from, false, false); }
    // Either one protects the aircraft: a collider that must not be touched, or immortal health.
    static bool CanBeHit(const Wingman& wingman) {
        return wingman.colliderHandler->MayBeTouched() && !wingman.healthHandler->isImmortal();
    }

    // Both pointers are null until Begin has run.
    GameController* game = nullptr;
    WingmanManager* wingmen = nullptr;
};

} // namespace

TEST_F(WingmenTest, TheCampaignsOtherPilotsFlyAtTheirPlaces) {
    Begin();
    // The campaign has four pilots, and the one player takes the first.
    ASSERT_EQ(wingmen->allNPCWingmen.size(), 3u);
    // Place 0 is to the left of the leader, 1 behind and 2 to the right; the direction points from
    // the leader to the place.
    const struct {
        WINGMAN_NAME pilot;
        int place;
        Vec2 direction;
    } rows[] = {{HARLAN_ASHVALE, 2, {1, 0}}, {IVRA_TELFORD, 1, {0, -1}}, {TAMSIN_LARKIN, 0, {-1, 0}}};
    for (const auto& row : rows) {
        SCOPED_TRACE(engine::NameOf(row.pilot));
        Wingman* wingman = Spawn(row.pilot);
        ASSERT_TRUE(wingman);
        EXPECT_TRUE(wingman->object->IsActive());
        EXPECT_EQ(wingmen->GetWingmanID(wingman), row.place);
        EXPECT_EQ(Spawn(row.pilot), nullptr) << "it flies already";
    }
    EXPECT_EQ(Spawn(DORRAN_QUILL), nullptr) << "the player flies it";

    // They follow where the leader goes.
    PlayerPlane()->object->SetPosition({3, 2, 0});
    StepSeconds(4);
    for (const auto& row : rows) {
        SCOPED_TRACE(engine::NameOf(row.pilot));
        const Wingman* wingman = wingmen->GetWingman(row.pilot, false);
        const Vec2 way = wingman->motionHandler->realPosition - PlayerPlane()->motionHandler->realPosition;
        EXPECT_GT(glm::dot(way, row.direction), 0.5f);
        // The anchor holds the place relative to the leader, so after four seconds the way between
        // the two aircraft must match it.
        EXPECT_NEAR(glm::distance(way, Vec2(wingman->anchor->LocalPosition())), 0, 0.05f);
        // Pilots at the sides fly at 0.9 of their full size, the one behind at 0.8.
        EXPECT_NEAR(wingman->object->LocalScale().x, row.place == 1 ? 0.8f : 0.9f, 0.05f);
    }
    // x is the reach to the right and w the reach downwards, which is negative.
    const Vec4 size = wingmen->formationSize();
    EXPECT_GT(size.x, 1);
    EXPECT_LT(size.w, -1);
}

TEST_F(WingmenTest, PlacesMakeRoomForWhoFliesThere) {
    Begin();
    const float radius = PlayerPlane()->radius(), alone = 1.1f * radius;
    EXPECT_NEAR(wingmen->formationSize().x, alone, 1e-4f);
    EXPECT_NEAR(wingmen->formationSize().w, -radius, 1e-4f);
    Wingman* wingman = Spawn(HARLAN_ASHVALE);
    // The distance is 1.1 times the sum of both radii and a gap of 0.2, and the wingman's radius
    // shrinks to 0.9 at the side. With a radius of 1 that is 1.1 * 2.1 = 2.31, or 3.31 when the
    // formation is spread.
    EXPECT_NEAR(wingmen->wingmanAnchor[2]->LocalPosition().x, 1.1f * (0.9f * radius + radius + 0.2f), 1e-4f);
    wingmen->ToggleFormationSpread(true);
    EXPECT_NEAR(wingmen->wingmanAnchor[2]->LocalPosition().x, 1.1f * (0.9f * radius + radius + 0.2f) + 1, 1e-4f);
    EXPECT_NEAR(wingmen->wingmanAnchor[0]->LocalPosition().x, -alone, 1e-4f) << "nobody is there";
    wingmen->ToggleFormationSpread(false);
    // The flag alone takes the pilot out of the formation's size, although the aircraft is still
    // there.
    wingman->hindrance->active = true;
    EXPECT_NEAR(wingmen->formationSize().x, alone, 1e-4f) << "it flies by itself";
}

TEST_F(WingmenTest, WhoDiedComesBackAsItWas) {
    Begin();
    for (WINGMAN_NAME pilot : {HARLAN_ASHVALE, IVRA_TELFORD}) Spawn(pilot);
    StepSeconds(1);
    Wingman* wingman = wingmen->GetWingman(HARLAN_ASHVALE, false);
    const auto size = [&] {
        wingman->motionHandler->ResetRelativeMotion(true);      // because swaying changes the size a little
        return wingman->object->LocalScale().x;
    };
    const float formerSize = size(), collider = wingman->colliderHandler->Colliders.front()->mainColliderRadius;
    const float health = wingman->GetCurrentHealth();
    // The wingman dies three times, each time ten frames into a change of altitude that takes two
    // seconds: down, up, down. If a half-changed size were taken for the real one, the error would
    // remain or grow from life to life.
    for (int life = 0; life < 3; ++life) {
        wingmen->ChangeAltitude(life % 2 ? &ALTITUDE::HIGH : &ALTITUDE::LOW, 2, false, true);
        Step(10);
        wingman->healthHandler->KillIt(nullptr, true);
        EXPECT_EQ(wingmen->DeadWingmen(), std::vector{HARLAN_ASHVALE});
        EXPECT_EQ(wingmen->GetWingman(HARLAN_ASHVALE, false), nullptr);
        EXPECT_FALSE(wingman->object->IsActive());
        StepSeconds(1);
        ASSERT_EQ(wingmen->RespawnWingman(PlayerPlane(), false), wingman);
        EXPECT_TRUE(wingmen->DeadWingmen().empty());
        Step(2);
        EXPECT_EQ(wingman->state, WingmanState::RESPAWNING);
        EXPECT_FALSE(CanBeHit(*wingman));
        // The level's timeline waits while a wingman is coming back.
        EXPECT_TRUE(game->levelExecutionManager->GetExecutionIsBlocked());
        StepSeconds(4);
        EXPECT_EQ(wingman->state, WingmanState::ACTIVE);
        EXPECT_TRUE(CanBeHit(*wingman));
        EXPECT_FALSE(game->levelExecutionManager->GetExecutionIsBlocked());
        EXPECT_EQ(wingman->GetCurrentHealth(), health);
    }
    // The last round has ended at LOW, where aircraft are smaller, so the former altitude is
    // needed before sizes can be compared.
    wingmen->ChangeAltitude(&ALTITUDE::HIGH, 0, false, false);
    StepSeconds(1);
    EXPECT_NEAR(size(), formerSize, 1e-3f);
    EXPECT_NEAR(wingman->colliderHandler->Colliders.front()->mainColliderRadius, collider, 1e-3f);
    EXPECT_EQ(wingmen->RespawnWingman(nullptr, false), nullptr) << "nobody is dead";
}

TEST_F(WingmenTest, NobodyHopsAsAClimbBegins) {
    Begin();
    for (WINGMAN_NAME pilot : {HARLAN_ASHVALE, IVRA_TELFORD, TAMSIN_LARKIN}) Spawn(pilot);
    wingmen->ChangeAltitude(&ALTITUDE::LOW, 1, true, true);
    Steer({0, -20});                            // down the screen, as far as the pilots below leave room
    StepSeconds(3);
    wingmen->ChangeAltitude(&ALTITUDE::HIGH, 1, true, true);
    // The pilots below need a different amount of room once the climb begins, which moves the
    // limit for the player. Neighbouring frames are compared, because a jump shows only between
    // two of them, while a slow drift is allowed.
    for (int frame = 0; frame < 20; ++frame) {
        const float before = PlayerPlane()->object->Position().y;
        Step();
        ASSERT_NEAR(PlayerPlane()->object->Position().y, before, 0.05f) << frame;
    }
}

TEST_F(WingmenTest, TheDeadWaitInOrder) {
    const std::vector<WINGMAN_NAME> all{HARLAN_ASHVALE, IVRA_TELFORD, TAMSIN_LARKIN};
    // If the removed pilot is first in line, the others keep their order. Otherwise the first one
    // also moves to the end: taking IVRA_TELFORD out leaves TAMSIN_LARKIN before HARLAN_ASHVALE.
    const std::vector<WINGMAN_NAME> left[] = {
        {IVRA_TELFORD, TAMSIN_LARKIN}, {TAMSIN_LARKIN, HARLAN_ASHVALE}, {IVRA_TELFORD, HARLAN_ASHVALE}};
    Begin();
    for (std::size_t i = 0; i < all.size(); ++i) {
        for (const Ref<Wingman>& wingman : wingmen->allNPCWingmen) wingmen->WingmanDied(wingman.Get());
        ASSERT_EQ(wingmen->DeadWingmen(), all);
        wingmen->CleanUpDeadWingmen(all[i]);
        EXPECT_EQ(wingmen->DeadWingmen(), left[i]);
        // Empties the list for the next round. One of these calls names a pilot who is gone
        // already, which must be allowed.
        for (WINGMAN_NAME pilot : all) wingmen->CleanUpDeadWingmen(pilot);
    }
}

TEST_F(WingmenTest, APlayerFliesInAgainWithTheWholeFormation) {
    Begin();
    Wingman* wingman = Spawn(HARLAN_ASHVALE);
    StepSeconds(1);
    PlayerAircraft* player = PlayerPlane();
    game->availablePlayerLives = 1;
    game->availablePlayerExtraLives = 1;
    player->healthHandler->KillIt(nullptr, true);
    EXPECT_TRUE(player->alreadyDeadOrGone);
    // The first argument decides whether the dead are included: two with the fallen player, only
    // the wingman without.
    EXPECT_EQ(wingmen->GetGoodGuys(true, false).size(), 2u);
    EXPECT_EQ(wingmen->GetGoodGuys(false, false), std::vector<Wingman*>{wingman});
    Step(2);
    // Moves the fallen aircraft out of the camera's view, so that it can fly in from outside.
    player->SendHimToHell();
    EXPECT_FALSE(CameraSystem::Instance()->gameCameraBounds.Contains2D(player->object->Position()));

    player->OnReviveAircraft();
    Step(2);
    EXPECT_EQ(player->state, WingmanState::RESPAWNING);
    // The return of the player protects the wingman as well, who has not died.
    for (const Wingman* one : {static_cast<Wingman*>(player), wingman}) EXPECT_FALSE(CanBeHit(*one));
    StepSeconds(1.2f);
    EXPECT_TRUE(BattleArea::Instance()->IsInsideBattleArea(player->object->Position())) << "it is back in view";
    // Being back in view does not end the protection; the aircraft still has to finish its return.
    EXPECT_FALSE(CanBeHit(*player));
    StepSeconds(3);
    for (const Wingman* one : {static_cast<Wingman*>(player), wingman}) {
        EXPECT_EQ(one->state, WingmanState::ACTIVE);
        EXPECT_TRUE(CanBeHit(*one));
        // The blinking must stop with every renderer on, or a part would stay dark.
        for (const auto& entry : one->baseRenderer) EXPECT_TRUE(entry.renderer->IsEnabled());
    }
    EXPECT_EQ(player->GetCurrentHealth(), 100);
}

TEST_F(WingmenTest, TheFormationClimbsAndDives) {
    Begin();
    Wingman* wingman = Spawn(HARLAN_ASHVALE);
    Wingman* afraid = Spawn(IVRA_TELFORD);
    afraid->hindrance->active = true;           // of heights
    StepSeconds(1);
    const float size = wingman->object->LocalScale().x;
    const auto distance = [&] { return glm::distance(wingman->motionHandler->realPosition, PlayerPlane()->motionHandler->realPosition); };
    const float formerDistance = distance();
    wingmen->ChangeAltitude(&ALTITUDE::LOW, 1, false, true);
    EXPECT_EQ(wingman->altitude, &ALTITUDE::LOW);
    EXPECT_EQ(afraid->altitude, &ALTITUDE::HIGH);
    float steepest = 0;
    for (int frame = 0; frame < 45; ++frame) {
        Step();
        // DeltaAngle gives the signed angle from 0, so a pitch stored as 350 degrees counts as -10
        // and not as a steep dive.
        const float pitch = engine::DeltaAngle(0, wingman->object->LocalAngles().x);
        steepest = std::max(steepest, pitch);
        // About a quarter of the dive is over. The places draw together as the aircraft shrink,
        // and must not run ahead of their size.
        if (frame == 15) {
            EXPECT_GT(distance(), 0.8f * formerDistance) << "they are still too large to close up";
        }
    }
    EXPECT_GT(steepest, 20) << "nose down first";
    // After 45 frames of a dive that takes 60, the pilot can neither be hit nor dodge. Both must
    // be over one second later.
    EXPECT_TRUE(wingman->healthHandler->isImmortal());
    EXPECT_FALSE(wingman->dodgeAbility->MayDodge());
    StepSeconds(1);
    EXPECT_FALSE(wingman->healthHandler->isImmortal());
    EXPECT_TRUE(wingman->dodgeAbility->MayDodge());
    EXPECT_FALSE(wingmen->layerChangeActive);
    // Aircraft at LOW have half their size. The pilot who stayed up keeps the 0.8 of the place
    // behind the leader.
    EXPECT_NEAR(wingman->object->LocalScale().x, size * 0.5f, 0.03f);
    EXPECT_NEAR(afraid->object->LocalScale().x, 0.8f, 0.03f);
}

TEST_F(WingmenTest, EnemiesAimAtWhoIsThere) {
    Begin(2);
    Wingman* wingman = Spawn(IVRA_TELFORD);
    Step(2);
    // The target objects stay the same while the aircraft they point to changes, so both are
    // fetched once and read again after each step.
    const FormationTarget* theirs = wingmen->GetSpecificWingmanTarget(IVRA_TELFORD);
    const FormationTarget* first = wingmen->GetFirstPlayerTarget();
    EXPECT_EQ(theirs->target, wingman);
    EXPECT_EQ(first->target, PlayerPlane(0));
    EXPECT_NE(wingmen->GetRandomPlayerTarget(first), nullptr);
    FormationTarget* one = wingmen->GetRandomPlayerTarget(nullptr);
    // The argument is the target to avoid. The choice is random, and a single draw could be right
    // by luck.
    for (int i = 0; i < 20; ++i) EXPECT_NE(wingmen->GetRandomPlayerTarget(one), one);

    wingman->object->SetPosition({100, 0, 0});
    // Called directly, without a frame in between, so that the wingman cannot fly back to its
    // place first.
    wingmen->UpdateMe();
    EXPECT_NE(theirs->target, wingman) << "it has left the playfield";
    auto* decoy = Make<Aircraft>();
    decoy->healthHandler->SetHP(1, 1);
    // Decoys draw the aim away from the players until the list is empty again.
    wingmen->SetDecoys({decoy});
    EXPECT_EQ(first->target, decoy);
    wingmen->SetDecoys({});
    EXPECT_EQ(first->target, PlayerPlane(0));

    GlobalController::Instance()->InternalCurrentGameState = GameState::CUTSCENE;
    // A player without health would lose the aim in normal play. In a cutscene the update must
    // leave the target as it is.
    PlayerPlane(0)->healthHandler->hp = 0;
    wingmen->UpdateMe();
    EXPECT_EQ(first->target, PlayerPlane(0)) << "no targets are chosen in a scene";
}

TEST_F(WingmenTest, TheLeadChangesHands) {
    Begin(3);
    Wingman* wingman = Spawn(TAMSIN_LARKIN);
    wingmen->GiveLeadTo(PlayerPlane(1));
    EXPECT_EQ(wingmen->leader, PlayerPlane(1));
    PlayerPlane(1)->object->SetPosition({-4, 3, 0});
    StepSeconds(4);
    EXPECT_LT(wingman->object->Position().x, -2) << "it follows the new leader";
    // The argument names who gives up the lead. The players are tried in their order, passing over
    // that one, ghosts and whoever is dead or gone.
    wingmen->ExchangeLeader(nullptr);
    EXPECT_EQ(wingmen->leader, PlayerPlane(0)) << "the campaign's own leader comes first";
    wingmen->ExchangeLeader(PlayerPlane(0));
    EXPECT_EQ(wingmen->leader, PlayerPlane(1)) << "who gives it up does not keep it";
    PlayerPlane(0)->isGhostified = true;
    wingmen->ExchangeLeader(PlayerPlane(1));
    EXPECT_EQ(wingmen->leader, PlayerPlane(2)) << "a ghost leads nobody";
    // Only the player who gives up the lead is left, and so has to keep it. The wingman flies as
    // well but is not chosen.
    PlayerPlane(0)->alreadyDeadOrGone = PlayerPlane(2)->alreadyDeadOrGone = true;
    wingmen->ExchangeLeader(PlayerPlane(1));
    EXPECT_EQ(wingmen->leader, PlayerPlane(1)) << "there is nobody else";
}

TEST_F(WingmenTest, PlayersKeepTheirSizeWhenTheyLeaveTheFormation) {
    Begin(2);
    const PlayerAircraft& second = *PlayerPlane(1);
    const float collider = second.colliderHandler->Colliders.front()->mainColliderRadius;
    // Three rounds make an error add up: if the reduced size were taken for the full one each
    // time, 0.9 * 0.9 * 0.9 would leave about 0.73.
    for (int times = 0; times < 3; ++times) {
        ASSERT_TRUE(game->EnslaveMultiPlayer());
        // In the formation the second player holds place 2, to the right of the leader; -1 means
        // no place.
        EXPECT_EQ(wingmen->GetWingmanID(PlayerPlane(1)), 2);
        StepSeconds(1);
        EXPECT_NEAR(second.object->LocalScale().x, 0.9f, 0.04f);
        game->FreeEnslavedPlayers(0);
        StepSeconds(1);
        EXPECT_EQ(wingmen->GetWingmanID(PlayerPlane(1)), -1);
    }
    EXPECT_NEAR(second.object->LocalScale().x, 1, 0.04f);
    EXPECT_NEAR(second.colliderHandler->Colliders.front()->mainColliderRadius, collider, 1e-4f);
}

TEST_F(WingmenTest, ShotsAreDodged) {
    Begin();
    Wingman* wingman = Spawn(HARLAN_ASHVALE);
    StepSeconds(1);
    DodgeAbility& sensor = *wingman->dodgeAbility;
    Collider shot(ColliderType::PROJECTILE);
    auto* projectile = Make<Projectile>();
    projectile->altitude = wingman->altitude;
    // The sensor gets only a collider, so the links from there to the handler and on to the
    // projectile have to be set by hand for it to find the shot and its altitude.
    projectile->colliderHandler = projectile->object->Add<ColliderHandler>();
    projectile->colliderHandler->colliderObject = projectile;
    shot.colliderHandler = projectile->colliderHandler;
    // Reports a contact straight to the sensor, so that the test decides in which frame a shot is
    // noticed.
    const auto notice = [&] { sensor.CollisionDetected(*sensor.colliderHandler->Colliders.front(), shot); };

    sensor.dodgingChance = 0;
    notice();
    EXPECT_TRUE(CanBeHit(*wingman));
    // After a failed try the sensor takes no more contacts. A new dodging chance has to switch it
    // on again by the next frame.
    EXPECT_FALSE(sensor.colliderHandler->Colliders.front()->collisionEnabled);
    sensor.dodgingChance = 1;
    Step();
    EXPECT_TRUE(sensor.colliderHandler->Colliders.front()->collisionEnabled) << "a dash gives it a better chance at once";
    // The reasons against a dodge are tried one at a time, and each is undone before the next, so
    // that the last shot finds none left.
    sensor.DisableDoging();
    notice();
    EXPECT_TRUE(CanBeHit(*wingman)) << "the pilot must not dodge now";
    sensor.EnableDodging();
    projectile->altitude = &ALTITUDE::LOW;
    notice();
    EXPECT_TRUE(CanBeHit(*wingman)) << "far below";
    projectile->altitude = wingman->altitude;
    notice();
    EXPECT_FALSE(CanBeHit(*wingman));

    // For four seconds a shot comes in every frame, so that dodge follows dodge. Over that time
    // the aircraft must have rolled by more than 20 degrees to both sides.
    float leftmost = 0, rightmost = 0;
    for (int frame = 0; frame < 240; ++frame) {
        notice();                                       // shots keep coming
        Step();
        const float roll = engine::DeltaAngle(0, wingman->object->LocalAngles().y);
        leftmost = std::max(leftmost, roll);
        rightmost = std::min(rightmost, roll);
    }
    EXPECT_GT(leftmost, 20);
    EXPECT_LT(rightmost, -20);
    StepSeconds(3);
    EXPECT_TRUE(CanBeHit(*wingman));
    EXPECT_NEAR(wingman->object->LocalScale().x, 0.9f, 0.05f);

    const auto lean = [&] { return std::abs(engine::DeltaAngle(0, wingman->object->LocalAngles().y)); };
    // Makes sure that the wingman dies in the middle of a roll, leaning by more than 20 degrees.
    // The roll must not be left over after the return.
    StepUntil([&] {
        notice();
        return lean() > 20;
    });
    Kill(wingman);
    StepSeconds(1);
    wingmen->RespawnWingman(PlayerPlane(), false);
    StepSeconds(5);
    EXPECT_LT(lean(), 10) << "it died in a roll";

    notice();
    // During a dodge the aircraft grows beyond 1, although 0.9 is its usual size at this place.
    // Switching the sensor off at that moment must restore the size at once, so no frame passes
    // before the check.
    StepUntil([&] {
        notice();
        return wingman->object->LocalScale().x > 1;
    }, 5);
    sensor.SetEnabled(false);
    EXPECT_NEAR(wingman->object->LocalScale().x, 0.9f, 0.05f) << "who falls asleep in a roll stays as large as it was in it";
    sensor.SetEnabled(true);

    wingmen->ChangeAltitude(&ALTITUDE::LOW, 1, false, true);
    // The dodge starts in the first frame in which the dive allows it. It must end at the size for
    // the new altitude, 0.9 * 0.5 = 0.45, and not at one remembered from before or during the
    // dive.
    StepUntil([&] { return sensor.MayDodge(); });
    sensor.StartDodge();
    StepSeconds(3);
    EXPECT_NEAR(wingman->object->LocalScale().x, 0.45f, 0.03f) << "hardly out of a dive";
    EXPECT_TRUE(CanBeHit(*wingman));
}


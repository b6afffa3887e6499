/*
 * Checks the planes that are built for players before they take off: which aircraft it is, whom it
 * belongs to and how it waits. `Begin` is told not to take off, so the planes can be looked at in
 * that state. The last test lets time pass to see that a waiting plane touches nobody.
 */
#include "core/types/GameConstants.h"
#include "database/Database.h"
#include "database/units/AircraftData.h"
#include "engine/draw/Sprite.h"
#include "engine/draw/SpriteRenderer.h"
#include "flow/game/GameScene.h"
#include "motion/MotionHandler.h"
#include "motion/motions/PlayerMotion.h"
#include "units/health/HealthHandler.h"

using namespace Vask;

namespace {

class PlayerAircraftTest : public GameScene {
protected:
    // The records point to this sprite, so it belongs to the fixture and outlives the game's use
    // of it. The test compares its address.
    engine::Sprite outline;
};

} // namespace

TEST_F(PlayerAircraftTest, PlayersGetTheAircraftThatTheyChose) {
    // A null `chosen` becomes the ID `gone`, which no record has. A null `built` then accepts an
    // aircraft that lists the player's side exactly once among those it can be selected for. In
    // the last row the previewed `Dart` wins over the chosen `Swift`.
    const struct {
        const char *chosen, *preview, *built;
    } cases[] = {{"Lark", nullptr, "Lark"}, {nullptr, nullptr, nullptr}, {"Swift", "Dart", "Dart"}};
    Begin({.takeOff = false});
    for (const auto& [chosen, preview, built] : cases) {
        SCOPED_TRACE(chosen ? chosen : "gone");
        // The slot is emptied so that each case adds its player afresh instead of meeting the one
        // from the round before.
        global->players[1] = nullptr;
        global->AddPlayer(std::make_shared<PlayerInput>(1), 2, WINGMAN_NAME::IVRA_TELFORD,
                          chosen ? Record<AircraftData>(chosen).DBItemID : "gone", nullptr);
        const PlayerAircraft* aircraft = game->activeBattleParticipants->PreloadPlayer(1, preview ? &Record<AircraftData>(preview) : nullptr);
        const AircraftData* record = Database::FindItem<AircraftData>(aircraft->dbID);
        ASSERT_TRUE(record);
        if (built) EXPECT_EQ(record->DBItemName, built);
        else EXPECT_EQ(std::ranges::count(record->selectableAsPlayerCampaignList, CampaignFaction::ALLIES), 1) << "one of the own side";
        EXPECT_EQ(aircraft->wingmanName, WINGMAN_NAME::IVRA_TELFORD);
    }
}

TEST_F(PlayerAircraftTest, ItWaitsReadyToFly) {
    // Every record gets the sprite, so the test need not know which aircraft the game will pick.
    Begin({.takeOff = false, .prepare = [&] {
        for (AircraftData* record : Database::FindItems<AircraftData>()) record->outlineSprite = &outline;
    }});
    PlayerAircraft* aircraft = game->activeBattleParticipants->activePlayers.at(0).Get();
    const std::shared_ptr<Player> player = global->players[0];
    ASSERT_TRUE(player) << "somebody has to fly it";
    EXPECT_EQ(player->aircraft, aircraft);
    EXPECT_EQ(aircraft->faction, FACTION::PLAYER);
    EXPECT_FALSE(aircraft->object->IsActive());
    EXPECT_EQ(game->activeBattleParticipants->activePlayers, std::vector{Ref(aircraft)});
    EXPECT_EQ(aircraft->motionHandler->GetCurrentBaseMotion(), player->playerMotion);

    // The waiting plane is inactive, and a search that leaves out inactive objects would not find
    // its rim.
    auto* rim = aircraft->object->FindInChildren("Player_Outline", engine::WithInactive)->Get<engine::SpriteRenderer>();
    EXPECT_EQ(rim->sprite, &outline);
    EXPECT_EQ(rim->color, GameConstants::GetPlayerColor(0));
}

TEST_F(PlayerAircraftTest, ItRamsNobodyWhileItWaits) {
    OpenWithoutPlayers();
    // The passer appears right on top of the waiting plane. Both must still have full health,
    // which is 1, a second later.
    Aircraft* passer = SpawnTarget("Dart", PlayerPlane()->object->Position());
    StepSeconds(1);
    EXPECT_EQ(passer->healthHandler->GetCurrentHealthPercentage(), 1);
    EXPECT_EQ(PlayerPlane()->healthHandler->GetCurrentHealthPercentage(), 1);
}

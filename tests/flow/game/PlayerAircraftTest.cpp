#include "core/types/GameConstants.h"
#include "database/Database.h"
#include "database/units/AircraftData.h"
#include "engine/draw/Sprite.h"
#include "engine/draw/SpriteRenderer.h"
#include "flow/game/GameScene.h"
#include "motion/MotionHandler.h"
#include "motion/motions/PlayerMotion.h"

using namespace Vask;

namespace {

class PlayerAircraftTest : public GameScene {
protected:
    PlayerAircraftTest() {
        theirs.DBItemID = "theirs";
        theirs.selectableAsPlayerCampaignList = {CampaignFaction::AXIS};
        ours.DBItemID = "ours";
        ours.selectableAsPlayerCampaignList = {CampaignFaction::ALLIES};
        ours.outlineSprite = &outline;
        other.DBItemID = "other";
        auto list = std::make_shared<RecordList>();
        for (AircraftData* record : {&theirs, &ours, &other}) list->Add(record);
        Database::Add(engine::ClassOfType(typeid(AircraftData)), list);
        game = MakeGame();
    }

    PlayerAircraft* Preload(int player, AircraftData* preview = nullptr) {
        return game->activeBattleParticipants->PreloadPlayer(player, preview);
    }

    AircraftData theirs, ours, other;
    engine::Sprite outline;
};

} // namespace

TEST_F(PlayerAircraftTest, PlayersGetTheAircraftThatTheyChose) {
    struct Case {
        const char* chosen;
        AircraftData* preview;
        const char* built;
    };
    for (const Case& each : {Case{"other", nullptr, "other"}, {"gone", nullptr, "ours"}, {"ours", &theirs, "theirs"}}) {
        global->players = {};
        global->AddPlayer(std::make_shared<PlayerInput>(1), 2, WINGMAN_NAME::IVRA_TELFORD, each.chosen, nullptr);
        const PlayerAircraft* aircraft = Preload(1, each.preview);
        EXPECT_EQ(aircraft->dbID, each.built);
        EXPECT_EQ(aircraft->wingmanName, WINGMAN_NAME::IVRA_TELFORD);
    }
}

TEST_F(PlayerAircraftTest, ItWaitsReadyToFly) {
    PlayerAircraft* aircraft = Preload(0);
    const std::shared_ptr<Player> player = global->players[0];
    ASSERT_TRUE(player) << "somebody has to fly it";
    EXPECT_EQ(player->aircraft, aircraft);
    EXPECT_EQ(aircraft->faction, FACTION::PLAYER);
    EXPECT_FALSE(aircraft->object->IsActive());
    EXPECT_EQ(game->activeBattleParticipants->activePlayers, std::vector{Ref(aircraft)});
    EXPECT_EQ(aircraft->motionHandler->GetCurrentBaseMotion(), player->playerMotion);

    auto* rim = aircraft->object->FindInChildren("Player_Outline", engine::WithInactive)->Get<engine::SpriteRenderer>();
    EXPECT_EQ(rim->sprite, &outline);
    EXPECT_EQ(rim->color, GameConstants::GetPlayerColor(0));
}

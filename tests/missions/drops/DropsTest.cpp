/*
 * Plays battles and checks what falls from the sky: power-up crates earned by the score of kills,
 * medals given by chance, and quality crates that draw from a bag. The fixture kills targets with
 * a chosen score and chance and lets the player catch crates, while the base rig adds bags to the
 * shared game data and lists the active drops. Results are read back from the drop manager, the
 * game and the profile. Chances are measured over many rolls, timed effects by stepping the game
 * until a condition holds.
 */
#include "DropRig.h"

#include "core/types/SkillLabel.h"
#include "database/levels/LevelData.h"
#include "database/units/AircraftData.h"
#include "engine/animation/Animator.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "hud/labels/GameplayInfoHandler.h"
#include "missions/drops/DisplayPowerupOrganizer.h"
#include "missions/drops/DropQualityCrate.h"
#include "missions/drops/PoolDict.h"
#include "missions/drops/PowerupSlotMachine.h"
#include "save/statistics/RunStatisticsManager.h"
#include "weapons/guns/WeaponHandler.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/CameraSystem.h"

using namespace Vask;

namespace {

class DropsTest : public DropRig {
protected:
    // Overwrites score and medal chance after the spawn, so the values authored for the target
    // play no part, and reports the death straight to the game.
    void KillOne(Vec2 place, int dropScore, float chance) {
        Aircraft* dart = SpawnTarget("Dart", {8, 4});
        dart->object->SetPosition(Vec3(place, 0));
        dart->dropScorePoints = dropScore;
        dart->medalDropConfig.dropBagDropChance = chance;
        Game()->AircraftDeath(dart);
    }
    std::pair<int, int> Levels() const { return {PlayerPlane()->weaponHandler->GetCurrentWeaponLevel(), PlayerPlane()->weaponHandler->GetCurrentTurretLevel()}; }
    // Puts the crate on top of the player and waits until no power-up crate is left. Another crate
    // in the sky would prolong the wait.
    void CatchPowerUp() {
        Drops().SpawnPowerUp(Vec2(PlayerPlane()->object->Position()), nullptr, 1, false);
        StepUntil([] { return InTheSky<DropCrate>().empty(); });
    }
};

// The rows build on each other. The score must exceed 100: 100 brings nothing, 101 brings a crate
// and starts again at 0. The kill outside adds 150 but drops nothing. The next adds 10, but its
// sure medals go first, so 160 stays until a kill worth 0 points releases the crate.
TEST_F(DropsTest, KillsAddUpToPowerUps) {
    const Vec2 inside(8, 4), outside(0, 40);
    const struct {
        const char* what;
        Vec2 place;
        int score;
        float medalChance;
        int level, crates;
    } kills[] = {{"a hundred is not enough", inside, 100, 0, 100, 0}, {"one more is", inside, 1, 0, 0, 1},
                 {"outside only counts", outside, 150, 1, 150, 1},    {"a sure drop keeps the level", inside, 10, 1, 160, 1},
                 {"the next one brings it", inside, 0, 0.99f, 0, 2}};
    Begin();
    for (const auto& kill : kills) {
        SCOPED_TRACE(kill.what);
        const std::size_t medals = InTheSky<DropMedal>().size();
        KillOne(kill.place, kill.score, kill.medalChance);
        EXPECT_EQ(Drops().GetCurrentPowerupScore(), kill.level);
        EXPECT_EQ(int(InTheSky<DropCrate>().size()), kill.crates);
        // At 0.99 the crate that is due takes the place of the medals; a chance of 1 goes before
        // it.
        EXPECT_EQ(InTheSky<DropMedal>().size() > medals, kill.place == inside && kill.medalChance == 1);
    }
    Drops().DisableDrops = true;
    // The event brings the third crate although drops are disabled; the kill after it, worth 101
    // points, brings none.
    RunEvent("EventData_DropSpawn: {battleAreaRelativeX: [0.5]}");
    KillOne(inside, 101, 0);
    EXPECT_EQ(InTheSky<DropCrate>().size(), 3u) << "only drops of kills are disabled";
}

TEST_F(DropsTest, TheChanceOfMedalsFollowsBagWaveSkillAndTheLevelsMaximum) {
    Begin({.record = "levelMaxMedals: 5"});
    AddBag("One", "{dropBagBaseChance: 0.4, dropItems: [dropType: MEDAL]}");
    ReadAuthored("medalDropConfig: [{gameDifficulty: EASY, dropBagID: Giant}, {gameDifficulty: NORMAL, dropBagID: One, dropBagDropModifier: 0.5},"
                 "{gameDifficulty: HARD, dropBagID: Giant}]", Record<AircraftData>("Dart"));
    // A drop score of 0 keeps the thousands of deaths below from adding up to power-ups, which
    // would displace medals.
    Aircraft* dart = SpawnTarget("Dart", {8, 4}, "modifiers: {medalsModifier: 1.5}, dropScore: 0");
    // The chance of the bag times the modifiers of the NORMAL entry and of the wave: 0.4 * 0.5 *
    // 1.5 = 0.3.
    EXPECT_FLOAT_EQ(dart->medalDropConfig.dropBagDropChance, 0.3f);
    // The same target dies again and again, and its medals go back to the pool at once, so none is
    // counted twice. With 1500 kills the standard deviation near 0.3 is about 0.012, so a
    // tolerance of 0.04 is a little over three of them.
    const auto share = [&] {
        constexpr int kills = 1500;
        int fallen = 0;
        for (int i = 0; i < kills; ++i) {
            Drops().EnemyUnitDeath(dart);
            for (DropMedal* medal : InTheSky<DropMedal>()) medal->ReturnToPool(), ++fallen;
        }
        return float(fallen) / kills;
    };
    DropManager::AwardMedals(5);
    EXPECT_NEAR(share(), 0.3f, 0.04f);
    // Five medals reach the level's maximum without changing the share. One more passes it and
    // halves the chance.
    DropManager::AwardMedals(1);
    EXPECT_NEAR(share(), 0.15f, 0.04f);
    // The expected share fits a division by the modifier: 0.15 / 0.25 = 0.6.
    Drops().medalDropChanceModifier = 0.25f;
    EXPECT_NEAR(share(), 0.6f, 0.04f);
}

TEST_F(DropsTest, MedalsFlyToThePlayerOrAreLostBelow) {
    for (CampaignFaction side : {CampaignFaction::ALLIES, CampaignFaction::AXIS}) {
        Begin({.side = side});
        const auto& keys = PoolDict::Instance()->DropsDict;
        const bool isAxis = side == CampaignFaction::AXIS;
        const auto waiting = [&] { return DropPool::Instance()->CountWaiting(isAxis ? keys.LOOT_MEDAL_AXIS : keys.LOOT_MEDAL_ALLIES); };
        EXPECT_EQ(DropPool::Instance()->CountWaiting(isAxis ? keys.LOOT_MEDAL_ALLIES : keys.LOOT_MEDAL_AXIS), 0);
        const int pooled = waiting();
        const Vec3 player = PlayerPlane()->object->Position();

        // More medals than the pool has, far from the player, and a big medal that waits until CollectPreparation is called.
        Drops().DropSpecificItems({DropItem::Some(DropType::MEDAL, pooled + 1)}, {8, -4, 0}, nullptr, false, 1);
        Drop* kept = Drops().DropSpecificItems({DropItem::Some(DropType::BIG_MEDAL, 1)}, player, nullptr, true, 1).front();
        // One medal more than the pool held had to be made, and it comes back with the others, so
        // the pool has grown by one.
        StepUntil([&] { return waiting() == pooled + 1; });
        StepSeconds(2);
        EXPECT_EQ(InTheSky(), std::vector{kept});
        EXPECT_EQ(Game()->collectedLevelMedals, 0);

        kept->CollectPreparation(PlayerPlane());
        const std::vector<Drop*> near = Drops().DropSpecificItems({DropItem::Some(DropType::MEDAL, 7)}, player, nullptr, false, {});
        EXPECT_EQ(near.front()->object->GetInChildren<engine::SpriteRenderer>(engine::ActiveOnly)->color.a, 1) << "a medal from the pool is no longer faded";
        // This big medal goes to the player while it is still being thrown out.
        Drops().DropSpecificItems({DropItem::Some(DropType::BIG_MEDAL, 1)}, {8, 4, 0}, nullptr, true, 1).front()->CollectPreparation(PlayerPlane());
        StepUntil([] { return InTheSky().empty(); }, 3);
        // Seven medals count 1 each and the two big ones 10 each: 7 + 2 * 10 = 27. Those lost
        // below add nothing.
        EXPECT_EQ(Game()->collectedLevelMedals, 27);
        EXPECT_EQ(Game()->runStatisticsManager->GetValue(RunStatisticsValues::CollectedMedals), 27);
        EXPECT_EQ(UserProfile::Instance()->GetCampaignSaveData(side)->collectedMedals, 27);
    }
}

TEST_F(DropsTest, WhatFallsBesideATabletsPictureComesIntoIt) {
    Begin({.record = "initialPlayerAltitudeEnum: HIGH", .isTablet = true});
    for (const float x : {-13.5f, 13.5f}) {
        KillOne({x, 2}, 0, 1);
        // With a chance of 1 this kill would give medals again and hold the crate back.
        KillOne({x, 2}, 150, 0.99f);
    }
    StepSeconds(0.6f);
    EXPECT_EQ(InTheSky<DropCrate>().size(), 2);
    EXPECT_GT(InTheSky<DropMedal>().size(), 0);
    for (const Drop* drop : InTheSky()) EXPECT_TRUE(CameraSystem::Instance()->gameCameraBounds.Contains2D(drop->object->Position())) << drop->object->Position().x;
}

TEST_F(DropsTest, TheFirstPowerUpAndTheFiftiethMedalAreExplained) {
    Open();
    Profile().shownTutorialBoxes.clear();
    Ref info = GameplayInfoHandler::Instance();
    // Waits for a box, presses Space at each check until it closes, and returns the entry added
    // last.
    const auto readLesson = [&] {
        StepUntil([&] { return info->tutorialBoxActive; }, 3);
        StepUntil([&] { return Press(engine::Key::Space), !info->tutorialBoxActive; });
        return Profile().shownTutorialBoxes.back();
    };
    // One short of fifty, so the lesson about the power-up has to come first and alone.
    Drops().DropSpecificItems({DropItem::Some(DropType::MEDAL, 49)}, PlayerPlane()->object->Position(), nullptr, false, 1);
    CatchPowerUp();
    EXPECT_EQ(readLesson(), TutorialType::POWER_UP);
    EXPECT_EQ(Profile().shownTutorialBoxes.size(), 1u);
    Drops().DropSpecificItems({DropItem::Some(DropType::MEDAL, 1)}, PlayerPlane()->object->Position(), nullptr, false, 1);
    EXPECT_EQ(readLesson(), TutorialType::STELMAR_LEVEL);
}

TEST_F(DropsTest, PowerUpsRaiseGunsAndTurretsInTurnAndStackTheirDisplays) {
    Begin();
    const std::pair<int, int> steps[] = {{1, 0}, {1, 1}, {2, 1}, {2, 2}, {3, 2}, {3, 3}};
    for (const auto& levels : steps) {
        CatchPowerUp();
        EXPECT_EQ(Levels(), levels);
    }
    // A reference, so it follows the manager's list. It must run empty here, or displays of
    // earlier catches would add to the two expected below.
    const auto& shown = Drops().currentlyActivePowerupDisplays;
    StepUntil([&] { return shown.empty(); }, 3);

    // When guns and turrets are complete, a power-up renews those that have less time left.
    HoldFire();
    StepSeconds(1);
    // With the turrets' time renewed, the guns run out first and get the power-up. Renewing the
    // guns half a second later turns this round.
    PlayerPlane()->weaponHandler->ResetTurretTimer();
    EXPECT_EQ(DropManager::PerformRandomPowerupBehaviour(PlayerPlane(), false), PowerupBehaviourType::UPGRADE_BASE);
    StepSeconds(0.5f);
    PlayerPlane()->weaponHandler->ResetWeaponTimer();
    EXPECT_EQ(DropManager::PerformRandomPowerupBehaviour(PlayerPlane(), false), PowerupBehaviourType::UPGRADE_SPECIAL);
    ASSERT_EQ(shown.size(), 2u);
    EXPECT_FLOAT_EQ(shown[1]->myRectTransform->AnchoredPosition().y, shown[0]->myRectTransform->AnchoredPosition().y + 200);
    Kill(PlayerPlane());
    EXPECT_EQ(DropManager::PerformRandomPowerupBehaviour(PlayerPlane(), false), PowerupBehaviourType::CANCELED);
}

TEST_F(DropsTest, APowerUpBringsAFellowPlayerBack) {
    Begin({.players = 2});
    Game()->availablePlayerExtraLives = 0;
    PlayerAircraft* fallen = PlayerPlane(1);
    Kill(fallen);
    // Dying takes time; the test goes on when the wingman manager lists the player as dead.
    StepUntil([&] { return Game()->GetDyingPlayerCount() == 0 && !WingmanManager::Instance()->GetDeadPlayers().empty(); });
    const int lives = Game()->availablePlayerLives;
    // With true the call just tells what a power-up would do. Had it raised the guns, the catch
    // below would lead to {1, 1}.
    EXPECT_EQ(DropManager::PerformRandomPowerupBehaviour(PlayerPlane(), true), PowerupBehaviourType::UPGRADE_BASE);
    CatchPowerUp();
    EXPECT_EQ(Levels(), std::pair(1, 0));
    EXPECT_FALSE(fallen->IsDead);
    EXPECT_EQ(Game()->availablePlayerLives, lives + 1);
    EXPECT_TRUE(Drops().currentlyActivePowerupDisplays.back()->portraitDisplay->IsEnabled());
}

TEST_F(DropsTest, AFinderWithPlentyLeavesPowerUpsToWhoIsFarthestBehind) {
    Begin({.players = 4});
    const auto guns = [&](int player) {
        const WeaponHandler& own = *PlayerPlane(player)->weaponHandler;
        return own.GetCurrentWeaponLevel() + own.GetCurrentTurretLevel();
    };
    // The same plane finds every crate, so the sums show to whom each power-up went.
    const auto afterMore = [&](int powerUps) {
        while (powerUps--) CatchPowerUp();
        return std::array{guns(0), guns(1), guns(2), guns(3)};
    };
    EXPECT_EQ(afterMore(1), (std::array{1, 0, 0, 0}));
    EXPECT_EQ(afterMore(3), (std::array{1, 1, 1, 1})) << "everybody gets one";
    // A finder at 1 left the crates to those at 0, but at 2 against 1 it still keeps the next and
    // reaches 3.
    EXPECT_EQ(afterMore(2), (std::array{3, 1, 1, 1}));
    PlayerPlane(1)->object->SetPosition({0, -30, 0});
    Kill(PlayerPlane(2));
    // At 3 against 1 the finder gives way. Player 1 is far off and player 2 dead, so player 3
    // rises from 1 to 2.
    EXPECT_EQ(afterMore(1)[3], 2) << "the others are away";
}

TEST_F(DropsTest, TheSlotMachineStopsAtTheLevelThatHasCome) {
    Begin({.prepare = [] { Record<AircraftData>("Swift").aircraftQualityAttributes[0].specialAbilityID = SkillLabel::AIRCRAFT_POWERUP; }});
    ASSERT_TRUE(PlayerPlane()->weaponHandler->HasRandomPowerup());
    CatchPowerUp();
    const Ref display = Drops().currentlyActivePowerupDisplays.at(0);
    EXPECT_FALSE(display->weaponDisplay->IsEnabled());
    // StepUntil returns the seconds it took: the weapon picture appears after about one, and the
    // display's animation moves on about two later.
    EXPECT_NEAR(StepUntil([&] { return display->weaponDisplay->IsEnabled(); }), 1, 0.15f);
    EXPECT_EQ(display->slotMachine->fxSlotImage1->sprite, PlayerPlane()->weaponHandler->GetUpgradeWeaponIcon(Levels().first));
    EXPECT_NEAR(StepUntil([&] { return display->displayAnimator->speed > 0; }), 2, 0.05f);
    StepUntil([&] { return Drops().currentlyActivePowerupDisplays.empty(); }, 2);
}

// ---- drop bags, from which kills and crates draw

std::string Spelled(const DropItems& items) {
    // Keeps the order of the items, so "1 BIG_MEDAL 1 MEDAL" and "1 MEDAL 1 BIG_MEDAL" count as
    // different results.
    std::string text;
    for (const auto& [item, amount] : items) text += engine::ToText(text.empty() ? "" : " ", amount, " ", item->dropType);
    return text;
}

// Drawn bags pick one item by weight: 3 and 1 give 0.75 and 0.25. Otherwise each item has its own
// roll: 0.8 and 0.5 give both in 0.4 of the cases, the medal alone in 0.4, the big one alone in
// 0.1 and nothing in 0.1. A kill fills that last 0.1 with the likeliest item, hence 0.5 for the
// medal; a crate fills it with three big medals.
TEST_F(DropsTest, BagsGiveWhatTheirChancesSay) {
    using Shares = std::map<std::string, float>;
    const std::string medal = "{dropType: MEDAL, dropChance: ", big = "{dropType: BIG_MEDAL, dropChance: ", drawn = "useIndividualChances: false, ";
    const std::string useless = "{dropType: DIFFICULTY, itemID: EASY, dropChance: ", crate = "{dropType: QUALITY_CRATE, itemID: ";
    const struct {
        std::string fields, items;
        Shares ofKill, inCrate;
    } rows[] = {
        {drawn, medal + "3}, " + big + "1}", {{"1 MEDAL", 0.75f}, {"1 BIG_MEDAL", 0.25f}}, {{"1 MEDAL", 0.75f}, {"1 BIG_MEDAL", 0.25f}}},
        // If a kill draws an item that is not allowed, it gives the likeliest of the others. A crate never draws such an item.
        {drawn, useless + "4}, " + medal + "1}, " + big + "3}", {{"1 MEDAL", 0.125f}, {"1 BIG_MEDAL", 0.875f}}, {{"1 MEDAL", 0.25f}, {"1 BIG_MEDAL", 0.75f}}},
        // The rolls for kills have sorted the items by their chances, the smallest first. The crate draws them in this order.
        {"", medal + "0.8}, " + big + "0.5}", {{"1 BIG_MEDAL 1 MEDAL", 0.4f}, {"1 MEDAL", 0.5f}, {"1 BIG_MEDAL", 0.1f}},
         {{"1 BIG_MEDAL 1 MEDAL", 0.4f}, {"1 MEDAL", 0.4f}, {"1 BIG_MEDAL", 0.1f}, {"3 BIG_MEDAL", 0.1f}}},
        {"stopDroppingAfterFirstDrop: true, ", useless + "1}, " + medal + "0.5}, " + big + "1}", {{"1 MEDAL", 1}}, {{"1 MEDAL", 0.5f}, {"1 BIG_MEDAL", 0.5f}}},
        {"", "{dropType: MEDAL, dropAmountMin: 2, dropAmountMax: 3}", {{"2 MEDAL", 0.5f}, {"3 MEDAL", 0.5f}}, {{"2 MEDAL", 0.5f}, {"3 MEDAL", 0.5f}}},
        {"", useless + "1}", {{"3 BIG_MEDAL", 1}}, {{"3 BIG_MEDAL", 1}}},
        {"", crate + "Tried}", {{"1 QUALITY_CRATE", 1}}, {{"3 BIG_MEDAL", 1}}},
        {drawn, crate + "Unlucky}, " + medal + "1}", {{"1 QUALITY_CRATE", 0.5f}, {"1 MEDAL", 0.5f}}, {{"1 MEDAL", 1}}},
        {"", crate + "Single}, " + crate + "Single}", {{"1 QUALITY_CRATE 1 QUALITY_CRATE", 1}}, {{"1 MEDAL", 1}}},
    };
    Begin();
    // EASY is already unlocked, which is what makes the item offering it useless.
    Profile().unlockedDifficulties = {GameDifficulty::EASY};
    // A chance of -1 is never met, while Single always yields one medal. A kill hands out crates
    // as they are; inside a crate, two of Single come down to one medal.
    AddBag("Unlucky", "dropItems: [" + big + "-1}]");
    AddBag("Single", "dropItems: [" + medal + "1}]");
    const auto expectShares = [](const Shares& wanted, const auto& roll) {
        constexpr int rolls = 4000;
        Shares found;
        for (int i = 0; i < rolls; ++i) found[Spelled(roll())] += 1.0f / rolls;
        // Has to come before the loop, where found[items] adds an entry for any result that never
        // came up.
        EXPECT_EQ(found.size(), wanted.size());
        for (const auto& [items, share] : wanted) EXPECT_NEAR(found[items], share, 0.03f) << items;
    };
    for (const auto& row : rows) {
        SCOPED_TRACE(row.fields + row.items);
        // The bag is emptied and read anew, so the order left by the rolls of the previous row
        // does not carry over.
        DropBag& bag = AddBag("Tried", "{" + row.fields + "dropItems: [" + row.items + "]}");
        expectShares(row.ofKill, [&] { return Drops().GetRandomDropItems(&bag, 0); });
        expectShares(row.inCrate, [&] { return Drops().GetRandomCrateItem(&bag); });
    }
    // With 11 the kill gives the same three big medals as a bag of useless items. No bag at all
    // gives an empty list instead.
    EXPECT_EQ(Spelled(Drops().GetRandomDropItems(&Bags().front(), 11)), "3 BIG_MEDAL");
    EXPECT_EQ(Spelled(Drops().GetRandomDropItems(nullptr, 0)), "");
}

TEST_F(DropsTest, OneQualityCrateIsInTheSkyAtATimeAndTakesWhatASecondWouldHold) {
    Begin();
    AddBag("Single", "dropItems: [{dropType: MEDAL}]");
    // The second call returns no crate but puts its medal into the first, so collecting that one
    // brings 2.
    for (bool isFirst : {true, false}) EXPECT_EQ(DropCrateOf("Single", {8, -4, 0}) != nullptr, isFirst);
    InTheSky().front()->Collect(PlayerPlane());
    EXPECT_EQ(Game()->collectedLevelMedals, 2);
    EXPECT_FALSE(DropCrateOf("Nowhere", {8, -4, 0}));
    EXPECT_TRUE(DropCrateOf("CoinCrate", {8, -4, 0}));
    EXPECT_FALSE(DropCrateOf("CoinCrate", {8, -4, 0}));
    StepUntil([] { return InTheSky().empty(); });
    EXPECT_TRUE(DropCrateOf("CoinCrate", {8, -4, 0}));
}

} // namespace

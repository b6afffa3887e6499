/*
 * Lets the player catch crates with chosen contents and checks the cards that show the finds, what
 * the profile keeps and whether time runs normally again. A test begins a level, sets up the
 * profile, adds a bag and catches its crate, which waits for the first card. ReadCards then goes
 * through the finds to the last one, and ExpectTimeInOrder looks for anything a card has left
 * slowed, paused or open. Restart clears values in memory and loads the profile again, so what is
 * read after it comes from what was saved.
 */
#include "DropRig.h"

#include "bosses/common/Boss.h"
#include "core/time/VaskTime.h"
#include "core/types/SkillLabel.h"
#include "database/levels/LevelData.h"
#include "database/units/AircraftData.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "hud/HUDManager.h"
#include "hud/labels/GameplayInfoHandler.h"
#include "level/events/stage/Event_LevelEnd.h"
#include "level/timeline/LevelExecutionManager.h"
#include "missions/MissionResultsEffect.h"
#include "missions/drops/DisplayQualityCrateOrganizer.h"
#include "skills/pilot/Pilot.h"
#include "story/dialogue/DialogueBox.h"
#include "story/text/Language.h"
#include "units/pools/BossPreloader.h"
#include "world/screen/FadeOverlay.h"
#include "world/screen/ScreenEffects.h"
#include "world/weather/CloudInstance.h"
#include "world/weather/CloudManager.h"
#include "world/weather/CloudSpace.h"

using namespace Vask;

namespace {

class CratesTest : public DropRig {
protected:
    static constexpr const char* firstLevel = "LEVEL_ALLIES_01_01";
    // The delay of 600 seconds lies between two events that send nothing into the sky, so the
    // level neither ends nor disturbs a test while cards are read.
    static constexpr const char* quietSky = "[{EventData_ConditionFlag: {}, delay: 600}, EventData_ConditionFlag: {}]";

    // Null while no card is shown, which is what the loops below wait for.
    DisplayQualityCrateOrganizer* Card() const { return Drops().currentDisplay.Get(); }
    void Catch(const std::string& bag) {
        DropCrateOf(bag, PlayerPlane()->object->Position());
        StepUntil([&] { return Card(); }, 3);
    }
    /// Reads all finds to the end. Returns the title of each card, and the amount of each find that has no card.
    std::vector<std::string> ReadCards() {
        std::vector<std::string> titles;
        while (Card()) {
            const auto shown = Card()->currentQualityElement;
            // Read before any step, because the display may be gone or show the next find
            // afterwards.
            titles.push_back(shown->IsCard() ? Card()->itemTitleLabel->text : shown->elementAmountLabel);
            // Ends when the next find takes the place of this one or the display closes. A key is
            // pressed only while the game is paused for the player; other finds pass by
            // themselves.
            StepUntil([&] {
                if (VaskTime::isPaused) Press(engine::Key::Space);
                return !Card() || Card()->currentQualityElement != shown;
            }, 5);
        }
        return titles;
    }
    static AircraftSaveData& Saved(const char* aircraft) {
        // The result of the search is used unchecked, so the aircraft must be in the profile's
        // list. The name is first turned into the record's ID, which is what the profile stores.
        return *std::ranges::find(Profile().aircraftSaveData, Record<AircraftData>(aircraft).DBItemID, &AircraftSaveData::aircraftIdentity);
    }
    /// Loads the profile as a new start of the game does, so that everything is forgotten that was not saved.
    void Restart() {
        // Steps before the values are cleared, so that a save still due writes the real ones.
        StepSeconds(0.5f);
        // Without clearing them, a value that was never saved could survive in memory and look as
        // if it had been loaded.
        for (AircraftSaveData& aircraft : Profile().aircraftSaveData) aircraft.unlocked = false;
        Profile().currentCampaign->upgradeCoins = Profile().currentCampaign->collectedMedals = 0;
        Profile().hardModeUnlocked = false;
        UserProfile::Instance()->LoadPlayerDataSync(0);
    }
    void ExpectTimeInOrder() {
        StepSeconds(0.6f);      // until the game is back at its normal speed
        EXPECT_FALSE(Card());
        EXPECT_FALSE(VaskTime::isPaused);
        EXPECT_EQ(VaskTime::gameplayAndFX.GetTimeScale(), 1);
        EXPECT_EQ(VaskTime::player.GetTimeScale(), 1);
        EXPECT_FALSE(GameplayInfoHandler::Instance()->qualityDisplayActive);
    }
};

using Titles = std::vector<std::string>;

TEST_F(CratesTest, ACarriersCoinIsFoundOnceAndKept) {
    Begin({.level = firstLevel, .timeline = quietSky});
    const int coins = Profile().currentCampaign->upgradeCoins;
    const auto shootCarrier = [&] {
        Kill(SpawnTarget("CoinCarrier", Vec2(PlayerPlane()->object->Position()) + Vec2(0, 3), "modifiers: {medalsModifier: 0.1}"));
        StepUntil([&] { return Card(); }, 5);
        return ReadCards();
    };
    EXPECT_EQ(shootCarrier(), Titles{"Hidden coin no. 1"});
    ExpectTimeInOrder();
    Restart();
    // The counter was set to 0 before loading, so both the old coins and the new one must have
    // come from the save.
    EXPECT_EQ(Profile().currentCampaign->upgradeCoins, coins + 1);
    Game()->hiddenUpgradeCoinsFound = 0;        // as in the next run
    // The run's own count of found coins is back at 0, so the refusal rests on what the profile
    // remembers. The three medals given instead are worth ten each, which makes the 30 below.
    EXPECT_EQ(shootCarrier(), Titles{"x 3"});
    EXPECT_EQ(Game()->collectedLevelMedals, 30);
}

TEST_F(CratesTest, BlueprintsRaiseAnAircraftAsFarAsTheDifficultyAllows) {
    using enum GameDifficulty;
    constexpr int locked = -1;
    // A blueprint above the present quality gives its own quality, and an equal one gives one
    // level more: has 1, finds 1, gets 2. A lower one, or one at the limit of the difficulty,
    // turns into 50 medals and has no words. For example, 2 is the limit on NORMAL, but on HARD a
    // 2 becomes a 3.
    const struct {
        GameDifficulty difficulty;
        int has, blueprint, gets;
        const char* words;
    } rows[] = {{NORMAL, locked, 0, 0, "A new aircraft"}, {EASY, locked, 2, 2, "A new aircraft"}, {NORMAL, 0, 1, 1, "Improved"},
                {NORMAL, 1, 1, 2, "Superior"},            {HARD, 2, 2, 3, "Masterpiece"},         {NORMAL, 2, 1, 2, nullptr},
                {HARD, 2, 1, 2, nullptr},                 {HARD, 3, 3, 3, nullptr}};
    Begin();
    for (const auto& row : rows) {
        SCOPED_TRACE(engine::ToText(row.difficulty, " has ", row.has, ", finds ", row.blueprint));
        Profile().mSelectedGameDifficulty() = row.difficulty;
        Saved("Prism").unlocked = false;
        const DropBag& bag = AddBag("Plan", engine::ToText("dropItems: [{dropType: AIRCRAFT_BLUEPRINT, itemID: Prism, itemQuality: ", row.blueprint, "}]"));
        DropCrateOf("Plan", PlayerPlane()->object->Position());
        // Changed only after the drop, so the decision between blueprint and medals has to be made
        // when the crate is caught, not when it is dropped.
        Saved("Prism").unlocked = row.has != locked;        // while the crate is in the sky
        // A locked aircraft is -1 in the table, but its stored quality level cannot go below 0.
        Saved("Prism").highestAircraftQualityLevel = std::max(row.has, 0);
        // This only compares what the player has with the limit. On HARD, an owned 2 and a found 1
        // are therefore allowed (2 < 3), though the find still ends as medals.
        EXPECT_EQ(DropManager::ItemIsAllowed(*bag.dropItems[0]), row.has < DropManager::GetMaxAircraftQuality(row.difficulty));
        // The rows share one level and its medals add up, so only the difference counts.
        const int medals = Game()->collectedLevelMedals;
        StepUntil([&] { return Card(); }, 3);
        EXPECT_EQ(UserProfile::Instance()->GetAircraftMaxQualityLevel(bag.dropItems[0]->itemID), row.gets);
        // A blueprint that is used carries the quality it gave, as the card shows it. One that
        // became medals keeps its old quality.
        EXPECT_EQ(int(bag.dropItems[0]->itemQuality), row.words ? row.gets : row.blueprint);
        EXPECT_EQ(Game()->collectedLevelMedals - medals, row.words ? 0 : 50);
        // Only a real blueprint slows the player's time; medals pass without that.
        EXPECT_EQ(VaskTime::player.GetTimeScale() < 1, row.words != nullptr);
        if (row.words) {
            EXPECT_NE(Card()->itemDescriptionLabel->text.find(row.words), std::string::npos) << Card()->itemDescriptionLabel->text;
        }
        // Closes the card, so that the wait of the next row cannot end on this one.
        ReadCards();
    }
}

TEST_F(CratesTest, CardsWaitTheirTurnAndABlueprintForThePlayer) {
    // The crate due after 4 seconds serves as a clock: as long as the sky is empty, the timeline
    // has not gone on.
    Begin({.level = firstLevel, .timeline = "[{EventData_ConditionFlag: {}, delay: 4}, EventData_DropSpawn: {battleAreaRelativeX: [0.1]}]"});
    Saved("Swift").highestAircraftQualityLevel = 1;
    AddBag("Rich", "dropItems: [dropType: UPGRADE_COIN, {dropType: AIRCRAFT_BLUEPRINT, itemID: Swift, itemQuality: BLUE},"
                   "{dropType: MEDAL, dropAmountMin: 7, dropAmountMax: 7}, {dropType: BIG_MEDAL, dropAmountMin: 2, dropAmountMax: 2}]");
    Catch("Rich");
    // The medals are counted at once, before their display has had its turn: 7 + 2 * 10 = 27.
    EXPECT_EQ(Game()->collectedLevelMedals, 27);
    std::vector<DropType> order;
    StepUntil([&] {
        const DropType shown = Card()->currentQualityElement->elementDropType;
        // Notes a type only when it changes, since the same find is seen in many frames.
        if (order.empty() || order.back() != shown) order.push_back(shown);
        if (order.size() == 1) {
            EXPECT_TRUE(InTheSky().empty()) << "the timeline has gone on";
        }
        return VaskTime::isPaused;
    }, 15);
    // The blueprint comes last, although it is second in the bag, and big medals come before small
    // ones.
    EXPECT_EQ(order, (std::vector{DropType::UPGRADE_COIN, DropType::BIG_MEDAL, DropType::MEDAL, DropType::AIRCRAFT_BLUEPRINT}));
    // No key is pressed for ten seconds, and the card must still be there: a blueprint does not
    // close by itself.
    StepSeconds(10);
    ASSERT_TRUE(Card());
    EXPECT_EQ(engine::RectTransform::Of(*Card()->object).AnchoredPosition(), Vec2(0, 100)) << "the card does not stand where the medals were shown";
    EXPECT_EQ(Card()->itemAircraftInfoHolder->alpha, 1);
    EXPECT_EQ(Card()->itemAircraftInfoValue1->text, "+20%");
    EXPECT_EQ(Card()->itemAircraftValueIncrease1->text, "10");
    // Only the first of the two values shows a gain for this blueprint, so the second mark has to
    // stay invisible.
    EXPECT_EQ(Card()->itemAircraftValueIncreaseGroup1->alpha, 1);
    EXPECT_EQ(Card()->itemAircraftValueIncreaseGroup2->alpha, 0);
    EXPECT_FALSE(Card()->itemAircraftInfoAbilityName->text.empty());
    // Not set before the last card is read, so whoever waits for it does not go on too early.
    EXPECT_FALSE(Drops().crateDropsCollected);
    for (int taps = 0; taps < 2; ++taps) {
        Tap("PauseButton");
        EXPECT_EQ(State(), GameState::GAMEPLAY) << "both taps are for the card alone";
    }
    ReadCards();
    EXPECT_TRUE(Drops().crateDropsCollected);
    ExpectTimeInOrder();
    // The few frames since the card closed are enough for the crate that was held back, so its
    // delay has not begun anew.
    EXPECT_FALSE(InTheSky<DropCrate>().empty()) << "the timeline is still held";
}

TEST_F(CratesTest, ABlueprintThatComesWithAPauseWaitsForItsEnd) {
    Begin({.level = firstLevel, .timeline = quietSky});
    Saved("Prism").unlocked = false;
    AddBag("Plan", "dropItems: [{dropType: AIRCRAFT_BLUEPRINT, itemID: Prism}]");
    Drop* crate = DropCrateOf("Plan", PlayerPlane()->object->Position());
    // The crate is made ready and moved onto the player by hand, so that it arrives in the very
    // frame of the key press. Waiting for it to fall would not hit that frame.
    StepUntil([&] { return crate->IsReadyToBeCollected(); }, 3);
    crate->CollectPreparation(PlayerPlane());
    crate->object->SetPosition(PlayerPlane()->object->Position());
    Press(engine::Key::Escape);             // in the frame in which the crate arrives
    // The card exists after these three seconds, but the menu's pause must still be in charge.
    StepSeconds(3);
    ASSERT_TRUE(Card());
    EXPECT_EQ(State(), GameState::PAUSED);
    Press(engine::Key::Escape);
    // The first pause to end is the menu's. The card asks for its own one later, and ReadCards
    // deals with that.
    StepUntil([] { return !VaskTime::isPaused; }, 1);
    EXPECT_EQ(State(), GameState::GAMEPLAY) << "the menu has left";
    ReadCards();
    ExpectTimeInOrder();
}

TEST_F(CratesTest, AGainStandsBesideTheNameOfItsAttribute) {
    Begin({.side = CampaignFaction::AXIS});
    Saved("Owl").highestAircraftQualityLevel = 0;
    AddBag("Plan", "dropItems: [{dropType: AIRCRAFT_BLUEPRINT, itemID: Owl, itemQuality: GREEN}]");
    Catch("Plan");
    // The name and the gain are both read from the first place on the card, so a gain put beside
    // another attribute would be noticed.
    EXPECT_EQ(Card()->itemAircraftInfoAttribute1->text, Language::Get("T_AIRCRAFT_ATTRIBUTE_RESISTANCE_ICE"));
    EXPECT_EQ(Card()->itemAircraftValueIncrease1->text, "50");
}

TEST_F(CratesTest, StampAndRadioGiveWayToABlueprint) {
    // The stamp may be there before the card or come while the card is opening, and it has to give
    // way in both cases.
    for (bool isStampFirst : {true, false}) {
        SCOPED_TRACE(isStampFirst);
        Begin({.level = firstLevel, .timeline = quietSky});
        MissionResultsEffect& stamp = *ScreenEffects::Instance()->missionResultsFx;
        // The stamp counts as seen only if it is both active and not transparent, so hiding it in
        // either way is enough.
        const auto isStampSeen = [&] { return stamp.myCanvasGroup->alpha > 0 && stamp.headerObject->IsActive(); };
        const engine::CanvasGroup& radio = *Game()->hudManager->dialogueBox->object->Get<engine::CanvasGroup>();
        Saved("Prism").unlocked = false;
        AddBag("Plan", "dropItems: [{dropType: AIRCRAFT_BLUEPRINT, itemID: Prism}]");
        if (isStampFirst) stamp.ShowResultsEffect(true, false, true);
        Catch("Plan");
        if (!isStampFirst) stamp.ShowResultsEffect(true, false, true);
        // The step inside lets one frame pass before the first look, so the stamp has a chance to
        // hide. The wait also ends on a failure, which keeps one mistake from being reported in
        // each further frame.
        StepUntil([&] {
            Step();
            EXPECT_FALSE(isStampSeen());
            return VaskTime::isPaused || HasFailure();
        });
        EXPECT_EQ(radio.alpha, 0);
        ReadCards();
        EXPECT_EQ(radio.alpha, 1);
        StepUntil(isStampSeen, 0.1f);
        // The stamp returns at once and then stays for more than 2.5 seconds, so the time under
        // the card is not taken from what the player gets to read.
        EXPECT_GT(StepUntil([&] { return !isStampSeen(); }), 2.5f);
        ExpectTimeInOrder();
    }
}

TEST_F(CratesTest, HardOpensForTheSideThatHasWonIt) {
    Begin({.side = CampaignFaction::AXIS});
    Profile().hardModeUnlocked = Profile().hardModeUnlockedAxis = false;
    Profile().unlockedDifficulties = {GameDifficulty::EASY, GameDifficulty::NORMAL};
    const DropBag& bag = AddBag("Hard", "dropItems: [{dropType: DIFFICULTY, itemID: HARD}]");
    DropCrateOf("Hard", PlayerPlane()->object->Position());
    // The side's own flag and the list disagree here. That medals come out shows that the flag
    // decides.
    Profile().hardModeUnlockedAxis = true;      // but unlockedDifficulties does not contain it
    StepUntil([&] { return Card(); }, 3);
    EXPECT_EQ(ReadCards(), Titles{"x 5"});

    Profile().hardModeUnlockedAxis = false;
    Catch("Hard");
    EXPECT_EQ(ReadCards(), Titles{"New difficulty: Hard"});
    // Only the flag of the side that is being played may change; the other one has to stay locked.
    EXPECT_TRUE(Profile().hardModeUnlockedAxis && Profile().newDifficultyUnlocked && !Profile().hardModeUnlocked);
    EXPECT_EQ(Profile().unlockedDifficulties.back(), GameDifficulty::HARD);
    // Now that it is unlocked, the same item must not be offered again.
    EXPECT_FALSE(DropManager::ItemIsAllowed(*bag.dropItems[0]));
}

TEST_F(CratesTest, ASkillCrateCannotBeMissed) {
    Begin();
    // If the pilot already had the skill, finding it at the end would prove nothing.
    ASSERT_FALSE(PlayerPlane()->pilotClass->GetSpecificSkill(SkillLabel::AIRBOMB));
    // The test does not steer after this, so the crate has to reach the player without any help.
    RunEvent("EventData_DropSpawn: {battleAreaRelativeX: [1], skillUnlock: true, wingmanName: DORRAN_QUILL, skillLabel: AIRBOMB, skillRank: 1}");
    StepUntil([&] { return Card(); }, 6);
    // Keys of texts begin with "T_", so a description that does so was not translated.
    EXPECT_FALSE(Card()->itemDescriptionLabel->text.starts_with("T_"));
    // No key is pressed: this card closes by itself, but not before four seconds.
    EXPECT_GT(StepUntil([&] { return !Card(); }), 4) << "nobody reads as fast";
    EXPECT_TRUE(PlayerPlane()->pilotClass->GetSpecificSkill(SkillLabel::AIRBOMB));
    ExpectTimeInOrder();
}

TEST_F(CratesTest, WhateverEndsTheLevelUnderACardLeavesTimeAndProfileInOrder) {
    // Four endings, each tried while the card is opening and while it waits for the player, make
    // eight runs.
    const std::pair<const char*, std::function<void()>> endings[] = {
        {"game over", [&] {
             // With no lives left the loss leads on to one of the two screens awaited below.
             Game()->availablePlayerExtraLives = 0;
             Game()->GameLost(PlayerPlane(), nullptr);
             StepUntil([&] {
                 // The card may still claim its pause on the way, and without the key the wait
                 // would never end.
                 if (VaskTime::isPaused && Card()) Press(engine::Key::Space);
                 return State() == GameState::GAME_OVER_SCREEN || State() == GameState::CONTINUE_SCREEN;
             });
         }},
        {"game over at once", [&] { Game()->SwitchGameState(GameState::GAME_OVER); }},
        {"the level's end", [&] {
             RunEvent("EventData_LevelEnd:");
             StepUntil([&] {
                 if (VaskTime::isPaused) Press(engine::Key::Space);
                 return State() == GameState::RESULTS_SCREEN;
             });
         }},
        {"a new start", [&] { BeginAgain(); }}};
    for (const auto& [name, end] : endings)
        for (bool isPaused : {false, true}) {
            SCOPED_TRACE(engine::ToText(name, isPaused ? ", waiting for the player" : ", opening"));
            Begin({.level = firstLevel, .timeline = quietSky});
            const int coins = Profile().currentCampaign->upgradeCoins;
            Catch("UfoCrate");
            if (isPaused) StepUntil([] { return VaskTime::isPaused; });
            end();
            ExpectTimeInOrder();
            // The card was not read to its end, so aircraft and coin must have been saved
            // independently of that.
            Restart();
            EXPECT_TRUE(Saved("Prism").unlocked);
            EXPECT_EQ(Profile().currentCampaign->upgradeCoins, coins + 1);
        }
}

TEST_F(CratesTest, WhatABossLeavesArrivesAfterTheFightOrAtTheLevelsEnd) {
    const std::string levelEnd = "EventData_LevelEnd:";
    // The finds may come with medals at the boss's place, with ordinary medals, or only with the
    // level's end itself.
    for (const std::string& way : {std::string("EventData_MedalSpawn: {useCurrentBossPosition: true, emissionRadius: 4, eventDuration: 1}"),
                                   std::string("EventData_MedalSpawn: {emissionRadius: 0.3}"), levelEnd}) {
        SCOPED_TRACE(way);
        Begin({.level = firstLevel, .timeline = quietSky});
        // Sets by hand what a won boss fight leaves behind: the boss, the mark that it was killed
        // and the items it dropped. No fight has to be played for this.
        Ref bosses = BossPreloader::Instance();
        bosses->bossReference = Make<Boss>();
        bosses->bossKilled = true;
        bosses->droppedBossItems = Drops().GetRandomDropItems(Drops().GetSpecificDropBag("Ufo"), 0);
        LevelSaveData& next = *UserProfile::Instance()->GetLevelSaveData(Game()->currentLevelData->DBItemID, 1);
        next.isUnlocked = false;
        // Winning early must not open the next level while the items are still due. The same call
        // below does open it, once the first card is there.
        Event_LevelEnd::WinBeforeEnd();
        EXPECT_FALSE(next.isUnlocked) << "what the boss leaves would be lost";
        RunEvent(way);
        Steer({0, 0});
        StepUntil([&] { return Card(); });
        Event_LevelEnd::WinBeforeEnd();
        EXPECT_TRUE(next.isUnlocked) << "who closes the game now has won";
        EXPECT_EQ(ReadCards(), (Titles{"Blueprint", "Hidden coin no. 1"}));
        // In the third case the end is already running and must not be started a second time.
        if (way != levelEnd) RunEvent(levelEnd);
        StepUntil(GameState::RESULTS_SCREEN);
        // The sum is the same for all three ways; they only differ in when the finds arrive.
        EXPECT_EQ(Game()->collectedLevelMedals, 150);
        EXPECT_TRUE(Saved("Prism").unlocked);
    }
}

TEST_F(CratesTest, WhatABossHasLeftIsFirstSeenInAPictureThatStands) {
    Begin({.level = firstLevel, .timeline = R"(
        - {EventData_PlayerDespawn: {}, delay: 4}       # the camera follows them
        - {EventData_ScreenFade: {eventDuration: 0.5}, delay: 0.6}
        - EventData_LevelEnd:)"});
    Ref bosses = BossPreloader::Instance();
    bosses->bossReference = Make<Boss>();
    bosses->bossKilled = true;
    bosses->droppedBossItems = Drops().GetRandomDropItems(Drops().GetSpecificDropBag("Ufo"), 0);
    const FadeOverlay& cover = *ScreenEffects::Instance()->fadeOverlay;
    // Waits for the cover first. At the beginning nothing is covered, so the second wait alone
    // would end at once.
    StepUntil([&] { return cover.GetIsCovering(); });
    StepUntil([&] { return !cover.GetIsCovering(); });
    const SceneObject& clouds = *CloudManager::Instance()->object->GetInChildren<CloudSpace>(engine::ActiveOnly)->object;
    const Vec3 before = clouds.Position();
    // Compares two neighbouring frames right after the picture has opened. A camera that was still
    // moving on or jumping back would shift the clouds by more than 0.2.
    Step();
    EXPECT_LT(glm::distance(clouds.Position(), before), 0.2f);
}

} // namespace

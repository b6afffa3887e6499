/*
 * Checks the logic behind the profile menus against game content while a battle level is open:
 * buying and refunding skills, skill conditions, achievement toasts and the text lines of the
 * statistics. The fixture's static helpers reach the controller, the selected profile and the
 * allied skill trees through singletons. A test prepares its case by writing straight into the
 * saved profile and then asks the controllers for the outcome. Changes to the profile last for the
 * rest of a test, so later expectations build on what earlier steps left behind.
 */
#include "save/profile/UserProfileController.h"

#include "core/types/SkillLabel.h"
#include "database/DatabaseLoadingHelper.h"
#include "database/levels/LevelData.h"
#include "database/units/AircraftData.h"
#include "database/units/WeaponData.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "frontend/popups/AchievementPopup.h"
#include "save/profile/UserProfile.h"
#include "save/statistics/AchievementManager.h"
#include "save/statistics/GlobalStatisticsManager.h"
#include "story/text/Language.h"
#include "support/game/BattleTest.h"

using namespace Vask;
using enum WINGMAN_NAME;

namespace {

class ProfileInMenusTest : public BattleTest {
protected:
    ProfileInMenusTest() { Open({.level = "LEVEL_ALLIES_01_01"}); }

    static Ref<UserProfileController> Menus() { return UserProfileController::Instance(); }
    static SaveProfile& Profile() { return *UserProfile::Instance()->selectedProfile; }
    static const PilotClassData& Trees() { return *UserProfile::Instance()->GetPreloadedPilotClassData(CampaignFaction::ALLIES); }
    static std::string Line(StatisticsValues kind) { return GlobalStatisticsManager::Instance()->GetStatisticsContainerByValue(kind, false, true, false)->m_Value; }
};

TEST_F(ProfileInMenusTest, SkillsAreBoughtAndGivenBack) {
    CampaignSaveData& campaign = *Profile().currentCampaign;
    // Starting from a reset makes price the sum of all coins spent below, which the refund is
    // compared with later.
    Menus()->ResetAllSkills(CampaignFaction::ALLIES, Trees());
    int price = 0;
    for (const auto& tree : Trees().pilotClasses)
        for (const auto& node : tree.skillInfos) {
            // What is still upgraded after the reset cannot be bought again, and a free node would
            // start its case with -1 coins.
            if (Menus()->GetSkillState(node, tree.pilotWingman) == SkillState::UPGRADED || node.skillCosts == 0) continue;
            // One coin too few must be refused and must cost nothing. A node for 3 coins is tried
            // with 2, then with 3, and the purchase leaves exactly 0.
            campaign.upgradeCoins = node.skillCosts - 1;
            EXPECT_FALSE(Menus()->RequestSkillUpgradeInProfile(node, tree.pilotWingman, false));
            ++campaign.upgradeCoins;
            EXPECT_TRUE(Menus()->RequestSkillUpgradeInProfile(node, tree.pilotWingman, false));
            EXPECT_EQ(campaign.upgradeCoins, 0);
            price += node.skillCosts;
        }
    EXPECT_GT(price, 80);

    campaign.playerLevel = 10;
    // These medals are fewer than the 2237 of CurrentLevelUpStep(10), so the level stays at 10 and
    // the reset pays back the price and nothing more.
    campaign.collectedMedals = 2200;
    Menus()->ResetAllSkills(CampaignFaction::ALLIES, Trees());
    EXPECT_EQ(campaign.upgradeCoins, price);
    EXPECT_EQ(campaign.collectedMedals, UserProfile::CurrentLevelUpStep(9));
    // This is enough for two more levels, and each brings a coin: level 10 becomes 12 and price
    // becomes price + 2. Nothing was bought since the last reset, so no skill is refunded twice.
    campaign.collectedMedals = 2600;
    Menus()->ResetAllSkills(CampaignFaction::ALLIES, Trees());
    EXPECT_EQ(std::tuple(campaign.playerLevel, campaign.upgradeCoins, campaign.collectedMedals), std::tuple(12, price + 2, UserProfile::CurrentLevelUpStep(11)))
        << "no results have counted them yet, and they are earned";
    EXPECT_TRUE(UserProfile::Instance()->GetSpecificSkillSaveData(DORRAN_QUILL, SkillLabel::DASH)->skillUnlocked) << "a start skill stays";
}

TEST_F(ProfileInMenusTest, ANodeWaitsForWhatItNeeds) {
    CampaignSaveData& campaign = *Profile().currentCampaign;
    campaign.playerLevel = 11;
    // An unlocked level of chapter 3 makes chapter 2 count as finished, while the locked level of
    // chapter 4 leaves chapter 3 unfinished. Team level and skill rank are lower bounds: level 11
    // meets 11 but not 12, and rank 1 of a skill does not meet rank 2.
    campaign.levelSaveData = {{.levelIdentity = "a", .isUnlocked = true, .levelChapter = 3}, {.levelIdentity = "b", .levelChapter = 4}};
    const std::vector<SkillSaveData> learned{{.skillLabel = SkillLabel::RAGE, .skillUnlocked = true, .skillRank = 1}};
    for (const auto& [need, isMet] : {std::pair("Chapter_2_Finished", true), {"Chapter_3_Finished", false}, {"X_TEAMLEVEL_11", true}, {"X_TEAMLEVEL_12", false},
                                      {"RAGE_RANK_1", true}, {"RAGE_RANK_2", false}, {"COURAGE_RANK_1", false}}) {
        PilotClassData::SkillInfo node;
        node.skillDependencies = {need};
        EXPECT_EQ(Menus()->CheckSkillDependencies(learned, node), isMet) << need;
    }
}

TEST_F(ProfileInMenusTest, AchievementsAreShownOneAfterTheOther) {
    for (const Achievement& achievement : AchievementManager::AchievementConfig()) {
        const AchievementSprites* pictures = AchievementManager::GetSpritesForAchievement(achievement.Identifier);
        EXPECT_TRUE(pictures && pictures->m_Locked && pictures->m_Unlocked) << achievement.Identifier;
        // Getting the key itself back counts as a missing text.
        for (const std::string& text : {achievement.Name, achievement.Description}) EXPECT_NE(Language::Get(text), text) << "it has no words";
    }
    Ref achievements = AchievementManager::Instance();
    achievements->AddProgress("com.norvi.vask2.privatefleet", 4);
    EXPECT_FALSE(engine::FindAnywhere<AchievementPopup>());
    achievements->UnlockAchievement("com.norvi.vask2.nopanic");
    achievements->AddProgress("com.norvi.vask2.privatefleet", 9);
    // A second unlock of the same achievement must not queue a third toast; the last expectation
    // of this test would then find the popup still inside.
    achievements->UnlockAchievement("com.norvi.vask2.nopanic");
    const AchievementPopup* toast = engine::FindAnywhere<AchievementPopup>();
    for (const char* title : {"T_TROPHY_NOPANIC_TITLE", "T_TROPHY_PRIVATEFLEET_TITLE"}) {
        // A toast has its turn for 4.5 seconds. After 2 it stands at its inner position, and 2.5
        // later the next title takes over in the same popup object, which is why one pointer
        // serves both.
        StepSeconds(2);
        EXPECT_EQ(toast->m_AchievementTitle->text, Language::Get(title));
        EXPECT_EQ(toast->m_RectTransform->AnchoredPosition(), toast->m_PosInside);
        StepSeconds(2.5f);
    }
    EXPECT_EQ(toast->m_RectTransform->AnchoredPosition(), toast->m_PosOutside);
}

TEST_F(ProfileInMenusTest, PrologueAndCreditsAreNoEpisodes) {
    // Prologue and credits are marked as won too, so the expected 25 shows that the recount leaves
    // them out.
    for (LevelSaveData& level : Profile().campaignSaveData[0]->levelSaveData) level.curHighestDifficulty = GameDifficulty::EASY;
    // Older saves also count the prologue and the credits.
    Profile().statistics.LevelsFinishedByCampaign[CampaignFaction::ALLIES] = 27;
    GlobalStatisticsManager::Instance()->Initialize(true);
    EXPECT_EQ(Line(StatisticsValues::LEVELS_FINISHED_BY_CAMPAIGN), "25");
    EXPECT_EQ(Line(StatisticsValues::CHAPTERS_FINISHED_BY_CAMPAIGN), "5");
}

TEST_F(ProfileInMenusTest, StatisticsReadAsLines) {
    using enum StatisticsValues;
    // Empties the statistics and keeps a reference into the profile, so all later writes to data
    // are seen by Line.
    StatisticsData& data = Profile().statistics = {};
    for (const auto& [kind, text] : {std::pair(MOST_DEADLY_CHARACTER, "- (0)"), {MOST_ACCOMPLISHED_MISSION_TYPE, "- (-)"}, {SHORTEST_WAR_MISSION, "-:-"},
                                     {SHORTEST_BOSS_FIGHT, "-"}, {MOST_PLAYED_LEVEL, "? - ?"}, {MOST_KILLED_AIRCRAFT_TYPE, "- (0)"}})
        EXPECT_EQ(Line(kind), text) << engine::NameOf(kind);

    const std::string first = Record<LevelData>("LEVEL_ALLIES_01_01").DBItemID;
    // All three entries tie at 3, so the result depends on skipping the unknown id and the outro.
    // The list of deaths has the unknown id in second place instead of first.
    data.LevelsPlayedCount = {{"gone", 3}, {first, 3}, {UserProfileController::Instance()->GetOutroID(CampaignFaction::ALLIES), 3}};
    data.PlayerDeathPerLevel = {{first, 3}, {"gone", 3}};
    data.TotalDamageByCharacter[IVRA_TELFORD] = 40;
    // The larger number must not win here: the expected line names Ivra with 40.
    data.TotalDamageByCharacter[VARRO_KETTEL] = 900;
    // The times are chosen to run over. 3725 seconds are 1:02:05 and read "02:05"; 90061 seconds
    // are a day and 1:01:01 and read "01:01:01". The 65.9 of the boss fight lose their fraction.
    data.LongestTimeStealthUndetected = 3725;
    data.TotalPlaytime = 90061;
    data.ShortestBossFightByBoss = {{"Slow", 200}, {"Quick", 65.9}};
    // Ranks of one gun are added up under their shared name: 5 + 5 = 10 beats the 8 of the laser.
    // PiercingRay and NeedleBurst must not be added up in the same way, since 6 + 6 = 12 would
    // win.
    for (const auto& [gun, kills] : {std::pair("TwinGun_3", 5), {"TwinGun_4", 5}, {"Laser_1", 8}, {"PiercingRay", 6}, {"NeedleBurst", 6}})
        data.KilledWithWeapon[StatisticsHash(Record<WeaponData>(gun).DBItemID)] = kills;
    for (const char* other : {"COLLISION", "ElectroBomb"}) data.KilledWithWeapon[StatisticsHash(other)] = 6;
    data.KilledAircraftTypes[StatisticsHash(Record<AircraftData>("Dart_Allies").DBItemID)] = 7;
    data.TotalDamageByWeapon[StatisticsHash(Record<WeaponData>("PiercingRay").DBItemID)] = 90;
    const std::pair<StatisticsValues, std::string> lines[] = {
        {MOST_KILLED_AIRCRAFT_TYPE, "Dart (7)"}, {HIGHEST_DAMAGE_WEAPON_TOTAL, "90 (" + Language::Get("T_WEAPON_OF_SKILL") + ")"},
        {MOST_DEADLY_WEAPON, Language::Get("T_WEAPON_TWINGUN") + " (10)"},
        {MOST_PLAYED_LEVEL, "1 - 1 (3x)"}, {LEVEL_WITH_MOST_PLAYER_DEATH, "1 - 1 (3x)"}, {LONGEST_TIME_STEALTH, "02:05"}, {TOTAL_PLAYTIME, "01:01:01"},
        {HIGHEST_DAMAGE_CHARACTER_TOTAL, Language::Get("T_CHARACTER_NAME_IVRA") + " (40)"}, {SHORTEST_BOSS_FIGHT, "Quick (01:05)"}};
    for (const auto& [kind, text] : lines) EXPECT_EQ(Line(kind), text) << engine::NameOf(kind);

    data.MaxDamage = 20;
    data.MaxDamageDone = IVRA_TELFORD;
    // In Japanese a line break comes before the closing bracket. The expected name is fetched
    // after the switch, so both sides use the same language.
    Profile().optionsValues.internalLanguae = Languages::JAPANESE;
    EXPECT_EQ(Line(MAX_DAMAGE), "20 (" + Language::Get("T_CHARACTER_NAME_IVRA") + "\n)");
}

} // namespace

/*
 * Tests the saved profile with a tiny set of content built by hand: how saves are created from
 * content and follow its changes, how coins, levels, aircraft and achievements are kept, and how
 * options reach the audio mixer. The fixture fills the preloaded lists of a UserProfile, and a
 * test then creates a profile from them before it reads or alters saved records. Pilot, skill and
 * roster data are handed over as pointers to fixture members, so a later change to them is seen at
 * once. Several tests also reuse one profile over a table of rows, whose order therefore matters.
 */
#include "save/profile/UserProfile.h"

#include "core/types/SkillLabel.h"
#include "engine/base/Files.h"
#include "engine/sound/AudioMixer.h"
#include "flow/game/GlobalController.h"
#include "input/vibration/VibrationManager.h"
#include "save/statistics/AchievementManager.h"
#include "save/statistics/StatisticsIDHelper.h"
#include "story/text/Language.h"
#include "support/SceneTest.h"

#include <gmock/gmock.h>

using namespace Vask;
using testing::ElementsAre;

namespace {

/// Content with two levels in each campaign, one pilot with two ranks of a skill, and an aircraft.
class UserProfileTest : public SceneTest {
protected:
    UserProfileTest() {
        // Axis comes before the allies and episode 2 before 1 on purpose: a new profile must put
        // the allied campaign first and sort the levels by itself.
        for (CampaignFaction faction : {CampaignFaction::AXIS, CampaignFaction::ALLIES})
            for (int episode : {2, 1}) AddLevel(faction, episode);
        aircraft.DatabaseID = "plane";
        aircraft.SelectableAsPlayerCampaignList = {CampaignFaction::ALLIES};
        user->preloadedAircraftData = {aircraft};

        auto& pilot = roster.availableWingmanInfos.emplace_back();
        pilot.wingmanName = WINGMAN_NAME::IVRA_TELFORD;
        pilot.wingmanStartAircraft = "plane";
        user->preloadedWingmanData = &roster;
        // The class must exist before AddSkill runs, because that function writes to
        // pilotClasses[0].
        pilots.pilotClasses.emplace_back().pilotWingman = WINGMAN_NAME::IVRA_TELFORD;
        for (int rank : {1, 2}) AddSkill(SkillLabel::DASH, rank);
        user->preloadedPilotData = {&pilots};
        auto& skill = skills.skills.emplace_back();
        skill.skillLabel = SkillLabel::DASH;
        skill.skillAutoTriggerDefault = 2;
        user->preloadedSkillData = {&skills};
    }
    ~UserProfileTest() override {
        // The profile has to go first. It holds pointers to roster, pilots and skills, and these
        // members are destroyed right after this body. Removing the data folder keeps files of one
        // test from reaching the next.
        engine::DestroyNow(user->object);
        engine::RemovePath(engine::DataFolder());
    }

    void AddLevel(CampaignFaction faction, int episode) {
        auto& level = user->preloadedLevelData.emplace_back();
        level.LevelFaction = faction;
        level.ChapterNumber = 1;
        level.LevelNumber = episode;
        level.DatabaseID = engine::ToText(faction, episode);
    }

    void AddSkill(SkillLabel label, int rank) {
        auto& skill = pilots.pilotClasses[0].skillInfos.emplace_back();
        skill.skillLabel = label;
        // Rank and cost are the same number, so ranks 1 and 2 of a skill cost 3 coins together.
        skill.skillRank = skill.skillCosts = rank;
    }

    std::vector<std::string> Levels(CampaignFaction faction) const {
        std::vector<std::string> names;
        for (const LevelSaveData& level : user->GetCampaignSaveData(faction)->levelSaveData) names.push_back(level.levelIdentity);
        return names;
    }

    UserProfile* user = Make<UserProfile>();
    DatabaseOrganizer::AbstractAircraftData aircraft;
    WingmanData roster;
    PilotClassData pilots;
    PilotSkillData skills;
};

TEST_F(UserProfileTest, FollowsTheContent) {
    user->InitializeUserProfileStub();
    SaveProfile& profile = *user->selectedProfile;
    EXPECT_EQ(profile.currentCampaign, profile.campaignSaveData[0]);
    EXPECT_THAT(Levels(CampaignFaction::ALLIES), ElementsAre("ALLIES1", "ALLIES2"));
    EXPECT_FALSE(user->GetLevelSaveData("ALLIES1")->isUnlocked);
    // The level does exist in the axis campaign, but the search covers just the current one.
    EXPECT_FALSE(user->GetLevelSaveData("AXIS1")) << "of the other campaign";
    ASSERT_EQ(user->GetSkillSaveData(WINGMAN_NAME::IVRA_TELFORD).size(), 2u);
    EXPECT_EQ(user->GetSkillSaveData(WINGMAN_NAME::IVRA_TELFORD)[1].skillAutoTriggerValueIndex, 2);
    EXPECT_TRUE(user->GetSkillSaveData(WINGMAN_NAME::DORRAN_QUILL).empty());
    EXPECT_THAT(profile.unlockedDifficulties, ElementsAre(GameDifficulty::EASY, GameDifficulty::NORMAL));
    EXPECT_EQ(profile.aircraftSaveData.size(), 1u);

    // Content changes after the profile was made: a level and a skill are added, the aircraft is
    // no longer selectable, and the allied campaign is cut out of the save. The new episode 0 is
    // expected at the end, as known levels keep their places and their scores.
    AddLevel(CampaignFaction::AXIS, 0);
    user->preloadedAircraftData[0].SelectableAsPlayerCampaignList.clear();
    AddSkill(SkillLabel::RAGE, 1);
    profile.campaignSaveData.erase(profile.campaignSaveData.begin());
    // With the allied campaign erased, index 0 is now the axis campaign.
    profile.campaignSaveData[0]->levelSaveData[0].highScore = 7;
    user->CheckForUpdatedContent();
    EXPECT_THAT(Levels(CampaignFaction::AXIS), ElementsAre("AXIS1", "AXIS2", "AXIS0"));
    EXPECT_EQ(user->GetCampaignSaveData(CampaignFaction::AXIS)->levelSaveData[0].highScore, 7);
    EXPECT_EQ(profile.campaignSaveData[0]->campaign, CampaignFaction::ALLIES) << "a lost campaign is back in its place";
    EXPECT_TRUE(profile.aircraftSaveData.empty());
    EXPECT_EQ(user->GetSkillSaveData(WINGMAN_NAME::IVRA_TELFORD).size(), 3u);
}

TEST_F(UserProfileTest, GivesBackLostCoins) {
    user->InitializeUserProfileStub();
    CampaignSaveData& campaign = *user->selectedProfile->currentCampaign;
    user->ValidateSkillCoins(*user->selectedProfile);
    EXPECT_EQ(campaign.upgradeCoins, 3) << "a new profile has what it earned";

    campaign.playerLevel = 5;
    campaign.levelSaveData[0].hiddenUpgradeCoinsFound = 2;
    // Taken by reference, so the saved records themselves become unlocked and their cost of 1 + 2
    // counts as spent.
    for (SkillSaveData& skill : user->GetSkillSaveData(WINGMAN_NAME::IVRA_TELFORD)) skill.skillUnlocked = true;
    // At level 5 with two hidden coins, 9 were earned and 3 spent, so 6 are due. A purse of 4 is
    // filled up to 6, and one of 7 is left as it is.
    for (auto [has, then] : {std::pair(4, 6), std::pair(7, 7)}) {
        campaign.upgradeCoins = has;
        user->ValidateSkillCoins(*user->selectedProfile);
        EXPECT_EQ(campaign.upgradeCoins, then);
    }

    user->preloadedPilotData = {};
    campaign.upgradeCoins = 2;
    user->ValidateSkillCoins(*user->selectedProfile);
    EXPECT_EQ(campaign.upgradeCoins, 2) << "nobody knows what its skills have cost";
}

TEST_F(UserProfileTest, APilotFliesTheirFirstAircraftWhileTheChosenOneIsNotThere) {
    user->InitializeUserProfileStub();
    user->GetWingmanSaveData(WINGMAN_NAME::IVRA_TELFORD)->wingmanAircraftID = "kestrel";
    EXPECT_EQ(user->GetAircraftOf(WINGMAN_NAME::IVRA_TELFORD), "plane");
    // Adding the record is enough to bring the chosen aircraft back, since the fallback to the
    // start aircraft did not overwrite the choice in the save.
    user->preloadedAircraftData.emplace_back().DatabaseID = "kestrel";
    EXPECT_EQ(user->GetAircraftOf(WINGMAN_NAME::IVRA_TELFORD), "kestrel");
    EXPECT_EQ(user->GetAircraftOf(WINGMAN_NAME::TAMSIN_LARKIN), "");
}

TEST_F(UserProfileTest, FindsNeighboursOfALevel) {
    user->AddNewProfile();
    auto& levels = user->selectedProfile->currentCampaign->levelSaveData;
    levels.resize(10);
    for (int i = 0; i < 10; ++i) levels[i].levelIdentity = std::to_string(i);
    struct Row { const char* level; int relative; int found; };
    // Steps that lead outside the list return the level itself, as with 0 and -1 or 5 and 100.
    // Level 8 also stays at 8 although 9 exists: the last entry is not given out as a successor.
    // Comparing addresses proves that the record itself is returned and not a copy.
    for (const Row& row : {Row{"3", 0, 3}, {"7", 1, 8}, {"8", 1, 8}, {"9", 1, 9}, {"3", -1, 2}, {"0", -1, 0}, {"5", 100, 5}})
        EXPECT_EQ(user->GetLevelSaveData(row.level, row.relative), &levels[row.found]) << row.level << " " << row.relative;
    EXPECT_FALSE(user->GetLevelSaveData("none"));
}

TEST_F(UserProfileTest, LevelsRiseWithMedals) {
    const std::pair<int, int> rows[] = {{0, 50}, {1, 150}, {2, 303}, {3, 485}, {4, 690}, {5, 914}, {10, 2237}, {50, 18956},
                                        {100, 47913}, {144, 78069}, {145, 78796}};
    for (auto [level, medals] : rows) EXPECT_EQ(UserProfile::CurrentLevelUpStep(level), medals) << level;
    CampaignSaveData campaign;
    campaign.collectedMedals = 1000;
    campaign.playerLevel = 4;
    // Just the steps of 1 and 2 are taken off, which leaves 547 of the 1000 medals.
    EXPECT_EQ(UserProfile::GetCurrentLevelXP(campaign), 1000 - 150 - 303);
}

TEST_F(UserProfileTest, UnlocksAndImprovesAircraft) {
    user->InitializeUserProfileStub();
    Make<AchievementManager>();
    Achievement& fleet = user->selectedProfile->achievements.emplace_back();
    fleet.Identifier = "com.norvi.vask2.privatefleet";
    fleet.Steps = 5;
    struct Row { int quality; bool hasChanged, isNew; int current, stored; };
    // Each row continues from the one before. Quality 2 raises the stored maximum but leaves the
    // current level at 0, and the later 1 neither lowers the maximum nor counts as a change.
    for (const Row& row : {Row{0, true, true, 0, 0}, {0, false, false, 0, 0}, {2, true, false, 0, 2}, {1, false, false, 0, 2}}) {
        const UserProfile::AircraftUnlock unlock = user->UnlockAircraft("plane", row.quality);
        EXPECT_EQ(unlock.hasChanged, row.hasChanged);
        EXPECT_EQ(unlock.isNew, row.isNew);
        EXPECT_EQ(unlock.currentQualityLevel, row.current);
        EXPECT_EQ(user->GetAircraftMaxQualityLevel("plane"), row.stored);
    }
    // Four calls, but one step of progress: improving an aircraft that is already owned adds
    // nothing.
    EXPECT_EQ(fleet.Progress, 1);
    EXPECT_FALSE(user->UnlockAircraft("unknown", 1).hasChanged);
}

TEST_F(UserProfileTest, AchievementsFollowTheirDefinitionsAndKeepTheirProgress) {
    user->InitializeUserProfileStub();
    auto* manager = Make<AchievementManager>();
    Achievement& saved = user->selectedProfile->achievements.emplace_back();
    saved.Identifier = "com.norvi.vask2.aceattack";
    saved.Progress = 3;
    saved.Steps = 99;
    // The second start must not add the definitions again. The saved entry keeps its progress of
    // 3, while its 99 steps give way to the 5 of the definition.
    for (int start = 0; start < 2; ++start) {
        manager->Initialize();
        EXPECT_EQ(user->selectedProfile->achievements.size(), AchievementManager::AchievementConfig().size());
    }
    const Achievement* ace = manager->GetAchievementByIdentifier("com.norvi.vask2.aceattack");
    EXPECT_EQ(ace->Progress, 3);
    EXPECT_EQ(ace->Steps, 5);
    EXPECT_EQ(ace->Type, AchievementType::SILVER);
    EXPECT_EQ(manager->GetAchievementByIdentifier("com.norvi.vask2.pilottraining")->Progress, 1);
}

TEST_F(UserProfileTest, RecordsRememberWhatIsNew) {
    LevelSaveData level;
    level.SetUnlocked(true);
    // Reads the mark and clears it in one go, so that the second SetUnlocked can show that an
    // already unlocked level is not marked as new again.
    EXPECT_TRUE(std::exchange(level.newUnlocked, false));
    level.SetUnlocked(true);
    EXPECT_FALSE(level.newUnlocked);
    level.SetHighestDifficulty(GameDifficulty::NORMAL);
    // The lower difficulty is ignored altogether: it changes neither the current value nor the old
    // one.
    level.SetHighestDifficulty(GameDifficulty::EASY);
    EXPECT_EQ(level.curHighestDifficulty, GameDifficulty::NORMAL);
    EXPECT_EQ(level.oldDifficulty, GameDifficulty::NONE);
    EXPECT_TRUE(level.difficultyChanged);
}

TEST_F(UserProfileTest, SettingsTakeEffectAtOnce) {
    engine::AudioMixer mixer;
    engine::MixerGroup groups[5];
    const char* names[] = {"Master", "OptionsMusic_1", "OptionsSfx_2", "OptionsVocals_0", "OptionsMusic_0"};
    for (int i = 0; i < 5; ++i) mixer.exposed.push_back({names[i], &groups[i], engine::MixerKnob::Volume});
    Make<GlobalController>()->realAudioMixer = &mixer;
    auto level = [&](const char* name) {
        float value = 0;
        mixer.Get(name, value);
        return value;
    };
    OptionsValueContainer options;
    struct Row { void (OptionsValueContainer::*set)(float); const char* name; float decibels, then; };
    using Options = OptionsValueContainer;
    // Full volume ends at -0.001 instead of 0, and music below -20 drops to the mute value of -80.
    // The same -16 mutes the effects but passes for the vocals, so their lower limits differ.
    // Music is read from two groups because one setter serves both.
    for (const Row& row : {Row{&Options::SetMusicVolume, names[1], 0, -0.001f}, {&Options::SetMusicVolume, names[4], -20, -20},
                           {&Options::SetMusicVolume, names[1], -20.5f, -80}, {&Options::SetSfxAndVocalsVolume, names[2], -16, -80},
                           {&Options::SetVocalsVolume, names[3], -16, -16}, {&Options::SetMasterVolume, names[0], -5, -5}}) {
        (options.*row.set)(row.decibels);
        EXPECT_EQ(level(row.name), row.then) << row.name;
    }
    options.SetSoundToggle(false);
    EXPECT_EQ(options.m_ResetMasterVolume, -5);
    // A volume chosen while the sound is off is kept for later: the mixer stays at -80 and jumps
    // to -3, not to the former -5, once the sound is back.
    options.SetMasterVolume(-3);
    EXPECT_EQ(level("Master"), -80);
    options.SetSoundToggle(true);
    EXPECT_EQ(level("Master"), -3);
    options.SetVibrationToggle(false);
    EXPECT_EQ(VibrationManager::VibrationStrength(), 0);

    // Muting through the first options gives the mixer a value that the second ones would visibly
    // change. Reading leaves it at -80, and Initialize then applies everything.
    options.SetSoundToggle(false);
    OptionsValueContainer other;
    other.m_MusicVolume = -4;
    other.OnAfterDeserialize();
    EXPECT_EQ(level("Master"), -80) << "reading options does not apply them";
    other.Initialize();
    EXPECT_EQ(level("Master"), -0.001f);
    EXPECT_EQ(level("OptionsMusic_1"), -4);
}

TEST_F(UserProfileTest, StatisticsKnowRecordsByNumber) {
    // Statistics are stored under these numbers, so a different hash would lose the counts of
    // existing saves. The last text is an accented letter followed by a 1, as the escape takes
    // exactly four digits.
    const std::pair<const char*, std::int32_t> rows[] = {{"", 371857150}, {"PLAYER", 265443035}, {"\u00e91", -1467239248}};
    for (auto [text, number] : rows) EXPECT_EQ(StatisticsHash(text), number) << text;
    StatisticsIDHelper helper;
    helper.IDContainers.resize(3);
    // Two containers share an id but just the first has a name; the lookup must return that one.
    // UpdateHashIDs has to run before any lookup by number.
    helper.IDContainers[1].DBID = helper.IDContainers[2].DBID = "gun";
    helper.IDContainers[1].Name = "Gun";
    helper.UpdateHashIDs();
    EXPECT_EQ(helper.GetNameByID(StatisticsHash("gun")), "Gun");
    EXPECT_EQ(helper.GetDbIDbyID(5), "NONE");
    EXPECT_EQ(helper.GetHashIDbyDbID("gun"), StatisticsHash("gun"));
    EXPECT_EQ(helper.GetHashIDbyDbID("ray"), -1);
}

} // namespace

/*
 * Checks that saves in older formats are converted or refused. The binary one is loaded through
 * the user's profile, which writes it back as text and keeps the original beside it; damaged
 * variants go straight to the updater. The XML save is handled by its own manager, whose container
 * must survive files it cannot read.
 */
#include "save/previous/VOldUpdater.h"

#include "core/types/SkillLabel.h"
#include "save/previous/OldSave.h"
#include "engine/base/Files.h"
#include "save/profile/SaveText.h"
#include "save/profile/UserProfile.h"
#include "save/xml/SaveDataManager.h"
#include "support/SceneTest.h"

using namespace Vask;

namespace {

class OldSaveTest : public SceneTest {
protected:
    ~OldSaveTest() override { engine::RemovePath(engine::DataFolder()); }

    const std::string path = engine::JoinPath(engine::DataFolder(), "ryvex_savegame_0.ryvex");
    std::string reason;
};

TEST_F(OldSaveTest, IsReadAndConvertedOnce) {
    engine::WriteFileWhole(path, OldSave::Sample());
    UserProfile* user = Make<UserProfile>();
    // The first pass reads the binary file and converts it, the second reads the text written by
    // the first. The same expectations hold for both, so nothing may be lost in either step.
    for (const char* time : {"as it was", "converted"}) {
        SCOPED_TRACE(time);
        // Emptied so that the check below proves that this load has set it.
        user->selectedProfile = nullptr;
        user->Start(user->LoadPlayerData(0));
        Step(2);
        ASSERT_TRUE(user->selectedProfile);
        SaveProfile& profile = *user->selectedProfile;
        ASSERT_EQ(profile.campaignSaveData.size(), 2u);
        const CampaignSaveData &allies = *profile.campaignSaveData[0], &axis = *profile.campaignSaveData[1];
        EXPECT_EQ(profile.currentCampaign.get(), &axis);
        // The old save has one number of coins for the whole profile. Its 7 go to the campaign
        // being played, and the other one has 3.
        EXPECT_EQ(std::pair(allies.upgradeCoins, axis.upgradeCoins), std::pair(3, 7));
        EXPECT_EQ(std::pair(allies.prologPlayed, axis.prologPlayed), std::pair(true, false));
        // The single old difficulty, too, goes to the played campaign, and the allied one stays at
        // NONE.
        EXPECT_EQ(std::pair(profile.selectedDifficultyAlly, profile.selectedDifficultyAxis), std::pair(GameDifficulty::NONE, GameDifficulty::NORMAL));
        EXPECT_EQ(axis.collectedMedals, 901);
        ASSERT_EQ(allies.levelSaveData.size(), 2u);
        EXPECT_EQ(allies.levelSaveData[1].levelIdentity, "one");
        EXPECT_EQ(allies.levelSaveData[1].curHighestDifficulty, GameDifficulty::NORMAL);
        const SkillSaveData* skill = user->GetSpecificSkillSaveData(WINGMAN_NAME::IVRA_TELFORD, SkillLabel::DASH);
        // The sample has no member for the trigger value, so -1 shows what a missing one becomes.
        EXPECT_TRUE(skill && skill->skillUnlocked && skill->skillAutoTriggerValueIndex == -1);
        EXPECT_EQ(profile.statistics.KilledAircraftTypes[-5], 9);
        EXPECT_EQ(profile.statistics.BossKills["T_BOSS"], 2);
        EXPECT_EQ(profile.statistics.MissionsAccomplishedByMissionType[MissionType::War], 4);
        EXPECT_EQ(profile.statistics.TotalPlaytime, 75.5);
        EXPECT_EQ(profile.optionsValues.m_MusicVolume, -6);
        EXPECT_FALSE(profile.optionsValues.m_VibrationToggle);
        EXPECT_EQ(profile.optionsValues.internalLanguae, Languages::GERMAN);
        EXPECT_TRUE(profile.hardModeUnlocked);
        EXPECT_FALSE(VOldUpdater::IsOldSaveData(*engine::ReadFile(path)));
        // On the second pass this also shows that the copy was not replaced by the converted text.
        EXPECT_EQ(engine::ReadFile(path + ".old"), OldSave::Sample());
    }
}

TEST_F(OldSaveTest, WhatIsForeignOrDamagedIsRefusedOrMakesASave) {
    EXPECT_FALSE(VOldUpdater::UpgradeSaveData(OldSave::Sample("System.Diagnostics.Process"), reason));
    EXPECT_NE(reason.find("'System.Diagnostics.Process'"), reason.npos);
    EXPECT_FALSE(VOldUpdater::UpgradeSaveData(OldSave::Endless(), reason));

    const std::string sample = OldSave::Sample();
    std::mt19937 random(1);
    int readable = 0;
    // A damaged save may still convert, with odd values in it. The text made from such a profile
    // must be readable again; that is checked for the first 99, while the rest merely have to
    // convert or be refused without a crash.
    for (int round = 0; round < FuzzRounds(); ++round)
        if (const auto profile = VOldUpdater::UpgradeSaveData(Damaged(sample, random), reason); profile && ++readable < 100) {
            EXPECT_TRUE(FromSaveText(ToSaveText(*profile), reason)) << "round " << round << ": " << reason;
        }
    // If no damaged save could be read, the check in the loop would not have run at all.
    EXPECT_GT(readable, 0);
}

TEST_F(OldSaveTest, TheXmlSaveComesBackAndOutlastsNonsense) {
    auto* manager = Make<SaveData::SaveDataManager>();
    manager->Create<SaveData::XmlSaveDataSerailizer, SaveData::DefaultSaveDataIO>();
    // A reference into the manager's container, so the loads below have to fill this same
    // container.
    auto& players = manager->TemporarySaveDataContainer().players;
    players = {{3, 40}, {5, 60}};
    manager->RequestSave();
    const std::string file = engine::JoinPath(engine::DataFolder(), "saveData.dat"), text = *engine::ReadFile(file);
    EXPECT_TRUE(text.starts_with("<SaveDataContainer>\n  <players>"));
    players.clear();
    // The order matters. The list is empty before the first text, which loads despite the zero
    // bytes at its end; the foreign and the cut one must then leave the two players as they are.
    for (const std::string& bytes : {text + std::string(9, '\0'), std::string("<Other/>"), text.substr(0, 40)}) {
        engine::WriteFileWhole(file, bytes);
        manager->RequestLoad();
        ASSERT_EQ(players.size(), 2u);
        EXPECT_EQ(players[1].medals, 60);
    }
}

} // namespace

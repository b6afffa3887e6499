/*
 * Checks the text form of a save: what is written, that it reads back unchanged, and how edited or
 * absurd values are treated. Most tests write the same filled profile, replace a piece of its
 * text, read it and compare either members or the text written anew. Reading repairs a bad value
 * where it can and does not refuse the whole save for it.
 */
#include "save/profile/SaveText.h"

#include "core/types/SkillLabel.h"
#include "save/profile/SaveProfile.h"
#include "support/SceneTest.h"

#include <gmock/gmock.h>

using namespace Vask;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

namespace {

class SaveTextTest : public SceneTest {
protected:
    static SaveProfile Played() {
        SaveProfile profile;
        for (CampaignFaction faction : {CampaignFaction::ALLIES, CampaignFaction::AXIS}) {
            auto campaign = std::make_shared<CampaignSaveData>();
            campaign->campaign = faction;
            campaign->playerLevel = 12;
            LevelSaveData level{.levelIdentity = "9c236887-b7f3-48a0-9f1e-268127527278", .highScore = 123456, .isUnlocked = true};
            campaign->levelSaveData = {level, level};
            profile.campaignSaveData.push_back(campaign);
        }
        // The same object as in the list, not a copy. In the text it is marked &o0 there and
        // referred to as *o0 here.
        profile.currentCampaign = profile.campaignSaveData[1];
        profile.selectedDifficultyAxis = GameDifficulty::HARD;
        // Without quotes, this id would read as a number, and "true" below as a bool.
        profile.wingmanSaveData = {{"1e5", CampaignFaction::AXIS, WINGMAN_NAME::LISBET_MORROW, {{SkillLabel::DASH, true, 2, 1, 3}, {}}}};
        profile.aircraftSaveData = {{.aircraftIdentity = "true", .allowedCampaigns = {CampaignFaction::AXIS, CampaignFaction::ALLIES}}};
        Achievement& achievement = profile.achievements.emplace_back();
        achievement.Identifier = "a: b # c";
        // A quote, a backslash, a line break and a letter beyond ASCII, which the writer has to
        // escape or keep intact.
        achievement.PlatformIdentifier = "\"\\\n\u00e9";
        profile.statistics.MaxDamage = 0.1f;
        // The largest 64-bit number would not survive a detour through a double, and the third
        // below comes back the same just if enough digits are written.
        profile.statistics.TotalDamage = ~0ull;
        profile.statistics.TotalPlaytime = 1 / 3.0;
        profile.statistics.KilledAircraftTypes[-1803461041] = 7;
        profile.statistics.BossKills["T_BOSS: \"one\""] = 2;
        profile.statistics.MissionsAccomplishedByMissionType[MissionType::Stealth] = 3;
        profile.optionsValues.m_MusicVolume = -7.25f;
        profile.optionsValues.SetMasterVolume(0);
        profile.optionsValues.SetSfxAndVocalsVolume(0);
        profile.optionsValues.SetVocalsVolume(-90);
        profile.optionsValues.internalLanguae = Languages::JAPANESE;
        profile.unlockedDifficulties = {GameDifficulty::EASY, GameDifficulty::NORMAL};
        profile.shownTutorialBoxes = {TutorialType::HINDRANCES};
        profile.aircraftHintShown = true;
        return profile;
    }

    static std::shared_ptr<SaveProfile> Read(const std::string& text) {
        std::string reason;
        auto profile = FromSaveText(text, reason);
        EXPECT_TRUE(profile) << reason;
        return profile;
    }

    // Replaces the first occurrence, which for a campaign member is the allied one. If the text is
    // not found, the expectation names it and replace then throws, so a stale search text cannot
    // pass unnoticed.
    static std::string Replaced(std::string text, std::string_view what, std::string_view with) {
        const std::size_t at = text.find(what);
        EXPECT_NE(at, text.npos) << what;
        return text.replace(at, what.size(), with);
    }
};

TEST_F(SaveTextTest, ComesBackAsItWas) {
    const std::string text = ToSaveText(Played());
    auto profile = Read(text);
    // Comparing the two texts covers every member that is written, without naming them one by one.
    EXPECT_EQ(ToSaveText(*profile), text);
    EXPECT_EQ(profile->currentCampaign, profile->campaignSaveData[1]) << "one and the same";
    EXPECT_EQ(profile->statistics.BossKills, Played().statistics.BossKills);
    EXPECT_EQ(profile->achievements[0].PlatformIdentifier, Played().achievements[0].PlatformIdentifier);
    EXPECT_EQ(profile->wingmanSaveData[0].wingmanAircraftID, "1e5") << "a text stays a text, though it looks like a number";
}

TEST_F(SaveTextTest, LooksLikeThis) {
    const std::string text = ToSaveText(Played());
    // The line breaks and spaces in these parts also fix the indentation and which member follows
    // which.
    for (const char* part : {
             "wingmanSaveData:\n- wingmanAircraftID: \"1e5\"\n  wingmanFaction: 1 # AXIS\n",
             "- campaign: 0 # ALLIES\n", "- &o0\n  campaign: 1 # AXIS\n  collectedMedals: 0\n", "\ncurrentCampaign: *o0\n",
             "\n  KilledAircraftTypes:\n    -1803461041: 7\n", "\n  KilledWithWeapon: {}\n", "\n    DORRAN_QUILL: 0\n",
             "\n  MaxDamage: 0.1\n  MaxDamageDone: 8 # _MAX\n", "\n  ShortestWarMission: 666666666\n",
             "\nmSelectedGameDifficulty: 2 # HARD\nselectedDifficultyAlly: -1 # NONE\nselectedDifficultyAxis: 2 # HARD\n",
             "\noptionsValues:\n  MasterVolume: -0.001\n", "\n  selectedLanguage: 5 # JAPANESE\n",
             "\nunlockedDifficulties:\n- 0 # EASY\n- 1 # NORMAL\n", "\nshownGameplayInfoLabels: []\n", "\naircraftHintShown: true\n"})
        EXPECT_THAT(text, HasSubstr(part));
    // Members such as m_MusicVolume are written without their prefix.
    EXPECT_THAT(text, Not(HasSubstr("m_")));
}

TEST_F(SaveTextTest, FollowsWhatPeopleHaveChanged) {
    const std::string text = ToSaveText(Played());
    EXPECT_EQ(Read(Replaced(text, "selectedDifficultyAlly: -1 # NONE", "selectedDifficultyAlly: 2"))->selectedDifficultyAlly, GameDifficulty::HARD);
    // A member that the reader does not know is skipped, and it is gone from the text written
    // afterwards.
    EXPECT_EQ(ToSaveText(*Read("fromTomorrow: {a: [1, 2]}\n" + text)), text);

    // Without its line, the current campaign becomes the first one. The missing allied difficulty
    // is then taken from mSelectedGameDifficulty, which is HARD in this text.
    auto profile = Read(Replaced(Replaced(text, "currentCampaign: *o0\n", ""), "selectedDifficultyAlly: -1 # NONE\n", ""));
    EXPECT_EQ(profile->currentCampaign, profile->campaignSaveData[0]);
    EXPECT_EQ(profile->selectedDifficultyAlly, GameDifficulty::HARD) << "the selected difficulty counts for the current campaign";
}

TEST_F(SaveTextTest, TakesNothingThatCouldHarm) {
    struct Row { const char* written; const char* instead; const char* then; };
    // Gives the text to replace, what to put there and what must be written after reading. Numbers
    // beyond a limit are brought back to it: level 2000000000 becomes 145. An infinite offset
    // becomes 0.75 and an unknown language becomes 0, while an unknown difficulty or an empty
    // campaign drops out of its list. In the last row the old statistics end up under an unknown
    // name, so the section starts again from zero.
    const Row rows[] = {
        {"playerLevel: 12", "playerLevel: 2000000000", "playerLevel: 145\n"},
        {"upgradeCoins: 3", "upgradeCoins: 2147483647", "upgradeCoins: 1000000000\n"},
        {"MusicVolume: -7.25", "MusicVolume: .nan", "MusicVolume: -80\n"},
        {"PlayerOffset: 0.75", "PlayerOffset: .inf", "PlayerOffset: 0.75\n"},
        {"selectedLanguage: 5", "selectedLanguage: 77", "selectedLanguage: 0 # ENGLISH\n"},
        {"- 0 # EASY", "- 12345", "unlockedDifficulties:\n- 1 # NORMAL\n"},
        {"campaign: 1 # AXIS", "campaign: 0", "currentCampaign: *o0\n"},
        {"- campaign: 0", "-\n- campaign: 0", "- campaign: 0 # ALLIES\n"},
        {"statistics:\n", "statistics: 5\nother:\n", "\nstatistics:\n  KilledAircraftsCount: 0\n"},
    };
    for (const Row& row : rows) EXPECT_THAT(ToSaveText(*Read(Replaced(ToSaveText(Played()), row.written, row.instead))), HasSubstr(row.then));
}

} // namespace

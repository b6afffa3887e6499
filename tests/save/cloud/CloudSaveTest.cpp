/*
 * Sends cloud save requests and checks their answers, then checks how a downloaded save takes the
 * place of the player's own. Requests run as routines on the user's profile object, and their
 * handlers add to one list of results in order of arrival. The later tests work on the save file
 * itself: they replace it, damage it, load it or bring the replaced save back. After a
 * replacement, saving has no effect until the profile is loaded again.
 */
#include "save/cloud/CloudSave.h"

#include "engine/base/Files.h"
#include "save/cloud/CloudSaveUtil.h"
#include "save/previous/OldSave.h"
#include "save/profile/SaveText.h"
#include "save/profile/UserProfile.h"
#include "support/SceneTest.h"

#include <thread>

using namespace Vask;
using enum CloudSave::ResultCode;

namespace {

class CloudSaveTest : public SceneTest {
protected:
    CloudSaveTest() {
        profile.campaignSaveData = {profile.currentCampaign = std::make_shared<CampaignSaveData>()};
        user->selectedProfile = std::make_shared<SaveProfile>(profile.Copy());
    }
    ~CloudSaveTest() override {
        // The profile goes first: destroying it can still complete a save, which would write into
        // a folder already removed.
        engine::DestroyNow(user->object);
        engine::RemovePath(engine::DataFolder());
    }

    void Ask(engine::Routine (*request)(CloudSave::Handler)) { user->Start(request([this](CloudSave::Result result) { results.push_back(result); })); }
    static std::string InData(const char* name) { return engine::JoinPath(engine::DataFolder(), name); }

    SaveProfile profile;
    UserProfile* user = Make<UserProfile>();
    std::vector<CloudSave::Result> results;
};

TEST_F(CloudSaveTest, KeepsASaveAndItsSummary) {
    Ask(CloudSave::Refresh);
    EXPECT_FALSE(CloudSave::DataExists());

    // Together 90061 seconds, which is one day and 3661 seconds. The summary adds both times and
    // leaves out the day: 01:01:01.
    profile.statistics.TotalPlaytime = 90000;
    profile.axisStatistics.TotalPlaytime = 61;
    profile.currentCampaign->collectedMedals = 100;
    for (const auto& [chapter, episode] : {std::pair(1, 1), {5, 5}, {6, 1}, {1, 0}}) {
        LevelSaveData& level = profile.currentCampaign->levelSaveData.emplace_back();
        std::tie(level.levelChapter, level.levelEpisode, level.curHighestDifficulty) = std::tuple(chapter, episode, GameDifficulty::HARD);
    }
    CloudSave::SetMetaData(CloudSaveUtil::GenerateMetaSavegame(profile));
    CloudSave::SetSaveData("a save");
    Ask(CloudSave::Save);
    Ask(CloudSave::Refresh);
    EXPECT_EQ(CloudSave::GetSaveData(), "a save");
    CloudSave::MetaData summary = CloudSave::GetMetaData();
    EXPECT_EQ(summary.Size(), 13u);
    for (const auto& [key, value] : {std::pair("Playtime", "01:01:01"), {"ALLIES_Level_Percentage", "0.50"}, {"ALLIES_Hard_Medals", "2"}, {"AXIS_Level", "0"}})
        EXPECT_EQ(summary[key], value) << key;
    EXPECT_LT(abs(CloudSave::GetModifiedTime() - std::chrono::system_clock::now()), std::chrono::hours(1));

    // The value holds equals signs and line breaks. One entry comes back, with "1" as its value:
    // the line without a sign vanishes, and the later a=3 does not replace the first.
    CloudSave::SetMetaData({{"a", "1=2\nno sign\n\na=3"}});
    Ask(CloudSave::Save);
    EXPECT_EQ(CloudSave::GetMetaData().Size(), 1u);
    EXPECT_EQ(CloudSave::GetMetaData()["a"], "1");

    Ask(CloudSave::Delete);
    EXPECT_FALSE(CloudSave::DataExists());
    // Refresh, Save, Refresh, Save and Delete make five; the first refresh succeeds although there
    // is no data yet.
    EXPECT_EQ(std::ranges::count(results, SUCCESS, &CloudSave::Result::ResultCode), 5);
}

TEST_F(CloudSaveTest, ALateFailureArrivesAndASecondRequestIsRefused) {
    engine::WriteFileWhole(InData("cloud/service.txt"), "save 201\nnative 255\ndelay 300\n");
    Ask(CloudSave::Save);
    Ask(CloudSave::Save);
    // The answer needs real time as well as frames. After 2000 waits of 10 ms, some 20 seconds, a
    // lost answer fails the test instead of hanging it.
    for (int wait = 0; results.size() < 2 && wait < 2000; ++wait, Step()) std::this_thread::sleep_for(std::chrono::milliseconds(10));
    ASSERT_EQ(results.size(), 2u);
    // The second request is refused at once, so its result comes before the answer to the first.
    EXPECT_EQ(results[0].ResultCode, UNKNOWN_ERROR);
    EXPECT_TRUE(log.Has(engine::LogLevel::Error, "Already saving!"));
    EXPECT_EQ(std::pair(results[1].ResultCode, results[1].NativeCode), std::pair(QUOTA_EXCEEDED, 255));
    EXPECT_FALSE(engine::FileExists(InData("cloud/save.bin")));
}

TEST_F(CloudSaveTest, OnlyASaveReplacesTheSaveAndNothingIsWrittenOverIt) {
    user->SaveProfileData(0);
    Step(2);
    const std::string own = user->ReadSaveFile().value();
    profile.currentCampaign->upgradeCoins = 42;
    const std::string other = ToSaveText(profile), packed = CloudSave::Compress(other);

    EXPECT_FALSE(CloudSave::Decompress(CloudSave::Compress(std::string(UserProfile::largestSave + 1, 'x'))));
    for (const std::string& nonsense : {std::string(), other.substr(0, other.size() / 2), OldSave::Endless()}) EXPECT_FALSE(user->ReplaceSaveFile(nonsense));
    std::mt19937 random(2);
    for (int round = 0; round < FuzzRounds(); ++round) {
        // Damaged data is either refused, in which case value_or supplies the original, or it
        // unpacks to exactly the original. A different text would be a wrong save taken for a good
        // one.
        EXPECT_EQ(CloudSave::Decompress(Damaged(packed, random)).value_or(other), other);
        std::string reason;
        if (round % 10 == 0) FromSaveText(Damaged(other, random), reason);
    }
    EXPECT_EQ(user->ReadSaveFile(), own);

    // This save is asked for but gets no frame before the replacement, and the next one is asked
    // for after it. Neither may write over the downloaded text.
    user->SaveProfileData(0);
    ASSERT_TRUE(user->ReplaceSaveFile(other));
    user->SaveProfileData(0);
    Step(5);
    EXPECT_EQ(user->ReadSaveFile(), other);
    EXPECT_EQ(engine::ReadFile(InData("ryvex_savegame_0.ryvex.before")), own);

    user->LoadPlayerDataSync(0);
    // Compares 42 first and then raises it to 43, so that the next save differs from the
    // downloaded one.
    EXPECT_EQ(user->selectedProfile->currentCampaign->upgradeCoins++, 42);
    user->SaveProfileData(0);
    Step(2);
    EXPECT_NE(user->ReadSaveFile(), other) << "it saves again";
}

TEST_F(CloudSaveTest, WhatGetsDamagedAfterADownloadIsNotWhatItHasReplaced) {
    // Two saves leave an older one of the player's own behind, and a load after the damage must
    // not fall back to that.
    for (int save = 0; save < 2; ++save) {
        user->SaveProfileData(0);
        Step(5);
    }
    profile.currentCampaign->upgradeCoins = 42;
    const std::string fromCloud = ToSaveText(profile);
    const std::pair<int, std::function<bool()>> ways[] = {
        {42, [&] { return user->ReplaceSaveFile(fromCloud); }},
        {3, [&] { return user->BringReplacedSaveBack(); }},
        {7, [&] { return user->ReplaceSaveFile(OldSave::Sample()); }},      // from the version before this one
    };
    // The order matters: the second way brings back the save with 3 coins that the first has
    // replaced. Coins tell the saves apart.
    for (const auto& [coins, replace] : ways) {
        ASSERT_TRUE(replace());
        engine::WriteFileWhole(InData("ryvex_savegame_0.ryvex"), "half a sa");
        user->LoadPlayerDataSync(0);
        EXPECT_EQ(user->selectedProfile->currentCampaign->upgradeCoins, coins);
    }
}

TEST_F(CloudSaveTest, OfAllThatDownloadsReplaceTheOneWithMostPlayTimeCanComeBack) {
    const std::string fromCloud = ToSaveText(profile);
    const auto coins = [&] { return user->selectedProfile->currentCampaign->upgradeCoins; };
    for (const int hours : {5, 40, 1}) {
        user->selectedProfile->statistics.TotalPlaytime = 3600 * hours;
        user->selectedProfile->currentCampaign->upgradeCoins = hours;
        user->SaveProfileData(0);
        Step(5);
        ASSERT_TRUE(user->ReplaceSaveFile(fromCloud));
        user->LoadPlayerDataSync(0);
        EXPECT_EQ(coins(), 3);
    }
    // The save with 40 hours is kept although one with 1 hour was replaced after it. Bringing it
    // back sets the download aside in turn, so the second call returns the 3 coins.
    for (const int there : {40, 3}) {
        ASSERT_TRUE(UserProfile::ReadReplacedSave());
        ASSERT_TRUE(user->BringReplacedSaveBack());
        user->LoadPlayerDataSync(0);
        EXPECT_EQ(coins(), there) << "the two saves change places";
    }
}

} // namespace

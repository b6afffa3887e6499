#include "engine/base/Text.h"
#include "save/profile/SaveProfile.h"
#include "save/profile/SaveText.h"

#include <benchmark/benchmark.h>

using namespace Vask;

namespace {

/// Returns a profile as full as after both campaigns.
const SaveProfile& FullProfile() {
    static const SaveProfile full = [] {
        SaveProfile profile;
        for (CampaignFaction faction : {CampaignFaction::ALLIES, CampaignFaction::AXIS}) {
            auto campaign = std::make_shared<CampaignSaveData>();
            campaign->campaign = faction;
            campaign->levelSaveData.resize(26);
            for (LevelSaveData& level : campaign->levelSaveData) level.levelIdentity = "9c236887-b7f3-48a0-9f1e-268127527278";
            profile.campaignSaveData.push_back(campaign);
        }
        profile.currentCampaign = profile.campaignSaveData[0];
        profile.wingmanSaveData.resize(8);
        for (WingmanSaveData& wingman : profile.wingmanSaveData) wingman.wingmanSkillsSaveData.resize(30);
        profile.aircraftSaveData.resize(40);
        profile.achievements.resize(30);
        for (StatisticsData* statistics : {&profile.statistics, &profile.axisStatistics}) {
            for (int i = 0; i < 200; ++i) statistics->KilledAircraftTypes[i * 7919] = statistics->KilledWithWeapon[i * 104729] = i;
            for (int i = 0; i < 26; ++i) statistics->LevelsPlayedCount[engine::ToText("9c236887-b7f3-48a0-9f1e-", i)] = i;
        }
        return profile;
    }();
    return full;
}

/// Measures how long a save delays the frame in which it begins: the profile is copied in that frame.
void copy_profile(benchmark::State& state) {
    for (auto _ : state) benchmark::DoNotOptimize(FullProfile().Copy());
}

/// Measures the rest of a save, which another thread does: it turns the copied profile into text.
void write_profile(benchmark::State& state) {
    for (auto _ : state) benchmark::DoNotOptimize(ToSaveText(FullProfile()));
}

void read_profile(benchmark::State& state) {
    const std::string text = ToSaveText(FullProfile());
    std::string reason;
    for (auto _ : state) benchmark::DoNotOptimize(FromSaveText(text, reason));
    state.SetLabel(engine::ToText(text.size() / 1024, " KB"));
}

BENCHMARK(copy_profile)->Unit(benchmark::kMicrosecond);
BENCHMARK(write_profile)->Unit(benchmark::kMillisecond);
BENCHMARK(read_profile)->Unit(benchmark::kMillisecond);

} // namespace

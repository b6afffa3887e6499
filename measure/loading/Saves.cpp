/*
 * Measures copying a full profile, and reading it from save text, once into a `SaveProfile` and
 * once with yaml-cpp alone. All three use the one profile that `FullProfile` builds at its first
 * call. The two readers make their text before the loop, so that writing it is not timed.
 */
#include "engine/base/Text.h"
#include "save/profile/SaveProfile.h"
#include "save/profile/SaveText.h"

#include <benchmark/benchmark.h>

#include <yaml-cpp/yaml.h>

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
        // This shares the object of the list's first entry, the campaign of the allies, and is not
        // a second copy of it.
        profile.currentCampaign = profile.campaignSaveData[0];
        profile.wingmanSaveData.resize(8);
        for (WingmanSaveData& wingman : profile.wingmanSaveData) wingman.wingmanSkillsSaveData.resize(30);
        profile.aircraftSaveData.resize(40);
        profile.achievements.resize(30);
        for (StatisticsData* statistics : {&profile.statistics, &profile.axisStatistics}) {
            // The factors spread the keys far apart but keep them distinct, so each map gets 200
            // entries: i = 3 stores the value 3 under 23757 and 314187. The largest key, 199 *
            // 104729, still fits an int.
            for (int i = 0; i < 200; ++i) statistics->KilledAircraftTypes[i * 7919] = statistics->KilledWithWeapon[i * 104729] = i;
            for (int i = 0; i < 26; ++i) statistics->LevelsPlayedCount[engine::ToText("9c236887-b7f3-48a0-9f1e-", i)] = i;
        }
        return profile;
    }();
    return full;
}

/// A save delays the frame in which it begins only by this copy. Another thread writes it.
void CopyProfile(benchmark::State& state) {
    for (auto _ : state) benchmark::DoNotOptimize(FullProfile().Copy());
}

void ReadProfile(benchmark::State& state) {
    const std::string text = ToSaveText(FullProfile());
    std::string reason;
    for (auto _ : state) benchmark::DoNotOptimize(FromSaveText(text, reason));
}

// Stops at yaml-cpp's tree of nodes and fills no `SaveProfile` from it.
void ReadProfileAsYaml(benchmark::State& state) {
    const std::string text = ToSaveText(FullProfile());
    for (auto _ : state) benchmark::DoNotOptimize(YAML::Load(text));
}

BENCHMARK(CopyProfile)->Name("copying a full profile before it is saved");
BENCHMARK(ReadProfile)->Name("reading a full save")->Unit(benchmark::kSecond);
BENCHMARK(ReadProfileAsYaml)->Name("reading a full save: only the YAML, with yaml-cpp")->Unit(benchmark::kSecond);

} // namespace

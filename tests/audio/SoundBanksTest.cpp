/*
 * Writes small asset bundles with one sound bank each, loads them through the bundle manager and
 * checks which sound groups come and go with a level. Each test opens its bundles first, then runs
 * the handler's loading routine to its end and asks the sound engine for the groups by name. Rows
 * of the handler's own pool show whether a sound has found its group, and which one it plays while
 * a boss bank is loaded.
 */
#include "audio/SoundScene.h"
#include "content/AssetBundleManager.h"
#include "core/types/SoundFxLabel.h"
#include "database/events/EventData_Stage.h"
#include "database/levels/LevelData.h"
#include "engine/text/Utf.h"
#include "support/game/TestResources.h"

using namespace Vask;
using engine::Data;

namespace {

class SoundBanksTest : public SoundScene {
protected:
    // Returns a bundle with a sound bank whose only group has the bank's name.
    static TestBundle BankBundle(const std::string& name, const char* objectName = nullptr) {
        const Data groups = Data::List{Data(Data::Map{{"name", name}})};
        const Data sounds = Data::Map{{"SoundBank", Data(Data::Map{{"groups", groups}})}};
        // A given objectName changes only the scene object. The group inside keeps the bank's
        // name, which is how a test makes a bank that cannot be found.
        const Data object = Data::Map{{"name", objectName ? objectName : name.c_str()}, {"components", Data(Data::List{sounds})}};
        // Only master banks keep their plain name. DSG_BOSS_UFO becomes the scene
        // LEVEL_DSG_BOSS_UFO in the bundle basegame_sounds_dsgs_level_dsg_boss_ufo.
        const std::string scene = name.starts_with("DSG_MASTER") ? name : "LEVEL_" + name;
        return {"basegame_sounds_dsgs_" + engine::ToLower(scene),
                {{"Scenes/Sounds/" + scene + ".scene", "SceneAsset", Data(Data::Map{{"objects", Data(Data::List{object})}})}}};
    }
    void Open(std::vector<TestBundle> bundles) {
        // An empty resources bundle goes with every set. The content must be written before the
        // manager is made and loads it.
        bundles.push_back({"basegame_assets_resources", {}});
        WriteContent(bundles);
        Make<AssetBundleManager>()->LoadResourceBundles();
    }
    void Wait(Routine routine) {
        const RoutineHandle waiting = sounds->Start(std::move(routine));
        // The handle turns false when the routine has ended. A routine that hangs is given up
        // after 100 frames and fails the check below.
        for (int frame = 0; frame < 100 && waiting; ++frame) Step();
        EXPECT_FALSE(waiting) << "nobody waits for ever";
    }
    static void AddBoss(LevelData& level, const char* guid) {
        auto boss = std::make_shared<EventData_Boss>();
        boss->bossDataDBItemID = guid;
        LevelBlockElement element;
        element.event = std::make_shared<EventDataContainer>();
        element.event->eventData = boss;
        // Every boss gets a block of its own, so the order of the calls is the order in which the
        // level meets them.
        level.blocks.emplace_back().elements.push_back(element);
    }
    static bool IsThere(const char* group) { return engine::Sound::FindGroup(group); }
};

TEST_F(SoundBanksTest, ALevelBringsItsVoicesAndItsFirstBoss) {
    Open({BankBundle("DSG_AXIS_01_02"), BankBundle("DSG_AXIS_GENERAL"), BankBundle("DSG_BOSS_UFO"), BankBundle("DSG_BOSS_SHIP")});
    LevelData level;
    level.campaignSide = CampaignFaction::AXIS;
    // The minus sign does not show in the bank's name: chapter -1 and level 2 lead to
    // DSG_AXIS_01_02.
    level.chapterNumber = -1;
    level.levelNumber = 2;
    // This boss comes first in the level, so its bank is the one to be loaded. Swapping the two
    // calls would swap the expectations.
    AddBoss(level, "3b2b3169-da7b-47b2-b28f-8c5fa1afeddb");
    AddBoss(level, "cd2bf4dd-7763-4d92-bf2e-0a1118b2a8ee");
    Wait(sounds->InitializeLevelSoundsAsync(&level, false));
    EXPECT_TRUE(IsThere("DSG_AXIS_01_02") && IsThere("DSG_AXIS_GENERAL") && IsThere("DSG_BOSS_UFO"));
    EXPECT_FALSE(IsThere("DSG_BOSS_SHIP"));

    sounds->UnLoadSoundGroups(false);
    Step(2);
    EXPECT_FALSE(IsThere("DSG_AXIS_01_02") || IsThere("DSG_BOSS_UFO"));
    EXPECT_TRUE(IsThere("DSG_AXIS_GENERAL")) << "the side's voices stay";

    level.blocks.clear();
    AddBoss(level, "nobody");
    // An unknown boss is reported by the call itself and not by a later step of the routine, so
    // nothing has to be run here.
    EXPECT_THROW((void)sounds->InitializeLevelSoundsAsync(&level, false), std::runtime_error);
}

TEST_F(SoundBanksTest, RecordsFindTheirGroupsOnceTheBankIsThere) {
    Open({BankBundle("DSG_WEATHER")});
    AddRow(SoundFxLabel::WeatherRainLight, "DSG_WEATHER");
    Begin();
    // The row names a group that does not exist yet. It stays without one until the bank is
    // loaded, and then finds it with no further call.
    EXPECT_FALSE(sounds->soundFxPool[0].soundFx.isInitialized);
    Wait(sounds->LoadSoundGroup(SoundGroup::WEATHER, true));
    EXPECT_TRUE(sounds->soundFxPool[0].soundFx.isInitialized);
}

TEST_F(SoundBanksTest, ABossHasItsOwnTakeOnASoundAsLongAsItIsThere) {
    Open({BankBundle("DSG_BOSS_UFO")});
    // The scene's own bank has a group of the same name as the boss bank, so there are two takes
    // to choose from.
    AddGroup("DSG_BOSS_UFO", 1);
    AddRow(SoundFxLabel::BossExplosion, "DSG_BOSS_UFO");
    Begin();
    // This refers to the row's own field, so it shows every later change. The plain pointer below
    // keeps the first group for comparison.
    const Ref<engine::SoundGroup>& played = sounds->soundFxPool[0].soundFx.startSoundGroup;
    const engine::SoundGroup* usual = played.Get();
    ASSERT_TRUE(usual);
    Wait(sounds->LoadSoundGroup(SoundGroup::BOSS_UFO, true));
    EXPECT_TRUE(played && played.Get() != usual);
    sounds->UnLoadSoundGroups(false);
    // No frame passes before this check, so the row must have its usual group back as soon as the
    // unloading call returns.
    EXPECT_EQ(played.Get(), usual);
}

TEST_F(SoundBanksTest, ABadBankHoldsNobodyUp) {
    Open({BankBundle("DSG_BOSS_UFO", "Something else")});
    Wait(sounds->LoadSoundGroup(SoundGroup::BOSS_UFO, false));
    EXPECT_TRUE(log.Has(engine::LogLevel::Error, "DSG NOT FOUND: DSG_BOSS_UFO"));

    // A bank that is still loading when the level ends is unloaded at the end of the next one.
    const RoutineHandle loading = sounds->Start(sounds->LoadSoundGroup(SoundGroup::BOSS_UFO, false));
    sounds->UnLoadSoundGroups(false);
    // The bank is unloaded while its routine still runs, and the routine must come to its end all
    // the same.
    for (int frame = 0; frame < 100 && loading; ++frame) Step();
    EXPECT_FALSE(loading);
    sounds->UnLoadSoundGroups(false);
}

} // namespace

/*
 * Checks how the bundle index is read and how the manager opens, shares and closes bundles. The
 * tests write small bundles into a temporary folder, ask the manager for them and compare the
 * number of open bundles and the logged errors with what they expect. Loads that run as routines
 * get on only while frames are stepped, so the number of steps decides whether a test looks at a
 * load half way or at its end.
 */
#include "content/ContentTest.h"

#include "content/AssetReference.h"
#include "content/DLCUtil.h"
#include "engine/base/Files.h"

using namespace Vask;
using engine::LogLevel;
using enum AssetBundleLifecycleMode;

TEST_F(ContentTest, TheIndexKnowsBundlesAssetsAndContents) {
    const char* text = R"(
manifests:
  basegame_a: {CRC: 4294967295, Assets: [Assets/A.asset], Guids: [ga], Dependencies: [basegame_b], added: 1}
  basegame_b: {}
dlcToBundleMapping: {0: [basegame_a, basegame_b], 3: [aircraftpack01_c]}
bundles: [old]
guidToPathMapping: {old: old}
later: [1]
)";
    const std::optional<BundleContent> index = BundleContent::Read(text, "index");
    ASSERT_TRUE(index);
    EXPECT_EQ(index->GetAllBundles(), (std::vector<std::string>{"basegame_a", "basegame_b"}));
    // This is the largest number that 32 unsigned bits can hold, so reading it as a signed number
    // would fail here.
    EXPECT_EQ(index->GetManifest("basegame_a")->CRC, 4294967295u);
    EXPECT_EQ(*index->GuidToAssetPath("ga"), "Assets/A.asset");
    EXPECT_EQ(*index->GetBundleForAsset("Assets/A.asset"), "basegame_a");
    // This bundle stands only in the mapping and has no manifest. It is therefore found by its
    // content but is not among the bundles listed above.
    EXPECT_EQ(index->GetBundlesForDLC(DLC::AIRCRAFTPACK01)->size(), 1u);
    EXPECT_EQ(index->GetDLCForBundle("aircraftpack01_c"), DLC::AIRCRAFTPACK01);

    // A bundle that no content claims counts as part of the base game.
    EXPECT_EQ(index->GetDLCForBundle("unknown"), DLC::BASE_GAME);
    // The name "old" occurs only under keys that the reader does not use. They must add nothing
    // and must not be logged either.
    EXPECT_FALSE(index->GetManifest("old"));
    EXPECT_FALSE(index->GuidToAssetPath("old"));
    EXPECT_FALSE(index->GetBundleForAsset("old"));
    EXPECT_FALSE(index->GetBundlesForDLC(DLC::AXIS_DLC));
    EXPECT_TRUE(log.Lines().empty());
}

TEST_F(ContentTest, ABrokenIndexIsToldOnceAndHoldsNothing) {
    // In order: YAML that is never closed, a text that is no map, two assets with one guid, a guid
    // in two bundles, an asset in two bundles, and a bundle in two contents.
    const char* broken[] = {
        "manifests: [",
        "just words",
        "manifests: {a: {Assets: [x, y], Guids: [g]}}",
        "manifests: {a: {Assets: [x], Guids: [g]}, b: {Assets: [y], Guids: [g]}}",
        "manifests: {a: {Assets: [x], Guids: [g]}, b: {Assets: [x], Guids: [h]}}",
        "dlcToBundleMapping: {0: [a], 1: [a]}",
    };
    engine::CreateFolder((folder / "AssetBundles").string());
    for (const char* text : broken) {
        log.Clear();
        EXPECT_FALSE(BundleContent::Read(text, "index")) << text;
        EXPECT_EQ(log.Count(LogLevel::Error), 1) << text;
    }
    log.Clear();
    EXPECT_TRUE(BundleContent::Instance().GetAllBundles().empty());     // there is no index file, which is logged as an error
    EXPECT_FALSE(Manager().AssetBundleExists("assets_scenes"));
    // The log was cleared before the two questions above, so both together may report the absent
    // index only once.
    EXPECT_EQ(log.Count(LogLevel::Error), 1);
}

TEST_F(ContentTest, ContentsHaveTheirNamesAndFolders) {
    EXPECT_EQ(DLCUtil::DLCs(true), (std::vector{DLC::BASE_GAME, DLC::AXIS_DLC, DLC::AIRCRAFTPACK01}));
    EXPECT_EQ(DLCUtil::DLCs(false), (std::vector{DLC::AXIS_DLC, DLC::AIRCRAFTPACK01}));
    EXPECT_EQ(DLCUtil::DLCResourcePath(DLC::AXIS_DLC), "Assets/DLC/AxisCampaign/Resource");
    // Everything up to the resource folder is cut off, and so is the extension, which turns this
    // path into "Database/Gun". A content's own resource folder is treated alike.
    EXPECT_EQ(DLCUtil::AssetToResourcePath("Assets/Resource/Database/Gun.asset"), "Database/Gun");
    EXPECT_EQ(DLCUtil::AssetToResourcePath("Assets/DLC/AxisCampaign/Resource/Gun.prefab"), "Gun");
    // The numbers of the contents have a gap at 2, and a number without a content throws instead
    // of giving an empty name.
    EXPECT_THROW(DLCUtil::DLCName(DLC(2)), std::exception);
    EXPECT_TRUE(DLCUtil::IsDLCInstalled(DLC::AXIS_DLC));
    EXPECT_FALSE(DLCUtil::IsDLCInstalled(DLC::BASE_GAME, DLCInstallationType::DOWNLOADED));
    EXPECT_EQ(DLCUtil::DLCStreamingAssetsPath(DLC::AXIS_DLC), folder.string() + "/AssetBundles/AxisCampaign");
}

TEST_F(ContentTest, ANameMayLeaveOutItsContent) {
    // "scenes" exists in two contents, "music" only in the campaign, and "sounds" nowhere. A short
    // name prefers the base game and then finds the campaign's bundle.
    WriteBundles({{"basegame_scenes", {}}, {"axiscampaign_scenes", {}}, {"axiscampaign_music", {}}});
    EXPECT_EQ(engine::PathName(*Manager().GetBundlePath("scenes", true)), "basegame_scenes");
    EXPECT_EQ(engine::PathName(*Manager().GetBundlePath("axiscampaign_scenes", true)), "axiscampaign_scenes");
    EXPECT_EQ(engine::PathName(*Manager().GetBundlePath("music", true)), "axiscampaign_music");
    // The second argument decides what happens to an unknown name: false gives an empty result,
    // true throws.
    EXPECT_FALSE(Manager().GetBundlePath("sounds", false));
    EXPECT_THROW(Manager().GetBundlePath("sounds", true), std::runtime_error);
}

TEST_F(ContentTest, BundlesStayOpenAsLongAsSomebodyNeedsThem) {
    // The level and the menu both depend on the art, so closing one of them must not close it. The
    // music is opened only by reading an asset from it.
    WriteBundles({{"basegame_level", {{}, {"basegame_art"}}},
                  {"basegame_art", {{"Assets/Tree.asset"}}},
                  {"basegame_music", {{"Assets/Song.asset"}}},
                  {"basegame_menu", {{}, {"basegame_art"}}}});
    Manager().LoadAssetBundle("basegame_level", MANUAL);
    Manager().LoadAssetBundle("basegame_menu", MANUAL);
    // The level, the menu and their shared art make 3. Loading the menu must not open the art
    // again.
    EXPECT_EQ(CountOpen(), 3);
    engine::Ref<Note> song = Manager().LoadAsset<Note>("basegame_music", "Assets/Song.asset");
    EXPECT_EQ(song->text, "basegame_music");
    EXPECT_EQ(CountOpen(), 4);

    // Nobody loaded the music by hand, so this reference is what keeps it open while the level is
    // unloaded.
    Manager().AddReference("basegame_music");
    Manager().UnloadAssetBundle("basegame_level", true);
    EXPECT_EQ(CountOpen(), 3) << "the menu needs the art, and the music has a reference";
    Manager().ReleaseReference("basegame_music");
    Manager().UnloadAssetBundle("basegame_menu", true);
    EXPECT_EQ(CountOpen(), 0);
    // The handle is empty once its bundle is closed, so whoever keeps a song must be ready to lose
    // it.
    EXPECT_FALSE(song);
    EXPECT_EQ(log.Count(LogLevel::Error), 0);
}

TEST_F(ContentTest, WhatCannotBeClosedOrReleasedIsSaid) {
    WriteBundles({{"basegame_level", {{}, {"basegame_art"}}}, {"basegame_art", {}}});
    Manager().LoadAssetBundle("basegame_level", MANUAL);
    // The art is already open as the level's dependency. Asking for it by hand does not make it a
    // manual bundle, so the unload below is refused.
    Manager().LoadAssetBundle("basegame_art", MANUAL);
    Manager().UnloadAssetBundle("basegame_art", false);
    EXPECT_TRUE(log.Has(LogLevel::Error,
                        "Trying to unload assetbundle 'basegame_art' but it was not loaded as a manual bundle"));
    Manager().AddReference("basegame_art");
    Manager().ReleaseReference("basegame_art");
    // The one reference is already gone, so this second release finds a count of 0. It must be
    // logged and must not push the count below zero.
    Manager().ReleaseReference("basegame_art");
    EXPECT_TRUE(log.Has(LogLevel::Error,
                        "Cannot release reference for bundle 'basegame_art'. The reference count already is 0"));
    Manager().AddReference("nothing");
    EXPECT_TRUE(log.Has(LogLevel::Error, "Cannot add reference for bundle 'nothing'. It is not loaded"));
    // The refused calls have changed nothing: the level and the art are both still open.
    EXPECT_EQ(CountOpen(), 2);
}

TEST_F(ContentTest, OneBundleOpensOnceHoweverManyWaitForIt) {
    // The last bundle is needed twice, by the level directly and by the art, and still may open
    // only once.
    WriteBundles({{"basegame_level", {{}, {"basegame_art", "basegame_more"}}},
                  {"basegame_art", {{}, {"basegame_more"}}},
                  {"basegame_more", {}}});
    const engine::RoutineHandle first = Run(Manager().LoadAssetBundleAsync("basegame_level", MANUAL));
    const engine::RoutineHandle second = Run(Manager().LoadAssetBundleAsync("basegame_level", MANUAL));
    const engine::RoutineHandle art = Run(Manager().LoadAssetBundleAsync("basegame_art", MANUAL));
    // An unload in the middle of a load is refused with an error, and the load goes on to its end.
    Manager().UnloadAssetBundle("basegame_level", false);
    EXPECT_TRUE(log.Has(LogLevel::Error, "while loading is still in progress"));
    Step(10);
    // A handle turns false when its routine has ended, so no caller is left waiting, not even the
    // second one for the same bundle.
    EXPECT_FALSE(first || second || art);
    EXPECT_EQ(CountOpen(), 3);
    Manager().UnloadAssetBundle("basegame_level", false);
    EXPECT_EQ(CountOpen(), 0) << "the art was loaded as a dependency, so it goes with the level";
}

TEST_F(ContentTest, AnUnloadSparesWhatALoadHasOpenedSoFar) {
    WriteBundles({{"basegame_level", {{}, {"basegame_art", "basegame_more"}}},
                  {"basegame_art", {}},
                  {"basegame_more", {}},
                  {"basegame_menu", {}}});
    Manager().LoadAssetBundle("basegame_menu", MANUAL);
    const engine::RoutineHandle loading = Run(Manager().LoadAssetBundleAsync("basegame_level", MANUAL));
    Step();
    ASSERT_TRUE(loading);
    // After one frame, the menu and one bundle of the unfinished load are open.
    EXPECT_EQ(CountOpen(), 2);
    // The bundle opened by the load has no finished owner yet. Unloading the menu must not take it
    // for unused, or the level would end up without it.
    Manager().UnloadAssetBundle("basegame_menu", true);
    EXPECT_EQ(CountOpen(), 1);
    Step(5);
    EXPECT_EQ(CountOpen(), 3);
}

TEST_F(ContentTest, LoadsThatFailKeepNobodyWaiting) {
    // "basegame_lost" is named as a dependency but never written. The egg and the hen need each
    // other, which would lock two loads that simply wait for their dependencies.
    WriteBundles({{"basegame_level", {{}, {"basegame_lost"}}},
                  {"basegame_broken", {}},
                  {"basegame_egg", {{}, {"basegame_hen"}}},
                  {"basegame_hen", {{}, {"basegame_egg"}}}});
    // The second round shows that a failed load leaves nothing behind that blocks or changes the
    // next one.
    for (int attempt = 0; attempt < 2; ++attempt) {
        EXPECT_THROW(Manager().LoadAssetBundle("basegame_level", MANUAL), std::runtime_error);
        // Clears the error of the direct load, so that the one found below must come from the
        // routine.
        log.Clear();
        const engine::RoutineHandle loading = Run(Manager().LoadAssetBundleAsync("basegame_level", MANUAL));
        Step(3);
        EXPECT_FALSE(loading);
        EXPECT_TRUE(log.Has(LogLevel::Error, "Could not find Bundle: basegame_lost"));
    }

    // A load that was stopped half way can be asked for again.
    engine::RoutineHandle stopped = Run(Manager().LoadAssetBundleAsync("basegame_hen", MANUAL));
    stopped->Stop();
    const engine::RoutineHandle hen = Run(Manager().LoadAssetBundleAsync("basegame_hen", MANUAL));
    const engine::RoutineHandle egg = Run(Manager().LoadAssetBundleAsync("basegame_egg", MANUAL));
    Step(10);
    EXPECT_FALSE(hen || egg) << "bundles that need each other do not wait for ever";
    // Only the hen and the egg are open. The failed loads of the level have left nothing open.
    EXPECT_EQ(CountOpen(), 2);

    Manager().LoadResourceBundles();
    EXPECT_TRUE(log.Has(LogLevel::Error, "Could not find Bundle: axiscampaign_assets_resources"));
    // Replaces a bundle that has not been opened yet with text, so the file is found but cannot be
    // read as a bundle.
    engine::WriteFileWhole(engine::JoinPath(FolderOf("basegame_broken"), "basegame_broken"), "no bundle");
    EXPECT_FALSE(Manager().LoadAsset<Note>("basegame_broken", "Assets/A.asset"));
    EXPECT_TRUE(log.Has(LogLevel::Error, "Failed loading AssetBundle basegame_broken at path "));
    log.Clear();
    EXPECT_FALSE(Manager().LoadAsset<Note>("basegame_broken", "Assets/A.asset"));
    // The second request fails as well, but quietly, because the broken file has already been
    // reported.
    EXPECT_EQ(log.Count(LogLevel::Error), 0);
}

TEST_F(ContentTest, AssetsCanBeReadOverSeveralFrames) {
    // B stands before A on purpose, to tell the order in the bundle from the order of the
    // alphabet.
    WriteBundles({{"basegame_notes", {{"Assets/B.asset", "Assets/A.loud.asset"}}}, {"basegame_menu", {}}});
    Manager().LoadAssetBundle("basegame_menu", MANUAL);
    const auto one = Manager().LoadAssetAsync<LoudNote>("notes", "Assets/A.loud.asset");
    const auto all = Manager().LoadAllAssetsAsync<Note>("notes");
    Step(3);
    EXPECT_FALSE(one->IsDone()) << "a load begins only when somebody waits for it";
    const engine::RoutineHandle first = Run(one->Coroutine());
    Run(all->Coroutine());
    // A second routine waits for the same request, and both have to end when it is done.
    const engine::RoutineHandle alsoWaits = Run(one->Coroutine());
    while (!one->IsDone()) {
        Step();
        // Two open bundles are the menu and the notes, so the menu is unloaded while the notes are
        // still being read. The count then falls to 1 and this does not happen again.
        if (CountOpen() == 2) Manager().UnloadAssetBundle("basegame_menu", true);
    }
    Step(2);
    EXPECT_FALSE(first || alsoWaits);
    EXPECT_EQ(one->Result->text, "basegame_notes");
    // Asking for notes also finds the loud one, because its type derives from Note.
    ASSERT_EQ(all->Result.size(), 2u);
    EXPECT_EQ(all->Result[0]->Name(), "B");

    AssetReference<Note> reference;
    // WriteBundles makes guids in this form, "guid of " followed by the asset's path.
    reference.guid = "guid of Assets/B.asset";
    // Without autoLoad, asking for the value loads nothing. It stays empty until LoadAsync has
    // run, and is empty again after Release.
    EXPECT_FALSE(reference.Value());
    Run(reference.LoadAsync());
    Step(5);
    EXPECT_TRUE(reference.IsLoaded());
    reference.Release();
    EXPECT_FALSE(reference.Value());
    reference.autoLoad = true;
    EXPECT_TRUE(reference.Value());
}

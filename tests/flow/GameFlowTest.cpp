/*
 * Runs the game from its first scene through the hint, splash and menu into a level and back,
 * using tiny scenes written as YAML. Open puts the scenes and records into bundles and loads
 * StartupScene; after that the tests act like a player, with key presses, touches and pad buttons,
 * and step frames until a condition holds. What they check is mostly read from the singletons of
 * the controllers, the list of open scenes and the log. Each Open empties the data folder, so
 * saves last through a return to the splash but not into the next Open.
 */
#include "database/Database.h"
#include "database/levels/LevelData.h"
#include "database/units/AircraftData.h"
#include "engine/animation/Animator.h"
#include "engine/app/Display.h"
#include "engine/app/Frame.h"
#include "engine/base/Files.h"
#include "engine/base/Static.h"
#include "engine/content/Bundle.h"
#include "engine/content/BundleFile.h"
#include "engine/content/Scenes.h"
#include "engine/draw/Screen.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "support/game/TestResources.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "flow/loading/LevelLoadingHelper.h"
#include "flow/loading/LoadingScreen.h"
#include "flow/startup/StartupScene.h"
#include "frontend/hub/MainMenuController.h"
#include "save/profile/UserProfile.h"
#include "story/text/Language.h"
#include "support/SceneTest.h"

using namespace Vask;
using engine::Data;
using engine::Scene;

namespace {

// Values such as Hint or Logo are names of objects in the same scene. The four children start
// inactive, so a test can follow the start by watching them appear one after the other.
constexpr char startup[] = R"(
- name: _GlobalController
  components: [GlobalController: {globalFadeOverlay: _GlobalController}, GlobalFadeOverlay: {canvasGroup: _GlobalController}, CanvasGroup,
               UserProfile, UserProfileController]
- {name: AssetBundleManager, components: [AssetBundleManager]}
- {name: Records, components: [DatabaseLoadingHelper]}
- name: Startup
  components: [StartupScene: {savegameHint: Hint, continueField: Continue, logoObj: Logo, backgroundImage: Picture, savegameHintDelay: 0.5}]
  children: [{name: Hint, active: false}, {name: Continue, active: false}, {name: Logo, active: false}, {name: Picture, active: false}]
)";
// One Image serves as both the loading bar and the background, which is enough to read fillAmount
// and to see whether any picture is still shown.
constexpr char loading[] = R"(
- name: LoadingScreen
  components:
    - LoadingScreen: {m_Camera: View, m_Canvas: Screen, m_LoadingBar: Bar, m_BackgroundImage: Bar, m_FadeInElements: [Prompt],
                      continueButtonLocalizer: Words, m_RandomLoadingHint: Words, m_HintHolder: Screen}
  children:
    - {name: View}
    - name: Screen
      components: [Canvas]
      children:
        - {name: Bar, components: [Image]}
        - {name: Prompt, components: [CanvasGroup]}
        - {name: Words, components: [Text, NorviLocalize, RandomLoadingHint: {m_Text: Words}]}
)";
// The first state plays the clip, which Open gives a length of 3 seconds, and then passes into the
// idle state by itself.
constexpr char splash[] = R"(
- name: StartSplash
  components: [Animator: {states: {anim_splash_start: {clip: Assets/Resource/Opening.anim, then: anim_splash_idle}, anim_splash_idle: }}]
)";
constexpr char menu[] = R"(
- name: Menu
  components: [MainMenuController: {m_GlobalFadeGroup: Menu, m_SplashCanvas: Title, m_ConsistentCanvas: Frame}, CanvasGroup]
  children: [{name: Updates, components: [UpdateManager]}, {name: Title, components: [CanvasManager]}, {name: Frame, components: [ConsistentCanvasManager]}]
)";
constexpr char game[] = "- {name: Game, components: [UpdateManager, GameController]}";
constexpr char map[] = "- {name: Map, components: [LevelBackgroundLayer]}";

// Turns a YAML list of objects into a scene resource. The path has no ending, as ".scene" is added
// here, and it also names the source when the text is parsed.
TestResource SceneOf(const std::string& path, const char* objects) {
    engine::Problems problems;
    Data data = Data::Map{{"objects", *engine::ParseYaml(objects, path, problems)}};
    EXPECT_TRUE(problems.IsEmpty()) << problems.Lines()[0];
    return {path + ".scene", "SceneAsset", data};
}

/// The game from its start to a level, in scenes that hold only the objects it needs.
class GameFlowTest : public SceneTest {
protected:
    // Another splash scene can be passed in to see how the start copes with a broken one.
    void Open(const char* splashScene = splash) {
        engine::SetDataFolder(testing::TempDir() + "core_data");
        // Without this, a profile saved by an earlier test would change the language or the course
        // of this start.
        engine::RemovePath(engine::DataFolder());
        // The level is known by the ID "reef" in three places: its own record, the loading info
        // and the list of levels. StartLevel("reef") depends on them agreeing.
        const Data level = Data::Map{{"DBItemID", "reef"}, {"prefabPath", "Assets/Maps/REEF.prefab"}};
        const Data records = Data::Map{
            {"DatabaseLoadingInfos", Data::List{Data::Map{{"ItemName", "Reef"}, {"ItemPath", "Database/LevelData"}, {"DatabaseID", "reef"},
                                                          {"ItemType", "LEVELDATA"}}}},
            {"AbstractLevelDataInfos", Data::List{Data::Map{{"DatabaseID", "reef"}}}}};
        std::vector<TestBundle> bundles{
            {"basegame_assets_resources", {{"Opening.anim", "AnimationClip", Data::Map{{"length", 3}}},
                                           {"Database/LevelData/Reef.asset", "LevelData", level},
                                           {"Database/AircraftData/Kestrel.asset", "AircraftData", Data::Map{{"DBItemID", "kestrel"}}},
                                           {"DatabaseOrganizer.asset", "DatabaseOrganizer", Data::Map{{"DerivedDatabaseItemTypes", Data::List{"AircraftData"}}}},
                                           {"Database/DatabaseOrganizer.asset", "DatabaseOrganizer", records}}},
            {"basegame_assets_scenes", {SceneOf("Scenes/LoadingScene", loading), SceneOf("Scenes/SplashScene", splashScene)}},
            {"basegame_backgrounds_reef", {SceneOf("Scenes/LevelScenes/ALLIES/REEF", map)}}};
        // Scene names end in a capitalised form and bundle names in a lower-case one, so both
        // spellings are needed for each form.
        for (const std::string form : {"_Phone", "_Tablet"}) {
            const std::string ending = form == "_Phone" ? "_phone" : "_tablet";
            bundles.push_back({"basegame_assets_scenes_mainmenu" + ending, {SceneOf("Scenes/MainMenuScene" + form, menu)}});
            bundles.push_back({"basegame_assets_scenes_game" + ending, {SceneOf("Scenes/GameScene" + form, game)}});
        }
        WriteContent(bundles);

        engine::BundleWriter builtIn;
        // StartupScene comes from a bundle opened from memory, apart from the content written
        // above, and its path needs the "Assets/" in front. It is loaded last, when everything
        // that the start looks for is in place.
        const TestResource first = SceneOf("Scenes/StartupScene", startup);
        builtIn.Add("Assets/" + first.path, "", first.type, first.data, "");
        engine::Bundle::OpenBytes(builtIn.Finish(), "builtin");
        engine::Scenes::Load("StartupScene", engine::Scenes::Alone);
    }

    /// Steps until the condition holds; false if it does not within half a minute of the game.
    template<class Condition>
    bool Reach(Condition condition) {
        // 1800 frames are 30 seconds at 60 frames each. The condition is tested before each step,
        // so one that already holds costs no frame.
        for (int frame = 0; frame < 1800; ++frame) {
            if (condition()) return true;
            Step();
        }
        return false;
    }
    bool Appears(const char* name) {
        return Reach([&] { return engine::FindObject(name); });
    }
    // A controller alone is not enough, because the menu scene is loaded while the splash still
    // shows. It must have come to rest, and no return to the splash may be under way.
    bool MenuIsOpen() {
        return Reach([] {
            Ref controller = MainMenuController::Instance();
            return controller && controller->IsAtRest() && !LoadingScreen::BackToSplashIsActive;
        });
    }
    /// Closes the hint about saves that every start of the game shows, and waits until the main menu is open.
    bool Start() {
        // The key has to wait for Continue, since a press while the hint is alone on screen does
        // nothing.
        if (!Appears("Continue")) return false;
        Press(engine::Key::Space);
        return MenuIsOpen();
    }

    static GlobalController& Global() { return *GlobalController::Instance(); }
    static std::string Opened() {
        std::string names;
        // Every name is followed by a space, the last one too, so expected texts end in a space.
        // The order is that of Scene::All().
        for (const Scene* scene : Scene::All()) names += scene->name + " ";
        return names;
    }
    static int CountObjects(const engine::ObjectList& objects) {
        int count = 0;
        // Counts the object itself and everything below it, so a parent with two childless
        // children gives 3.
        for (const engine::SceneObject& object : objects) count += 1 + CountObjects(object.Children());
        return count;
    }
    static int CountObjects() {
        // Objects that outlive a change of scene are counted separately from the open scenes, so
        // that a leak among them shows as well.
        int count = CountObjects(Scene::Kept().Roots());
        for (const Scene* scene : Scene::All()) count += CountObjects(scene->Roots());
        return count;
    }
};

} // namespace

TEST_F(GameFlowTest, AColdStartLeadsPastHintLogoAndSplashToTheMenu) {
    Open();
    ASSERT_TRUE(Appears("Hint"));
    Press(engine::Key::Space);
    // 20 frames are a third of a second, less than the savegameHintDelay of 0.5, so Continue must
    // still be inactive. It exists in the scene all along; FindObject passes over inactive
    // objects.
    Step(20);
    EXPECT_FALSE(engine::FindObject("Continue")) << "nobody can close it yet";
    ASSERT_TRUE(Appears("Continue"));
    Step(200);
    EXPECT_TRUE(engine::FindObject("Hint")) << "it waits for the player";
    Press(engine::Key::Space);
    ASSERT_TRUE(Appears("Logo"));
    EXPECT_EQ(Opened(), "StartupScene ");
    ASSERT_TRUE(Appears("Picture"));
    ASSERT_TRUE(Appears("StartSplash"));
    // The menu already exists behind the splash but is fully transparent.
    EXPECT_EQ(MainMenuController::Instance()->m_GlobalFadeGroup->alpha, 0);
    ASSERT_TRUE(MenuIsOpen());
    EXPECT_FALSE(engine::FindObject("Startup"));
    EXPECT_FALSE(engine::FindObject("LoadingScreen")->GetInChildren<engine::Image>(engine::ActiveOnly));
    EXPECT_EQ(Global().InternalCurrentGameState, GameState::MAIN_MENU);
    // Open removed the data folder, so this file was written during this start.
    EXPECT_TRUE(engine::FileExists(engine::DataFolder() + "/ryvex_savegame_0.ryvex"));
}

TEST_F(GameFlowTest, ATapSkipsTheSplash) {
    Open();
    ASSERT_TRUE(Appears("Continue"));
    Press(engine::Key::Space);
    ASSERT_TRUE(Reach([] { return !engine::FindObject("Picture") && engine::FindObject("StartSplash"); }));
    // Together with the 10 frames after the key this is under two seconds, so the clip of 3
    // seconds is still running unless the key skipped it.
    Step(100);
    Press(engine::Key::Space);
    Step(10);
    EXPECT_TRUE(engine::FindObject("StartSplash")->Get<engine::Animator>()->IsIn("anim_splash_start")) << "a key does not";
    Touch({10, 10});
    Step(130);
    EXPECT_FALSE(engine::FindObject("Startup"));
    EXPECT_TRUE(MenuIsOpen());
    EXPECT_TRUE(MainMenuController::Instance()->m_PreSplash) << "the title waits for a press of its own";
    Touch({10, 10});
    Step();
    EXPECT_FALSE(MainMenuController::Instance()->m_PreSplash);
}

TEST_F(GameFlowTest, TheFirstNoticeSpeaksTheLanguageOfTheLastStart) {
    Open();
    ASSERT_TRUE(Reach([] { return bool(GlobalController::Instance()); }));
    // The flag leaves texts that are already on screen alone; the current locale changes all the
    // same. The check after the hint shows that the rest of the start does not set it back.
    Global().ChangeLanguage(Languages::GERMAN, true);       // before the game shows its first text, a hint about saves
    ASSERT_TRUE(Appears("Hint"));
    EXPECT_EQ(Language::GetCurrentLocale()->LanguageCode, "de");
}

TEST_F(GameFlowTest, TheLanguageOfTheCommandLineGivesWayToALaterChoice) {
    // Set before Open, as the start of the game reads it.
    LevelLoadingHelper::wishes->language = Languages::GERMAN;
    Open();
    ASSERT_TRUE(Start());
    // A reference into the profile, so the assignment below changes the option itself, which is
    // then saved.
    Languages& language = UserProfile::Instance()->selectedProfile->optionsValues.internalLanguae;
    EXPECT_EQ(language, Languages::GERMAN);
    language = Languages::FRENCH;
    UserProfile::Instance()->SaveProfileData(0);
    // Gives the save a second to be finished before the new start reads it.
    Step(60);
    Global().GoBackToSplash();
    ASSERT_TRUE(Appears("Startup"));
    ASSERT_TRUE(Start());
    EXPECT_EQ(Language::GetCurrentLocale()->LanguageCode, "fr");
}

TEST_F(GameFlowTest, OldScreenShapesHaveTheirOwnScenes) {
    const struct {
        int width, height;
        const char* scene;
    } rows[] = {{1024, 768, "MainMenuScene_Tablet"}, {1920, 1080, "MainMenuScene_Phone"}, {1290, 1000, "MainMenuScene_Phone"},
                {768, 1024, "MainMenuScene_Phone"}};
    for (const auto& row : rows) {
        SCOPED_TRACE(row.width);
        // Each row is a cold start in the same process, so what the last one left in frames and
        // statics has to go first. The screen size is set after that and before Open, because the
        // start chooses the scene by it.
        engine::Frame::Reset();
        engine::ResetStatics();
        engine::Screen::width = row.width;
        engine::Screen::height = row.height;
        Open();
        EXPECT_TRUE(Start());
        EXPECT_TRUE(Scene::Find(row.scene));
    }
}

TEST_F(GameFlowTest, AStepThatFailsDoesNotHoldTheOthers) {
    // This splash scene has no StartSplash and no Animator. The start has to log the error and
    // still reach the menu.
    Open("- {name: Nothing}");
    EXPECT_TRUE(Start());
    EXPECT_GT(log.Count(engine::LogLevel::Error), 0);
}

TEST_F(GameFlowTest, GoesRoundAndRoundWithoutGrowing) {
    Open();
    ASSERT_TRUE(Start());
    constexpr int rounds = 12;
    int objects = 0;
    for (int round = 0; round < rounds; ++round) {
        SCOPED_TRACE(round);
        MainMenuController::Instance()->StartLevel("reef");
        EXPECT_EQ(Global().InternalCurrentGameState, GameState::INBETWEEN_LEVEL);
        // Fetched anew in each round, because the return to the splash closes LoadingScene.
        Ref screen = LoadingScreen::Instance();
        float filled = 0;
        ASSERT_TRUE(Reach([&] {
            // The bar may stand still but never go back, and it has to end at exactly 1.
            EXPECT_GE(screen->m_LoadingBar->fillAmount, filled);
            filled = screen->m_LoadingBar->fillAmount;
            return filled == 1;
        }));
        EXPECT_EQ(Opened(), "LoadingScene REEF GameScene_Phone ");
        EXPECT_TRUE(GameController::Instance()->isInitialized);
        EXPECT_EQ(Global().levelDataToLoad->DBItemID, "reef");
        Press(engine::Key::Space);
        Step(100);
        EXPECT_TRUE(screen->IsLoadingScreenActive()) << "it waits for a finger or a pad";
        EXPECT_TRUE(engine::Display::MaySleep()) << "the player may be away";
        PressPad(engine::PadControl::A);
        ASSERT_TRUE(Reach([&] { return !screen->IsLoadingScreenActive(); }));

        Global().LoadMainMenu();
        // The second call asks for the campaign selection while the first is still loading. It
        // must be dropped as a whole, without leaving its wish behind in GoToCampaignSelection.
        Global().LoadMainMenu({}, true, true);
        EXPECT_FALSE(Global().GoToCampaignSelection) << "the menu is already being loaded";
        ASSERT_TRUE(MenuIsOpen());
        EXPECT_EQ(Opened(), "LoadingScene SplashScene MainMenuScene_Phone ");
        EXPECT_EQ(Global().InternalCurrentGameState, GameState::MAIN_MENU);

        Global().GoBackToSplash();
        ASSERT_TRUE(Reach([] { return engine::FindObject("Startup"); }));
        EXPECT_EQ(Opened(), "StartupScene ");
        ASSERT_TRUE(Start());
        EXPECT_FALSE(LoadingScreen::BackToSplashIsActive);
        // The measure is taken at the end of the first round, at the same point of the flow as in
        // later ones. Objects that stay after their first use are thus part of it, and any growth
        // from the second round on fails.
        if (round == 0) objects = CountObjects();
        EXPECT_EQ(CountObjects(), objects);
    }
}

TEST_F(GameFlowTest, ANewStartFindsTheRecordsThatHaveComeMeanwhile) {
    Open();
    ASSERT_TRUE(Start());
    Database::UnloadDatabase();
    // An empty list stands for a search that found nothing. If the next start kept it, the
    // aircraft in the bundle would stay unknown; if it added without clearing, the count below
    // could exceed 1.
    Database::Add(engine::ClassOfType(typeid(AircraftData)), std::make_shared<RecordList>());       // no aircraft yet
    ASSERT_FALSE(Database::FindItem<AircraftData>("kestrel"));
    Global().GoBackToSplash();
    ASSERT_TRUE(Appears("Startup"));
    ASSERT_TRUE(Start());
    EXPECT_TRUE(Database::FindItem<AircraftData>("kestrel"));
    EXPECT_EQ(Database::FindItems<AircraftData>().size(), 1u);
}

TEST_F(GameFlowTest, AnUnknownLevelLeadsBackToTheMenu) {
    Open();
    ASSERT_TRUE(Start());
    MainMenuController::Instance()->StartLevel("lost");
    // A second passes first, so that the menu which StartLevel was called on is not taken for the
    // one that the game returns to.
    Step(60);
    ASSERT_TRUE(MenuIsOpen());
    EXPECT_FALSE(LoadingScreen::Instance()->IsLoadingScreenActive());
    EXPECT_TRUE(log.Has(engine::LogLevel::Error, "The level lost cannot be loaded"));
}

TEST_F(GameFlowTest, ANewLoadTakesOverFromAFinishedOne) {
    Open();
    ASSERT_TRUE(Start());
    MainMenuController::Instance()->StartLevel("reef");
    Ref screen = LoadingScreen::Instance();
    ASSERT_TRUE(Reach([&] { return !screen->IsLoading(); }));
    Global().LoadMainMenu();
    // This touch would have closed the screen of the level, which had finished loading and was
    // waiting for it. After LoadMainMenu it must not close the screen of the new load.
    Touch({10, 10});
    Step(120);
    EXPECT_TRUE(screen->IsLoadingScreenActive()) << "the first load has no say any more";
    EXPECT_TRUE(MenuIsOpen());
}

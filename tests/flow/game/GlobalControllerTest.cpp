/*
 * Tests the GlobalController with just the few objects that each case needs, instead of the whole
 * game. Most cases drive it through SwitchGameState and look at what other parts make of the new
 * state: the level, the sound mixer, the screens and the listeners. The rest cover player slots,
 * loading, the random seed, language, time scale and focus.
 */
#include "flow/game/GlobalController.h"

#include "audio/MixerSnapshotManager.h"
#include "core/time/VaskTime.h"
#include "database/levels/LevelData.h"
#include "engine/app/Display.h"
#include "engine/base/Random.h"
#include "engine/content/Bundle.h"
#include "engine/content/BundleFile.h"
#include "engine/sound/AudioMixer.h"
#include "engine/ui/Text.h"
#include "flow/game/GameController.h"
#include "flow/game/SuspensionManager.h"
#include "flow/loading/LevelLoadingHelper.h"
#include "flow/loading/LoadingScreen.h"
#include "frontend/hub/MainMenuController.h"
#include "frontend/results/IngameScreenManager.h"
#include "input/Player.h"
#include "input/menus/MenuStack.h"
#include "save/profile/UserProfile.h"
#include "story/text/Language.h"
#include "story/text/NorviLocalize.h"
#include "support/SceneTest.h"
#include "world/camera/BattleArea.h"

using namespace Vask;

namespace {

class GlobalControllerTest : public SceneTest {
protected:
    // Starts in INBETWEEN_LEVEL. A switch to the state it is already in is refused, so a test that
    // wants to enter that state has to leave it first.
    GlobalController* global = Make<GlobalController>();

    GameController* MakeLevel() {
        auto* game = Make<GameController>();
        // Without rows in the table, the number of players changes nothing.
        game->multiplayerModifier = {};
        return game;
    }
};

/// Writes down the events that the controllers send.
struct Listener : engine::Living {
    std::string heard;
    void Changed(GameState from, GameState to) { heard += engine::ToText(from, ">", to, " "); }
    void Event() { heard += engine::ToText("in ", GlobalController::Instance()->InternalCurrentGameState, " "); }
    void Inbetween(bool restart) { heard += restart ? "again " : "over "; }
};

} // namespace

TEST_F(GlobalControllerTest, EveryStateHasItsEffects) {
    GameController* game = MakeLevel();
    auto* mixer = Make<MixerSnapshotManager>();
    engine::MixerSnapshot snapshot;
    // Every type shares one snapshot, as the test compares types and not sounds. The mixer holds a
    // pointer to it, so it has to live as long as the switching goes on.
    for (const auto& type : engine::InfoOf<SnapshotType>().values) mixer->situations.push_back({SnapshotType(type.number), &snapshot});
    using enum GameState;
    struct Row {
        GameState state;
        // `moves` stands for both the motion of players and the shooting of wingmen, `goesOn` for
        // the execution of the level.
        bool moves, goesOn, staysAwake;
        SnapshotType snapshot;
    };
    // The rows are one continuous run, and their order matters. Some states leave the snapshot as
    // it was: CUTSCENE keeps GAMEPLAY when it follows play and PAUSE when it follows a pause.
    const Row rows[] = {
        {LEVEL_START, false, true, true, SnapshotType::START},
        {GAMEPLAY, true, true, false, SnapshotType::GAMEPLAY},
        {PLAYER_DESPAWNING, true, true, false, SnapshotType::GAMEPLAY},
        {CUTSCENE, false, true, true, SnapshotType::GAMEPLAY},
        {PAUSED, false, false, false, SnapshotType::PAUSE},
        {CUTSCENE, false, true, true, SnapshotType::PAUSE},
        {PLAYER_DYING, false, false, true, SnapshotType::PAUSE},
        {CONTINUE_SCREEN, false, false, false, SnapshotType::PAUSE},
        {GAMEPLAY, true, true, false, SnapshotType::GAMEPLAY},
        {LEVEL_SUCCESS, false, true, false, SnapshotType::END},
        {RESULTS_SCREEN, false, true, false, SnapshotType::END},
        {GAME_OVER, false, false, false, SnapshotType::END},
        {GAME_OVER_SCREEN, false, false, false, SnapshotType::END},
        {INBETWEEN_LEVEL, false, false, true, SnapshotType::END},
        {MAIN_MENU, false, false, false, SnapshotType::MAIN_MENU},
        {STORYBOOK, false, false, true, SnapshotType::STORYBOOK},
    };
    for (const Row& row : rows) {
        SCOPED_TRACE(engine::NameOf(row.state));
        EXPECT_TRUE(global->SwitchGameState(row.state));
        // Entering the same state twice is refused.
        EXPECT_FALSE(global->SwitchGameState(row.state));
        EXPECT_EQ(game->IsPlayerMotionEnabled(), row.moves);
        EXPECT_EQ(game->IsShootingForWingmanAllowed(), row.moves);
        EXPECT_EQ(game->IsLevelExecutionEnabled(), row.goesOn);
        EXPECT_EQ(engine::Display::MaySleep(), !row.staysAwake);
        EXPECT_EQ(mixer->currentSnapshotType, row.snapshot);
    }
}

TEST_F(GlobalControllerTest, TellsAboutAStateBeforeItIsEntered) {
    GameController* game = MakeLevel();
    Listener listener;
    global->GameStateChanged.Add(&listener, &Listener::Changed);
    game->onGameplay.Add(&listener, &Listener::Event);
    GameController::onInbetweenLevel->Add(&listener, &Listener::Inbetween);
    game->SwitchGameState(GameState::GAMEPLAY);
    // onGameplay comes first, while the old state is still current, and GameStateChanged follows.
    // The exchange also empties the text for the next part.
    EXPECT_EQ(std::exchange(listener.heard, {}), "in INBETWEEN_LEVEL INBETWEEN_LEVEL>GAMEPLAY ");
    global->restartLevel = true;
    global->SwitchGameState(GameState::INBETWEEN_LEVEL);
    // The flag is handed to the listeners, which heard "again", and is then used up, so the next
    // change between levels is not taken for a restart.
    EXPECT_FALSE(global->restartLevel);
    EXPECT_EQ(listener.heard, "again GAMEPLAY>INBETWEEN_LEVEL ");
}

TEST_F(GlobalControllerTest, LeavingALevelClearsWhatBelongsToIt) {
    auto* area = Make<BattleArea>();
    Make("Formations", area->object);
    Make("AudioListener", area->object);
    std::shared_ptr<Player> player = global->AddPlayer(nullptr, 2, WINGMAN_NAME::IVRA_TELFORD, "guid", nullptr);
    // This detour is needed because the controller is already in INBETWEEN_LEVEL and would ignore
    // a switch to it.
    global->SwitchGameState(GameState::MAIN_MENU);
    global->SwitchGameState(GameState::INBETWEEN_LEVEL);
    Step();
    EXPECT_EQ(area->object->ChildCount(), 2) << "there was no level";

    MakeLevel();
    global->SwitchGameState(GameState::GAMEPLAY);
    global->SwitchGameState(GameState::INBETWEEN_LEVEL);
    // The step gives objects that are to be removed the time to go before the children are
    // counted.
    Step();
    ASSERT_EQ(area->object->ChildCount(), 1);
    EXPECT_EQ(area->object->Child(0)->name, "AudioListener");
    // Player number 2 sits in slot 1 and outlasts the level.
    EXPECT_EQ(global->players[1], player);
}

TEST_F(GlobalControllerTest, GameOverShowsItsScreenOnceAndRemembersTheLevel) {
    LevelData level;
    level.DBItemID = "the level";
    MakeLevel()->currentLevelData = &level;
    auto* profile = Make<UserProfile>();
    profile->selectedProfile = std::make_shared<UserProfile::SaveProfile>();
    auto campaign = std::make_shared<UserProfile::CampaignSaveData>();
    profile->selectedProfile->campaignSaveData = {campaign};
    auto* screens = Make<IngameScreenManager>();
    auto* screen = Make<IngameScreen>(screens->object);
    screen->screenTypeID = IngameScreenType::GAME_OVER;
    screens->screenGameOver = screen;
    // Comes after the screen has been made and assigned, so that there is a screen to initialise.
    screens->InitializeScreens();

    global->SwitchGameState(GameState::GAME_OVER);
    EXPECT_TRUE(screen->object->IsActive());
    EXPECT_EQ(campaign->lastPlayedLevelID, "the level");

    // Set by hand, as nothing fades the screen in here.
    screen->screenFullyVisible = true;
    // `screenFullyVisible` stays true, so the next game over does not show the screen again.
    screen->object->SetActive(false);
    // Play has to come between, or the second GAME_OVER would be refused as the current state and
    // the test would prove nothing.
    global->SwitchGameState(GameState::GAMEPLAY);
    global->SwitchGameState(GameState::GAME_OVER);
    EXPECT_FALSE(screen->object->IsActive());
}

TEST_F(GlobalControllerTest, PlayersHaveFourSlots) {
    auto add = [&](int number) { return global->AddPlayer(nullptr, number, WINGMAN_NAME::DORRAN_QUILL, "", nullptr); };
    // AddPlayer takes numbers from 1 to 4, SetPlayer slots from 0 to 3. Values outside are refused
    // and not counted.
    EXPECT_FALSE(add(0));
    EXPECT_FALSE(add(5));
    EXPECT_FALSE(global->SetPlayer(nullptr, 4));
    EXPECT_EQ(global->RegisteredPlayerCount, 0);
    std::shared_ptr<Player> first = add(4);
    std::shared_ptr<Player> second = add(4);
    EXPECT_EQ(global->players[3], second) << "the new one takes the place";
    // Unlike AddPlayer, which replaces whoever is there, SetPlayer refuses a slot that is taken.
    EXPECT_FALSE(global->SetPlayer(first, 3));
    EXPECT_TRUE(global->SetPlayer(first, 0));
    // Two calls of AddPlayer and two of SetPlayer make 4, although one of them was refused and
    // just two slots are filled. The count is therefore not the number of players present.
    EXPECT_EQ(global->RegisteredPlayerCount, 4) << "every try counts";
    global->ResetRegisteredPlayers();
    EXPECT_EQ(global->RegisteredPlayerCount, 0);
    EXPECT_FALSE(global->players[3]);
}

TEST_F(GlobalControllerTest, OpensTheLoadingSceneWhenThereIsNone) {
    using engine::Data;
    const Data screen = Data::Map{{"name", "Screen"}, {"components", Data::List{"LoadingScreen"}}};
    engine::BundleWriter writer;
    writer.Add("Assets/Scenes/LoadingScene.scene", "", "SceneAsset", Data::Map{{"objects", Data::List{screen}}}, "");
    engine::Bundle::OpenBytes(writer.Finish(), "scenes");
    LevelData level;
    level.DBItemID = "the level";
    global->LoadLevel(&level);
    // LoadLevel returns before the scene is open. The level waits, and its load begins once the
    // LoadingScreen exists.
    EXPECT_FALSE(LoadingScreen::Instance());
    Step(2);
    ASSERT_TRUE(LoadingScreen::Instance());
    EXPECT_TRUE(LoadingScreen::Instance()->IsLoading());
    EXPECT_EQ(global->levelToLoadGuid, "the level");
}

TEST_F(GlobalControllerTest, KeepsTheSeedOfTheRunUnlessATestGivesOne) {
    engine::Random::Play().Seed(42);
    // The controller of the fixture has to go first, because a second one beside it would not
    // become the instance.
    engine::DestroyNow(global->object);
    global = Make<GlobalController>();
    EXPECT_EQ(global->RandomSeed, 42u);
    const float first = engine::Random::Play().Value();
    Make<GlobalController>();                   // as when the first scene is loaded again
    Step();
    EXPECT_EQ(GlobalController::Instance(), global);
    // `first` was the first number after the seed. Had the extra controller seeded again with 42,
    // the same number would come once more.
    EXPECT_NE(engine::Random::Play().Value(), first) << "the random numbers go on where they were";

    // Has to exist before the new controller is made, which then takes the custom seed, 0 here,
    // instead of the one in use.
    Make<LevelLoadingHelper>()->useCustomSeed = true;
    engine::DestroyNow(global->object);
    EXPECT_EQ(Make<GlobalController>()->RandomSeed, 0u);
    EXPECT_TRUE(log.Has(engine::LogLevel::Info, "Used Random Seed: 0"));
}

TEST_F(GlobalControllerTest, AChangeOfLanguageReachesTheTextsOnScreen) {
    engine::BundleWriter writer;
    writer.Add("Assets/Resource/Texts/Localize/en.txt", "", "TextAsset", {}, "\"T_HINT\" = \"Hint\"\n");
    writer.Add("Assets/Resource/Texts/Localize/de.txt", "", "TextAsset", {}, "\"T_HINT\" = \"Tipp\"\n");
    engine::Bundle::OpenBytes(writer.Finish(), "texts");
    engine::Text* texts[] = {Make<engine::Text>(), Make<engine::Text>()};
    for (engine::Text* text : texts) text->object->Add<NorviLocalize>()->makroName = "T_HINT";
    // Hidden before the change, so it shows that the update reaches active texts alone.
    texts[1]->object->SetActive(false);

    global->ChangeLanguage(Languages::GERMAN, false);
    EXPECT_EQ(Language::Get("T_HINT"), "Tipp");
    EXPECT_EQ(texts[0]->text, "Tipp");
    EXPECT_NE(texts[1]->text, "Tipp") << "a hidden text is left as it was";
    // A value without texts of its own here falls back to English. The flag keeps the texts on
    // screen as they are, so they differ from what Language::Get returns.
    global->ChangeLanguage(Languages(17), true);
    EXPECT_EQ(Language::Get("T_HINT"), "Hint");
    EXPECT_EQ(texts[0]->text, "Tipp") << "this time the texts were to be left alone";
}

TEST_F(GlobalControllerTest, ASkipRunsOnce) {
    global->SpeedUpGlobalTimeScale();
    EXPECT_EQ(global->skipTimeScale, 9999);
    // Changed between the calls, so that a second skip which worked out its scale anew could show.
    global->timeMultiplier = 5;
    global->SpeedUpGlobalTimeScale();
    EXPECT_EQ(global->skipTimeScale, 9999);
    global->ResetGlobalTimeScale();
    EXPECT_EQ(global->skipTimeScale, 1);
    EXPECT_FALSE(global->fastForward);
}

TEST_F(GlobalControllerTest, TheMenuRestsWithoutFocus) {
    auto* suspension = Make<SuspensionManager>();
    // With a MainMenuController and no level, the loss of focus is handled as in the menu: it
    // holds the input and stops the time, and the return of focus has to undo both.
    Make<MainMenuController>();
    suspension->OnFocus(false);
    EXPECT_TRUE(MenuStack::IsInputHeld());
    EXPECT_TRUE(VaskTime::isPaused);
    suspension->OnFocus(true);
    EXPECT_FALSE(MenuStack::IsInputHeld());
    EXPECT_FALSE(VaskTime::isPaused);
}

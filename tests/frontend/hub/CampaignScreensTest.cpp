/*
 * Drives the menu's campaign, difficulty and promotion screens and its button prompts with keys,
 * pad and mouse. A case opens the menu at a given screen, if need be with a prepared profile, acts
 * through Push, Press or Click, and then compares the open screens, the menu type and the profile.
 * Within a case the presses build on each other, while another OpenMenu begins a new situation.
 */
#include "content/DLCUtil.h"
#include "content/ResourceUtil.h"
#include "database/DatabaseLoadingHelper.h"
#include "database/GlobalData.h"
#include "engine/base/Files.h"
#include "engine/sound/AudioMixer.h"
#include "engine/draw/Texture.h"
#include "engine/input/InputFeed.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "engine/video/VideoPlayer.h"
#include "flow/game/GlobalController.h"
#include "frontend/hub/ConsistentCanvasManager.h"
#include "frontend/screens/campaign/CampaignSelectionManager.h"
#include "frontend/screens/campaign/DifficultyScreenManager.h"
#include "frontend/screens/campaign/DlcPromoScreenManager.h"
#include "frontend/widgets/ControlTextsHandler.h"
#include "frontend/widgets/MenuButtonPanel.h"
#include "frontend/widgets/MenuClickButton.h"
#include "frontend/widgets/MenuTag.h"
#include "input/InputMaster.h"
#include "save/profile/SaveProfile.h"
#include "story/text/Language.h"
#include "support/game/MenuTest.h"
#include "tools/flight/ScreenPlaces.h"

using namespace Vask;

namespace {

class CampaignScreensTest : public MenuTest {};

TEST_F(CampaignScreensTest, HardHasToBeEarnedOnItsOwnSide) {
    // Only the axis has earned hard mode here. The side in play goes by hardModeUnlocked, which is
    // set further down and then lets the same choice through.
    OpenMenu({.screen = "Difficulty", .prepare = [](SaveProfile& profile) { profile.hardModeUnlockedAxis = profile.newDifficultyUnlocked = true; }});
    auto& screen = Screen<DifficultyScreenManager>("Difficulty");
    EXPECT_TRUE(Profile().newDifficultyUnlocked) << "the news is still unread, because the other side has earned it";
    Push(Device::Keys, Control::Right);
    EXPECT_EQ(screen.m_DifficultyText->text, Language::Get("T_DIFFICULTY_UNLOCK_TEXT"));
    // Refused, because hard is locked: the screen stays open.
    Push(Device::Keys, Control::Confirm);
    EXPECT_EQ(OpenScreens(), "Difficulty");
    // Back normally keeps the selected difficulty, but a locked one is not taken over, so NORMAL
    // remains.
    Push(Device::Keys, Control::Back);
    EXPECT_EQ(Profile().mSelectedGameDifficulty(), GameDifficulty::NORMAL);

    Profile().hardModeUnlocked = Profile().newDifficultyUnlocked = true;
    // The profile was changed while the menu was already running, so the mark has to be worked out
    // again by hand.
    screen.CheckForExclamationMark();
    const MenuTag& tag = *TagOf("Difficulty").Get<MenuTag>();
    EXPECT_TRUE(tag.ShowExclamationMark());
    // Opening the screen through its tag counts as reading the news, which takes the mark away.
    Click(*tag.object);
    Step(20);
    EXPECT_FALSE(tag.ShowExclamationMark());
    Push(Device::Pad, Control::Right);
    Push(Device::Pad, Control::Confirm);
    EXPECT_EQ(Profile().mSelectedGameDifficulty(), GameDifficulty::HARD);
    EXPECT_EQ(OpenScreens(), "") << "and the press does not open it again";
}

TEST_F(CampaignScreensTest, TheSelectedPosterShowsThatASecondPressConfirms) {
    OpenMenu({.screen = "Difficulty"});
    // The first click only selects the poster and brings up its Confirm widget; the click on that
    // widget stores EASY and closes the screen.
    Click(Widget("Difficulty/Content/Posters/Easy"), Device::Mouse);
    Click(Widget("Difficulty/Content/Posters/Easy/Confirm"), Device::Mouse);
    EXPECT_EQ(Profile().mSelectedGameDifficulty(), GameDifficulty::EASY);
    EXPECT_EQ(OpenScreens(), "");

    OpenMenu({.screen = "Difficulty"});
    Click(Widget("Difficulty/Content/Posters/Hard"), Device::Mouse);
    EXPECT_FALSE(Widget("Difficulty/Content/Posters/Hard/Confirm").IsActive()) << "it is locked";
}

TEST_F(CampaignScreensTest, APressTooManyChoosesNoDifficulty) {
    OpenMenu({.screen = "Campaign"});
    // The first Return chooses the side and brings up the difficulty screen. The second follows 30
    // steps later and must not confirm a poster there, so the profile still says NONE.
    for (int presses = 0; presses < 2; ++presses) {
        Press(engine::Key::Return);
        Step(30);
    }
    EXPECT_EQ(OpenScreens(), "Difficulty");
    EXPECT_EQ(Profile().mSelectedGameDifficulty(), GameDifficulty::NONE);
}

TEST_F(CampaignScreensTest, BackKeepsTheSelectionButForTheFirstChoice) {
    OpenMenu({.screen = "FirstDifficulty"});
    // Moves the selection, so that there is something that Back could wrongly store. At the first
    // choice Back leads to the splash screen and the difficulty stays NONE.
    Push(Device::Keys, Control::Left);
    Click(BackButton());
    EXPECT_EQ(Hub().m_CurrentMenuType, MenuType::SPLASH);
    EXPECT_EQ(Profile().mSelectedGameDifficulty(), GameDifficulty::NONE);

    OpenMenu({.screen = "FirstDifficulty"});
    // Without this flag, confirming would not be expected to lead straight to the game menu.
    Profile().currentCampaign->prologPlayed = true;
    Step(20);
    Push(Device::Keys, Control::Confirm);
    EXPECT_EQ(Hub().m_CurrentMenuType, MenuType::GAME) << "who has flown the prologue goes on at once";
    EXPECT_EQ(OpenScreens(), "");

    OpenMenu({.screen = "Difficulty"});
    const std::string save = engine::DataFolder() + "/ryvex_savegame_0.ryvex";
    // Waits for the save that is already under way and deletes it, so that a file appearing later
    // must have been written because of Back.
    StepUntil([&] { return engine::FileExists(save); });
    engine::RemovePath(save);
    Push(Device::Keys, Control::Left);
    Push(Device::Keys, Control::Back);
    EXPECT_EQ(Profile().mSelectedGameDifficulty(), GameDifficulty::EASY);
    StepUntil([&] { return engine::FileExists(save); }, 600);
}

TEST_F(CampaignScreensTest, TheChosenSideStaysLitWhereverTheMouseGoes) {
    OpenMenu({.screen = "Campaign"});
    const SceneObject& posters = Widget("Campaign/Posters");
    // Child 0 is the allied poster and child 1 the axis one; lit() returns them in that order.
    const auto isLit = [&](int side) { return posters.Child(side)->Get<CampaignElement>()->IsSelected(); };
    const auto lit = [&] { return std::pair(isLit(0), isLit(1)); };
    const auto pointAt = [this](Vec2 place) {
        engine::InputFeed::MoveMouse(place);
        Step(2);
    };
    const Vec2 allies = *ScreenPlaces::Of(*posters.Child(0)), axis = *ScreenPlaces::Of(*posters.Child(1));
    pointAt(axis);
    // Moving off into the corner unlights both posters, but the axis stays the one that Return
    // will choose.
    pointAt({5, 5});
    EXPECT_EQ(lit(), std::pair(false, false));
    Press(engine::Key::Return);
    Step();
    EXPECT_EQ(lit(), std::pair(false, true));
    // Once a side is chosen, pointing at the other poster no longer moves the light.
    pointAt(allies);
    EXPECT_EQ(lit(), std::pair(false, true));
}

TEST_F(CampaignScreensTest, WithoutTheAxisItsPromotionLeafsPlaysAndLeadsBack) {
    // Done before the menu opens, so that choosing the axis poster leads to the promotion instead
    // of the difficulty screen.
    DLCStoreMapping::LeaveOut(DLC::AXIS_DLC);
    OpenMenu({.screen = "Campaign"});
    Click(*Widget("Campaign/Posters").Child(1));
    ASSERT_EQ(OpenScreens(), "Promotion");
    auto& screen = Screen<DlcPromoScreenManager>("Promotion");
    // Reads the music level from the mixer. It is -80 while the film plays and the profile's own
    // volume otherwise, so it shows whether the film is running.
    const auto music = [] {
        float decibels = 0;
        GlobalController::Instance()->realAudioMixer->Get("OptionsMusic_0", decibels);
        return decibels;
    };
    // Six presses are more than there are media: the index stops at 4, with the row moved on by 1
    // and the right arrow disabled. Four clicks back are then enough to reach (0, 0).
    for (int i = 0; i < 6; ++i) Push(Device::Pad, Control::Next);
    EXPECT_EQ(std::pair(screen.CurrentMedia(), screen.CurrentMediaOffset()), std::pair(4, 1));
    EXPECT_FALSE(screen.rightClickArrow->Enabled());
    for (int i = 0; i < 4; ++i) Click(Widget("Promotion/Page/Previous"));
    EXPECT_EQ(std::pair(screen.CurrentMedia(), screen.CurrentMediaOffset()), std::pair(0, 0));

    Click(Widget("Promotion/Page/Enlarge"));
    // A click on the enlarged film starts it, which silences the music.
    Click(Widget("Promotion/Full/Picture"));
    EXPECT_EQ(music(), -80);
    // Back closes only the full view; the promotion beneath stays open.
    Push(Device::Keys, Control::Back);
    EXPECT_FALSE(screen.IsInFullScreen());
    EXPECT_EQ(OpenScreens(), "Promotion");
    Push(Device::Pad, Control::Next);
    StepUntil([&] { return screen.videoPlayer->CurrentState == VideoState::PLAYING; }, 30);
    EXPECT_EQ(music(), -80) << "the film goes on behind a picture";
    Push(Device::Pad, Control::Previous);
    EXPECT_EQ(music(), Profile().optionsValues.m_MusicVolume) << "choosing the film again ends it";
    // Remembered before Play, because the film shows its frames by replacing the texture of this
    // same image.
    const engine::Ref still = screen.largeImage.Content->texture;
    Click(Widget("Promotion/Page/Play"));
    EXPECT_EQ(music(), -80);
    // Waits until a film frame has replaced the still. If the player were stopped sooner, the
    // comparison below would hold without anything having been put back.
    StepUntil([&] { return screen.largeImage.Content->texture != still; }, 30);
    screen.videoPlayer->object->Get<engine::VideoPlayer>()->Stop();
    Step(5);
    EXPECT_EQ(screen.largeImage.Content->texture, still) << "at the film's end its still picture is back";
    Click(Widget("Promotion/Page/Play"));
    // Leaves while the film is starting. The two seconds that follow would reveal a film that
    // begins to play only after its screen has gone.
    Click(Widget("Promotion/Page/Leave"));
    EXPECT_EQ(OpenScreens(), "Campaign");
    StepSeconds(2);
    EXPECT_NE(screen.videoPlayer->CurrentState, VideoState::PLAYING);
    EXPECT_EQ(music(), Profile().optionsValues.m_MusicVolume);
    Click(BackButton());
    EXPECT_EQ(Hub().m_CurrentMenuType, MenuType::SPLASH);
}

TEST_F(CampaignScreensTest, TheMenuGoesOnWithoutPromotionAndPrologue) {
    // Takes away the data that the promotion and the prologue need. The menu has to log the three
    // errors and fall back to the campaign screen.
    OpenMenu({.screen = "Promotion", .prepare = [](SaveProfile&) {
        GlobalData& global = *DatabaseLoadingHelper::Instance()->GetGlobalData();
        global.promoMetaData.clear();
        global.campaignData[0].prologueLevelID = {};
    }});
    for (const char* error : {"No meta found for dlc AxisCampaign", "NO PROLOGUE LEVEL SET", "Prolog is not Implemented"}) ExpectError(error);
    EXPECT_EQ(OpenScreens(), "Campaign");
    Push(Device::Keys, Control::Confirm);
    Step(20);
    // The first Confirm took the side and this one takes the difficulty. With no prologue level to
    // fly, the game menu follows at once.
    Push(Device::Keys, Control::Confirm);
    EXPECT_EQ(Hub().m_CurrentMenuType, MenuType::GAME);
    EXPECT_EQ(OpenScreens(), "");
}

/// Makes the menus show the buttons of a pad, as on a platform that knows when one is in use.
class PadPromptsMaster : public InputMaster {
    // Constant, so the keys pushed at the end of the next test cannot bring back the look of a
    // menu without a pad.
    InputType ShownInputType() const override { return InputType::GAMEPAD; }
};
FIELDS(PadPromptsMaster, InputMaster)

TEST_F(CampaignScreensTest, APadGetsPromptsInPlaceOfTheBackButton) {
    OpenMenu();
    // The present master is removed and a frame passes before its substitute is made, so that the
    // two do not exist side by side.
    engine::Destroy(InputMaster::Instance().Get());
    Step();
    Make<PadPromptsMaster>();
    using enum ButtonType;
    NavigationButtonContainer& prompts = Hub().m_NavigationButtonsInGameMenu;
    // The first field of NavigationButton says that it is hidden, hence the negation.
    const auto prompt = [](bool isShown, bool isHorizontal) { return NavigationButton{!isShown, ACTION_A, "T_BUTTON_SKIP", isHorizontal, nullptr}; };
    prompts.m_LeftButtons = {prompt(true, false), prompt(false, true), prompt(true, true), prompt(true, true)};
    prompts.m_RightButtons = {prompt(true, true), prompt(true, true)};
    // Raised by hand, since the lists were replaced while the menu was open and the prompts have
    // to be built from them.
    InputMaster::InputTypeChanged(InputType::GAMEPAD);
    StepSeconds(1);

    MenuButtonPanel& bar = *Hub().m_ConsistentCanvas->m_ButtonPanel;
    EXPECT_FALSE(bar.m_BackButton->IsVisible);
    EXPECT_EQ(bar.CanvasGroupAlpha(), 1);
    const auto x = [](const NavigationButton& button) { return engine::RectTransform::Of(*button.m_BtnTemplate->object).AnchoredPosition().x; };
    // A hidden prompt gets no button and leaves no gap: the other three on the left stand at 0,
    // 250 and 500. The right row runs the other way, so its second prompt is at -250.
    EXPECT_FALSE(prompts.m_LeftButtons[1].m_BtnTemplate);
    EXPECT_EQ((std::array{x(prompts.m_LeftButtons[0]), x(prompts.m_LeftButtons[2]), x(prompts.m_LeftButtons[3]), x(prompts.m_RightButtons[1])}),
              (std::array<float, 4>{0, 250, 500, -250}));
    // The keys lead into a screen and then back out to the splash screen, where the bar must still
    // be shown without its back button.
    for (Control control : {Control::Confirm, Control::Back, Control::Back, Control::Back}) Push(Device::Keys, control);
    EXPECT_EQ(Hub().m_CurrentMenuType, MenuType::SPLASH);
    EXPECT_TRUE(bar.IsShown());
    EXPECT_FALSE(bar.m_BackButton->IsVisible);
}

TEST_F(CampaignScreensTest, TheCornerPromptsSlideInMirroredAndGoWhenTheyAreOut) {
    OpenMenu({.screen = "Title"});
    auto& bar = *engine::Instantiate(ResourceUtil::LoadResourcePrefab("Prefabs/Menu/MenuControlTexts"), &Widget(""))->Get<ControlTextsHandler>();
    // Taken before the bar is initialized and slides, as the place where the left row comes to
    // rest. The right row has to end at the same height with x negated.
    const Vec2 home = bar.leftButtonsRect->AnchoredPosition();
    bar.InitializeControlTexts();
    using enum ButtonType;
    bar.ShowRightButtons(true, ControlTextsHandler::ControlsButtonDataObject{{"A", "B", "C"}, {ACTION_X, ACTION_Y, ACTION_A}}.Split());
    // ACTION_B comes without a text of its own and gets the label "Back"; the alternative string
    // must not appear, because there is a button to show.
    bar.ShowLeftButtons(true, {.buttonTypes = {ACTION_B}, .altButtonString = "no button"});
    StepSeconds(0.6f);
    EXPECT_EQ(bar.rightButtonsRect->AnchoredPosition(), Vec2(-home.x, home.y));
    // Joins three labels into one check: "B" from the second button on the right, "C" from its
    // separate last one and "Back" from the left.
    EXPECT_EQ(bar.rightButtons[1].buttonLabel->text + bar.rightButtonB.buttonLabel->text + bar.leftButtons[0].buttonLabel->text, "BCBack");
    EXPECT_FALSE(bar.leftButtonB.buttonObject->IsActive() || bar.leftButtons[1].buttonObject->IsActive());
    // WillBeShown turns false at once, but the buttons stay active while they slide out and are
    // switched off only afterwards. Code that needs to know whether a button is still on screen
    // cannot go by WillBeShown.
    bar.ShowRightButtons(false, 0);
    EXPECT_FALSE(bar.WillBeShown());
    EXPECT_TRUE(bar.GetSpecificButton(true, 0)->IsActive());
    StepSeconds(0.6f);
    EXPECT_FALSE(bar.GetSpecificButton(true, 0)->IsActive());
}

} // namespace

/*
 * Checks how the game notices content that is added or removed while it runs. The watcher compares
 * the installed content with what it saw at Initialize, opens a popup on a difference and leads
 * back to the splash screen once the main menu is reached. The tests add or remove the pack's
 * files, step frames, close the popup and read the reload flag.
 */
#include "content/ContentTest.h"

#include "content/DlcChangeManager.h"
#include "content/platform/Framework.h"
#include "engine/base/Files.h"
#include "engine/object/SceneObject.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Text.h"
#include "flow/game/GlobalController.h"
#include "frontend/hub/MainMenuController.h"
#include "frontend/widgets/ClickButton.h"
#include "save/profile/UserProfile.h"
#include "support/game/PlainNotice.h"

using namespace Vask;

namespace {

/// A main menu, and the popup that reports new or removed content. At first, the aircraft pack is not installed.
class DlcChangeTest : public ContentTest {
protected:
    // The controllers below are made by their initializers before this body runs. The watcher's
    // texts and button must be set before Initialize.
    DlcChangeTest() {
        Framework::Init();
        engine::SceneObject* popup = Make("Popup");
        group = popup->Add<engine::CanvasGroup>();
        watcher = popup->Add<DlcChangeManager>();
        watcher->popupText = Make<engine::Text>(popup);
        watcher->menuPopupText = Make<engine::Text>(popup);
        watcher->confirmButton = Make<ClickButton>(popup);
        watcher->Initialize();
    }

    void PutPack(bool isThere) {
        const std::string pack = (folder / "AssetBundles/AircraftPack01").string();
        // Any file in the pack's folder makes it count as installed, so the file's content does
        // not matter.
        if (isThere) engine::WriteFileWhole(pack + "/bundle", "x");
        else engine::RemovePath(pack);
    }
    /// Runs frames of the main menu, which looks for changed content once a second.
    void RunMenu(int frames) {
        while (frames-- > 0) {
            watcher->CheckDlcChangesContinousInMainMenuAndGoBackToSplashIfReady();
            Step();
        }
    }
    // Writes the state directly, so that no scene has to change.
    void SetState(GameState state) { global->InternalCurrentGameState = state; }

    GlobalController* global = Make<GlobalController>();
    MainMenuController* menu = Make<MainMenuController>();
    engine::CanvasGroup* group;
    DlcChangeManager* watcher;
};

} // namespace

TEST_F(DlcChangeTest, AContentThatComesLeadsBackToTheSplashOnce) {
    // Without old save files, a save found at the end must have been written by this test.
    engine::RemovePath(engine::DataFolder());
    auto* user = Make<UserProfile>();
    user->selectedProfile = std::make_shared<SaveProfile>();
    user->selectedProfile->currentCampaign = std::make_shared<CampaignSaveData>();
    SetState(GameState::MAIN_MENU);
    // The pack has not changed yet, so a look during these 70 frames must not open the popup.
    RunMenu(70);
    EXPECT_FALSE(watcher->PopUpIsOpen);
    EXPECT_FALSE(group->blocksRays);

    PutPack(true);
    // At sixty frames a second, 61 frames are just over the second between two looks.
    RunMenu(61);
    EXPECT_TRUE(watcher->PopUpIsOpen);
    EXPECT_EQ(group->alpha, 1);
    // Both texts exist all the time, and their alpha decides which one is seen: this one in the
    // main menu, the other at the end of a level.
    EXPECT_EQ(watcher->menuPopupText->color.a, 1);
    EXPECT_EQ(watcher->popupText->color.a, 0);
    EXPECT_TRUE(menu->IsCovered());

    PressPad(engine::PadControl::B);
    RunMenu(3);
    EXPECT_FALSE(watcher->PopUpIsOpen);
    EXPECT_TRUE(MenuStack::IsEmpty());
    EXPECT_TRUE(DlcChangeManager::GAME_IS_RELOADED);
    EXPECT_TRUE(user->ReadSaveFile()) << "the choices in the open menu are saved first";

    // If the pack has come or gone while the game was not running, nothing is reported.
    for (bool isThere : {true, false}) {
        PutPack(isThere);
        Step();
        // Initialize takes the present content as the new starting point, so the change just made
        // is no longer a difference.
        watcher->Initialize();
        RunMenu(130);
        EXPECT_FALSE(watcher->PopUpIsOpen) << isThere;
    }
}

TEST_F(DlcChangeTest, AtTheEndOfALevelThePlayerStaysUntilTheMenu) {
    SetState(GameState::LEVEL_SUCCESS);
    PutPack(true);
    RunMenu(130);
    EXPECT_FALSE(watcher->PopUpIsOpen) << "outside the main menu, only the level's end looks for changes";
    watcher->CheckForDlcChange();
    // A second look while the popup is open must not stack another one, so a single confirmation
    // is enough below.
    watcher->CheckForDlcChange();
    EXPECT_TRUE(watcher->PopUpIsOpen);
    EXPECT_EQ(watcher->popupText->color.a, 1);
    watcher->ConfirmPopup();
    Step(2);
    EXPECT_FALSE(watcher->PopUpIsOpen);
    // Confirming outside the main menu only remembers the change. The first frame in the menu then
    // sets the flag.
    EXPECT_FALSE(DlcChangeManager::GAME_IS_RELOADED);
    SetState(GameState::MAIN_MENU);
    RunMenu(1);
    EXPECT_TRUE(DlcChangeManager::GAME_IS_RELOADED);
}

TEST_F(DlcChangeTest, ANoticeAboveItHasItsPressForItself) {
    NoticePopup* notice = MakePlainNotice();
    SetState(GameState::RESULTS_SCREEN);
    NoticePopup::Tell("T_SAVE_FAILED");
    Step(3);
    ASSERT_TRUE(NoticePopup::IsOpen());
    PutPack(true);
    watcher->CheckForDlcChange();
    // The notice lies on top and gets this press, so the popup below must stay open.
    PressPad(engine::PadControl::B);
    Step(3);
    EXPECT_TRUE(watcher->PopUpIsOpen);
    notice->Confirm();
    Step(2);
    // With the notice gone, the same button now reaches the popup.
    PressPad(engine::PadControl::B);
    Step(3);
    EXPECT_FALSE(watcher->PopUpIsOpen);
}

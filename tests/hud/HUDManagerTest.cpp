/*
 * Checks how the HUD slides its buttons and top displays in and out by group, and how it lays out
 * one panel for each player who has joined. The fixtures place the widgets at their homes and fill
 * the manager's lists; `Begin` then initializes the manager, so players and extra components have
 * to be added before it. After that a test calls the manager or changes an option, lets time pass
 * and reads positions, scales and the lists of active groups. The player tests build on the same
 * manager with a panel template added to it.
 */
#include "hud/HUDManager.h"

#include "core/types/GameConstants.h"
#include "engine/app/Display.h"
#include "engine/object/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "frontend/popups/PopupManager.h"
#include "frontend/popups/Popup_PauseMenu.h"
#include "hud/HudTest.h"
#include "hud/buttons/HUDButtonHandler.h"
#include "hud/player/HUD_BarHandler.h"
#include "hud/player/HUD_PlayerUI_Element.h"
#include "input/Player.h"
#include "input/PlayerInput.h"

using namespace Vask;
using engine::Anchors;
using engine::RectTransform;
using enum TopDisplayGroup;

namespace {

// Goes straight to the base popup's set-up and does nothing on opening, so the pause menu can open
// in a scene that has none of its content.
class PauseWithoutTags : public Popup_PauseMenu {
    void Initalize() override { Popup::Initalize(); }
    void OnBeginOpen() override {}
};
FIELDS(PauseWithoutTags, Popup_PauseMenu)

/// Two buttons in the upper right corner, and three displays at the upper edge.
class HUDManagerTest : public HudTest {
protected:
    // Only the pause rectangle gets an engine button. The restart entry has a place to slide to
    // but nothing to click, which ThePauseButtonPauses relies on.
    HUDManagerTest() {
        pause->object->Add<engine::Button>();
        hud->availableButtons = {MakeButton(ButtonID::BUTTON_PAUSE, ButtonGroup::GAMEPLAY, pause),
                                 MakeButton(ButtonID::BUTTON_RESTART, ButtonGroup::MENU, restart)};
        hud->availableTopDisplays = {MakeDisplay(SCORE, score), MakeDisplay(BOSS, boss), MakeDisplay(MISSION, mission)};
        // Initialize has to drop this entry; DisplaysComeAndGoInTheirGroups expects three displays
        // to be left.
        hud->availableTopDisplays.emplace_back();       // without a rectangle
    }
    static ButtonData MakeButton(ButtonID id, ButtonGroup group, RectTransform* rectangle) {
        ButtonData button;
        button.buttonIdentity = id;
        button.buttonGroup = group;
        button.anchorRect = rectangle;
        return button;
    }
    // All displays share INGAMEHUD, so one call with that group reaches them together, while
    // `displayGroup` still tells them apart.
    static TopDisplayData MakeDisplay(TopDisplayGroup group, RectTransform* rectangle) {
        TopDisplayData display;
        display.displayGroup = group;
        display.sharedGroup = INGAMEHUD;
        display.rectTransform = rectangle;
        return display;
    }
    // Kept out of the constructor so that a test or a derived fixture can complete the scene
    // before the manager reads it.
    void Begin() {
        hud->Initialize();
        Step();
    }

    // A hidden button waits 500 units to the right of its home: -20 + 500 = 480 for pause, and
    // -140 + 500 = 360 for restart.
    static constexpr float onScreen = -20, offScreen = 480;
    RectTransform* pause = Put("Pause", nullptr, Anchors::UpperRight, {-20, -20});
    RectTransform* restart = Put("Restart", nullptr, Anchors::UpperRight, {-140, -20});
    RectTransform* score = Put("Score", nullptr, Anchors::UpperLeft, {20, -20}, {200, 80});
    RectTransform* boss = Put("Boss", nullptr, Anchors::UpperCenter, {0, -20}, {200, 80});
    RectTransform* mission = Put("Mission", nullptr, Anchors::UpperLeft, {20, -120}, {200, 80});
    HUDManager* hud = PutWidget<HUDManager>("Hud");
};

} // namespace

TEST_F(HUDManagerTest, ButtonsComeAndGoInTheirGroups) {
    Begin();
    EXPECT_FLOAT_EQ(pause->AnchoredPosition().x, offScreen);
    hud->ShowHud(ButtonGroup::GAMEPLAY, 0.5f);
    // Showing a group twice must not list it twice, or one hide would leave an entry behind.
    hud->ShowHud(ButtonGroup::GAMEPLAY, 0.5f);
    EXPECT_EQ(hud->currentlyActiveButtonGroups, std::vector{ButtonGroup::GAMEPLAY});
    StepSeconds(0.25f);
    hud->HideHud(ButtonGroup::GAMEPLAY, 0.5f);          // ignored while the buttons are still coming
    StepSeconds(0.35f);
    EXPECT_FLOAT_EQ(pause->AnchoredPosition().x, onScreen);
    // Restart belongs to the MENU group, so it is still at its hidden place.
    EXPECT_FLOAT_EQ(restart->AnchoredPosition().x, 360);

    // A button that is called back when it is half-way out needs only half of the time to return.
    hud->HideHud(ButtonGroup::GAMEPLAY, 1);
    StepSeconds(0.5f);
    hud->ShowSpecificButton(ButtonID::BUTTON_PAUSE, 1);
    StepSeconds(0.4f);
    EXPECT_GT(pause->AnchoredPosition().x, onScreen);
    StepSeconds(0.2f);
    EXPECT_FLOAT_EQ(pause->AnchoredPosition().x, onScreen);

    // No entry has this identity. The call has to log an error and leave the buttons alone.
    hud->ShowSpecificButton(ButtonID::BUTTON_SKIP, 1);
    EXPECT_TRUE(log.Has(engine::LogLevel::Error, "Button not found!"));
}

TEST_F(HUDManagerTest, AllButtonsHiddenAreNoLongerListed) {
    Begin();
    hud->ShowHud(ButtonGroup::ALL, 0.1f);
    StepSeconds(0.2f);
    EXPECT_FLOAT_EQ(restart->AnchoredPosition().x, -140);
    hud->HideHud(ButtonGroup::ALL, 0.1f);
    StepSeconds(0.2f);
    EXPECT_FLOAT_EQ(restart->AnchoredPosition().x, 360);
    EXPECT_TRUE(hud->currentlyActiveButtonGroups.empty());
}

TEST_F(HUDManagerTest, DisplaysComeAndGoInTheirGroups) {
    Begin();
    ASSERT_EQ(hud->availableTopDisplays.size(), 3u);
    EXPECT_GT(score->AnchoredPosition().y, 100);
    // The second argument names the exceptions: all displays of INGAMEHUD come except BOSS. The
    // list holds their own groups, not the shared one, and is filled before they have moved.
    hud->ShowSpecificTopDisplay(INGAMEHUD, {BOSS}, 0.5f, true);
    EXPECT_EQ(hud->currentlyActiveDisplayGroups, (std::vector{SCORE, MISSION}));
    StepSeconds(0.6f);
    EXPECT_FLOAT_EQ(score->AnchoredPosition().y, -20);
    EXPECT_FLOAT_EQ(mission->AnchoredPosition().y, -120);
    EXPECT_GT(boss->AnchoredPosition().y, 100);

    // In a pause, only displays without `useTimeScale` move.
    VaskTime::SetPause(true);
    Step();
    // The last argument is `useTimeScale`. SCORE follows the stopped game time, so it neither
    // moves nor leaves the list; MISSION leaves in real time.
    hud->HideSpecificTopDisplay(SCORE, 0.2f, true);
    hud->HideSpecificTopDisplay(MISSION, 0.2f, false);
    StepSeconds(0.4f);
    EXPECT_FLOAT_EQ(score->AnchoredPosition().y, -20);
    EXPECT_GT(mission->AnchoredPosition().y, 100);
    EXPECT_EQ(hud->currentlyActiveDisplayGroups, std::vector{SCORE});
}

TEST_F(HUDManagerTest, ThePauseButtonPauses) {
    game->popupManager = Make<PopupManager>();
    game->popupManager->popup_PauseMenu = Make<PauseWithoutTags>();
    // The handler sits on the manager's own object and is added before `Begin`, as are the popups
    // it needs.
    hud->object->Add<HUDButtonHandler>();
    Begin();
    EXPECT_FALSE(hud->GetSpecificTouchButton(ButtonID::BUTTON_RESTART));
    hud->GetSpecificTouchButton(ButtonID::BUTTON_PAUSE)->Click();
    Step();
    EXPECT_EQ(game->currentGameState(), GameState::PAUSED);
}

namespace {

// Adds a player panel to the HUD as the template for all corners. Its weapon images hang below the
// corner rectangle, but its touch buttons hang beside it under the root, so the two can be scaled
// and mirrored independently.
class PlayerCornerTest : public HUDManagerTest {
protected:
    PlayerCornerTest() {
        RectTransform* root = Put("Player");
        // The root stays inactive until all references of the panel are set, and is switched on at
        // the end.
        root->object->SetActive(false);
        auto* panel = root->object->Add<HUD_PlayerUI_Element>();
        panel->fullRect = Put("Corner", root->object, Anchors::LowerLeft, {28, 24}, {400, 112});
        panel->uiRect = Put("Weapons", panel->fullRect->object, Anchors::MiddleLeft, {0, 0}, {400, 112});
        panel->weaponImage = PutImage("Weapon", panel->uiRect->object);
        panel->turretImage = PutImage("Turret", panel->uiRect->object);
        panel->playerSignImage = PutImage("Sign", panel->uiRect->object);
        // Both bars carry the same name. The weapon's bar is made first, and
        // AWeaponPopsAndItsTimeRunsOut looks it up by that name.
        for (auto* bar : {&panel->weaponTimeBar, &panel->turretTimeBar}) *bar = PutImage("Bar", panel->uiRect->object)->object->Add<HUD_BarHandler>();
        panel->buttonMirrorRect = Put("Buttons", root->object)->object;
        panel->ownButtons = PutWidget<engine::CanvasGroup>("Own", panel->buttonMirrorRect.Get());
        panel->unmirroredRects = {Put("Icon", panel->buttonMirrorRect.Get())};
        hud->hudPlayerElementTemplate = panel;
        root->object->SetActive(true);
    }
    // Call it before `Begin`, which makes the panels for the players known by then.
    void Join(int number) { global->AddPlayer(std::make_shared<PlayerInput>(PlayerInput::AnyUnusedPad), number, WINGMAN_NAME::DORRAN_QUILL, "", nullptr); }
};

} // namespace

TEST_F(PlayerCornerTest, EveryPlayerHasACorner) {
    // Number 3 is left out on purpose: panels are packed without a gap, so the third one belongs
    // to player 4, who is `players[3]`.
    for (int number : {1, 2, 4}) Join(number);
    Begin();
    const struct {
        const char* name;
        Vec2 anchor, place;
    } corners[] = {{"Player", {0, 0}, {28, 24}}, {"Player_2", {1, 0}, {-28, 24}}, {"Player_4", {0, 1}, {28, -166}}};
    ASSERT_EQ(hud->hudPlayerElements.size(), 3u);
    for (std::size_t i = 0; i < 3; ++i) {
        const HUD_PlayerUI_Element& panel = *hud->hudPlayerElements[i];
        EXPECT_EQ(panel.object->name, corners[i].name);
        EXPECT_EQ(panel.fullRect->AnchorMin(), corners[i].anchor);
        EXPECT_EQ(panel.fullRect->AnchoredPosition(), corners[i].place);
        EXPECT_EQ(panel.fullRect->object->LocalScale().x, 1);
        EXPECT_EQ(panel.HasTouchButtons(), i == 0) << "one screen, one player who touches it";
        // The content of some corners is mirrored, but it has to fill the corner all the same.
        const Rect content = panel.uiRect->WorldArea(), corner = panel.fullRect->WorldArea();
        EXPECT_NEAR(content.x, corner.x, 0.01f);
        EXPECT_NEAR(content.width, corner.width, 0.01f);
    }
    EXPECT_EQ(global->players[3]->playerUi, hud->hudPlayerElements[2]);
    EXPECT_EQ(hud->hudPlayerElements[2]->playerSignImage->color, GameConstants::GetPlayerColor(3)) << "like the aircraft";
    EXPECT_GT(hud->hudPlayerElements[0]->object->SiblingIndex(), hud->hudPlayerElements[1]->object->SiblingIndex()) << "nothing hides its buttons";
}

TEST_F(PlayerCornerTest, WhatStandsOnTheLeftKeepsOffTheNotch) {
    engine::Display::SetNotch(0.1f);
    for (int number : {1, 2, 3}) Join(number);
    Begin();
    // The notch takes a tenth of the 1280 units, 128, from the left. The second panel stands on
    // the right and keeps its 28. The third is on the left here as well, although its player is
    // number 3 and not 4.
    const float places[] = {28 + 128, -28, 28 + 128};
    for (std::size_t i = 0; i < 3; ++i) EXPECT_EQ(hud->hudPlayerElements[i]->fullRect->AnchoredPosition().x, places[i]) << i;
    for (const bool right : {true, false, true}) {
        // The buttons need the extra 128 only when they are on the left. Going back to the right
        // has to remove it again.
        user->selectedProfile->optionsValues.SetShootAlignmentRight(right);
        EXPECT_EQ(RectTransform::Of(*hud->hudPlayerElements[0]->buttonMirrorRect).AnchoredPosition().x, right ? 0 : 128);
    }
    // The notch is set for the whole display and not for this scene, so it is put back for the
    // tests that follow.
    engine::Display::SetNotch(0);
}

TEST_F(PlayerCornerTest, FollowsTheOptions) {
    Join(1);
    Begin();
    const HUD_PlayerUI_Element& panel = *hud->hudPlayerElements[0];
    OptionsValueContainer& options = user->selectedProfile->optionsValues;
    for (const auto& [scale, factor] : {std::pair(GUI_SCALE::SMALL, 0.75f), {GUI_SCALE::LARGE, 1.35f}, {GUI_SCALE::DEFAULT, 1.0f}}) {
        // The panel follows at once, without a step between the change and the check.
        options.SetGuiScale(scale);
        EXPECT_FLOAT_EQ(panel.fullRect->object->LocalScale().x, factor);
    }
    // Setting the same side twice must not flip the buttons back, so the scale is fixed by the
    // option and not by its last value.
    for (const bool right : {true, false, false, true}) {
        options.SetShootAlignmentRight(right);
        EXPECT_EQ(panel.buttonMirrorRect->LocalScale().x, right ? 1 : -1);
        // This is the scale in the world. Below a parent with -1 the icon needs a negative scale
        // of its own, since -1 * -1 = 1, or it would appear reversed.
        EXPECT_GT(panel.unmirroredRects[0]->object->Scale().x, 0);
    }
}

TEST_F(PlayerCornerTest, LargeButtonsLeaveTheCornerAboveThemToItsPlayer) {
    for (int number : {1, 2, 3}) Join(number);
    Begin();
    OptionsValueContainer& options = user->selectedProfile->optionsValues;
    options.SetGuiScale(GUI_SCALE::LARGE);
    const HUD_PlayerUI_Element& panel = *hud->hudPlayerElements[0];
    for (const bool right : {true, false, true}) {
        options.SetShootAlignmentRight(right);
        // With three players the third panel stands on the left, so buttons on that side stay at
        // size 1. On the right they grow to 1.2, still less than the 1.35 of the panel.
        EXPECT_FLOAT_EQ(panel.buttonMirrorRect->LocalScale().x, right ? 1.2f : -1);
        EXPECT_FLOAT_EQ(panel.fullRect->object->LocalScale().x, 1.35f);
    }
}

TEST_F(PlayerCornerTest, AWeaponPopsAndItsTimeRunsOut) {
    Join(1);
    Begin();
    HUD_PlayerUI_Element& panel = *hud->hudPlayerElements[0];
    // The last argument is the running time: 5 of 10 seconds are left at the second check, so the
    // bar shows 15 * 0.5 = 7.5.
    panel.UpdateWeapon(nullptr, 2, 10);
    StepSeconds(0.1f);
    EXPECT_NEAR(panel.weaponImage->object->LocalScale().x, 1.1f, 0.02f);
    StepSeconds(4.9f);
    EXPECT_EQ(panel.weaponImage->object->LocalScale().x, 1);
    // The image of a full bar has a `fillAmount` of 15, so the bar is half full.
    EXPECT_NEAR(panel.weaponImage->object->Parent()->Find("Bar")->Get<engine::Image>()->fillAmount, 7.5f, 0.1f);

    // A count of 0 hides the image, and a later count of 1 has to bring it back.
    panel.UpdateTurret(nullptr, 0, 0);
    EXPECT_FALSE(panel.turretImage->IsEnabled());
    panel.UpdateTurret(nullptr, 1, 5);
    EXPECT_TRUE(panel.turretImage->IsEnabled());
}

TEST_F(PlayerCornerTest, AFadeGoesOnFromWhereTheLastOneIs) {
    Join(1);
    // The first player uses the template itself and not a copy, so this group is the one that
    // fades below.
    auto* group = hud->hudPlayerElementTemplate->object->Add<engine::CanvasGroup>();
    hud->hudPlayerElementTemplate->playerUICanvasGroup = group;
    Begin();
    hud->hudPlayerElements[0]->Fade(0.3f, 1);
    StepSeconds(0.5f);
    // Half of the way from 1 to 0.3 is 0.65. The next fade has to start there; a start at 0.3 or
    // at 1 would show as a jump after one step.
    EXPECT_NEAR(group->alpha, 0.65f, 0.02f);
    hud->hudPlayerElements[0]->Fade(1, 1);
    Step();
    EXPECT_NEAR(group->alpha, 0.65f, 0.03f);
    StepSeconds(1.1f);
    EXPECT_EQ(group->alpha, 1);
}

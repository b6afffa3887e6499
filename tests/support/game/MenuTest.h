#pragma once

#include "core/types/InputTypes.h"
#include "engine/object/SceneObject.h"
#include "frontend/hub/MainMenuController.h"
#include "support/game/BattleTest.h"
#include "tools/menus/MenuShortcut.h"

/// The real main menu, reached from the start of the game. All of BattleTest is there too, for the levels that it starts.
///
///     OpenMenu({.screen = "Game", .side = CampaignFaction::AXIS});
///     Click(TagOf("Hangar"));
///     Push(Device::Pad, Control::Back);
///     EXPECT_EQ(OpenScreens(), "");
class MenuTest : public BattleTest {
protected:
    enum class Device { Finger, Mouse, Keys, Pad };
    enum class Control { Up, Down, Left, Right, Confirm, Back, X, Y, Previous, Next };

    /// Opens the menu, and returns when nothing moves any more. A second call starts the game anew with an empty data folder.
    void OpenMenu(Vask::MenuWish wish = {}, bool isTablet = false);
    /// Steps until nothing moves any more, or a level is being loaded.
    void Settle(Caller caller = Caller::current());

    // ---- input. Each call returns once the menu has settled; SceneTest's Press, PressPad and Touch do not wait for that.
    /// Clicks the middle of the widget, with a finger or the mouse. The test fails if something else lies over it.
    void Click(const engine::SceneObject& widget, Device device = Device::Finger);
    /// Presses a key, or a button of the pad in this slot.
    void Push(Device device, Control control, int slot = 0);

    // ---- what is there
    static Vask::MainMenuController& Hub() { return *Vask::MainMenuController::Instance(); }
    static Vask::SaveProfile& Profile() { return *Vask::MainMenuController::Profile(); }
    /// Finds a widget by its path from the screens: "Difficulty/Content/Posters/Easy".
    static engine::SceneObject& Widget(std::string_view path);
    template<class T>
    static T& Screen(std::string_view name) { return *engine::Ref(Widget(name).Get<T>()); }
    /// Finds a tag by the name of its screen, or by the key of its label.
    static engine::SceneObject& TagOf(std::string_view screenOrLabel);
    static engine::SceneObject& BackButton();
    /// Returns the names of the open screens, with spaces between.
    static std::string OpenScreens();
};

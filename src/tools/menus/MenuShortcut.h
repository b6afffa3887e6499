#pragma once

#include "core/types/ComponentTypes.h"
#include "core/types/CoreTypes.h"

#include <functional>
#include <string>

namespace Vask {

class MainMenuController;
struct SaveProfile;

struct MenuWish {
    /// Title, Splash, Help, Campaign, FirstDifficulty, Promotion, Game, or a screen that a menu opens, such as Hangar.
    std::string screen = "Game";
    CampaignFaction side = CampaignFaction::ALLIES;
    /// Changes the profile before the menu is made.
    std::function<void(SaveProfile&)> prepare = {};
};

/// Leads developers from the start of the game straight to a menu or screen. For the game menu and its
/// screens the profile gets a difficulty, and its prologue counts as played.
class MenuShortcut : public Component {
public:
    /// Creates a shortcut. Call it before the start-up scene opens. The shortcut destroys itself once the menu is open.
    static Ref<MenuShortcut> Take(MenuWish wish);

private:
    Routine Lead();
    Routine Rest();
    void PrepareProfile(SaveProfile& profile) const;
    Routine OpenFromSplashMenu(Ref<MainMenuController> hub);

    MenuWish wish;
};

} // namespace Vask

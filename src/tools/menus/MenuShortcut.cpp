/*
 * Takes a developer from the start-up scene to the menu or screen named in a MenuWish. Take puts a
 * shortcut on an object that survives scene changes and starts the routine Lead on it. Lead waits
 * for the profile, prepares it, leaves the splash, lets OpenFromSplashMenu find the menu that
 * holds the screen, and destroys the object. Between these steps Rest waits until the menu stands
 * still.
 */
#include "tools/menus/MenuShortcut.h"

#include "engine/base/Application.h"
#include "engine/object/Fields.h"
#include "engine/object/Scene.h"
#include "flow/startup/StartupScene.h"
#include "frontend/hub/MainMenuController.h"
#include "frontend/screens/campaign/CampaignSelectionManager.h"
#include "save/profile/UserProfile.h"

#include <optional>

namespace Vask {

FIELDS(MenuShortcut, Component)

static std::optional<int> TagOfScreen(const MainMenuController::TagList& tags, std::string_view name) {
    // Tags without a canvas manager are skipped. Index 0 is a valid tag, so a miss is nullopt, and
    // callers must test the optional rather than the number.
    for (std::size_t i = 0; i < tags.size(); ++i)
        if (Ref screen = tags[i].m_AssociatedCanvasManager; screen && screen->object->name.Text() == name) return int(i);
    return std::nullopt;
}

Ref<MenuShortcut> MenuShortcut::Take(MenuWish wish) {
    StartupScene::skipsPresentation = true;
    SceneObject* object = SceneObject::Make("Menu shortcut");
    engine::KeepAcrossScenes(object);
    auto* shortcut = object->Add<MenuShortcut>();
    shortcut->wish = std::move(wish);
    shortcut->Start(shortcut->Lead());
    return shortcut;
}

Routine MenuShortcut::Rest() {
    // One frame passes before the first look, so that a menu told to move in this frame is not
    // taken for one at rest. The instance is looked up in each pass, because it may not exist yet.
    do co_await NextFrame();
    while (!MainMenuController::Instance() || !MainMenuController::Instance()->IsAtRest());
}

void MenuShortcut::PrepareProfile(SaveProfile& profile) const {
    MainMenuController::TakeCampaignOfProfile(wish.side);
    profile.aircraftHintShown = true;
    // Comes last, so that the wish can override the hint flag set above.
    if (wish.prepare) wish.prepare(profile);
}

Routine MenuShortcut::Lead() {
    while (!MainMenuController::Profile() || !engine::Scene::Find("LoadingScene")) co_await NextFrame();
    PrepareProfile(*MainMenuController::Profile());
    co_await Rest();
    Ref hub = MainMenuController::Instance();
    if (wish.screen != "Title") {
        hub->LeaveSplash();
        co_await Rest();
        co_await OpenFromSplashMenu(hub);
    }
    engine::Destroy(object);
}

Routine MenuShortcut::OpenFromSplashMenu(Ref<MainMenuController> hub) {
    const std::string name = wish.screen;
    const auto inSplash = TagOfScreen(hub->m_MenuTagsInSplash, name), inHelp = TagOfScreen(hub->m_MenuTagsInHelp, name),
               inGame = TagOfScreen(hub->m_MenuTagsInGameMenu, name), inHighscores = TagOfScreen(hub->m_MenuTagsInHighscoreMenu, name);
    const bool isOfGame = name == "Game" || inGame || inHighscores;
    if (name == "Help" || inHelp) {
        hub->InitializeHelpMenu();
    } else if (isOfGame || name == "Campaign" || name == "FirstDifficulty" || name == "Promotion") {
        hub->InitializeCampaignMenu();
    } else if (name != "Splash" && !inSplash) {
        engine::Application::Fail("There is no menu or screen called " + name + "; --help names some");
        co_return;
    }
    co_await Rest();

    SaveProfile& profile = *MainMenuController::Profile();
    if (name == "Promotion") hub->OpenPromoScreen();
    if (name == "FirstDifficulty") profile.mSelectedGameDifficulty() = GameDifficulty::NONE;
    if (isOfGame) profile.currentCampaign->prologPlayed = true;
    // Only NONE becomes NORMAL; a difficulty that the profile already has is kept.
    if (isOfGame && profile.mSelectedGameDifficulty() == GameDifficulty::NONE) profile.mSelectedGameDifficulty() = GameDifficulty::NORMAL;
    if (isOfGame || name == "FirstDifficulty") hub->m_CampaignCanvas->SelectionCompleted(wish.side);
    co_await Rest();
    if (inHighscores) {
        hub->InitializeHighscoreMenu();
        co_await Rest();
    }
    // A name found in several lists opens in the order help, highscores, game, splash. If no list
    // has it, nothing is selected and the menu opened above stays.
    hub->m_SpecificTagToOpen = inHelp ? inHelp : inHighscores ? inHighscores : inGame ? inGame : inSplash;
    if (hub->m_SpecificTagToOpen) hub->SelectSpecificTag();
    co_await Rest();
}

} // namespace Vask

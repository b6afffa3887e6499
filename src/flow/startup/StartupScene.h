#pragma once

#include "core/types/ComponentTypes.h"
#include "core/types/DatabaseTypes.h"
#include "engine/base/BlockCount.h"
#include "engine/base/Static.h"

#include <span>
#include <vector>

namespace Vask {

class NorviLocalize;
class SaveIcon;

/// Brings the game from its first frame to the main menu, and again after GlobalController::GoBackToSplash. One routine loads,
/// step by step; beside it another one shows the save hint, the logo and the splash, which is the animated title. Some steps of
/// one routine wait until a step of the other one has set its flag.
class StartupScene : public Component {
public:
    Ref<SceneObject> savegameHint;
    Ref<SceneObject> continueField;             // the prompt on the hint, shown once the hint may be closed
    Ref<SaveIcon> saveIcon;
    Ref<SceneObject> logoObj;
    Ref<SceneObject> backgroundImage;           // shown while the content loads
    Ref<NorviLocalize> startupText;
    // Seconds.
    float savegameHintDelay = 1;                // from the hint's start until it may be closed
    float delayBeforeLogo = 0.5f;
    float logoFadeInDuration = 1;
    float logoStayDuration = 2;
    float logoFadeOutDuration = 1;
    float delayAfterLogo = 0.5f;

    bool ContinuePressed = false;

    /// The game has returned to its splash: what runs already is not started again, and no logo is shown.
    static inline engine::Static<bool> sBackToSplash = false;

    /// For those who work on the menus: no hint, no logo, and the title is there at once.
    static inline engine::Static<bool> skipsPresentation = false;

    void OnCreate() override;

private:
    using Routines = std::vector<Routine>;
    struct Step {
        Routine (StartupScene::*run)();
        bool StartupScene::*done = nullptr;     // set when the step ends or fails, because the other routine waits for it
    };
    static const Step loadingSteps[];
    static const Step presentationSteps[];

    Routine LoadGame();
    Routine GUIRoutine();
    Routine RunSteps(std::span<const Step> steps);

    // ---- loading
    Routine InitBackend();
    Routine StartServices();
    Routine StartService(const char* name, Routine start);
    Routine SignIn();
    Routine CheckForSavegameHint();
    Routine LogoBarrier();
    Routine LoadDLCs();
    Routine LoadResources();
    Routine LoadMasterDSGs();
    Routine LoadPlaylists();
    Routine LoadDatabaseLoadingHelper();
    Routine LoadSavegame();
    Routine LoadAchievementManager();
    template<DatabaseItemType kind>
    Routine LoadRecords();
    Routine LoadSpriteSwapper();
    Routine LoadLoadingScreen();
    Routine FinishAudioLoading();
    Routine WaitForSoundLoadingCompletion();
    Routine LoadMainMenu();
    Routine InstantiateMainMenuAircraft();
    Routine LoadSplashScene();
    Routine MainMenuBarrier();
    Routine StartMainMenu();
    void OnLoadingComplete() { loadingComplete = true; }

    // ---- presentation
    Routine SkipPresentation();
    Routine GoBlack();
    Routine SavegameHintRoutine();
    Routine LogoRoutine();
    Routine ShowBackground();
    Routine HideBackground();
    Routine SplashRoutine();
    Routine FadeOverlayIn(float duration);
    Routine FadeOverlayOut(float duration);

    engine::Block hurry;                        // from the logos until the title is loaded
    Routines audioOperations;                   // sound banks that are still loading
    bool loadingComplete = false;               // set when the records that a step waits for are loaded
    bool savegameChecked = false;
    bool logosFinished = false;
    bool savegameLoaded = false;
    bool splashLoaded = false;
    bool readyForMainMenu = false;

    static inline engine::Static<bool> s_GlobalDataLoaded = false;
};

} // namespace Vask

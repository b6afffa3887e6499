#pragma once

#include "core/Singleton.h"
#include "frontend/hub/PlayerInfo.h"
#include "frontend/widgets/MenuTypes.h"

#include <vector>

namespace engine {
class AudioListener;
class CanvasGroup;
}

namespace Vask {

class AircraftData;
class CanvasManager;
class DemoDifficultyManager;
class DemoMenuManager;
class DemoPromoManager;
class DemoSplashManager;
class LevelData;

/// The demo's main menu: one player can fly one level, and see what the full game offers.
class DemoMainMenuController : public Singleton<DemoMainMenuController> {
public:
    using PlayerInfo = Vask::PlayerInfo;
    using DemoMenuState = Vask::DemoMenuState;

    /// True when the game runs as the demo. Set before the game starts.
    static inline engine::Static<bool> isWanted = false;

    // ---- the scene
    Guid<LevelData> demoLevelGuid;
    Guid<AircraftData> aircraftGuid;
    Ref<DemoSplashManager> splashManager;
    Ref<DemoMenuManager> menuManager;
    Ref<DemoDifficultyManager> difficultyManager;
    Ref<DemoPromoManager> promoManager;
    Ref<CanvasManager> backgroundManager;
    Ref<engine::CanvasGroup> fadeGroup;                 // holds the whole menu
    Ref<engine::AudioListener> audioListener;

    bool MenuStarted = false;

    /// Opens the menu. After the level, it begins with the promotion of the full game, if there is one to show; otherwise with
    /// the splash.
    void StartMainMenu();
    void SplashScreenFinished();
    void ShowPromo();
    void OpenNextScreen(DemoMenuState state, CanvasManager* currentlyOpen);

    PlayerInfo* GetPlayerInfo() const { return playerInfo.get(); }
    static std::vector<int> GetDifficultyLiveCount();
    void StartDemoLevel();

    void OnCreate() override;
    void Tick() override;
    void OnTeardown() override;

private:
    void InitializeScreens();
    void ReplaceLostPad();
    /// Returns null for the promotion while it has nothing to show.
    CanvasManager* ScreenOf(DemoMenuState state) const;
    Routine OpenNextScreenAfterTransition(Ref<CanvasManager> current, Ref<CanvasManager> target);
    void GeneratePlayerInput();

    std::unique_ptr<PlayerInfo> playerInfo;
    bool screensInitialized = false;
    bool levelStarted = false;
    bool comesFromLevel = false;
};

} // namespace Vask

#pragma once

#include "core/Singleton.h"
#include "core/types/CoreTypes.h"
#include "engine/base/BlockCount.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace engine {
class AsyncOp;
class AudioListener;
class Canvas;
class CanvasGroup;
class Image;
}

namespace Vask {

class HintScreenHandler;
class LevelLoading;
class NorviLocalize;
class RandomLoadingHint;

/// Performs every change of scenes after the start-up, and covers the screen meanwhile. It runs the steps that lead to the new
/// scene, shows their progress in a bar that never shrinks, and then hands over to that scene.
class LoadingScreen : public Singleton<LoadingScreen> {
public:
    Ref<SceneObject> m_Camera;
    Ref<engine::Canvas> m_Canvas;
    Ref<engine::AudioListener> m_AudioListener;
    Ref<engine::Image> m_LoadingBar;
    // When a level is ready, the loading bar and the like fade out, and the prompt to continue fades in.
    std::vector<Ref<engine::CanvasGroup>> m_FadeOutElements, m_FadeInElements;
    float m_FadingDuration = 0.25f;                 // seconds
    Ref<NorviLocalize> continueButtonLocalizer;
    Ref<engine::Image> m_BackgroundImage;           // in the colour of the level's side
    Color m_AllyColor, m_AxisColor;
    Ref<RandomLoadingHint> m_RandomLoadingHint;
    Ref<SceneObject> m_HintHolder;                  // for the picture about the level's mission

    /// True from GlobalController::GoBackToSplash until the main menu's title waits for a press.
    static inline engine::Static<bool> BackToSplashIsActive = false;

    /// Loads the level that the global controller names. If its LoadMenu is set, loads this storybook instead or, if the name is
    /// empty, the main menu. With `backToSplash`, restarts the game from its first scene. Ignored while something is loading.
    void Initialize(std::string storybookScene, bool backToSplash);

    bool IsLoading() const { return m_IsLoading; }
    bool IsLoadingScreenActive() const { return m_IsShown; }
    void ShowLoadingScreen();
    void HideLoadingScreen();

    /// Returns the name of the scene with the main menu for this device, or with the demo's menu.
    static std::string MainMenuSceneName();

private:
    // ---- the phases: Initialize begins, then come StartLoading and LoadingCompletion
    void ShowHints(bool isForLevel);
    void StopWhatRuns();
    void ResetLevelState();
    void ChooseTarget();
    Routine StartLoading();
    Routine RunStep(std::size_t index);
    void GiveUpLevel();
    Routine LoadingCompletion();
    Routine UnloadOtherScenes();
    Routine WaitForPlayer();
    Routine FadeElements(float duration);

    // ---- the bar
    void CalcCompleteProgress(float stepProgress) { CalcCompleteProgress(stepProgress, m_CurStep, int(m_Steps.size()) + 1); }
    void CalcCompleteProgress(float stepProgress, int curStep, int stepCount);
    Routine ShowProgress(std::shared_ptr<engine::AsyncOp> operation);

    // ---- steps
    void AddLoadingSteps();
    Routine EnableGc();
    Routine DisableGc();            // not a step: it runs when the player goes on
    Routine UnloadAllScenesAsync();
    Routine PreCleanUp();
    Routine Cleanup();
    Routine StopAllAudioSources();
    Routine InitializeDatabaseLoadingHelper();
    Routine ShrinkPoolSizeToNormal();
    Routine LoadSplash();
    Routine LoadScene();
    Routine GetLevelDataPath();
    Routine LoadLevelData();
    Routine ResetTimeScale();
    Routine ResetEventVolumeBusses();

    // ---- back to the splash
    Routine BackToSplash();
    Routine UnloadAllScenes(std::function<void(int done, int all)> report);
    Routine DestroyAllObjects();
    Routine UnloadSavegame();

    LoadingTarget target = LoadingTarget::MENU;
    std::string m_SceneToLoad;
    std::string m_StoryBookPath;
    std::string m_LevelDataPath;                    // of the level's record
    std::vector<std::function<Routine()>> m_Steps;
    std::shared_ptr<LevelLoading> levelLoading;     // has the steps of a level
    int m_CurStep = 0;
    bool stepHasEnded = false;                      // the current step has ended without a failure
    RoutineHandle completion;
    RoutineHandle fading;
    engine::Block inputHold;                        // blocks all menus until the new scene is shown
    Ref<HintScreenHandler> m_HintScreenHandler;
    bool m_IsLoading = false;
    bool m_IsShown = false;

    static inline engine::Static<bool> s_DatabaseLoadingDone = false;
};

} // namespace Vask

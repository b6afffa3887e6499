#pragma once

#include "core/types/ComponentTypes.h"
#include "engine/sound/PlayedSound.h"

#include <string>

namespace engine {
class Animator;
class CanvasGroup;
class Image;
class PlaylistController;
class Template;
class Text;
}

namespace Vask {

class StorybookObject;

/// Reads a storybook aloud, caption by caption, while its pictures move. Two presses skip it; at its end a single press leads
/// on to the main menu.
class StorybookController : public Component {
public:
    Ref<SceneObject> storyPrefabAnchor;
    Ref<engine::Text> storyTextLabel;
    Ref<engine::Image> fadeOverlay;
    Ref<engine::CanvasGroup> ContinueButton;
    Ref<engine::Text> continueButtonTextLabel;
    Ref<engine::PlaylistController> playlistController;
    // Used only when the game is started in the storybook's scene, without the menu.
    Ref<engine::Template> testingStoryPrefab;
    Ref<engine::Template> GlobalControllerPrefab;

    bool storyBookIsPaused = false;
    bool storybookEnded = false;

    /// Opens the book with this resource path. Only the first call does anything.
    void InitializeStorybook(const std::string& prefabPath);
    void PauseStoryBook(bool pause);

    void OnFirstTick() override;
    void Tick() override;
    void OnTeardown() override { Silence(); }

private:
    Routine LoadEverything();
    void LoadStoryBook(const std::string& prefabPath);
    Routine InitializeStoryBookAsync(std::string storyBookName);

    // ---- reading
    Routine Read();
    Routine ReadCaption(std::size_t index);
    /// Waits, and calls `show` in every frame with the seconds since the wait began.
    Routine Pass(float seconds, void (StorybookController::*show)(float time) = nullptr);
    void LiftCover(float time);
    void ShowCaption(float time);
    void HideCaption(float time);
    void StartPlayback();
    Routine PlayAmbientSound();
    void Silence();

    // ---- what the player presses
    Routine WaitForSkip();
    Routine WaitForInput();
    void LeaveBook();

    Ref<StorybookObject> storyObject;
    Ref<engine::Animator> storyAnimator;
    engine::PlayedSound vocalSound, ambientSound;
    RoutineHandle skipping;
    bool hasBeenInitialized = false;
    float initialDelayTime = 0.1f;              // seconds
    bool startPlayback = false;
    bool continueButtonActive = false;          // the button is shown, or is moving in
    float continueButtonShown = 0;              // how far the button has moved in, from 0 to 1
};

} // namespace Vask

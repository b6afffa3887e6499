#pragma once

#include "frontend/results/IngameScreen.h"

namespace Vask {

class LevelData;
class PlayerLevelDisplay;
class SoundInstance;
enum class SoundFxLabel : std::int32_t;

/// The screen at a level's end, won or lost. It counts up what the run has earned, then opens the menu with the ways to go on.
class LevelEndScreen : public IngameScreen {
public:
    /// Loads the current level again.
    void RestartLevel();

    void ShowScreen(ScreenTransitionType transitionType) override;
    void Tick() override;

protected:
    /// Returns the seconds of this frame, or 0 while the player is asked whether to leave or restart the level.
    static float CountingStep();
    static int& CollectedMedals();
    static PlayerLevelDisplay& LevelDisplay();
    static void ShowCurrency();
    /// Whether the skill or the difficulty screen is open in place of this one.
    static bool IsCovered();

    /// Plays the fanfare for the campaign's side, and then the music of the menus.
    static void PlayFanfare(SoundFxLabel allies, SoundFxLabel axis);
    void StartCounter();
    void StopCounter();
    /// Opens the menu with the ways to go on. `nextLevel` is null after a defeat.
    void OpenMenu(bool isDefeat, LevelData* nextLevel, std::string storybookPath);

    RoutineHandle counting;

private:
    Ref<SoundInstance> counterSound;
};

} // namespace Vask

#pragma once

#include "frontend/results/IngameScreen.h"

namespace Vask {

class LevelData;
class PlayerLevelDisplay;
class SoundInstance;
enum class SoundFxLabel : std::int32_t;

/// What a level leads to, won or lost: it counts up what the run has brought, and ends with the menu of the ways on.
class LevelEndScreen : public IngameScreen {
public:
    /// The running level, as it was when it began.
    void RestartLevel();

    void ShowScreen(ScreenTransitionType transitionType) override;
    void Tick() override;

protected:
    /// Seconds of this frame; none while a question waits for its answer.
    static float CountingStep();
    static int& CollectedMedals();
    static PlayerLevelDisplay& LevelDisplay();
    static void ShowCurrency();
    /// Skills or difficulty are open in its place.
    static bool IsCovered();

    /// That of the side, and then the menus' music: the level has none any more.
    static void PlayFanfare(SoundFxLabel allies, SoundFxLabel axis);
    void StartCounter();
    void StopCounter();
    /// Without a next level after a defeat.
    void OpenMenu(bool isDefeat, LevelData* nextLevel, std::string storybookPath);

    RoutineHandle counting;

private:
    Ref<SoundInstance> counterSound;
};

} // namespace Vask

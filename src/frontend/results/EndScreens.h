#pragma once

#include "core/types/CoreTypes.h"
#include "frontend/results/IngameScreenManager.h"

namespace engine { class Text; }

namespace Vask {

class NorviLocalize;
enum class SoundFxLabel : std::int32_t;

/// What a level leads to, won or lost: it counts up what the run has brought, saves the profile, and leads on.
class EndScreen : public IngameScreen {
public:
    Ref<engine::Text> levelLabel;
    Ref<NorviLocalize> scoreHeaderLabel;
    Ref<engine::Text> scoreResultLabel;
    Ref<engine::Text> enemiesResultLabel;
    Ref<engine::Text> medalsResultLabel;

    // What its buttons call.
    void Leave();
    void RestartLevel();

    // The first press only ends the counting: whoever was still firing shall see what they have reached.
    void OnPressedMenu() override;
    void OnPressedRestart() override;

protected:
    void OnBeginOpen() override;
    void OnFullyOpened() override;
    /// The screen stands for the level from now on.
    virtual GameState ReachedState() const = 0;
    virtual SoundFxLabel Jingle() const = 0;
    virtual void OnCounted() {}

private:
    Routine CountUp();
    void ShowNumbers(float part) const;
    /// Whether there was something to end.
    bool EndCounting() { return std::exchange(isCounting, false); }

    bool isCounting = true;             // or about to begin
    bool isLeaving = false;
};

/// A level that was won.
class ScreenLevelResults : public EndScreen {
public:
    void OnPressedRestart() override { OnPressedMenu(); }       // nobody loses a victory by a step back

protected:
    void OnBeginOpen() override;
    GameState ReachedState() const override { return GameState::RESULTS_SCREEN; }
    SoundFxLabel Jingle() const override;
    void OnCounted() override;

private:
    Routine ShowHighscore();

    bool isHighscore = false;
};

/// A level that was lost.
class ScreenGameOver : public EndScreen {
public:
    ScreenGameOver() { screenTypeID = IngameScreenType::GAME_OVER; }

protected:
    GameState ReachedState() const override { return GameState::GAME_OVER_SCREEN; }
    void OnBeginOpen() override;
    SoundFxLabel Jingle() const override;
};

} // namespace Vask

#pragma once

#include "core/CoreTypes.h"
#include "frontend/IngameScreenManager.h"

namespace engine { class Text; }

namespace Vask {

/// What a level leads to, won or lost: the score, the medals, and the ways on. The profile is saved with it.
class EndScreen : public IngameScreen {
public:
    Ref<engine::Text> scoreResultLabel;
    Ref<engine::Text> medalsResultLabel;

    // What its buttons call.
    void Leave();
    void RestartLevel();

    void OnPressedMenu() override;
    void OnPressedRestart() override { RestartLevel(); }

protected:
    void OnFullyOpened() override;
    /// The screen stands for the level from now on.
    virtual GameState ReachedState() const = 0;

private:
    bool isLeaving = false;
};

/// A level that was won.
class ScreenLevelResults : public EndScreen {
public:
    Ref<engine::Text> scoreHeaderLabel;

protected:
    void OnFullyOpened() override;
    GameState ReachedState() const override { return GameState::RESULTS_SCREEN; }
};

/// A level that was lost.
class ScreenGameOver : public EndScreen {
protected:
    GameState ReachedState() const override { return GameState::GAME_OVER_SCREEN; }
};

} // namespace Vask

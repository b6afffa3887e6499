#pragma once

#include "core/types/ComponentTypes.h"
#include "engine/object/Event.h"

#include <vector>

namespace engine {
class Image;
class RectTransform;
class Text;
}

namespace Vask {

class BitmapFontLabel;
class MenuBurst;

/// Shows the player's level, and in a bar the medals on the way to the next one. While it counts, each level that is reached
/// brings a coin, and is saved at once.
class PlayerLevelDisplay : public Component {
public:
    Ref<BitmapFontLabel> lvlNumberLabel;
    Ref<engine::Image> lvlBar;
    Ref<MenuBurst> lvlUpFX, lvlUpFXAxis;
    Ref<engine::RectTransform> lvlUpCoin;           // the flying coins are copies of it
    Ref<SceneObject> lvlUpCoinShine;                // a child of lvlUpCoin
    Ref<engine::RectTransform> upgradeCurrencyRect; // where the coins fly to; its first text shows their number
    Ref<SceneObject> maxLevelObject;

    engine::Event<> onCountFinished;                // coins may still be on their way
    engine::Event<> onDestroyed;

    /// Sets the display up, hidden. Called once, before the battle begins.
    void Initialize();
    /// `barSpeed` is how many times faster than usual it counts.
    void ShowLevelProgress(int currentMedals, float barSpeed);
    /// Counts from one total of medals to another.
    void SetLevelProgress(int _startXP, int _targetXP);
    void HideLevelProgress();
    void ChangeBarTimeSpeed(float barSpeed) { barTimerSpeed = barSpeed; }
    /// Keeps the local position, so the new parent must be in the same place as the old one.
    void ReparentXpBar(SceneObject* newParent);

    /// Whether all medals have been counted, and the level's number is no longer animated.
    bool GetProgressFinished() const { return !countingExecution && !lvlUpExecution; }
    /// Whether all medals have been counted. Does not wait for coins that are still on their way.
    bool GetProgressDone() const { return !totalExecution && !countingExecution && progressDone; }

    void Tick() override;
    void OnDeactivated() override;
    void OnTeardown() override { onDestroyed(); }

private:
    struct LevelUpCoin {
        Ref<engine::RectTransform> rectangle;
        Ref<SceneObject> shine;
        bool isFlying = false;
    };

    void Count();
    void UpdateBar();
    void LevelUp();
    Routine ChangeNumber();
    void ShowNumber() const;
    void ShowCoinCount();
    void OnMedalsReset();

    LevelUpCoin NewCoin() const;
    Routine FlyCoin(std::size_t index, float delay);

    int startXP = 0, targetXP = 0;
    float shownXP = 0;
    float fillAmount = 0;
    float xpTimer = 0, restTime = 1;                // seconds at normal speed: how long the count has run, and how long it takes
    float barTimerSpeed = 1;
    bool countingExecution = false, lvlUpExecution = false, totalExecution = false, progressDone = false;
    bool hasSoundedFast = false;
    bool isShownForReset = false;                   // shown because skills were reset in the pause; hides with the skill screen

    Vec3 defaultLvlLabelScale;
    RoutineHandle numberChange;
    Ref<engine::Text> upgradeCoinsTextLabel;
    std::vector<LevelUpCoin> lvlUpCoins;
    int coinsOnTheirWay = 0;                        // coins that the profile has, but the counter does not show yet
};

/// Does nothing but remove itself. People who make content may put it on a screen's canvas.
class ScreenCopy : public Component {
public:
    void OnCreate() override;
};

} // namespace Vask

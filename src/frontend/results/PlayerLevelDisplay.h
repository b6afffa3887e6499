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

/// The player's level and the way to the next one, in medals. Counting, it raises the level in the profile and gives a coin
/// for each; whoever lets it count saves the profile.
class PlayerLevelDisplay : public Component {
public:
    Ref<BitmapFontLabel> lvlNumberLabel;
    Ref<engine::Image> lvlBar;
    Ref<MenuBurst> lvlUpFX, lvlUpFXAxis;
    Ref<engine::RectTransform> lvlUpCoin;           // the flying coins are copies of it
    Ref<SceneObject> lvlUpCoinShine;                // a child of it
    Ref<engine::RectTransform> upgradeCurrencyRect; // where they fly to; its first text counts them
    Ref<SceneObject> maxLevelObject;

    engine::Event<> onCountFinished;                // coins may still be on their way
    engine::Event<> onDestroyed;

    /// Once a level; it is hidden then.
    void Initialize();
    void ShowLevelProgress(int currentMedals, float barSpeed);
    /// Counts from one total of medals to another.
    void SetLevelProgress(int _startXP, int _targetXP);
    void HideLevelProgress();
    void ChangeBarTimeSpeed(float barSpeed) { barTimerSpeed = barSpeed; }
    /// To a parent that lies where the present one does.
    void ReparentXpBar(SceneObject* newParent);

    /// It was shown and has counted, and the number is at rest.
    bool GetProgressFinished() const { return !countingExecution && !lvlUpExecution; }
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
    float xpTimer = 0, restTime = 1;                // seconds that the count has run, and takes
    float barTimerSpeed = 1;
    bool countingExecution = false, lvlUpExecution = false, totalExecution = false, progressDone = false;
    bool hasSoundedFast = false;
    bool isShownForReset = false;                   // in the pause, as long as the skills are

    Vec3 defaultLvlLabelScale;
    RoutineHandle numberChange;
    Ref<engine::Text> upgradeCoinsTextLabel;
    std::vector<LevelUpCoin> lvlUpCoins;
    int coinsOnTheirWay = 0;                        // the profile has them, the counter not yet
};

/// Marks what is only there while a screen is being made.
class ScreenCopy : public Component {
public:
    void OnCreate() override;
};

} // namespace Vask

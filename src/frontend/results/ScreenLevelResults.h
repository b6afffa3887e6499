#pragma once

#include "core/types/MissionTypes.h"
#include "frontend/results/LevelEndScreen.h"
#include "story/text/Language.h"

#include <vector>

namespace engine {
class Animator;
class Button;
class Image;
class RectTransform;
class Sprite;
class Text;
}

namespace Vask {

class BitmapFontLabel;
class MenuBurst;

ENUM(ResultsExecutionState, START, CALCULATE_SCORE, CALCULATE_MEDALS, CALCULATE_MISSION, CALCULATE_LEVEL, FINISH, SHOWMENUBUTTONS, OVER)

/// The screen after a won level: counts up score, medals, mission and player level. The rewards have been given before it opens.
class ScreenLevelResults : public LevelEndScreen {
public:
    struct DifficultyMedalobject {
        Ref<engine::Sprite> medalSprite, medalMaskSprite;
        TextKey medalTextMakro;
        Color medalTextColor, medalTextOutlineColor;
    };
    struct MissionIcon {
        MissionType missionType = MissionType::AceFight;
        Ref<engine::Sprite> missionIcon;
    };

    Ref<engine::Text> levelNameLabel;
    Ref<engine::Button> resultsTouchSkipButton;
    // ---- the score
    Ref<BitmapFontLabel> scoreResultLabel;
    Ref<engine::Text> scoreHeaderLabel;
    Color highscoreHeaderColor, highscoreHeaderOutlineColor;
    Ref<MenuBurst> highscoreFx;
    // ---- medals
    Ref<BitmapFontLabel> medalsResultLabel;
    Ref<engine::Text> medalBonusLabel;
    Ref<MenuBurst> medalBonusFx;
    // ---- the mission
    Ref<BitmapFontLabel> missionResultLabel, missionReward;     // missionReward appears when its parent is activated
    Ref<engine::Image> missionTypeIcon, missionResultsIcon;
    Ref<engine::Sprite> missionSuccessSprite, missionFailureSprite;
    std::vector<MissionIcon> missionIcons;                      // shown here in place of the mission's HUD icon
    Ref<MenuBurst> missionRewardFx;
    // ---- the medal of the difficulty, in its case
    std::vector<DifficultyMedalobject> medalObjects;            // in the order of GameDifficulty
    Ref<engine::Animator> difficultyMedalAnimator;
    Ref<engine::Image> difficultyMedalImage, difficultyMedalMaskImage;
    Ref<engine::Text> difficultyMedalLabel;
    Ref<engine::RectTransform> shineRectTransform;
    Ref<engine::CanvasGroup> shineCanvasGroup;
    Ref<engine::Image> shineImage1, shineImage2;
    Ref<SceneObject> medalBlingStarFx;                          // off while another screen is in front

    ResultsExecutionState resultsExecutionState = ResultsExecutionState::START;
    bool checkForDemoPress = false;                             // the next press leads back to the demo's menu

    void InitializeScreen() override;
    void ShowScreen(ScreenTransitionType transitionType) override;
    void HideScreen(ScreenTransitionType transitionType) override;

    /// Puts all rewards into the profile, once. Called at the victory, so that a player who leaves during the count has them too.
    void GiveRewards();

    /// Hurries through the rest of the count.
    void Skip();
    void LevelEndHandling();
    void OnPressedMenu() override { LevelEndHandling(); }
    void OnPressedRestart() override { LevelEndHandling(); }

    /// Returns null if the type has no icon.
    engine::Sprite* GetMissionIconByMissionType(MissionType type) const;
    /// Returns the next level in the campaign's list. Null after the last one, and if a test level comes next.
    static LevelData* GetNextLevel();
    static void StopSounds();

    void Tick() override;
    void OnTeardown() override { StopSounds(); }

protected:
    void OnHalfOpened() override;
    void OnFullyOpened() override;

private:
    void ShowDifficultyMedal();
    void ResetMission();
    void AllowSkip(bool allow) const;
    void PlayShineEffect();

    Routine CountUp();
    Routine CountScore();
    Routine ShowHighscore();
    Routine CountMedals();
    Routine ShowBonusLabel(const char* textMakro, int bonusMedals);
    Routine FadeBonusLabel(float from, float to);
    Routine CountMission();
    void ShowMenuButtons();
    /// A demo has no next level: one press leads back to its menu.
    Routine DemoButtonHandling();

    // A wait and an animation. When the player skips, they end immediately.
    Routine Rest(float seconds);
    Routine Resize(Ref<SceneObject> target, float from, float to, float seconds);
    /// Waits. Not even a skip shortens this wait.
    Routine Hold(float seconds);
    void Celebrate(MenuBurst& sparks, const BitmapFontLabel& number);

    bool skipResults = false;
    int shownMedals = 0;
    int xpBefore = 0;                       // the player's medals (XP) before this level; PlayerLevelDisplay counts up from them
    bool wasOpened = false;
    bool gaveRewards = false;
    bool isHighscore = false;               // a new high score that the player has not seen yet

    float shineTimer = 0, shineTimeStep = 1, shineMoveTimer = 1;        // seconds
};

} // namespace Vask

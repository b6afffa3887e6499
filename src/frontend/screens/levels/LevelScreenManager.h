#pragma once

#include "engine/base/Curve.h"
#include "engine/base/Static.h"
#include "frontend/screens/levels/Cheat.h"
#include "frontend/widgets/CanvasManager.h"
#include "input/HeldInput.h"

#include <optional>

namespace engine {
class Camera;
class CanvasGroup;
class Sprite;
class Template;
struct PointerEvent;
}

namespace Vask {

class HighscoreScreenManager;
class LevelInfoPanel;
class MenuBurst;
class MenuClickButton;
class MenuLevelButton;
class MenuLevelSelector;
class MenuMapCamAnchor;
class MenuSelectableChapter;
struct LevelSaveData;

/// The map of the campaign: a tab for each chapter, a button for each of its levels, and a pin where the chosen one lies.
/// What has been won since the last visit is shown when it opens.
class LevelScreenManager : public CanvasManager {
public:
    static inline engine::Static<bool> s_IsOpen = false;
    static inline engine::Static<bool> s_StartsWithCheats = false;

    // ---- the scene
    Ref<engine::Template> m_SelectorPrefab, m_LevelButtonPrefab;
    Ref<SceneObject> m_LevelButtonPoolParent;
    Ref<SceneObject> m_LevelButtonAnchor;               // the place of the first button
    Ref<engine::Sprite> m_LockedLevelSprite;
    Ref<engine::Sprite> m_DummySprite;                  // for a level without a picture
    Ref<engine::Sprite> m_EasyMedal, m_NormalMedal, m_HardMedal;
    Ref<engine::Camera> m_PinCamera;
    Ref<SceneObject> m_LevelPin;
    Ref<SceneObject> m_CamIdlePosition;
    // m_PinCamera's size while the map closes (up) or opens (down), over a time from 0 to 1.
    engine::Curve m_CamMovementOnlyUp, m_CamMovementOnlyDown;
    Ref<MenuMapCamAnchor> m_CamAnchorManager;
    Ref<LevelInfoPanel> m_InfoPanel;
    Ref<HighscoreScreenManager> m_HighscoreManager;
    Ref<engine::CanvasGroup> m_ChapterCompleteText;
    Ref<MenuBurst> m_ChapterCompleteFX;
    Ref<MenuClickButton> m_StartLevelButton, m_HighscoreButton;

    // ---- animations of the map and its buttons; times in seconds
    float m_CameraMoveTime = 1;
    float m_CamZomedSize = 1;
    float m_ButtonDistance = 120;
    // When the player tries to start a locked level.
    float m_InputAnimationTime = 0.1f, m_InputAnimationScale = 1.4f;
    // When a level is unlocked.
    float m_LevelScalingStartTime = 0.65f, m_LevelMaxScaleFactor = 1.7f;
    float m_LevelScaleDownDuration = 0.15f, m_LevelOverScaleDuration = 0.15f, m_LevelNormalScaleDuration = 0.15f;
    // When a medal is won.
    float m_MedalFXStartDelay = 0.25f, m_MedalMaxScaleFactor = 2;
    float m_MedalChangeDuration = 0.2f, m_MedalDelayBetween = 0.3f, m_MedalOverScaleDuration = 0.25f, m_MedalNormScaleDuration = 0.2f;
    // When a chapter is unlocked.
    float m_TextFadeDuration = 0.3f, m_TextDisplayTime = 1, m_TextFadeOutDuration = 0.2f;
    float m_ChapterUnlockDelay = 1.25f, m_NewLevelFxDelay = 0.2f;
    float m_TagScaleDelay = 0.1f, m_TagScaleDownDuration = 0.3f, m_TagScaleUpDelay = 0.1f, m_TagScaleUpDuration = 0.3f;
    float m_MedalFadeOutDuration = 0.2f;
    float m_ScaleDownDelay = 0.2f, m_ScaleDownDuration = 0.4f, m_ScaleUpDuration = 0.4f, m_OverscaleDuration = 0.1f;
    float m_OverScaleFaktor = 1.2f;

    // ---- levels and chapters
    /// The selected chapter and level of the current campaign, from 0; -1 before the map has been opened.
    int& CurSelectedChapter() { return SelectionOfSide().chapter; }
    int& CurSelectedEpisodeIdx() { return SelectionOfSide().episode; }
    /// Returns the button with this index, or null if there are no buttons. Past either end, sets `idx` to the other end.
    MenuLevelButton* GetMenuButtonByIdx(int& idx) const;
    /// -1 for a button that is not shown.
    int GetIdxByMenuButton(const MenuLevelButton* button) const;
    MenuLevelSelector* Selector() const { return m_LevelSelector.Get(); }
    // These two also show locked chapters.
    void NextChapter() { StepChapter(1); }
    void PreviousChapter() { StepChapter(-1); }
    void SetSpecificChapter(int chapterIdx);
    void SetInfoPanel();
    void StartSelectedLevel();
    void StartLevel(const std::string& guid);
    /// Closes the map and opens the high scores, or goes back from them to the game menu.
    void ToggleHighscoreScreen();

    bool UnlockAnimationIsPlaying() const { return bool(animations); }
    /// Whether the map is open, and no longer busy with showing what is new.
    bool TakesInput() const { return IsUp() && !InputBlocked(); }

    // ---- the map
    /// Moves the pin to `pinPos`, and the camera to the place that m_CamAnchorManager has for this part of the map, or with
    /// `fixPosition` to `pinPos` itself. If the camera is moving already, both wait until it arrives. `instant`
    /// and `fixPosition` have no effect then.
    void SetNewCameraPos(Vec2 pinPos, bool instant, bool fixPosition);
    void SetPinPosition(Vec2 newPos);

    // ---- for developers: five taps on level buttons
    std::vector<Cheat> m_Cheats;
    std::vector<std::string> m_CheatMessages;           // shown for a moment, the latest last

    void InitializeCheatSystem();
    void RegisterButtonClick(int levelNumber);
    Routine AddCheatedMessage(std::string message);

    void Initialize(bool forceReinitialize, const MenuTagReference* tagReference) override;
    void TransitionIn(bool withMenuTags) override;
    void TransitionOut(const Elements& ignoreElements) override;
    void OnTransitionInFinish() override;
    void Tick() override;
    void OnTeardown() override { s_IsOpen = false; }

private:
    struct Selection {
        int chapter = -1, episode = -1;
    };

    /// What is new since the last visit, and is shown by an animation.
    struct News {
        LevelSaveData* unlocked = nullptr;
        LevelSaveData* medal = nullptr;
        int chapter = 0;            // from 1; 0 for none
        const LevelSaveData* newest = nullptr;          // the last of the levels that are new, or the one after a medal; null after the show
        bool Any() const { return unlocked || medal || chapter > 0; }
    };

    Selection& SelectionOfSide();
    void BindChapterArrows();
    void OnNextClicked(const engine::PointerEvent&);
    void OnPreviousClicked(const engine::PointerEvent&);
    /// Blocks the input of all menus while the map opens and shows what is new.
    void SetBlockInput(bool blocked);
    Routine OnTransitionFinishDelay(float delay);
    void HandOverToPlayer();
    void StepChapter(int step);
    void ShowChapter(int chapterIdx, bool lableVisible, float startScale);
    void GenerateLevelButtonForChapter(int chapter, bool lableVisible, float startScale);
    MenuLevelButton& TakeButton();
    void ReadButtons();

    void CollectNews();
    MenuLevelButton* ButtonOf(const LevelSaveData* level) const;
    Routine PlayAnimations(float delayBeforeAnimation);
    Routine ShowNewLevel();
    Routine ShowNewMedal();
    void Choose(const LevelSaveData& level);
    void ShowIslandIfFound() const;
    Routine UnlockChapter(int chapter);
    Routine ShrinkRow();
    Routine GrowRow();
    Routine ScaleRow(float from, float to, float seconds);
    Routine FadeInText();
    void EndAnimations();

    void BeginZoom(const engine::Curve& sizes);
    void UpdateCamera();

    void RegisterCheatButton(MenuLevelButton& button);
    void GetAchievementProgress();
    Routine CheckAchievementProgress();

    bool m_ScreenIsInitialized = false;
    Selection allies, axis, ofNoSide;
    std::vector<Ref<MenuSelectableChapter>> m_Chapter;
    std::vector<Ref<MenuLevelButton>> m_CurrentLevelButton;
    std::vector<Ref<MenuLevelButton>> m_LevelButtonPrefabPool;      // all buttons made so far, shown or not
    Ref<MenuLevelSelector> m_LevelSelector;

    News news;
    HeldInput shoulders;
    RoutineHandle animations, shrinking, caption;
    engine::Block inputHold;

    std::optional<Vec2> m_CamTargetPos;
    std::optional<Vec2> m_NextMove;                     // the pin's next place, after the running move
    Vec2 m_SpeedVec;
    float m_Timer = 0;
    bool m_MoveCamera = false, m_IsInMove = false;
    const engine::Curve* zoom = nullptr;                // the camera's sizes during the move; null to keep its size
};

} // namespace Vask

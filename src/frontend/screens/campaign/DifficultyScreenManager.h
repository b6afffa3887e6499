#pragma once

#include "core/types/CoreTypes.h"
#include "core/types/InputTypes.h"
#include "frontend/widgets/CanvasManager.h"
#include "frontend/widgets/MenuMotions.h"
#include "input/HeldInput.h"

namespace engine {
class Image;
class Sprite;
class Text;
struct PointerEvent;
}

namespace Vask {

class DifficultyScreenManager;

/// The poster of one difficulty. The first press selects the poster, the second sets the difficulty.
class DifficultyElement : public Component {
public:
    TextKey m_DifficultyTextMakro;          // describes the difficulty
    Ref<engine::Image> m_DifficultyImage;   // null if the difficulty is never locked
    Ref<engine::Sprite> m_UnlockedSprite, m_LockedSprite;       // if null, there is no picture
    Ref<engine::Sprite> m_LockedAxisSprite;                     // for the AXIS campaign; if null, m_LockedSprite is used
    Ref<engine::Image> m_MaskImage;
    Color m_SelectedMaskColor, m_UnselectedMaskColor;
    Ref<SceneObject> m_Highlight;           // shown while the poster is selected
    Ref<SceneObject> confirmSign;           // shown while a second press would set the difficulty
    Vec3 m_UnSelectedScale{0.8f};
    float m_MinScale = 1, m_MaxScale = 1.1f;
    float m_WobbleSpeed = 0.5f;             // seconds from small to large
    float m_InputAnimationTime = 0.1f;      // seconds, for the bump of a locked poster
    float m_InputAnimationScale = 1.4f;

    void Initialize(GameDifficulty difficulty, DifficultyScreenManager* screen);
    GameDifficulty Difficulty() const { return m_Difficulty; }
    /// Reads the profile again. Returns whether the difficulty can be chosen.
    bool CheckForUnlock();
    bool IsSelected() const { return m_IsSelected; }
    void SetIsSelected(bool selected);
    void Press();
    /// Writes the difficulty into the profile, unless it is locked.
    void SetDifficulty();

    void Tick() override;

private:
    void OnClick(const engine::PointerEvent&) { Press(); }

    GameDifficulty m_Difficulty = GameDifficulty::NONE;
    Ref<DifficultyScreenManager> m_ScreenManager;
    bool m_Unlocked = true;
    bool m_IsSelected = false;
    RoutineHandle m_InputAnimation;
    Pulse wobble;
};

/// Where the player chooses a difficulty: before a new campaign, behind a tag of the game menu, and over a level.
class DifficultyScreenManager : public CanvasManager {
public:
    Ref<DifficultyElement> m_EasyElement, m_MediumElement, m_HardElement;
    Ref<engine::Text> m_DifficultyText;
    /// Holds the posters. Beside a menu's tags it gets the position and the scale below.
    Ref<SceneObject> m_Content;
    Vec3 m_PositionBesideTags;
    float m_ScaleBesideTags = 1;

    bool m_CameFromStartup = false;         // the screen has opened before a new campaign, without tags beside it

    int CurSelected() const { return m_CurSelected; }
    /// `idx` wraps around at both ends. Returns the poster's index.
    int Select(int idx);
    static bool CurrentCampaignExtremeUnlocked();
    /// Called after a choice. Closes the screen. Before a new campaign, opens the prologue or the game menu.
    void Confirm();
    void SaveWhenClosed();

    void Initialize(bool forceReinitialize, const MenuTagReference* tagReference) override;
    void TransitionIn(bool withMenuTags) override;
    void TransitionOut(const Elements& ignoreElements) override;
    void CheckForExclamationMark() override;
    void Tick() override;

private:
    DifficultyElement& Selected() const;
    void OnLastInputChanged(InputType newInput);
    void CloseOverLevel();
    void SaveOnTransitionEnd();

    int m_CurSelected = 1;
    HeldInput held;
};

} // namespace Vask

#pragma once

#include "frontend/widgets/MenuElement.h"
#include "frontend/widgets/MenuMotions.h"
#include "frontend/widgets/MenuTypes.h"
#include "story/text/Language.h"

#include <optional>

namespace engine {
class Image;
}

namespace Vask {

/// A tab at the side of the main menu or the pause menu. It opens its screen, moves aside when another tag opens one, and has an
/// exclamation mark when its screen shows something new. The menu that builds the column says what each tag does.
class MenuTag : public MenuElement, public ILocalized {
public:
    Ref<SceneObject> m_UnselectedVariant, m_SelectedVariant;
    Ref<SceneObject> m_UnselectedTextContainer, m_SelectedTextContainer;
    Ref<engine::CanvasGroup> m_ExclamationMark;
    std::vector<Ref<engine::Image>> m_Icons;    // one in each variant
    Ref<SceneObject> m_Cursor;                  // shown on the main menu's selected tag
    Vec3 m_SelectedOffset{40, 0, 0};            // how far it moves aside
    Vec3 m_SmallScale{0.9f};
    Vec3 m_SmallTextScale{0.8f};
    float m_DeselectedAlpha = 0.5f;
    float m_FadingSpeed = 0.8f;                 // of the exclamation mark

    // ---- set by the menu that builds the tag
    std::string m_TagTextMacro;
    MenuTagType m_MenuTagType = MenuTagType::NONE;
    PauseTagType m_PauseTagType = PauseTagType::NONE;
    GameDifficulty m_Difficulty = GameDifficulty::NONE;
    BackgroundState m_BackgroundState = BackgroundState::CLEAR;
    FlyPosition m_FormationPos = FlyPosition::NONE;
    bool m_StaticBackground = false;
    bool m_FirstTag = false;                    // it selects itself when it has come in
    int m_PositionInMainMenu = -1;              // -1 in a level
    engine::Event<> OnSelect, OnDeselect;       // what it does when it is chosen, and when players go back from its screen
    engine::Event<bool> OnSelectionChange;
    engine::Event<MenuTag*> OnHighlighted;

    Ref<CanvasManager> m_AssociatedCanvasManager;
    NavigationButtonContainer* m_NavContainer = nullptr;    // not owned

    void Initialize() override;
    /// Hides the tag and forgets what it does, so that another menu can use it.
    void Clear();
    bool FadeIn(bool skipDelay = false, bool skipShownCheck = false, float duration = -1) override;
    /// Always returns true.
    bool FadeOut(bool skipDelay = false, bool force = false) override;
    void SetVisibility(bool show) { SetCanvasGroupAlpha(show ? 1 : 0); }

    bool IsSelected() const { return m_IsSelected; }
    /// Does nothing until the tag has come in, and once it leaves.
    void SetIsSelected(bool selected);
    /// Changes the look. Selecting also deselects the main menu's other tags.
    void SelectionChange(bool newStatus);
    void BlockMove() { m_CanMove = false; }
    void UnBlockMove() { m_CanMove = true; }
    /// Takes the current position as its place at rest.
    void SetPositions();
    /// Moves the tag aside, small and dim, or back.
    void TagMoveLeft() { StartMove(true); }
    void TagMoveRight() { StartMove(false); }
    /// Puts the tag back at once, because a move would stand still in a paused level.
    void RestAtOnce();

    bool ShowExclamationMark() const { return m_ShowExclamationMark; }
    void ShowMark(bool show);

    /// With null, the tag keeps its screen, but no longer updates the exclamation mark.
    void AssociateCanvasManager(CanvasManager* screen);
    void AssociateNavigationContainer(NavigationButtonContainer* container);
    void ClearNavContainer() { m_NavContainer = nullptr; }
    void OpenAssociatedCanvas();
    void CloseAssociatedCanvas();
    bool GetCanvasTransitionState() const;
    /// Whether its screen is open; for the main menu only.
    bool IsOpen() const;

    void SetIcon(engine::Sprite* icon);
    void ShowText();
    void HideText();
    void ShowInCurrentLanguage() override { ShowText(); }
    /// Shows its texts in the size that all tags share, in one line.
    void Resize();
    /// Reports the font size that fits its label. All tags take the smallest.
    Routine SendSize();

    void OnHighlight(const engine::PointerEvent&) override;
    void OnHighlightEnd(const engine::PointerEvent&) override;
    void OnPointerClick(const engine::PointerEvent& event) override;
    void Tick() override;

private:
    void SetFontSize(int size);
    void StartMove(bool aside);
    void AdvanceMove();
    /// `part` is 0 at rest and 1 aside.
    void ShowAside(float part);

    bool m_TagIsInitialized = false;
    bool m_IsSelected = false;
    bool m_CanMove = false;
    bool m_ShowExclamationMark = false;
    int m_DefaultFontSize = 32;
    std::optional<bool> movesAside;             // true on the way aside, false on the way back; empty at rest
    float m_MoveTimer = 0;
    float m_SelectionMoveTime = 0.1f;
    Vec3 m_UnselectedPos, m_SelectedPos;        // anchored: at rest and aside
    Pulse signPulse;
};

} // namespace Vask

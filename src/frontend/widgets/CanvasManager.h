#pragma once

#include "core/types/ComponentTypes.h"
#include "engine/object/Event.h"
#include "input/menus/MenuStack.h"

#include <vector>

namespace engine {
class Canvas;
}

namespace Vask {

class ButtonSwapper;
class MenuElement;
struct MenuTagReference;

/// A screen of the main menu, or of the menu over a level. Moves the MenuElements among its children in and out together.
/// Overrides in derived screens call the base's version. MainMenuController::Instance() is null in a level.
class CanvasManager : public Component {
public:
    using Elements = std::vector<Ref<MenuElement>>;

    static constexpr Vec2 m_VectorHell{6666, 6666};     // where elements wait until their screen first opens

    bool m_IsBackground = false;                        // cannot be opened or closed; BackgroundChanger fades its elements
    float m_TransitionTime = 1;                         // seconds, for each of its elements
    float m_TransitionInDelay = 0;                      // seconds, on top of the elements' own
    float m_TransitionOutDelay = 0;
    bool m_TransitionAffectedByFormationPanel = false;  // opens once the squad in the menu's background has flown to its place
    bool m_PlaySwooshSound = true;
    bool m_IgnoreButtonSwapper = false;

    Elements m_MenuElements;                            // in the order of the hierarchy; null once destroyed
    std::vector<Ref<ButtonSwapper>> m_ButtonSwapper;
    bool m_IsInitialized = false;
    bool m_IsShown = false;                             // stays true until shortly after the screen has closed
    bool m_DisableSwooshOnce = false;
    engine::Event<bool> OnShowMarkChange;

    /// `tagReference` describes the tag that opens this screen; null if no tag does.
    virtual void Initialize(bool forceReinitialize, const MenuTagReference* tagReference);
    /// Leaves out MenuTags unless `withMenuTags`.
    virtual void TransitionIn(bool withMenuTags);
    virtual void TransitionOut(const Elements& ignoreElements);
    /// Called after opening, and after closing too.
    virtual void OnTransitionInFinish();
    /// Tells SetShowMarkOnTag whether there is something new to see.
    virtual void CheckForExclamationMark() {}

    /// True if something lies over the screen, or no menu gets input.
    bool InputBlocked() const { return MenuStack::IsBlocked(this); }
    bool IsOnTop() const { return layer.IsOnTop(); }
    virtual bool IsInTransition() const { return m_IsInTransition; }
    virtual void SetIsInTransition(bool inTransition);
    /// Whether the screen is shown, and not closing.
    bool IsUp() const { return m_IsShown && !m_DoTransitionOut; }

    bool ShowMarkOnTag() const { return m_ShowMarkOnTag; }
    void SetShowMarkOnTag(bool show);

    engine::Canvas* MyCanvas() const;
    /// Null when it has none.
    MenuElement* FirstElement() const;
    int GetActiveTransitionCount() const;
    int GetMenuElementLength() const;
    void PlaySwooshSound();

    void Tick() override;

protected:
    /// Whether the element stays where it is when Initialize moves the others to m_VectorHell.
    virtual bool StaysInPlace(const MenuElement&) const { return false; }

    MenuStack::Layer layer{this};                       // open while the screen is
    bool m_DoTransitionOut = false;
    int m_ActiveElementTransitions = 0;                 // number of elements that the current opening or closing moves

private:
    void CollectButtonSwappers();

    bool m_IsInTransition = false;
    bool m_ShowMarkOnTag = false;
    float m_TransitionOutTimer = 0;
    Ref<MenuElement> m_SwooshSource;
};

/// Opens another screen, m_CanvasManager, with the transition times that are set here.
class CanvasRemoteCaller : public CanvasManager {
public:
    Ref<CanvasManager> m_CanvasManager;

    void Initialize(bool forceReinitialize, const MenuTagReference* tagReference) override;
    void TransitionIn(bool withMenuTags) override { m_CanvasManager->TransitionIn(withMenuTags); }
    void TransitionOut(const Elements& ignoreElements) override { m_CanvasManager->TransitionOut(ignoreElements); }
};

} // namespace Vask

#pragma once

#include "core/types/ComponentTypes.h"
#include "engine/object/Callback.h"

namespace engine {
class CanvasGroup;
class Image;
struct PointerEvent;
}

namespace Vask {

class MenuJoypadHandler;

/// Something to choose on a screen: it has a frame while it is selected, and may grow.
class MenuSelectable : public Component {
public:
    Ref<engine::Image> m_SelectedFrame;
    bool m_SelectWithZoom = false;
    float m_MaxZoomFactor = 1.2f;
    float m_ZoomSpeed = 0.2f;           // seconds

    virtual void Initialize();
    bool IsSelected() const { return m_IsSelected; }
    void SetIsSelected(bool selected) { OnSelect(selected); }
    virtual void OnSelect(bool value);
    /// `splash` also makes it swell for a moment.
    virtual void ChangeFrameColor(Color color, bool splash);
    /// Ends the swelling.
    virtual void ResetBigHead();

    void Tick() override;

protected:
    bool m_IsSelected = false;
    bool m_IsInitialized = false;

private:
    float m_Timer = 0;                  // of zoom and splash
    bool m_Zoom = false;
    bool m_Splash = false;
};

/// A MenuSelectable for a pilot. It also shows which player flies the pilot, and an exclamation mark for news.
class MenuSelectableWithController : public MenuSelectable {
public:
    Ref<engine::Image> m_Controller, m_ControllerOutline;       // invisible; m_JoypadHandler shows the player's pad there
    Ref<engine::CanvasGroup> m_ExclamationMark;

    Ref<MenuJoypadHandler> m_JoypadHandler;
    int m_HelperNumber = 0;             // index of this pilot's face in PilotTabs; the click actions get it

    void Initialize() override;
    void ChangeFrameColor(Color color, bool) override { MenuSelectable::ChangeFrameColor(color, false); }
    /// 1 to 4, or 0 for nobody.
    void SetPlayer(int playerNumber);
    bool ShowExclamationMark() const { return m_ShowExclamationMark; }
    void SetShowExclamationMark(bool show);
    void RegisterClickEvent(const engine::Callback<void(int)>& action);

private:
    void OnClick(const engine::PointerEvent&);

    bool m_ShowExclamationMark = false;
    std::vector<engine::Callback<void(int)>> clickActions;
};

} // namespace Vask

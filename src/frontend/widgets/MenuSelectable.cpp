/*
 * Shows whether something is selected, by a coloured frame and by changes of size that Tick
 * carries out. OnSelect starts the zoom and ChangeFrameColor the splash; both run on m_Timer, and
 * each sets it to 0 when it starts. Tick does nothing before Initialize. The version with a
 * controller also places the pad of the player at m_Controller and passes clicks on to the
 * registered actions.
 */
#include "frontend/widgets/MenuSelectable.h"

#include "core/time/Waits.h"
#include "core/VaskUtil.h"
#include "engine/object/Fields.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/EventTrigger.h"
#include "engine/ui/Image.h"
#include "frontend/hub/MainMenuController.h"
#include "frontend/widgets/MenuJoypadHandler.h"

namespace Vask {

FIELDS(MenuSelectable, Component, m_SelectedFrame, m_SelectWithZoom, m_MaxZoomFactor, m_ZoomSpeed)
FIELDS(MenuSelectableWithController, MenuSelectable, m_Controller, m_ControllerOutline, m_ExclamationMark)

void MenuSelectable::Initialize() {
    if (std::exchange(m_IsInitialized, true)) return;
    m_Zoom = false;
    object->SetLocalScale(1);
}

void MenuSelectable::OnSelect(bool value) {
    // Without a frame the call is ignored entirely, and IsSelected keeps its old answer.
    if (!m_SelectedFrame) return;
    m_IsSelected = value;
    m_SelectedFrame->object->SetActive(value);
    m_SelectedFrame->color = ColorOfPlayer(value ? 1 : 0);
    if (!m_SelectWithZoom) return;
    m_Zoom = true;
    m_Timer = 0;
}

void MenuSelectable::ChangeFrameColor(Color color, bool splash) {
    if (m_SelectedFrame) m_SelectedFrame->color = color;
    // A splash under way is not started anew, so repeated calls do not hold the object at the
    // beginning of its swelling.
    if (m_Splash || !splash) return;
    m_Splash = true;
    m_Timer = 0;
}

void MenuSelectable::ResetBigHead() {
    m_Splash = false;
    m_Timer = 0;
    object->SetLocalScale(1);
}

void MenuSelectable::Tick() {
    using engine::Lerp;
    if (!m_IsInitialized) return;
    if (m_Zoom && m_Timer <= m_ZoomSpeed + 0.1f) {
        const float part = m_Timer / m_ZoomSpeed;
        // Deselecting runs the same way backwards. With the default values, the scale after 0.1
        // seconds is 1.1 in both directions.
        object->SetLocalScale(Lerp(1.0f, m_MaxZoomFactor, m_IsSelected ? part : 1 - part));
        m_Timer += MenuDeltaTime();
    } else if (std::exchange(m_Zoom, false)) {
        m_Timer = 0;
    }
    if (!m_Splash) return;
    // The splash comes after the zoom and so overrides its scale. As the timer runs four times as
    // fast as the clock, growing to 1.4 takes about 0.06 seconds and shrinking back 0.25.
    object->SetLocalScale(m_Timer < 0.25f ? Lerp(1.0f, 1.4f, m_Timer * 4) : Lerp(1.4f, 1.0f, m_Timer - 0.25f));
    m_Timer += 4 * MenuDeltaTime();
    if (m_Timer >= 1.25f) ResetBigHead();
}

void MenuSelectableWithController::Initialize() {
    MenuSelectable::Initialize();
    SetPlayer(0);
}

void MenuSelectableWithController::SetPlayer(int playerNumber) {
    Ref hub = MainMenuController::Instance();
    // 0 passes this check: it makes the frame invisible and hides the pad.
    if (hub && (playerNumber < 0 || playerNumber > 4)) return;
    for (engine::Image* mark : {m_Controller.Get(), m_ControllerOutline.Get()})
        if (mark) mark->color = VaskUtil::Invisible_Color;
    if (!hub) return;

    ChangeFrameColor(ColorOfPlayer(playerNumber), false);
    if (!m_Controller) return;
    // The handler of the last call goes first, or the pads would pile up on the same spot.
    if (m_JoypadHandler) engine::Destroy(m_JoypadHandler->object);
    m_JoypadHandler = hub->GetMenuJoypadHandler(playerNumber, false);
    SceneObject& icon = *m_JoypadHandler->object;
    icon.SetParent(m_Controller->object->Parent(), engine::KeepLocal);
    icon.SetLocalScale(0.8f);
    icon.SetLocalPosition(m_Controller->object->LocalPosition());
    m_JoypadHandler->SetVisibility(playerNumber > 0);
    // Ignores 0, but then the pad has just been made invisible.
    m_JoypadHandler->SetNumberAndColor(playerNumber);
}

void MenuSelectableWithController::SetShowExclamationMark(bool show) {
    m_ShowExclamationMark = show;
    if (m_ExclamationMark) m_ExclamationMark->alpha = show ? 1 : 0;
}

void MenuSelectableWithController::RegisterClickEvent(const engine::Callback<void(int)>& action) {
    // The trigger is bound with the first action only. Binding it for each one would run the whole
    // list several times per click.
    if (clickActions.empty()) object->GetOrAdd<engine::EventTrigger>()->Add(engine::PointerEventKind::Click, this, &MenuSelectableWithController::OnClick);
    clickActions.push_back(action);
}

void MenuSelectableWithController::OnClick(const engine::PointerEvent&) {
    // m_HelperNumber is read at the click, so it may still change after the actions are
    // registered.
    for (std::size_t i = 0; i < clickActions.size(); ++i) clickActions[i](m_HelperNumber);
}

} // namespace Vask

/*
 * Keeps a frame attached to the selected level's button and turns input into a new selection or a
 * level start. Keys, pads and clicks all reach SetLevelButton through MoveTo, and it updates
 * camera, info panel and episode index together. Starting goes through StartSelectedLevel, whose
 * handle also blocks Tick until the routine is over.
 */
#include "frontend/screens/levels/MenuLevelSelector.h"

#include "audio/MainMenuSoundHandler.h"
#include "core/VaskUtil.h"
#include "core/constants/Player.h"
#include "engine/object/Fields.h"
#include "engine/ui/Image.h"
#include "frontend/hub/MainMenuController.h"
#include "frontend/screens/levels/LevelScreenManager.h"
#include "frontend/screens/levels/MenuLevelButton.h"
#include "frontend/widgets/MenuInput.h"

namespace Vask {

FIELDS(MenuLevelSelector, Component)

// The map's width and height. Pin positions are fractions of them, from -0.5 to 0.5, with 0 in the middle of the map.
static constexpr Vec2 pinReach{2 * 13.16f, 2 * 7.97f};

void MenuLevelSelector::Initialize(LevelScreenManager* screen) {
    m_ScreenManager = screen;
    SetVisibility(true);
}

void MenuLevelSelector::SetLevelButton(MenuLevelButton* button, bool force) {
    // Has to be compared before the member is overwritten in the next line.
    const bool changes = force || button != m_CurSelectedButton.Get();
    m_CurSelectedButton = button;
    // Without a button nothing is selected, and Tick ignores input until one is set again.
    if (!button) return;
    object->SetParent(button->object, engine::KeepLocal);
    object->SetAsFirstSibling();
    object->SetLocalPosition(Vec3(0));
    // A pin at (0.25, -0.5) gives the camera position (6.58, -7.97).
    const Vec2 pin = button->Level().PinPosition;
    m_ScreenManager->SetNewCameraPos({pin.x * pinReach.x, pin.y * pinReach.y}, false, false);
    // Selecting the same button again still puts frame and camera in place, but listeners are not
    // told twice.
    if (!changes) return;
    m_ScreenManager->SetInfoPanel();
    m_ScreenManager->CurSelectedEpisodeIdx() = m_ScreenManager->GetIdxByMenuButton(button);
    OnSelectedLevelChange(button->Level().DatabaseID);
}

void MenuLevelSelector::MoveTo(MenuLevelButton* button) {
    MainMenuSoundHandler::PlayButton();
    SetLevelButton(button, false);
}

void MenuLevelSelector::SetVisibility(bool visible) {
    // The frame is hidden by colour, so its objects stay active.
    for (auto* image : object->GetAllInChildren<engine::Image>(engine::WithInactive))
        image->color = visible ? GameConstants::Player::P1_COLOR : VaskUtil::Invisible_Color;
    m_Update = visible;
}

void MenuLevelSelector::Tick() {
    if (!m_Update || starting || !m_CurSelectedButton) return;
    Ref hub = MainMenuController::Instance();
    // The button is only read when no direction is held, so one tick cannot both move and start.
    if (const int step = MenuInput::Horizontal(); sideways.Steps(step != 0)) {
        int place = m_ScreenManager->CurSelectedEpisodeIdx() + step;
        hub->Vibrate(MenuVibrationType::MOVE);
        MoveTo(m_ScreenManager->GetMenuButtonByIdx(place));
    } else if (step == 0 && !hub->IsInHighscoreScreen() && MenuInput::ButtonDown(GamePadButton::kButtonA, true)) {
        hub->Vibrate(MenuVibrationType::SELECT);
        StartSelectedLevel();
    }
}

void MenuLevelSelector::StartSelectedLevel() {
    if (IsOn() && !starting) starting = Start(StartLevelLoading());
}

Routine MenuLevelSelector::StartLevelLoading() {
    co_await NextFrame();
    // A frame has passed since the request, so input and selection are checked again.
    if (m_ScreenManager->TakesInput() && m_CurSelectedButton) m_CurSelectedButton->StartLevel();
}

} // namespace Vask

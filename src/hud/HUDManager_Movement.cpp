/*
 * Slides the touch buttons, the bar behind the menu and the displays along the edges onto the
 * screen and off it. Calls to show or hide pick what may move and queue it, and `Tick` carries the
 * requests out frame by frame. Requests hold pointers into `availableButtons` and
 * `availableTopDisplays`, so neither vector may be resized or reordered while one is pending.
 * After the movements, `Tick` gives the touch buttons to one player's panel and fits the dialogue
 * box between the panels.
 */
#include "core/VaskUtil.h"
#include "core/time/VaskTime.h"
#include "engine/base/Log.h"
#include "engine/ui/RectTransform.h"
#include "hud/HUDManager.h"
#include "hud/devices/HardwareProfile.h"
#include "hud/devices/UIAdjuster.h"
#include "hud/player/HUD_PlayerUI_Element.h"
#include "input/Player.h"
#include "story/dialogue/DialogueBox.h"
#include "units/aircraft/PlayerAircraft.h"
#include "wingmen/WingmanManager.h"

namespace Vask {

using engine::RectTransform;

static constexpr float menuBarSeconds = 0.5f;

// ---- requests

void HUDManager::ShowHud(ButtonGroup buttonGroup, float duration) {
    RequestGroup(buttonGroup, 1, duration);
    VaskUtil::AddUnique(currentlyActiveButtonGroups, buttonGroup);
}

// The group stays in `currentlyActiveButtonGroups` for now; `MoveButton` takes it off the list
// when a button of it has left the screen.
void HUDManager::HideHud(ButtonGroup buttonGroup, float duration) { RequestGroup(buttonGroup, -1, duration); }

// Whether a request may move the button. A button that is still on its way in can only be hidden by a request
// for ButtonGroup::ALL.
static bool MayMove(const ButtonData& button, int direction) {
    const bool target = direction > 0;
    // On the way in, `buttonWillBeActive` is true and `buttonIsActive` false, so one of them
    // blocks either direction. On the way out both are false, and the button can be called back.
    return button.buttonIsActive != target && button.buttonWillBeActive != target;
}

void HUDManager::RequestGroup(ButtonGroup buttonGroup, int direction, float duration) {
    const bool isForAll = buttonGroup == ButtonGroup::ALL;
    ButtonRequest request{{}, direction, duration, isForAll};
    for (ButtonData& button : availableButtons) {
        // ALL takes every button, wherever it is. One that already stands at its target gets a
        // duration of 0 in `MoveButtons` and arrives at its first step.
        if (!isForAll) {
            if (button.buttonGroup != buttonGroup || !MayMove(button, direction)) continue;
            button.useAlternatePos = button.canUseAlternativePosition;
        }
        request.buttons.push_back(&button);
    }
    if (buttonGroup == ButtonGroup::MENU) StartMenuBar(direction);
    if (!request.buttons.empty()) requestedMovementButtons.push_back(std::move(request));
}

void HUDManager::RequestButton(ButtonID buttonIdentity, int direction, float duration) {
    ButtonData* button = FindButton(buttonIdentity);
    if (!button) return engine::LogError("Button not found!");
    if (button->buttonGroup == ButtonGroup::MENU) StartMenuBar(direction);
    if (MayMove(*button, direction)) requestedMovementButtons.push_back({{button}, direction, duration, false});
}

void HUDManager::StartMenuBar(int direction) {
    // Starts from the far end even if the bar is still under way, because `MoveMenuBar` derives
    // the place from timer and direction alone.
    menuBar = {.movingDuration = menuBarSeconds, .movingState = direction};
}

void HUDManager::RequestTopDisplays(TopDisplayGroup displayGroup, const std::vector<TopDisplayGroup>& groupExceptions, int direction,
                                    float duration, bool useTimeScale) {
    DisplayRequest request{DisplayRequest::Scheduled, {}, direction, duration, useTimeScale};
    for (TopDisplayData& display : availableTopDisplays) {
        const bool isMeant = displayGroup == TopDisplayGroup::ALL || displayGroup == display.displayGroup || displayGroup == display.sharedGroup;
        // `isCurrentlyVisible` changes on arrival, so a display that is still coming in counts as
        // hidden, and a request to hide it passes over it.
        if (!isMeant || !display.rectTransform || display.isCurrentlyVisible == (direction > 0)) continue;
        // Exceptions are compared with the display's own group, not with `sharedGroup`.
        if (std::ranges::count(groupExceptions, display.displayGroup)) continue;
        request.displays.push_back(&display);
        if (direction > 0) VaskUtil::AddUnique(currentlyActiveDisplayGroups, display.displayGroup);
    }
    if (!request.displays.empty()) requestedMovementTopDisplays.push_back(std::move(request));
}

// ---- every frame

// Gives the touch buttons to one player only, except the fire button, which works for all players. They belong to the first
// player or, once the first player has lost the last life, to the one who leads the squad now.
static void HandOverButtons(const std::vector<Ref<HUD_PlayerUI_Element>>& panels) {
    if (panels.size() < 2) return;
    Ref wingmen = WingmanManager::Instance();
    const auto leads = [&](const auto& panel) { return wingmen && panel->Owner()->aircraft == wingmen->leader; };
    const auto owner = panels.front()->IsOut() ? std::ranges::find_if(panels, leads) : panels.begin();
    // If the first player is out and no panel's player leads, the buttons stay as the last frame
    // left them.
    if (owner == panels.end()) return;
    for (const auto& panel : panels) panel->ShowTouchButtons(panel == *owner);
    // Large panels overlap the buttons, so the panel with the buttons lies on top, or one whose skill wheel is open.
    const auto open = std::ranges::find_if(panels, &HUD_PlayerUI_Element::IsWheelOpen);
    (open == panels.end() ? *owner : *open)->object->SetAsLastSibling();
}

// Fits the dialogue box between the panels in the lower corners. With several players, the skill buttons reach further inwards
// than weapon and turret. If too little room is left, the box becomes as small as on a 4:3 tablet, and so fits below the
// skill buttons.
void HUDManager::MakeRoomForRadio() const {
    constexpr float leastWidth = 700, withTurret = 304, withSkill = 386;
    const RectTransform* corner = hudPlayerElementTemplate ? hudPlayerElementTemplate->fullRect.Get() : nullptr;
    if (!dialogueBox || !corner) return;
    const auto roomBeside = [&](float instruments) {
        // The instruments' width counts twice, to keep both sides free. On 1600 units, with the
        // corner at 20 and a scale of 1, 304 leaves 1600 - 2 * 324 = 952, and 386 leaves 788.
        return RectTransform::Of(*object).Width() - 2 * (corner->AnchoredPosition().x + instruments * corner->object->LocalScale().x);
    };
    const float room = roomBeside(hudPlayerElements.size() > 1 ? withSkill : withTurret);
    // On 1400 units with the same corner, 386 leaves only 588, so the box takes its 4:3 size and
    // gets the 752 units that 304 leaves.
    const AspectType device = room < leastWidth ? AspectType::LANDSCAPE_4_3 : HardwareProfile::CurrentAspect();
    const auto* sizes = dialogueBox->object->Get<UIAdjuster>();
    // Adjusts the box only if its size is to change. Otherwise all places in it would be computed anew in every frame.
    if (sizes && dialogueBox->object->LocalScale() != sizes->uiAdjustScaling.For(device)) sizes->Adjust(device);
    // The scale is read after the adjustment, which may have changed it. Dividing turns the HUD's
    // units into the box's own: 752 at a scale of 0.8 gives 940.
    dialogueBox->FitInto((device == AspectType::LANDSCAPE_4_3 ? roomBeside(withTurret) : room) / dialogueBox->object->LocalScale().x);
}

void HUDManager::Tick() {
    if (!IsInitialized()) return;           // the places of buttons and displays are not known yet
    MoveButtons();
    MoveMenuBar();
    MoveTopDisplays();
    HandOverButtons(hudPlayerElements);
    MakeRoomForRadio();
}

void HUDManager::MoveButtons() {
    // Requests are applied in order, so when two name the same button, the later one decides.
    for (const ButtonRequest& request : requestedMovementButtons) {
        for (ButtonData* button : request.buttons) {
            button->movingStartPosition = button->anchorRect->AnchoredPosition3D();
            const Vec3 inside = button->useAlternatePos ? button->buttonDefaultPosAlt : button->buttonDefaultPos;
            const Vec3 target = request.direction > 0 ? inside : button->buttonOffscreenPos;
            const float wholeWay = glm::distance(inside, button->buttonOffscreenPos);
            const float restOfWay = glm::distance(target, button->movingStartPosition);
            button->movingState = request.direction;
            button->movingTimer = 0;
            // A shorter way takes less time: with 50 of 200 units to go and 0.4 s for the whole
            // way, the button needs 0.1 s. If both places coincide, it arrives at its first step.
            button->movingDuration = wholeWay > 0 ? restOfWay / wholeWay * request.duration : 0;
        }
        if (request.isForAll) isHidingAll = request.direction < 0;
    }
    requestedMovementButtons.clear();

    bool isMoving = false;
    for (ButtonData& button : availableButtons) {
        if (button.movingState != 0) MoveButton(button);
        // Read after the step, so the frame in which the last button arrives already takes ALL off
        // the list.
        isMoving |= button.movingState != 0;
    }
    if (isHidingAll && !isMoving) {
        isHidingAll = false;
        std::erase(currentlyActiveButtonGroups, ButtonGroup::ALL);
    }
}

void HUDManager::MoveButton(ButtonData& button) {
    const bool isMovingIn = button.movingState > 0;
    // Tested before the timer advances, so the step that ends the movement also puts the button
    // exactly at its target. With 0.1 s and frames of 0.04 s, the timer reads 0, 0.04, 0.08 and
    // 0.12, and the fourth step arrives.
    const bool hasArrived = button.movingTimer >= button.movingDuration;
    const Vec3 inside = button.useAlternatePos ? button.buttonDefaultPosAlt : button.buttonDefaultPos;
    button.anchorRect->SetAnchoredPosition3D(engine::Lerp(button.movingStartPosition, isMovingIn ? inside : button.buttonOffscreenPos, button.Progress()));
    button.buttonWillBeActive = isMovingIn;
    // On the way out this drops at the first step; on the way in, a button that was already active
    // stays so.
    button.buttonIsActive = isMovingIn && (hasArrived || button.buttonIsActive);
    if (hasArrived) {
        button.movingState = 0;
        if (!isMovingIn) std::erase(currentlyActiveButtonGroups, button.buttonGroup);
    }
    // This clock also drives displays without `useTimeScale`, so the buttons move in a pause, too.
    button.movingTimer += VaskTime::generalUITimeInfo.deltaTime;
}

void HUDManager::MoveMenuBar() {
    if (menuBar.movingState == 0) return;
    if (menuBackgroundBar) {
        const float shown = menuBar.movingState > 0 ? menuBar.Progress() : 1 - menuBar.Progress();
        menuBackgroundBar->SetAnchoredPosition3D(engine::Lerp(menuBarOffPos, menuBarOnPos, shown));
    }
    if (menuBar.movingTimer >= menuBar.movingDuration) menuBar = {};
    else menuBar.movingTimer += VaskTime::gameUITimeInfo.deltaTime;
}

void HUDManager::MoveTopDisplays() {
    std::erase_if(requestedMovementTopDisplays, [this](DisplayRequest& request) { return Advance(request); });
}

// Returns true when the request is done.
bool HUDManager::Advance(DisplayRequest& request) {
    // Even with a duration of 0, a request is set up in one frame, moves its displays to the end
    // in the next, and is dropped in the third, when hidden groups leave
    // `currentlyActiveDisplayGroups`.
    switch (request.state) {
    case DisplayRequest::Scheduled:
        for (TopDisplayData* display : request.displays) {
            display->movingTimer = 0;
            display->movingDuration = request.duration;
            display->movingState = request.direction;
            display->usingTimeScale = request.useTimeScale;
        }
        request.state = DisplayRequest::InProgress;
        return false;
    case DisplayRequest::InProgress: {
        bool haveArrived = true;
        // `&=` calls `MoveTopDisplay` for every display; `&&` would hold the later ones back until
        // the earlier ones had arrived.
        for (TopDisplayData* display : request.displays) haveArrived &= MoveTopDisplay(*display);
        if (haveArrived) request.state = DisplayRequest::Done;
        return false;
    }
    case DisplayRequest::Done: break;
    }
    if (request.direction < 0)
        for (const TopDisplayData* display : request.displays) std::erase(currentlyActiveDisplayGroups, display->displayGroup);
    return true;
}

// Returns true once the display has arrived.
bool HUDManager::MoveTopDisplay(TopDisplayData& display) {
    if (display.movingState == 0) return true;
    const bool isMovingIn = display.movingState > 0;
    const float shown = isMovingIn ? display.Progress() : 1 - display.Progress();
    display.rectTransform->SetAnchoredPosition3D(engine::Lerp(display.offscreenPosition, display.defaultPosition, shown));
    display.isInTransition = display.movingTimer < display.movingDuration;
    if (!display.isInTransition) {
        display.isCurrentlyVisible = isMovingIn;
        display.movingState = 0;
    }
    const VaskTimeInformation& clock = display.usingTimeScale ? static_cast<const VaskTimeInformation&>(VaskTime::gameUITimeInfo)
                                                              : VaskTime::generalUITimeInfo;
    display.movingTimer += clock.deltaTime;
    return display.movingState == 0;
}

} // namespace Vask

/*
 * Reads one engine pad by translating the game's names for buttons and axes into the engine's
 * controls. Each query by name looks up its control in a table with Find and then asks the device;
 * a name without an entry reads as not pressed or 0. The menu button is an exception: it is seen
 * only in the frame in which it goes down.
 */
#include "input/pads/GamePadDeviceMapped.h"

#include "engine/input/Pad.h"
#include "input/vibration/VibrationKey.h"

#include <algorithm>

namespace Vask {

using engine::PadControl;

namespace {

// Pairs a game name with a control; a template, so that buttons and axes can share Find.
template<class Name>
struct Mapping {
    Name name;
    PadControl control;
};

// Start and select are missing, so they never count as pressed. A pad's start button is read as kButtonMenu.
constexpr Mapping<GamePadButton> buttons[] = {
    {GamePadButton::kButtonA, PadControl::A},
    {GamePadButton::kButtonB, PadControl::B},
    {GamePadButton::kButtonX, PadControl::X},
    {GamePadButton::kButtonY, PadControl::Y},
    {GamePadButton::kButtonLeftShoulderUpper, PadControl::LeftBumper},
    {GamePadButton::kButtonRightShoulderUpper, PadControl::RightBumper},
    {GamePadButton::kButtonPushAnalogLeft, PadControl::LeftStickPress},
    {GamePadButton::kButtonPushAnalogRight, PadControl::RightStickPress},
    {GamePadButton::kButtonMenu, PadControl::Menu},
};
// Covers everything in GamePadDevice::allAxes. An axis left out here would silently read as 0.
constexpr Mapping<GamePadAxis> axes[] = {
    {GamePadAxis::kAxisLeftAnalogX, PadControl::LeftStickX},   {GamePadAxis::kAxisLeftAnalogY, PadControl::LeftStickY},
    {GamePadAxis::kAxisRightAnalogX, PadControl::RightStickX}, {GamePadAxis::kAxisRightAnalogY, PadControl::RightStickY},
    {GamePadAxis::kAxisDPadX, PadControl::DPadX},              {GamePadAxis::kAxisDPadY, PadControl::DPadY},
    {GamePadAxis::kAxisShoulderLeft, PadControl::LeftTrigger}, {GamePadAxis::kAxisShoulderRight, PadControl::RightTrigger},
};

// Returns the control of this name, or null if pads do not have it.
template<class Name, std::size_t count>
const PadControl* Find(const Mapping<Name> (&table)[count], Name name) {
    // The first match wins, so a second entry for the same name would have no effect. The returned
    // pointer stays valid because the tables are constants that live as long as the program.
    const auto* found = std::ranges::find(table, name, &Mapping<Name>::name);
    return found == std::end(table) ? nullptr : &found->control;
}

} // namespace

bool GamePadDeviceMapped::GetButtonDown(GamePadButton button) const {
    const PadControl* control = Find(buttons, button);
    return control && device->WentDown(*control);
}

bool GamePadDeviceMapped::GetButtonUp(GamePadButton button) const {
    const PadControl* control = Find(buttons, button);
    // A release is a value that has changed and is now 0: going from 1 to 0 counts, from 1 to 0.5
    // does not. The menu button never reports one.
    return control && *control != PadControl::Menu && device->Value(*control) == 0 && device->Changed(*control);
}

bool GamePadDeviceMapped::GetButton(GamePadButton button) const {
    // Held and pressed are the same for this button, so code that measures how long it is held
    // sees a single frame.
    if (button == GamePadButton::kButtonMenu) return GetButtonDown(button);
    const PadControl* control = Find(buttons, button);
    // Everything above 0 counts as held, which matches GetButtonUp waiting for exactly 0.
    return control && device->Value(*control) > 0;
}

float GamePadDeviceMapped::GetAxis(GamePadAxis axis) const {
    const PadControl* control = Find(axes, axis);
    // The value is passed on raw, and a missing axis looks the same as one at rest.
    return control ? device->Value(*control) : 0;
}

bool GamePadDeviceMapped::GetAnyButtonPressed() const {
    // Goes through GetButton rather than the device, so that the menu button keeps its special
    // treatment.
    return std::ranges::any_of(buttons, [this](const auto& each) { return GetButton(each.name); });
}

bool GamePadDeviceMapped::GetAnyAxisMoved() const {
    // Unlike sticks, triggers may report a little more than 0 while nobody presses them.
    constexpr float triggerRest = 0.1f;
    // Sticks and D-pad are compared exactly, so even a lean of 0.01 counts as moved, while a
    // trigger at 0.05 does not and one at 0.2 does.
    const engine::Vec2 centre(0);
    return device->LeftStick() != centre || device->RightStick() != centre || device->DPad() != centre ||
           device->Value(PadControl::LeftTrigger) > triggerRest || device->Value(PadControl::RightTrigger) > triggerRest;
}

void GamePadDeviceMapped::Vibrate(const VibrationKey& key) {
    // Only the low amplitudes reach the pad, one for each side; nothing else in the key has an
    // effect here.
    device->Rumble(key.LeftValue.LowAmplitude, key.RightValue.LowAmplitude);
}

} // namespace Vask

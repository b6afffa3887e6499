#pragma once

#include "engine/base/Math.h"
#include "engine/object/Enum.h"
#include "engine/object/Event.h"

#include <array>
#include <string>
#include <vector>

namespace engine {

/// A, B, X, Y are the lower, right, left and upper one of the four action buttons. On pads that have these letters in other
/// places, the printed letter counts.
ENUM(PadControl, A, B, X, Y, LeftBumper, RightBumper, LeftStickPress, RightStickPress, Menu, DPadX, DPadY,
     LeftStickX, LeftStickY, RightStickX, RightStickY, LeftTrigger, RightTrigger)

/// A game controller. One that was taken away stays readable, with everything at rest, for as long as the game runs.
class Pad {
public:
    static constexpr int controlCount = 17;

    const int device;           // the number by which InputFeed knows it
    const int slot;             // its number among the attached pads: the lowest from 0 that was free
    const std::string name;

    bool IsAttached() const { return isAttached; }

    /// Buttons 0 or 1, triggers 0 to 1, the others -1 to 1, right and up positive. At rest exactly 0.
    float Value(PadControl control) const { return values[std::size_t(control)]; }
    /// In this frame.
    bool Changed(PadControl control) const { return Value(control) != before[std::size_t(control)]; }
    bool WentDown(PadControl control) const { return Value(control) > 0 && Changed(control); }
    Vec2 LeftStick() const { return {Value(PadControl::LeftStickX), Value(PadControl::LeftStickY)}; }
    Vec2 RightStick() const { return {Value(PadControl::RightStickX), Value(PadControl::RightStickY)}; }
    Vec2 DPad() const { return {Value(PadControl::DPadX), Value(PadControl::DPadY)}; }

    /// Strengths of the slow left and the fast right motor for this frame; without another call they stop. Above 1 is
    /// as strong as the motors get.
    void Rumble(float left, float right) { rumble = {left, right}; }
    Vec2 Rumbling() const { return rumble; }

    /// The attached pads, in the order in which they came.
    static const std::vector<Pad*>& All();
    /// Null when the slot is empty.
    static Pad* InSlot(int slot);
    /// Raised at the start of a frame, in the order in which pads came and went.
    static Event<Pad*> attached;
    static Event<Pad*> detached;

    Pad(int device, int slot, std::string name) : device(device), slot(slot), name(std::move(name)) {}

private:
    friend class Input;
    friend class InputFeed;

    static void Attach(int device, const std::string& name);
    static void Detach(int device);
    // `Set` and `Rest` return false if the change must wait for the next frame. `Rest` releases everything on all pads.
    static bool Set(int device, PadControl control, float value);
    static bool Rest();
    static void BeginFrame();
    static void Reset();

    bool isAttached = true;
    std::array<float, controlCount> values{};
    std::array<float, controlCount> before{};
    Vec2 rumble;
};

} // namespace engine

#pragma once

#include "engine/input/Key.h"
#include "engine/input/Pad.h"
#include "engine/input/Touch.h"

#include <string_view>

namespace engine {

/// Takes what devices, scripts and tests report. Input and Pad show it from the next frame on. A key that is pressed and released
/// within a frame is released one frame later, so that the game sees every press.
class InputFeed {
public:
    /// Not for the left mouse button: see PutFinger.
    static void Press(Key key);
    static void Release(Key key);
    static void Type(std::string_view text);

    // Positions are pixels from the lower left corner of the picture.
    static void MoveMouse(Vec2 position);
    static void TurnWheel(float notches);
    static void PutFinger(int id, Vec2 position);       // Touch::mouse for the left mouse button
    static void MoveFinger(int id, Vec2 position);
    static void LiftFinger(int id);

    static void AttachPad(int device, std::string_view name);
    static void DetachPad(int device);
    static void SetPad(int device, PadControl control, float value);

    /// Releases everything that is held, for when the game loses focus.
    static void ReleaseAll();
};

} // namespace engine

#pragma once

#include "engine/object/Enum.h"

namespace engine {

/// Keys by their place on a keyboard with English letters, then mouse buttons, then the buttons of any pad (their
/// numbers stand in Input.cpp). Back on a phone is Escape.
ENUM(Key, NoKey,
    A = 4, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
    Digit1, Digit2, Digit3, Digit4, Digit5, Digit6, Digit7, Digit8, Digit9, Digit0,
    Return, Escape, Backspace, Tab, Space, Minus, Equals, LeftBracket, RightBracket, Backslash,
    Semicolon = 51, Quote, Backquote, Comma, Period, Slash, CapsLock,
    F1, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12,
    PrintScreen, ScrollLock, Pause, Insert, Home, PageUp, Delete, End, PageDown,
    RightArrow, LeftArrow, DownArrow, UpArrow,
    NumLock, KeypadDivide, KeypadMultiply, KeypadMinus, KeypadPlus, KeypadEnter,
    Keypad1, Keypad2, Keypad3, Keypad4, Keypad5, Keypad6, Keypad7, Keypad8, Keypad9, Keypad0, KeypadPeriod,
    LeftControl = 224, LeftShift, LeftAlt, LeftCommand, RightControl, RightShift, RightAlt, RightCommand,
    MouseLeft = 320, MouseRight, MouseMiddle,
    PadButton0 = 330, PadButton1, PadButton2, PadButton3, PadButton4, PadButton5, PadButton6, PadButton7, PadButton8,
    PadButton9, PadButton10, PadButton11, PadButton12, PadButton13, PadButton14, PadButton15, PadButton16,
    PadButton17, PadButton18, PadButton19)

} // namespace engine

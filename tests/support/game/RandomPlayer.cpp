/*
 * Feeds the game random input, at most one kind of action per call. Play draws a place, a finger
 * and an action from the seeded generator, and hands pads over to PressPad. Some keys, fingers and
 * buttons stay down across calls until Rest lets go of them.
 */
#include "support/game/RandomPlayer.h"

#include "engine/app/Frame.h"
#include "engine/draw/Screen.h"
#include "engine/input/InputFeed.h"
#include "engine/input/Pad.h"

using engine::InputFeed, engine::Key, engine::PadControl, engine::Vec2;

void RandomPlayer::Play() {
    static constexpr Key keys[] = {Key::UpArrow, Key::DownArrow, Key::DownArrow, Key::LeftArrow, Key::RightArrow, Key::Return, Key::Return, Key::Escape, Key::E};
    // Half of the places lie anywhere on the screen, the other half in the left 22 percent of its
    // width.
    const bool isBesideTags = chance.Int(0, 2) == 0;
    const Vec2 place = Vec2(chance.Value() * (isBesideTags ? 1 : 0.22f), chance.Value()) * Vec2(engine::Screen::width, engine::Screen::height);
    const int finger = chance.Int(1, 4);
    // The upper bound is exclusive, so 0 to 59 can come up and 45 of the 60 numbers do nothing.
    switch (chance.Int(0, 60)) {
    case 0: case 1: case 2: {
        const Key key = keys[chance.Int(0, int(std::size(keys)))];
        InputFeed::Press(key);
        // One key in eight stays held.
        if (chance.Int(0, 8) > 0) InputFeed::Release(key);
        break;
    }
    case 3: case 4: PressPad(); break;
    case 5: case 6: case 7: case 8:
        InputFeed::PutFinger(0, place);
        InputFeed::LiftFinger(0);
        break;
    case 9: InputFeed::PutFinger(finger, place); break;
    case 10: InputFeed::LiftFinger(finger); break;
    case 11: InputFeed::MoveMouse(place); break;
    case 12: InputFeed::TurnWheel(-3); break;
    case 13: if (chance.Int(0, 6) == 0) InputFeed::DetachPad(chance.Int(0, 3)); break;
    case 14: if (chance.Int(0, 3) == 0) engine::Frame::Focus(chance.Int(0, 3) > 0);
    }
}

void RandomPlayer::PressPad() {
    static constexpr PadControl controls[] = {PadControl::A, PadControl::A, PadControl::B, PadControl::X, PadControl::DPadX, PadControl::DPadY, PadControl::Menu};
    const int pad = chance.Int(0, 3);
    const PadControl control = controls[chance.Int(0, int(std::size(controls)))];
    InputFeed::AttachPad(pad, "Pad");
    // Controls from DPadX on in the enum go to -1 half of the time; those before it are always
    // pressed with 1.
    InputFeed::SetPad(pad, control, control >= PadControl::DPadX && chance.Int(0, 2) ? -1 : 1);
    if (chance.Int(0, 8) > 0) InputFeed::SetPad(pad, control, 0);
}

void RandomPlayer::Rest() {
    InputFeed::ReleaseAll();
    engine::Frame::Focus(true);
}

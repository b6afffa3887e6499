/*
 * Starts a test with a fresh engine and a 1280 × 720 screen, and passes its input to the feed.
 * Press, Touch and PressPad report press and release in one go, before a frame runs; Step then
 * plays the frames.
 */
#include "support/SceneTest.h"

#include "engine/app/Frame.h"
#include "engine/base/Static.h"
#include "engine/draw/Screen.h"

SceneTest::SceneTest() {
    engine::Frame::Reset();
    engine::ResetStatics();
    engine::Screen::width = 1280;
    engine::Screen::height = 720;
}

SceneTest::~SceneTest() { engine::Frame::Reset(); }

// Zero or a negative number runs no frame.
void SceneTest::Step(int frames) {
    while (frames-- > 0) engine::Frame::Step();
}

void SceneTest::Press(engine::Key key) {
    engine::InputFeed::Press(key);
    engine::InputFeed::Release(key);
}

void SceneTest::Touch(engine::Vec2 position) {
    engine::InputFeed::PutFinger(0, position);
    engine::InputFeed::LiftFinger(0);
}

void SceneTest::PressPad(engine::PadControl control, int slot) {
    MovePad(control, 1, slot);
    MovePad(control, 0, slot);
}

void SceneTest::MovePad(engine::PadControl control, float value, int slot) {
    for (int each = 0; each <= slot; ++each) engine::InputFeed::AttachPad(each, "Pad");
    engine::InputFeed::SetPad(slot, control, value);
}

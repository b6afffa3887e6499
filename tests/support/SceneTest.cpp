#include "support/SceneTest.h"

#include "engine/base/Static.h"
#include "engine/object/Frame.h"

SceneTest::SceneTest() {
    engine::Frame::Reset();
    engine::ResetStatics();
}

SceneTest::~SceneTest() { engine::Frame::Reset(); }

void SceneTest::Step(int frames) {
    while (frames-- > 0) engine::Frame::Step();
}

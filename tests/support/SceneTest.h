#pragma once

#include "engine/base/Log.h"
#include "engine/input/InputFeed.h"
#include "engine/object/Scene.h"

#include <gtest/gtest.h>

/// A scene without window, sound or content, stepped by hand. Every test starts as if the game had just begun.
class SceneTest : public testing::Test {
protected:
    SceneTest();
    ~SceneTest() override;

    /// Runs this many frames of exactly 1/60 s.
    void Step(int frames = 1);

    engine::SceneObject* Make(const char* name, engine::SceneObject* parent = nullptr) {
        return engine::SceneObject::Make(name, parent);
    }
    template<class T>
    T* Make(engine::SceneObject* parent = nullptr) { return Make("Object", parent)->Add<T>(); }

    // ---- input for the next frame. Press, Touch and PressPad let go after one frame. For other input, use InputFeed.
    void Press(engine::Key key);
    /// Pixels from the lower left corner.
    void Touch(engine::Vec2 position);
    /// Presses a button of the pad in this slot. Plugs in the pads of all slots up to this one if they are not there yet.
    void PressPad(engine::PadControl control, int slot = 0);
    /// Holds a stick or button of the pad at this value until another call changes it.
    void MovePad(engine::PadControl control, float value, int slot = 0);

    engine::LogCapture log;
};

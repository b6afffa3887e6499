#pragma once

#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "support/SceneTest.h"

/// A canvas over a screen of 1280 x 720 pixels. Put places a widget relative to the middle of its parent, in pixels. If `parent`
/// is null, the canvas is the parent.
class UiTest : public SceneTest {
protected:
    UiTest() : canvas(Make("Canvas")->Add<engine::Canvas>()) {}

    engine::RectTransform& Put(const char* name, engine::SceneObject* parent, engine::Vec2 place, engine::Vec2 size) {
        engine::RectTransform& rect = *Make(name, parent ? parent : canvas->object)->Add<engine::RectTransform>();
        rect.SetAnchoredPosition(place);
        rect.SetSizeDelta(size);
        return rect;
    }
    engine::Image* PutImage(const char* name, engine::SceneObject* parent, engine::Vec2 place, engine::Vec2 size) {
        return Put(name, parent, place, size).object->Add<engine::Image>();
    }

    static constexpr engine::Vec2 middle{640, 360};
    engine::Canvas* canvas;
};

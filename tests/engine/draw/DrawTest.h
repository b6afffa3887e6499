#pragma once

#include "engine/app/Frame.h"
#include "engine/draw/Camera.h"
#include "engine/draw/DrawList.h"
#include "engine/draw/Drawing.h"
#include "engine/draw/Screen.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/SceneObject.h"
#include "support/SceneTest.h"

/// A screen of 200 x 100 pixels on which a unit is 10 pixels, and a white square of one unit to put on it.
class DrawTest : public SceneTest {
protected:
    DrawTest() {
        engine::Screen::width = 200;
        engine::Screen::height = 100;
        camera = MakeCamera();
    }

    engine::Camera* MakeCamera() {
        engine::Camera* made = Make<engine::Camera>();
        made->object->SetPosition({0, 0, -10});
        return made;
    }
    engine::SpriteRenderer* Put(engine::Vec3 place, engine::Color color = {}) {
        engine::SpriteRenderer* renderer = Make<engine::SpriteRenderer>();
        renderer->sprite = square.get();
        renderer->color = color;
        renderer->object->SetPosition(place);
        return renderer;
    }

    engine::Texture white{engine::Picture{4, 4, std::vector<engine::Pixel>(16, {255, 255, 255, 255})}};
    std::unique_ptr<engine::Sprite> square = engine::Sprite::Of(white, 4);
    engine::Camera* camera;
};

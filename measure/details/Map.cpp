// Measures what a long map costs in each frame while it scrolls, and a short one with little more than what comes into view.

#include "engine/app/Frame.h"
#include "engine/draw/Camera.h"
#include "engine/draw/DrawList.h"
#include "engine/draw/Drawing.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/SceneObject.h"
#include "world/background/MapRendererManager.h"

#include <benchmark/benchmark.h>

using namespace engine;

namespace {

constexpr int spritesInARow = 10;

void Scroll(benchmark::State& state, int rows) {
    Frame::Reset();
    Texture picture(64, 64);
    // The renderers get a bare pointer to this one sprite, so it and its picture have to live
    // until the `Frame::Reset` at the end.
    const std::unique_ptr<Sprite> house = Sprite::Of(picture, 64);
    std::vector<Ref<SpriteRenderer>> map;
    for (int i = 0; i < rows * spritesInARow; ++i) {
        auto* sprite = SceneObject::Make("House")->Add<SpriteRenderer>();
        sprite->sprite = house.get();
        // Columns are 2 apart, from x = -10 to 8, and rows 1 apart. Sprite 25 is in column 5 of
        // row 2, at (0, 2).
        sprite->object->SetPosition({float(i % spritesInARow) * 2 - 10, float(i / spritesInARow), 0});
        map.push_back(sprite);
    }
    Camera* camera = SceneObject::Make("Camera")->Add<Camera>();
    camera->size = 8;
    auto* manager = SceneObject::Make("Map")->Add<Vask::MapRendererManager>();
    manager->Initialize(camera, nullptr, map);
    float height = 11;
    for (auto _ : state) {
        // Climbs by 1/30 per iteration and jumps back to 11 once it is past 21, about every 300
        // iterations. Even the short map, with rows from 0 to 35, reaches beyond the camera's
        // highest position.
        height = height > 21 ? 11 : height + 2 / 60.0f;
        camera->object->SetPosition({0, height, -10});
        manager->UpdateMap();
        Drawing::Update();
        Drawing::Gather();
    }
    Frame::Reset();
}

BENCHMARK_CAPTURE(Scroll, long, 500)->Name("scrolling a map of 5,000 sprites");
BENCHMARK_CAPTURE(Scroll, short, 36)->Name("scrolling a map of 5,000 sprites: of 360");

} // namespace

// Measures how long it takes to prepare a frame for the graphics device. Each measurement has a second one to compare it with,
// whose name ends in `_reference`.

#include "engine/app/Frame.h"
#include "engine/draw/Camera.h"
#include "engine/draw/DrawList.h"
#include "engine/draw/Drawing.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/SceneObject.h"

#include <benchmark/benchmark.h>

using namespace engine;

namespace {

constexpr int layerCount = 12, pictureCount = 300;

// The scene that the measurements share. It owns the pictures and sprites, while the renderers
// belong to their scene objects and are valid until the next `Frame::Reset`.
struct Sprites {
    std::vector<std::unique_ptr<Texture>> pictures;
    std::vector<std::unique_ptr<Sprite>> sprites;
    std::vector<SpriteRenderer*> renderers;

    Sprites() {
        Frame::Reset();
        for (int i = 0; i < pictureCount; ++i) {
            pictures.push_back(std::make_unique<Texture>(64, 64));
            pictures.back()->hasMargin = true;
            sprites.push_back(Sprite::Of(*pictures.back(), 64));
        }
        Camera* camera = SceneObject::Make("camera")->Add<Camera>();
        camera->object->SetPosition({0, 0, -10});
    }
    // Runs before the members are destroyed, so the renderers are gone before the sprites and
    // textures they point to.
    ~Sprites() { Frame::Reset(); }

    // Counting starts at 0 in each call, so a second call repeats pictures, layers and directions,
    // and only `spread` sets it apart.
    void Add(int count, float spread) {
        for (int i = 0; i < count; ++i) {
            SpriteRenderer* renderer = SceneObject::Make("sprite")->Add<SpriteRenderer>();
            renderer->sprite = sprites[std::size_t(i % pictureCount)].get();
            // 7 and 12 have no common factor, so all layers occur, and neighbours land far apart
            // in the sorting. Sprite 5 gets layer 35 % 12 = 11 and order 155 % 100 = 55.
            renderer->sortingLayer = SortingLayer(i * 7 % layerCount);
            renderer->sortingOrder = i * 31 % 100;
            renderer->object->SetPosition(PlaceOf(i, 0) * spread);
            renderers.push_back(renderer);
        }
    }
    // Stays within 5 to the left and right and 4 up and down. `time` shifts the phase, so each
    // sprite swings in its own way.
    static Vec3 PlaceOf(int i, float time) {
        return {std::sin(float(i) + time) * 5, std::cos(float(i) * 1.3f + time) * 4, 0};
    }
};

// Gives the layers the values 0 to 11, the same numbers that `Sprites::Add` assigns.
void NameLayers() {
    std::vector<EnumInfo::Value> layers;
    for (int i = 0; i < layerCount; ++i) layers.push_back({"layer " + std::to_string(i), i});
    SortingLayerNames(std::move(layers));
}

void sprites_10000_moving(benchmark::State& state) {
    NameLayers();
    Sprites all;
    all.Add(10'000, 1);
    float time = 0;
    for (auto _ : state) {
        // Moving the sprites is not timed, only what the drawing does about it.
        state.PauseTiming();
        time += 0.01f;
        for (int i = 0; i < 10'000; ++i) all.renderers[std::size_t(i)]->object->SetPosition(Sprites::PlaceOf(i, time));
        state.ResumeTiming();
        Drawing::Update();
        Drawing::Gather();
    }
    // Has to be read while `all` still exists, since its destructor resets the frame.
    state.counters["drawCalls"] = Drawing::LastCounts().drawCalls;
}

// Sorts as many sprites by layer and order, and writes their corners into an array, with the plainest code.
void sprites_10000_moving_reference(benchmark::State& state) {
    struct Plain {
        int layer, order, picture;
        Vec2 place;
    };
    struct PlainVertex {
        Vec2 place, uv;
        Color color;
        int picture;
    };
    std::vector<Plain> sprites;
    std::vector<PlainVertex> vertices(40'000);
    for (int i = 0; i < 10'000; ++i)
        sprites.push_back({i * 7 % layerCount, i * 31 % 100, i % pictureCount, Vec2(Sprites::PlaceOf(i, 0))});
    for (auto _ : state) {
        // Sorts a fresh copy in each round. Sorting in place would give all later rounds a list
        // that is already in order.
        std::vector<Plain> sorted = sprites;
        // A stable sort keeps sprites with equal layer and order in the sequence in which they
        // were added.
        std::stable_sort(sorted.begin(), sorted.end(), [](const Plain& a, const Plain& b) {
            return a.layer != b.layer ? a.layer < b.layer : a.order < b.order;
        });
        // Four corners for each of 10,000 sprites fill the 40,000 vertices exactly.
        PlainVertex* vertex = vertices.data();
        for (const Plain& sprite : sorted)
            for (Vec2 corner : {Vec2(0, 0), Vec2(1, 0), Vec2(1, 1), Vec2(0, 1)})
                *vertex++ = {sprite.place + corner, corner, {}, sprite.picture};
        benchmark::DoNotOptimize(vertices.data());
    }
}

// Prepares a map of 5,000 sprites, most of them outside the view. The reference has only the 200 sprites inside the view.
void map_of_5000_sprites(benchmark::State& state) {
    Sprites all;
    all.Add(200, 1);
    // A spread of 1000 takes these out of view: sprite 1 is at about (4.2, 1.1) in the first group
    // and at about (4207, 1070) here.
    all.Add(4800, 1000);
    for (auto _ : state) {
        Drawing::Update();
        Drawing::Gather();
    }
}

void map_of_5000_sprites_reference(benchmark::State& state) {
    Sprites all;
    all.Add(200, 1);
    for (auto _ : state) {
        Drawing::Update();
        Drawing::Gather();
    }
}

BENCHMARK(sprites_10000_moving)->Unit(benchmark::kMicrosecond);
BENCHMARK(sprites_10000_moving_reference)->Unit(benchmark::kMicrosecond);
BENCHMARK(map_of_5000_sprites)->Unit(benchmark::kMicrosecond);
BENCHMARK(map_of_5000_sprites_reference)->Unit(benchmark::kMicrosecond);

} // namespace

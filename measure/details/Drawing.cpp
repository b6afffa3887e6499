// Measures how long it takes to prepare 10,000 sprites for the graphics device, after all of them have moved.

#include "engine/app/Frame.h"
#include "engine/draw/Camera.h"
#include "engine/draw/DrawList.h"
#include "engine/draw/Drawing.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/SceneObject.h"

#include <benchmark/benchmark.h>

using namespace engine;

namespace {

constexpr int spriteCount = 10'000, layerCount = 12, pictureCount = 300;

// The scene that both measurements share, so that they prepare the same sprites. It owns the
// textures and sprites, while the renderers belong to the scene. The destructor's body empties the
// scene before the members go, so no renderer outlives its sprite.
struct Sprites {
    std::vector<std::unique_ptr<Texture>> pictures;
    std::vector<std::unique_ptr<Sprite>> sprites;
    std::vector<SpriteRenderer*> renderers;

    Sprites() {
        Frame::Reset();
        std::vector<EnumInfo::Value> layers;
        for (int i = 0; i < layerCount; ++i) layers.push_back({"layer " + std::to_string(i), i});
        SortingLayerNames(std::move(layers));
        for (int i = 0; i < pictureCount; ++i) {
            pictures.push_back(std::make_unique<Texture>(64, 64));
            pictures.back()->hasMargin = true;
            sprites.push_back(Sprite::Of(*pictures.back(), 64));
        }
        SceneObject::Make("camera")->Add<Camera>()->object->SetPosition({0, 0, -10});
        for (int i = 0; i < spriteCount; ++i) {
            SpriteRenderer* renderer = SceneObject::Make("sprite")->Add<SpriteRenderer>();
            renderer->sprite = sprites[std::size_t(i % pictureCount)].get();
            // 7 and 12 share no factor, so the layers come as 0, 7, 2, 9 and so on through all 12;
            // the orders 0, 31, 62, 93, 24 run through all 100. Neighbours in the list thus lie
            // far apart in drawing order, and there is something to sort.
            renderer->sortingLayer = SortingLayer(i * 7 % layerCount);
            renderer->sortingOrder = i * 31 % 100;
            renderers.push_back(renderer);
        }
    }
    ~Sprites() { Frame::Reset(); }

    // Moves all sprites with the clock stopped, and times `prepare` alone.
    void Measure(benchmark::State& state, const std::function<void()>& prepare) {
        float time = 0;
        for (auto _ : state) {
            state.PauseTiming();
            time += 0.01f;
            float place = time;
            for (SpriteRenderer* renderer : renderers) {
                // Each sprite is 1 radian ahead of the one before it, which scatters them, while
                // `time` shifts all by 0.01 per round.
                place += 1;
                renderer->object->SetPosition({std::sin(place) * 5, std::cos(place * 1.3f) * 4, 0});
            }
            state.ResumeTiming();
            prepare();
        }
    }
};

void MovingSprites(benchmark::State& state) {
    // The temporary lives until the whole statement ends, so the scene lasts through the
    // measurement.
    Sprites().Measure(state, [] {
        Drawing::Update();
        Drawing::Gather();
    });
}

void MovingSpritesPlainly(benchmark::State& state) {
    Sprites all;
    std::vector<const SpriteRenderer*> seen;
    std::vector<Vertex> vertices;
    std::vector<std::uint32_t> indices;
    all.Measure(state, [&] {
        // Clearing keeps the vectors' memory, so later rounds need not allocate it again.
        seen.clear();
        vertices.clear();
        indices.clear();
        for (const SpriteRenderer* sprite : all.renderers) {
            const Vec3 place = sprite->object->Position();
            // Sprites stay within 5 and 4 of the middle, so all 10,000 pass.
            if (std::abs(place.x) < 9.5f && std::abs(place.y) < 5.5f) seen.push_back(sprite);
        }
        // Stable, so sprites with equal layer and order keep their place in the list.
        std::ranges::stable_sort(seen, {}, [](const SpriteRenderer* sprite) {
            return std::pair(sprite->sortingLayer, sprite->sortingOrder);
        });
        for (const SpriteRenderer* sprite : seen) {
            // Two triangles share the corners 1 and 2. This must come before the vertices are
            // added, as their number is the sprite's first index: the third sprite gets 8, 9, 10,
            // 10, 9, 11.
            for (int corner : {0, 1, 2, 2, 1, 3}) indices.push_back(std::uint32_t(vertices.size()) + std::uint32_t(corner));
            // Subtracting 0.5 centres the square on the sprite's position; the plain corner is
            // passed on beside it.
            for (Vec2 corner : {Vec2(0, 0), Vec2(1, 0), Vec2(0, 1), Vec2(1, 1)})
                vertices.push_back({Vec2(sprite->object->Matrix() * Vec4(corner - 0.5f, 0, 1)), corner, sprite->color, {}, 0, 1});
        }
        benchmark::DoNotOptimize(vertices.data());
    });
}

BENCHMARK(MovingSprites)->Name("drawing 10,000 moving sprites");
BENCHMARK(MovingSpritesPlainly)->Name("drawing 10,000 moving sprites: plain loops, with a single texture");

} // namespace

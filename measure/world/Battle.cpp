// Measures how long it takes to prepare a frame of a battle for the graphics device: the first level's map, 200 aircraft,
// 1,500 shots, 100 explosions. For comparison, `battle_picture_reference` measures the same without the map, and with only one
// sprite for each aircraft, shot and explosion, all with the same texture.

#include "content/AssetBundleManager.h"
#include "content/ResourceUtil.h"
#include "engine/app/Frame.h"
#include "engine/base/Files.h"
#include "engine/base/Static.h"
#include "engine/draw/Camera.h"
#include "engine/draw/DrawList.h"
#include "engine/draw/Drawing.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/SceneObject.h"

#include <benchmark/benchmark.h>

#include <cmath>

using namespace engine;

namespace {

// `battle_picture` makes a quarter of the aircraft from each of four prefabs and a third of the
// shots from each of three. Counts that do not divide evenly lose the remainder: 1,600 shots would
// become 1,599.
constexpr int aircraft = 200, shots = 1500, effects = 100;

Camera* MakeCamera() {
    Camera* camera = SceneObject::Make("Camera")->Add<Camera>();
    camera->size = 8;
    camera->object->SetPosition({0, 0, -10});
    return camera;
}

// Scatters without a random generator, so that each index has the same place in every run, within
// 13 of the middle across and 7.5 up or down. Index 0 is at the middle, index 1 at about (4.3,
// 6.4).
Vec3 PlaceOf(int i) { return {std::sin(float(i) * 12.9f) * 13, std::sin(float(i) * 7.3f) * 7.5f, 0}; }

// A prefab that is not found adds nothing here, and the count of renderers in `battle_picture`
// notices it. Indices start at 0 for each prefab, so the first objects of all kinds share a place.
void Scatter(const char* path, int count) {
    const SceneObject* pattern = Vask::ResourceUtil::LoadResourcePrefab(path, Vask::DLC::BASE_GAME);
    for (int i = 0; pattern && i < count; ++i) InstantiateLook(pattern)->SetPosition(PlaceOf(i));
}

int CountDrawCalls(const DrawList& picture) {
    std::size_t calls = 0;
    for (const DrawnView& view : picture.views) calls += view.batches.size();
    return int(calls);
}

void battle_picture(benchmark::State& state) {
    Frame::Reset();
    ResetStatics();             // another measurement may have opened other content
    // The path is relative, so the program must be started from the folder that contains `build`.
    SetContentFolder("build/release/content");
    auto* bundles = SceneObject::Make("Content")->Add<Vask::AssetBundleManager>();
    bundles->LoadResourceBundles();
    MakeCamera();
    const auto* map = bundles->LoadAsset<SceneObject>("basegame_maps_isles1", "Assets/Maps/Isles1.prefab");
    if (map) InstantiateLook(map);
    for (const char* plane : {"Aircrafts/Dart", "Aircrafts/Gull", "Aircrafts/Ray", "Aircrafts/Swift"}) Scatter(plane, aircraft / 4);
    for (const char* shot : {"Projectiles/SHOT_Bullet", "Projectiles/SHOT_Needle", "Projectiles/SHOT_Orb"}) Scatter(shot, shots / 3);
    Scatter("Effects/ExplosionSmall", effects);
    for (int frame = 0; frame < 6; ++frame) Frame::Step();
    // An object can have several renderers, so 1,800 is only the least that must be there. After
    // `SkipWithError` the timed loop does not run, and without a return the function still reaches
    // its final `Reset`.
    if (!map || FindAllAnywhere<Renderer>(ActiveOnly).size() < aircraft + shots + effects)
        state.SkipWithError("there is no built content; ./run builds it");
    int calls = 0;
    for (auto _ : state) {
        // Only these steps are timed, not `Frame::Step`, so the game's own updates do not count.
        Drawing::Update();
        calls = CountDrawCalls(Drawing::Gather());
    }
    state.counters["drawCalls"] = calls;
    Frame::Reset();
}

void battle_picture_reference(benchmark::State& state) {
    Frame::Reset();
    MakeCamera();
    // The renderers get a plain pointer to the sprite, so it and its texture must outlive them.
    // `Reset` at the end runs while both still exist.
    Texture picture(64, 64);
    const std::unique_ptr<Sprite> sprite = Sprite::Of(picture, 64);
    for (int i = 0; i < aircraft + shots + effects; ++i) {
        auto* renderer = SceneObject::Make("Sprite")->Add<SpriteRenderer>();
        renderer->sprite = sprite.get();
        renderer->object->SetPosition(PlaceOf(i));
    }
    for (auto _ : state) {
        Drawing::Update();
        Drawing::Gather();
    }
    Frame::Reset();
}

BENCHMARK(battle_picture)->Unit(benchmark::kMicrosecond)->Iterations(200);
BENCHMARK(battle_picture_reference)->Unit(benchmark::kMicrosecond);

} // namespace

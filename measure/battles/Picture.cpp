// Measures frames, up to what the graphics device gets, of what a battle looks like: the first level's map, 200 aircraft,
// 1,500 shots, and two new explosions in each frame.

#include "../OpenLevel.h"
#include "content/AssetBundleManager.h"
#include "content/ResourceUtil.h"
#include "engine/app/Frame.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/draw/Camera.h"
#include "engine/draw/DrawList.h"
#include "engine/draw/Drawing.h"
#include "engine/object/SceneObject.h"

#include <benchmark/benchmark.h>

using namespace engine;

namespace {

constexpr int aircraft = 200, shots = 1500;

void Scatter(const char* path, int count, SceneObject* parent = nullptr) {
    const SceneObject* pattern = Vask::ResourceUtil::LoadResourcePrefab(path, Vask::DLC::BASE_GAME);
    if (!pattern) throw std::runtime_error(ToText("There is no ", path));
    for (int i = 0; i < count; ++i)
        InstantiateLook(pattern, parent)->SetPosition({Random::Looks().Float(-13, 13), Random::Looks().Float(-7.5f, 7.5f), 0});
}

void PictureOfABattle(benchmark::State& state) {
    OpenContent();
    Random::Looks().Seed(1);
    auto* bundles = SceneObject::Make("Content")->Add<Vask::AssetBundleManager>();
    bundles->LoadResourceBundles();
    Camera* camera = SceneObject::Make("Camera")->Add<Camera>();
    camera->size = 8;
    camera->object->SetPosition({0, 0, -10});
    InstantiateLook(bundles->LoadAsset<SceneObject>("basegame_maps_isles1", "Assets/Maps/Isles1.prefab"));
    SceneObject* flying = SceneObject::Make("Flying");
    for (const char* plane : {"Aircrafts/Dart", "Aircrafts/Gull", "Aircrafts/Ray", "Aircrafts/Swift"}) Scatter(plane, aircraft / 4, flying);
    for (const char* shot : {"Projectiles/SHOT_Bullet", "Projectiles/SHOT_Needle", "Projectiles/SHOT_Orb"}) Scatter(shot, shots / 3, flying);

    const auto step = [flying] {
        flying->SetPosition(flying->Position() + Vec3(0, 0.005f, 0));
        Scatter("Effects/ExplosionSmall", 2);
        Frame::Step();          // also finds out what the camera sees
        Drawing::Gather();
    };
    for (int frame = 0; frame < 60; ++frame) step();    // until the sparks are over that the shots show when they hit something
    for (auto _ : state) step();
    Frame::Reset();
}

BENCHMARK(PictureOfABattle)->Name("drawing 200 aircraft, 1,500 shots, explosions")->Iterations(100);

} // namespace

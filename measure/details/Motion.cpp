// Measures particles and animated objects, and plain loops that do the same.

#include "engine/animation/Animator.h"
#include "engine/app/Frame.h"
#include "engine/draw/Camera.h"
#include "engine/draw/DrawList.h"
#include "engine/draw/Drawing.h"
#include "engine/object/SceneObject.h"
#include "engine/object/Time.h"
#include "engine/particles/ParticleSystem.h"

#include <benchmark/benchmark.h>

using namespace engine;

namespace {

constexpr int particleCount = 10'000;

// Makes a system that is already full when the measurement begins. Lifetimes average one second
// and the rate is 10,000, so births and deaths balance near `maxParticles`. The 120 steps bring it
// to that state. It resets the frame first, so callers need to reset only at their end.
ParticleSystem* MakeParticles() {
    Frame::Reset();
    auto* system = SceneObject::Make("particles")->Add<ParticleSystem>();
    system->maxParticles = particleCount;
    system->loop = true;
    system->startLifetime = MinMaxCurve(0.8f, 1.2f);
    system->startSpeed = MinMaxCurve(1, 5);
    system->gravity = 2;
    system->drag = 1;
    system->rotationOverLife = MinMaxCurve(-90, 90);
    system->emission.rate = float(particleCount);
    for (int i = 0; i < 120; ++i) Frame::Step();
    return system;
}

void Particles(benchmark::State& state) {
    MakeParticles();
    for (auto _ : state) ParticleSystems::Advance();
    Frame::Reset();
}

void ParticlesPlainly(benchmark::State& state) {
    ParticleSystem* system = MakeParticles();
    // Works on a copy, so the loop runs over plain adjacent memory and leaves the system as it
    // was.
    std::vector<Particle> particles(system->Particles().begin(), system->Particles().end());
    for (auto _ : state) {
        for (Particle& particle : particles) {
            particle.age += Time::step;
            // An expired particle starts again in its place, which keeps the number of particles
            // the same in all iterations.
            if (particle.age > particle.lifetime) particle.age = 0;
            // The numbers here repeat the settings in `MakeParticles`: gravity 2, drag 1 and a
            // rotation between -90 and 90. Change both together, or the two measurements no longer
            // do the same work.
            particle.velocity.y -= 2 * Time::step;
            particle.velocity /= 1 + Time::step;
            particle.position += particle.velocity * Time::step;
            particle.rotation += Lerp(-90, 90, particle.random) * Time::step;
        }
        benchmark::DoNotOptimize(particles.data());
    }
    Frame::Reset();
}

void PaintedParticles(benchmark::State& state) {
    ParticleSystem* system = MakeParticles();
    SceneObject::Make("camera")->Add<Camera>()->object->SetPosition({0, 0, -10});
    Texture white(Picture{4, 4, std::vector<Pixel>(16, {255, 255, 255, 255})});
    // The system gets a bare pointer to this sprite. Both it and its texture must outlive the
    // `Frame::Reset` below.
    std::unique_ptr<Sprite> sprite = Sprite::Of(white, 4);
    system->sprites = {sprite.get()};
    system->sizeOverLife = Curve::EaseInOut();
    system->colorOverLife = Gradient({1, 1, 0, 1}, {1, 0, 0, 0});
    // Updates once, outside the loop. The particles stand still from here on, and only the
    // gathering is timed.
    Drawing::Update();
    for (auto _ : state) Drawing::Gather();
    Frame::Reset();
}

constexpr int animatorCount = 1000;

std::unique_ptr<AnimationClip> MakeClip() {
    auto clip = std::make_unique<AnimationClip>();
    clip->loop = true;
    // Rises from 0 to 3 at half a second and returns to 0 at one second, so the loop has no jump.
    const Curve curve({{0, 0, 0, 0}, {0.5f, 3, 0, 0}, {1, 0, 0, 0}});
    for (auto target : {ClipTrack::Target::Position, ClipTrack::Target::Angles, ClipTrack::Target::Scale}) {
        ClipTrack& track = clip->tracks.list.emplace_back();
        track.target = target;
        track.channels = {{0, curve}, {1, curve}};
    }
    // The clip is put together in code and not loaded, so this is called by hand, after all tracks
    // are filled.
    clip->OnAfterDeserialize();
    return clip;
}

void Animations(benchmark::State& state) {
    Frame::Reset();
    std::unique_ptr<AnimationClip> clip = MakeClip();
    // All animators share this one clip, which the local pointer owns until after the reset.
    for (int i = 0; i < animatorCount; ++i) SceneObject::Make("animated")->Add<Animator>()->clip = clip.get();
    Frame::Step();
    for (auto _ : state) Animators::Advance();
    Frame::Reset();
}

void AnimationsPlainly(benchmark::State& state) {
    Frame::Reset();
    std::unique_ptr<AnimationClip> clip = MakeClip();
    // `MakeClip` puts the same curve into every channel, so the first one stands for all six. The
    // reference points into the clip, which has to stay alive.
    const Curve& curve = clip->tracks.list[0].channels[0].curve;
    std::vector<SceneObject*> objects;
    for (int i = 0; i < animatorCount; ++i) objects.push_back(SceneObject::Make("animated"));
    float time = 0;
    for (auto _ : state) {
        time = Repeat(time + Time::step, 1);
        for (SceneObject* object : objects) {
            // Evaluates the curve again for each value, six times per object, to match three
            // tracks with two channels each. Keeping one result for all would make the comparison
            // unequal.
            object->SetLocalPosition({curve.Evaluate(time), curve.Evaluate(time), 0});
            object->SetLocalAngles({curve.Evaluate(time), curve.Evaluate(time), 0});
            object->SetLocalScale({curve.Evaluate(time), curve.Evaluate(time), 1});
        }
    }
    Frame::Reset();
}

BENCHMARK(Particles)->Name("moving 10,000 particles");
BENCHMARK(ParticlesPlainly)->Name("moving 10,000 particles: a plain loop");
BENCHMARK(PaintedParticles)->Name("drawing 10,000 particles");
BENCHMARK(Animations)->Name("1,000 animated objects");
BENCHMARK(AnimationsPlainly)->Name("1,000 animated objects: a plain loop");

} // namespace

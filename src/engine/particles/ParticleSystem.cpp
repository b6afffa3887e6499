/*
 * Emits particles and moves them through their lives. Each frame, ParticleSystems::Advance runs
 * the playing systems; a system first moves its old particles, then advances its time and spawns
 * those born during the step, already aged to the step's end. AdvanceNewOnes catches systems that
 * were started after that. Emission works from the poses at the start and end of the step, so that
 * a moving object leaves its particles along its way. Start sets the seed, the time and both
 * poses, and has to come before emission; stopping ends only the emission, while living particles
 * go on.
 */
#include "engine/particles/ParticleSystem.h"

#include "engine/object/Calls.h"
#include "engine/object/Fields.h"
#include "engine/object/SceneObject.h"
#include "engine/object/Time.h"

#include <algorithm>
#include <limits>

namespace engine {

FIELDS(ParticleBurst, void, time, count, cycles, interval)
FIELDS(ParticleEmission, void, enabled, rate, spacing, bursts)
FIELDS(ParticleOutlet, void, kind, radius, rim, arc, angle, size)
FIELDS(ParticleTrails, void, enabled, lifetime, width, colors, material, puff)
FIELDS(ParticleSystem, Renderer, duration, loop, startDelay, startLifetime, startSpeed, startSize, startRotation, startColor,
       gravity, space, scaling, simulationSpeed, ignoresTimeScale, maxParticles, playOnActivate, seed, emission, shape,
       velocityX, velocityY, forceX, forceY, drag, speedLimit, turbulence, turbulenceSize, sizeOverLife, colorOverLife,
       rotationOverLife, colorBySpeed, topSpeed, sprites, frame, additive, facesMotion, stretch, trails)

namespace {

// Units/s. An object that moves faster has been put elsewhere, so no additional particles fill the gap between its old place and
// its new one.
constexpr float fastestTrail = 80;

// Recognizes only the constant 0. Other curves that happen to yield 0 are still evaluated, which
// costs time but changes nothing.
bool IsNothing(const MinMaxCurve& curve) { return curve.mode == MinMaxMode::Constant && curve.max == 0; }

// Starts at 0, so a curve with only negative keys, or with none, yields 0.
float Highest(const Curve& curve) {
    float highest = 0;
    for (const CurveKey& key : curve.Keys()) highest = std::max(highest, key.value);
    return highest;
}

float Highest(const MinMaxCurve& curve) {
    switch (curve.mode) {
        case MinMaxMode::Constant: return curve.max;
        case MinMaxMode::TwoConstants: return std::max(curve.min, curve.max);
        case MinMaxMode::OverTime: return Highest(curve.maxOverTime);
        default: return std::max(Highest(curve.minOverTime), Highest(curve.maxOverTime));
    }
}

Vec2 Turned(float degrees) { return {std::cos(degrees * RadiansPerDegree), std::sin(degrees * RadiansPerDegree)}; }

// A place and a direction relative to the outlet, before the object's pose is applied.
struct Birth {
    Vec2 place;
    Vec2 direction;
};

Birth BirthIn(const ParticleOutlet& outlet, Random& random) {
    // In a circle, particles are born in a ring along the outline. The square root spreads them evenly over its area.
    const float inner = 1 - Clamp01(outlet.rim);
    // The distance is drawn for every kind of outlet, even if unused, so leaving it out for some
    // would change what a given seed produces. With radius 2 and rim 0.5, distances run from 1 to
    // 2; rim 0 leaves only the outline, and rim 1 fills the circle.
    const float distance = outlet.radius * std::sqrt(Lerp(inner * inner, 1, random.Value()));
    switch (outlet.kind) {
        case ParticleShape::CONE: {
            // One number decides both place and tilt, so the paths fan out: with angle 25, the
            // right end shoots at 65 degrees, the middle at 90, and the left end at 115.
            const float side = random.Float(-1, 1);
            return {{side * outlet.radius, 0}, Turned(90 - side * outlet.angle)};
        }
        case ParticleShape::CIRCLE: {
            const Vec2 direction = Turned(random.Float(0, outlet.arc));
            return {direction * distance, direction};
        }
        case ParticleShape::SPHERE: {
            // Drops the depth of a direction in space, so that particles which fly towards us or away seem slower.
            const Vec3 direction = random.OnSphere();
            return {Vec2(direction) * distance, Vec2(direction)};
        }
        case ParticleShape::BOX:
            return {outlet.size * Vec2(random.Float(-0.5f, 0.5f), random.Float(-0.5f, 0.5f)), {0, 1}};
        case ParticleShape::EDGE: return {{random.Float(-outlet.radius, outlet.radius), 0}, {0, 1}};
        default: return {{0, 0}, random.OnCircle()};
    }
}

} // namespace

// ---- play, stop, pause

template<class Call>
void ParticleSystem::ForAll(bool withChildren, const Call& call) {
    if (!withChildren || !object) return call(*this);
    call(*this);
    // Passes itself along, because a lambda cannot call itself by name. Children without a system
    // are searched as well, since there may be systems further down.
    const auto below = [&call](const auto& again, const SceneObject& parent) -> void {
        for (const SceneObject& child : parent.Children()) {
            if (auto* system = child.Get<ParticleSystem>()) call(*system);
            again(again, child);
        }
    };
    below(below, *object);
}

void ParticleSystem::Play(bool withChildren) {
    ForAll(withChildren, [](ParticleSystem& system) {
        if (!system.IsOn()) return;
        // A paused system only continues where it was. Otherwise it starts unless it is already
        // emitting, and its living particles are kept.
        if (!std::exchange(system.isPaused, false) && !system.isEmitting) system.Start();
    });
}

void ParticleSystem::Stop(bool withChildren) {
    ForAll(withChildren, [](ParticleSystem& system) { system.isEmitting = false; });
}

void ParticleSystem::Pause(bool withChildren) {
    // A system that is not playing must not be marked as paused, or the next Play would only
    // remove the mark instead of starting it.
    ForAll(withChildren, [](ParticleSystem& system) { system.isPaused = system.IsPlaying(); });
}

void ParticleSystem::Clear(bool withChildren) {
    ForAll(withChildren, [](ParticleSystem& system) { system.particles.clear(); });
}

void ParticleSystem::Restart(bool withChildren) {
    ForAll(withChildren, [](ParticleSystem& system) {
        system.particles.clear();
        system.isPaused = false;
        if (system.IsOn()) system.Start();
    });
}

// Starts the systems anew and computes `seconds` at once, in steps of at most 1/30 so that curves
// and forces act as in normal play: 0.05 seconds become one step of 1/30 and one of 1/60. The
// object's pose does not change meanwhile.
void ParticleSystem::RunAhead(float seconds, bool withChildren) {
    static constexpr float step = 1.0f / 30;
    Restart(withChildren);
    ForAll(withChildren, [seconds](ParticleSystem& system) {
        for (float left = seconds; left > 0 && system.IsPlaying(); left -= step) system.Advance(std::min(left, step));
    });
}

void ParticleSystem::Start() {
    // The same seed repeats the same particles; with 0, each start draws another one.
    random.Seed(seed != 0 ? seed : std::uint32_t(Random::Looks().Int(1, std::numeric_limits<int>::max())));
    // A delay makes the time negative, and Advance emits nothing until it is above 0.
    time = -startDelay.Evaluate(0, random.Value());
    owed = 0;
    // With both poses equal, a first emission does not spread particles from where the object
    // stood before.
    lastPose = pose = CurrentPose();
    isEmitting = hasJustBegun = true;
}

void ParticleSystem::Emit(int count) {
    if (!IsOn()) return;
    // Particles are to appear where the object is now, which may have moved since the last step.
    lastPose = pose = CurrentPose();
    for (int i = 0; i < count; ++i) Spawn(0, 1, Clamp01(float(time) / Length()));
}

void ParticleSystem::OnActivated() {
    Renderer::OnActivated();
    Calls::particles.Add(*this);
    if (playOnActivate) Play(false);        // the systems of child objects start by themselves
}

void ParticleSystem::OnDeactivated() {
    Calls::particles.Remove(*this);
    Renderer::OnDeactivated();
    // Clearing both marks makes a later Play start the system afresh instead of continuing it.
    isEmitting = isPaused = false;
    particles.clear();
}

// ---- a frame

void ParticleSystems::Advance() {
    Calls::particles.Run([](Component& component) {
        // The cast holds as long as only particle systems are added to this list, as OnActivated
        // does.
        auto& system = static_cast<ParticleSystem&>(component);
        if (system.IsPlaying()) system.Advance(system.ignoresTimeScale ? Time::unscaledDeltaTime : Time::deltaTime);
    }, "ParticleSystem");
}

void ParticleSystems::AdvanceNewOnes() {
    Calls::particles.Run([](Component& component) {
        auto& system = static_cast<ParticleSystem&>(component);
        // Advance clears `hasJustBegun`, so a system that has already had its step in this frame
        // is not advanced twice.
        if (system.hasJustBegun && system.isEmitting) system.Advance(system.ignoresTimeScale ? Time::unscaledDeltaTime : Time::deltaTime);
    }, "ParticleSystem");
}

// The lower limit keeps the divisions by the length defined.
float ParticleSystem::Length() const { return std::max(duration, 0.01f); }

void ParticleSystem::Advance(float seconds) {
    hasJustBegun = false;
    seconds *= simulationSpeed;
    if (isPaused || !(seconds > 0)) return;
    // Keeps the pose of the previous step, because Spawn places new particles between the two.
    lastPose = std::exchange(pose, CurrentPose());
    // Has to come before the emission: Spawn already moves new particles to the end of the step,
    // and they would otherwise move twice.
    Move(seconds);
    const double before = time;
    time += seconds;
    if (!isEmitting) return;
    // If a delay ends within the step, only the part after 0 emits: from -0.01 to 0.006, it is 0
    // to 0.006.
    if (emission.enabled && time > 0) EmitBetween(std::max(before, 0.0), time);
    if (!loop && time >= Length()) isEmitting = false;
}

void ParticleSystem::Move(float seconds) {
    const bool isPushed = !IsNothing(forceX) || !IsNothing(forceY);
    const bool isCarried = !IsNothing(velocityX) || !IsNothing(velocityY);
    const bool isSlowed = !IsNothing(drag), isTurned = !IsNothing(rotationOverLife);
    // Gravity points down in the world, but local velocities are measured along the object's axes.
    // Dividing by the squared length also removes the scale: with up (0, 2), a fall of 1 becomes
    // -2 / 4 = -0.5, which the axis stretches to 1 again. An axis of length 0 gets no fall.
    Vec2 fall(0, -gravity * seconds);
    if (space == ParticleSpace::LOCAL && gravity != 0) {
        const float right = glm::dot(pose.right, pose.right), up = glm::dot(pose.up, pose.up);
        fall = {right > 0 ? glm::dot(fall, pose.right) / right : 0, up > 0 ? glm::dot(fall, pose.up) / up : 0};
    }

    // Survivors move forward over the dead, which keeps their order and needs no second array.
    std::size_t living = 0;
    for (std::size_t i = 0; i < particles.size(); ++i) {
        Particle particle = particles[i];
        particle.age += seconds;
        // A particle dies when it reaches its lifetime, so the quotient below stays under 1.
        if (!(particle.age < particle.lifetime)) continue;
        const float part = particle.age / particle.lifetime, chance = particle.random;
        particle.velocity += fall;
        if (isPushed) particle.velocity += Vec2(forceX.Evaluate(part, chance), forceY.Evaluate(part, chance)) * seconds;
        if (turbulence != 0) {
            const Vec2 at = particle.position / std::max(turbulenceSize, 0.001f);
            const float now = float(time);
            // The offsets make the two components differ, and the time lets the pattern drift.
            // Subtracting 0.5 lets the wind push both ways: noise of 0.75 gives half of
            // `turbulence`.
            const Vec2 wind(PerlinNoise(at.x + 17.3f, at.y + now), PerlinNoise(at.x - now, at.y + 31.7f));
            particle.velocity += (wind - Vec2(0.5f)) * (2 * turbulence * seconds);
        }
        // Dividing can slow a particle but not reverse it: drag 3 over 0.5 seconds divides by 2.5,
        // whereas a factor of 1 - 1.5 would turn it round.
        if (isSlowed) particle.velocity /= 1 + std::max(0.0f, drag.Evaluate(part, chance)) * seconds;
        if (speedLimit > 0) {
            const float speed = glm::length(particle.velocity);
            if (speed > speedLimit) particle.velocity *= speedLimit / speed;
        }
        particle.position += particle.velocity * seconds;
        // This motion is not added to the velocity, so it does not build up, and neither drag nor
        // the speed limit affects it.
        if (isCarried) particle.position += Vec2(velocityX.Evaluate(part, chance), velocityY.Evaluate(part, chance)) * seconds;
        if (isTurned) particle.rotation += rotationOverLife.Evaluate(part, chance) * seconds;
        particles[living++] = particle;
    }
    particles.resize(living);
}

void ParticleSystem::EmitBetween(double from, double to) {
    const double end = loop ? to : std::min<double>(to, Length());
    // After a long step, leave out particles that would be dead already.
    const double start = std::max(from, to - std::max(1.0f, Highest(startLifetime)));
    if (!(end > start)) return;
    EmitBursts(start, end, to);

    const float span = float(end - start);
    // The place within the current round: at length 5, the time 12 gives 2 / 5 = 0.4.
    const float cycle = Repeat(float(end), Length()) / Length();
    float given = std::max(0.0f, emission.rate.Evaluate(cycle, random.Value())) * span;
    // Emission by distance fills up what the rate leaves open; the larger number counts, not the
    // sum. A way of 1 unit with spacing 0.25 gives 4 particles at pose size 1.
    if (emission.spacing > 0 && space == ParticleSpace::WORLD) {
        const float way = glm::distance(lastPose.position, pose.position);
        if (way < fastestTrail * float(to - from)) given = std::max(given, way / (emission.spacing * std::max(pose.size, 0.1f)));
    }
    if (!(given > 0)) return;
    // `owed` carries the fraction of a particle over to the next step. If 0.4 is owed and 2.2 are
    // given, particles are born at 0.6 and 1.6 of the 2.2, and 0.6 remains.
    const float first = 1 - owed;
    // The cap bounds the loop below, however high the rate is.
    owed += std::min(given, float(std::max(maxParticles, 0)));
    for (float next = first; owed >= 1; owed -= 1, next += 1) {
        const float since = span * (1 - Clamp01(next / given));
        // If a system without loop ended within this step, its last particles are older by `to -
        // end`.
        Spawn(since + float(to - end), 1 - since / float(to - from), cycle);
    }
}

void ParticleSystem::EmitBursts(double from, double to, double now) {
    const double length = Length();
    for (const ParticleBurst& burst : emission.bursts) {
        const double interval = std::max(burst.interval, 0.001f);
        const double firstRound = loop ? std::floor(from / length) : 0;
        for (double round = firstRound; round * length < to; ++round) {
            // A round's end also ends its bursts, so that repetitions do not run on into the next
            // round.
            const double begin = round * length + burst.time, end = std::min(to, (round + 1) * length);
            // Picks the first repetition not before `from`: with begin 1, interval 0.5 and from
            // 1.6, ceil(1.2) = 2 gives the time 2. One exactly at `to` is left to the next step,
            // which begins there, so none is lost or doubled.
            double cycle = std::max(0.0, std::ceil((from - begin) / interval));
            // A number of cycles of 0 or less repeats until the round ends.
            for (; (burst.cycles <= 0 || cycle < burst.cycles) && begin + cycle * interval < end; ++cycle) {
                const double birth = begin + cycle * interval;
                const float part = float(burst.time / length);
                const int count = int(RoundHalfEven(burst.count.Evaluate(part, random.Value())));
                for (int i = std::min(count, maxParticles); i > 0; --i) Spawn(float(now - birth), 1, part);
            }
            if (!loop) break;
        }
    }
}

/// Adds a particle that is `age` seconds old. When it was born, the object had done `part` (0..1) of its movement in this frame,
/// and `cycle` (0..1) of the system's duration had passed.
void ParticleSystem::Spawn(float age, float part, float cycle) {
    if (int(particles.size()) >= maxParticles) return;
    Particle particle;
    particle.lifetime = startLifetime.Evaluate(cycle, random.Value());
    // Skips particles that would have died before the step's end, and those without a positive
    // lifetime.
    if (!(age < particle.lifetime)) return;
    const Birth birth = BirthIn(shape, random);
    const float speed = startSpeed.Evaluate(cycle, random.Value());
    particle.position = birth.place * pose.outlet;
    particle.velocity = birth.direction * speed;
    if (space == ParticleSpace::WORLD) {
        // Without this, a fast object would drop its particles in clumps, one for each frame.
        // Local particles stay relative to the object and are placed only when painted.
        particle.position = Lerp(lastPose.Place(particle.position), pose.Place(particle.position), part);
        particle.velocity = pose.Along(particle.velocity);
    }
    // Makes up for the part of the step since the birth, at constant velocity; forces begin with
    // the next Move.
    particle.position += particle.velocity * age;
    particle.age = age;
    // Particles in the world keep the object's size from their birth, whereas Paint multiplies
    // local ones by its current size.
    particle.startSize = startSize.Evaluate(cycle, random.Value()) * (space == ParticleSpace::WORLD ? pose.size : 1);
    particle.rotation = startRotation.Evaluate(cycle, random.Value());
    particle.startColor = startColor.Evaluate(cycle, random.Value());
    // Drawn once and used as `chance` in Move and Paint, so that a particle keeps its place
    // between two curves for life.
    particle.random = random.Value();
    if (particles.size() == 1) particles.reserve(16);       // systems with a second particle mostly get many
    particles.push_back(particle);
}

ParticleSystem::Pose ParticleSystem::CurrentPose() const {
    const Quat rotation = object->Rotation();
    const Vec3 scale = scaling == ParticleScaling::LOCAL ? object->LocalScale() : object->Scale();
    Pose now;
    now.position = Vec2(object->Position());
    // Dropping z shortens the axes of an object that is tilted out of the plane.
    now.right = Vec2(rotation * Vec3(1, 0, 0));
    now.up = Vec2(rotation * Vec3(0, 1, 0));
    if (scaling == ParticleScaling::SHAPE) {
        // Here the scale only spreads the places of birth; the axes stay unscaled, and so do
        // velocities.
        now.outlet = Vec2(scale);
    } else {
        now.right *= scale.x;
        now.up *= scale.y;
        // Particles have a single size, so the larger scale counts, without its sign: (-2, 1)
        // mirrors and doubles the right axis and gives size 2.
        now.size = std::max(std::abs(scale.x), std::abs(scale.y));
    }
    return now;
}

} // namespace engine

#pragma once

#include "engine/base/MinMax.h"
#include "engine/base/Random.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Sprite.h"
#include "engine/object/Enum.h"

#include <span>
#include <vector>

namespace engine {

ENUM(ParticleSpace, LOCAL, WORLD)
/// Cones, boxes and edges send particles upwards, the others away from the middle.
ENUM(ParticleShape, POINT, CONE, CIRCLE, SPHERE, BOX, EDGE)
/// What the object's scale enlarges. WORLD: the particles, their starting speed and the area in which they are born, by the scale
/// in the world. LOCAL: the same, by the object's own scale. SHAPE: only that area, by the scale in the world.
ENUM(ParticleScaling, WORLD, LOCAL, SHAPE)

struct ParticleBurst {
    float time = 0;                     // seconds from the start; in a loop, from the start of each round
    MinMaxCurve count = 10;
    int cycles = 1;                     // number of bursts; 0: until the system's duration ends
    float interval = 0.01f;             // seconds from one burst to the next
};

struct ParticleEmission {
    bool enabled = true;
    MinMaxCurve rate = 0;               // particles a second, over the system's duration
    // Makes a moving system in WORLD space emit additional particles, so that the gaps between them are at most this wide: in
    // units, still to be multiplied by the scale of the particles. 0: no additional particles.
    float spacing = 0;
    std::vector<ParticleBurst> bursts;
};

/// Where particles are born, and in which direction they fly.
struct ParticleOutlet {
    ParticleShape kind = ParticleShape::POINT;
    float radius = 0.5f;                // of cones at their foot; of an edge half its length
    // Particles of circles are born in a ring along the outline. This is its width as a fraction of the radius. With 1, they are
    // born everywhere inside. A sphere has a shell instead of the ring; seen from the front, that covers the middle, too.
    float rim = 1;
    float arc = 360;                    // the part of a circle that is used: degrees, counter-clockwise from the right
    float angle = 25;                   // degrees to both sides of a cone's middle
    Vec2 size{1, 1};                    // of a box
};

/// A trail behind each particle: a soft band, or a row of puffs.
struct ParticleTrails {
    bool enabled = false;
    MinMaxCurve lifetime = 0.2f;        // seconds
    float width = 0.5f;                 // as a fraction of the particle's size
    // From the particle backwards. A band multiplies them by the particle's colour, a row of puffs only by its alpha.
    Gradient colors;
    Ref<Material> material;
    Ref<Sprite> puff;                   // if set, the trail is a row of this picture, larger towards the trail's end
};

struct Particle {
    Vec2 position;                      // in the world, or relative to the object if the system's `space` is LOCAL
    Vec2 velocity;
    float age;                          // seconds
    float lifetime;
    float startSize;                    // units, the longer side of the picture; in WORLD space already times the object's scale
    float rotation;                     // degrees
    Color startColor;
    float random;                       // 0..1, fixed at birth: which value between a setting's minimum and maximum it gets
};

/// Many small pictures with a short life, such as smoke or sparks. Emission and the settings that begin with `start` may change
/// over the system's duration, all others over each particle's life. While the system is disabled or inactive, it has no
/// particles. It works the same without a display.
class ParticleSystem final : public Renderer {
public:
    float duration = 1;                 // seconds of emission
    bool loop = false;
    MinMaxCurve startDelay = 0;
    MinMaxCurve startLifetime = 1;
    MinMaxCurve startSpeed = 0;
    MinMaxCurve startSize = 1;
    MinMaxCurve startRotation = 0;      // degrees
    MinMaxGradient startColor = Color();
    float gravity = 0;                  // units/s², downwards
    ParticleSpace space = ParticleSpace::LOCAL;
    ParticleScaling scaling = ParticleScaling::WORLD;
    float simulationSpeed = 1;
    bool ignoresTimeScale = false;      // for menus over a game that stands still
    int maxParticles = 1000;
    bool playOnActivate = true;
    std::uint32_t seed = 0;             // 0: a random one at each start

    ParticleEmission emission;
    ParticleOutlet shape;

    MinMaxCurve velocityX = 0, velocityY = 0;   // units/s, on top of the particle's own
    MinMaxCurve forceX = 0, forceY = 0;         // units/s²
    MinMaxCurve drag = 0;               // slows particles down: 1 takes about two thirds of their speed in a second
    float speedLimit = 0;               // units/s; 0 for none
    float turbulence = 0;               // units/s² of a wind that differs from place to place
    float turbulenceSize = 1;           // units from one gust to the next

    MinMaxCurve sizeOverLife = 1;
    MinMaxGradient colorOverLife = Color();
    MinMaxCurve rotationOverLife = 0;   // degrees/s
    MinMaxGradient colorBySpeed = Color();      // from standing still to `topSpeed`
    float topSpeed = 0;                 // units/s; 0: the speed does not change the colour

    std::vector<Ref<Sprite>> sprites;
    MinMaxCurve frame = Curve::Linear();        // over a particle's life, which sprite it shows: 0 the first, 1 the last
    bool additive = false;              // makes particles shine (additive blending), if there is no `material`
    bool facesMotion = false;           // the picture's top points where the particle flies
    float stretch = 0;                  // lengthens particles by the distance that they fly in this many seconds
    ParticleTrails trails;

    /// These calls also reach the systems of all objects below, unless `withChildren` is false. Play skips systems that are
    /// disabled or inactive.
    void Play(bool withChildren = true);        // goes on after a pause; does nothing while the system emits
    void Stop(bool withChildren = true);        // no new particles; those there live on
    void Pause(bool withChildren = true);
    void Clear(bool withChildren = true);       // removes all particles
    void Restart(bool withChildren = true);     // from the beginning, without particles
    /// Restarts and lets these seconds pass at once, so that the effect begins in full swing.
    void RunAhead(float seconds, bool withChildren = true);

    /// Returns true while the system emits, and after that until its last particle has died; also in a pause.
    bool IsPlaying() const { return isEmitting || !particles.empty(); }
    bool IsEmitting() const { return isEmitting; }
    bool IsPaused() const { return isPaused; }

    /// In the order in which they were emitted. Change them as you like.
    std::span<Particle> Particles() { return particles; }
    void Emit(int count);

    Bounds GetBounds() const override;
    void OnActivated() override;
    void OnDeactivated() override;

protected:
    void Paint(Painter& painter) const override;
    bool HasPicture() const override { return !particles.empty(); }

private:
    friend class ParticleSystems;

    /// The object's place and axes in the world. Particles in LOCAL space follow them.
    struct Pose {
        Vec2 position{0};
        Vec2 right{1, 0}, up{0, 1};
        float size = 1;                 // the scale of particles
        Vec2 outlet{1, 1};              // with ParticleScaling::SHAPE, the scale of the area in which particles are born

        Vec2 Place(Vec2 point) const { return position + Along(point); }
        Vec2 Along(Vec2 way) const { return right * way.x + up * way.y; }
    };

    template<class Call>
    void ForAll(bool withChildren, const Call& call);
    void Start();
    void Advance(float seconds);
    void Move(float seconds);
    void EmitBetween(double from, double to);
    void EmitBursts(double from, double to, double now);
    void Spawn(float age, float part, float cycle);
    void PaintTrail(Painter& painter, const Particle& particle, const Pose& now, float size, const Color& color) const;
    void PaintPuffs(Painter& painter, const Particle& particle, const Pose& now, float size, float seconds) const;
    Pose CurrentPose() const;
    float Length() const;               // seconds after which emission ends or begins anew

    std::vector<Particle> particles;
    Random random{0};
    double time = 0;                    // seconds since the start; below 0 during the delay
    float owed = 0;                     // part of the next particle that is due already
    Pose pose, lastPose;                // in this frame and the one before
    bool isEmitting = false;
    bool isPaused = false;
    bool hasJustBegun = false;          // no time has passed since the start
};

class ParticleSystems {
public:
    /// Advances all systems. Called after ticks, routines and animators.
    static void Advance();
    /// Called after the late ticks: advances the systems that have started there, so that no aircraft vanishes a frame before its
    /// explosion.
    static void AdvanceNewOnes();
};

} // namespace engine

// How particles look.

#include "engine/particles/ParticleSystem.h"

#include "engine/draw/Painter.h"
#include "engine/object/SceneObject.h"

#include <algorithm>
#include <bit>

namespace engine {

namespace {

// One additive material, made at first use and shared by the systems that have none of their own.
const Material& Shining() {
    static const std::unique_ptr<Material> material = [] {
        auto made = std::make_unique<Material>();
        made->shader = "Additive";
        return made;
    }();
    return *material;
}

} // namespace

// Puts a box around the particles' positions, brings it into the world if they are stored relative
// to the object, and then widens it for the size, stretching and trails of the pictures.
Bounds ParticleSystem::GetBounds() const {
    const Pose now = CurrentPose();
    const float z = object->Position().z;
    // Without particles, `low` and `high` would stay infinite, so the bounds shrink to the
    // object's position.
    if (particles.empty()) return Bounds(Vec3(now.position, z), Vec3(0));
    Vec2 low(Infinity), high(-Infinity);
    float size = 0, speed = 0;
    for (const Particle& particle : particles) {
        low = glm::min(low, particle.position);
        high = glm::max(high, particle.position);
        size = std::max(size, particle.startSize);
        speed = std::max(speed, glm::dot(particle.velocity, particle.velocity));
    }
    Vec2 middle = (low + high) * 0.5f, extents = (high - low) * 0.5f;
    // Up to here, `speed` is the highest squared speed, so a single root serves all particles.
    speed = std::sqrt(speed);
    if (space == ParticleSpace::LOCAL) {
        middle = now.Place(middle);
        // Both axes add to each side of the upright box around a turned one: with right (0, 2) and
        // up (-2, 0), the extents (3, 1) become (2, 6).
        extents = glm::abs(now.right) * extents.x + glm::abs(now.up) * extents.y;
        speed *= now.size;
    }
    // Widen the bounds by a particle's whole size, not half of it: pictures may be turned, and curves may rise above their keys.
    const float tail = std::max(stretch, trails.enabled ? trails.lifetime.max : 0) * speed;
    extents += Vec2(size * (space == ParticleSpace::LOCAL ? now.size : 1) * std::max(1.0f, sizeOverLife.Evaluate(1, 1)) + tail);
    return Bounds(Vec3(middle, z), Vec3(extents, 0));
}

void ParticleSystem::Paint(Painter& painter) const {
    const Pose now = CurrentPose();
    const bool isLocal = space == ParticleSpace::LOCAL;
    // Particles in local space turn with the object; those in the world have only their own
    // rotation.
    const float turn = isLocal ? std::atan2(now.right.y, now.right.x) : 0;
    const Material* look = material ? material.Get() : additive ? &Shining() : nullptr;
    // A material of the system's own is not set here, only put back after a trail has replaced it.
    if (look && !material) painter.SetMaterial(look, &parameters);

    for (const Particle& particle : particles) {
        const float part = particle.age / particle.lifetime, chance = particle.random;
        Color color = particle.startColor * colorOverLife.Evaluate(part, chance);
        // In local space, this is the speed relative to the object, without its scale.
        if (topSpeed > 0) color = color * colorBySpeed.Evaluate(Clamp01(glm::length(particle.velocity) / topSpeed), chance);
        const float size = particle.startSize * (isLocal ? now.size : 1) * sizeOverLife.Evaluate(part, chance);
        if (color.a <= 0 || size <= 0) continue;
        // The random number stays with a particle for life, whereas its index changes when Move
        // closes the gaps left by dead particles.
        painter.SetThing(this, std::bit_cast<std::uint32_t>(particle.random));
        if (trails.enabled) {
            if (trails.material) painter.SetMaterial(trails.material.Get(), &parameters);
            PaintTrail(painter, particle, now, size, color);
            // The trail has its own material, so the sprite below and the next particle need the
            // earlier one back.
            if (trails.material) painter.SetMaterial(look, &parameters);
        }
        if (sprites.empty()) continue;
        const int count = int(sprites.size());
        // With 4 sprites, a curve value of 0.6 picks index 2. A value of 1 would give 4 and is
        // held at 3.
        const int index = count == 1 ? 0 : std::clamp(int(frame.Evaluate(part, chance) * float(count)), 0, count - 1);
        const Sprite* sprite = sprites[std::size_t(index)].Get();
        if (!sprite) continue;

        const Vec2 pixels = sprite->Size();
        // Makes the longer side of the sprite `size` units long: 64 x 32 pixels at 16 per unit
        // measure 4 x 2 units, so size 2 gives a scale of 0.5.
        const float scale = size * sprite->pixelsPerUnit / std::max({pixels.x, pixels.y, 1.0f});
        const Vec2 motion = isLocal ? now.Along(particle.velocity) : particle.velocity;
        const float speed = facesMotion || stretch > 0 ? glm::length(motion) : 0;
        Vec2 right;
        if (facesMotion && speed > 0) {
            // This is the motion turned clockwise by 90 degrees, so `up`, which is derived from
            // it, points along the motion. A particle at rest has no direction and uses its
            // rotation instead.
            right = Vec2(motion.y, -motion.x) * (scale / speed);
        } else {
            const float angle = particle.rotation * RadiansPerDegree + turn;
            right = Vec2(std::cos(angle), std::sin(angle)) * scale;
        }
        // Adds `speed * stretch` units to the height: size 0.5, speed 4 and stretch 0.1 give a
        // factor of 1.8, thus 0.9 units. Sizes of 0 were skipped above, so the division is
        // defined.
        const Vec2 up = Vec2(-right.y, right.x) * (1 + speed * stretch / size);
        // The way from the pivot to the sprite's middle, in units. It is subtracted below, so that
        // the middle lies on the particle wherever the pivot is.
        const Vec2 toMiddle = (Vec2(0.5f) - sprite->pivot) * pixels / sprite->pixelsPerUnit;
        const Vec2 place = isLocal ? now.Place(particle.position) : particle.position;
        painter.DrawSprite(*sprite, place - right * toMiddle.x - up * toMiddle.y, right, up, color);
    }
}

/// Draws a band with soft edges behind a particle. The way it has come is not stored, but computed from its motion.
void ParticleSystem::PaintTrail(Painter& painter, const Particle& particle, const Pose& now, float size,
                                const Color& color) const {
    constexpr int pieces = 6;
    const float part = particle.age / particle.lifetime;
    // A trail cannot reach back beyond the particle's birth.
    const float seconds = std::min(particle.age, trails.lifetime.Evaluate(part, particle.random));
    if (!(seconds > 0)) return;
    if (trails.puff) return PaintPuffs(painter, particle, now, size, seconds);

    // Each piece consists of two quads side by side, hence 8 vertices.
    PaintVertex vertices[pieces * 8];
    Vec2 lastPlace, lastAcross;
    Color lastColor;
    for (int i = 0; i <= pieces; ++i) {
        const float back = float(i) / pieces, since = seconds * back;
        // Gravity has pulled the particle down since then, so its earlier velocity pointed further
        // up by `gravity * since`.
        const Vec2 motion = particle.velocity + Vec2(0, gravity * since);
        // Goes back with the mean of both velocities. With velocity (0, -2), gravity 4 and 0.5
        // seconds, the earlier motion was 0, and the particle was 0.5 units higher.
        const Vec2 way = (particle.velocity + motion) * (-0.5f * since);
        Vec2 place = particle.position + way, across(-motion.y, motion.x);
        if (space == ParticleSpace::LOCAL) {
            place = now.Place(place);
            across = now.Along(across);
        }
        const float length = glm::length(across);
        // Half the width goes to each side, narrowing to nothing at the far end. Where the motion
        // is 0, there is no direction across, and the band has no width.
        across *= length > 0 ? size * trails.width * (1 - back) * 0.5f / length : 0;
        const Color tint = color * trails.colors.Evaluate(back);
        if (i > 0) {
            PaintVertex* quad = vertices + (i - 1) * 8;
            const float from = 1 - float(i - 1) / pieces, to = 1 - back;
            // Each quad runs from the opaque middle line to an outer edge with alpha 0, which
            // makes the edges soft. The first round of the outer loop draws nothing, as it only
            // supplies the points to start from.
            for (float side : {-1.0f, 1.0f}) {
                const float edge = 0.5f + side * 0.5f;
                *quad++ = {lastPlace, {0.5f, from}, lastColor};
                *quad++ = {lastPlace + lastAcross * side, {edge, from}, lastColor.WithAlpha(0)};
                *quad++ = {place + across * side, {edge, to}, tint.WithAlpha(0)};
                *quad++ = {place, {0.5f, to}, tint};
            }
        }
        lastPlace = place;
        lastAcross = across;
        lastColor = tint;
    }
    painter.DrawQuads(nullptr, vertices);
}

/// Draws a trail of puffs, from its far end to the particle. Of the particle's colour, the puffs take on only the alpha, because
/// smoke looks unlike what it comes from.
void ParticleSystem::PaintPuffs(Painter& painter, const Particle& particle, const Pose& now, float size, float seconds) const {
    constexpr int most = 14;
    const Sprite& puff = *trails.puff;
    const bool isLocal = space == ParticleSpace::LOCAL;
    // Unlike the band, the puffs lie on a straight line, without the bend from gravity.
    const Vec2 way = (isLocal ? now.Along(particle.velocity) : particle.velocity) * -seconds;
    const Vec2 head = isLocal ? now.Place(particle.position) : particle.position;
    const float width = size * trails.width, length = glm::length(way);
    // Puffs are 0.3 widths apart: a way of 3 units at width 1 takes 10. A way of 5 would take 17,
    // so 14 are spread over it with wider gaps. Without motion, the count is 0 and the loop, which
    // divides by it, does not run.
    const int count = std::min(most, int(std::ceil(length / std::max(width * 0.3f, 0.01f))));
    const float scale = width * puff.pixelsPerUnit / std::max({puff.Size().x, puff.Size().y, 1.0f});
    const float fading = particle.startColor.a * colorOverLife.Evaluate(particle.age / particle.lifetime, particle.random).a;
    for (int i = count; i > 0; --i) {
        const float back = float(i) / float(count);
        // Neighbouring puffs differ by 0.38 of a turn, which hides that they share one picture.
        // The particle's constant random number keeps the angles from jumping between frames.
        const float angle = (particle.random + float(i) * 0.38f) * 360 * RadiansPerDegree;
        // Puffs grow with their distance from the particle, up to twice the scale at the far end.
        const Vec2 right = Vec2(std::cos(angle), std::sin(angle)) * (scale * (0.6f + 1.4f * back));
        Color color = trails.colors.Evaluate(back);
        color.a *= fading;
        painter.DrawSprite(puff, head + way * back, right, Vec2(-right.y, right.x), color);
    }
}

} // namespace engine

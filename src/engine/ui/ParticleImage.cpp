/*
 * Turns the particles of the ParticleSystem on the same object into textured quads. For each
 * particle, Build evaluates the system's curves at its age, picks a sprite, and places the four
 * corners around the particle's position. Margin reports how far the particles reach from the
 * origin.
 */
#include "engine/ui/ParticleImage.h"

#include "engine/object/Fields.h"
#include "engine/object/SceneObject.h"
#include "engine/particles/ParticleSystem.h"

#include <bit>

namespace engine {

FIELDS(ParticleImage, Graphic)

void ParticleImage::Build(GraphicMesh& mesh, const Canvas&, Color tint) const {
    auto* system = object->Get<ParticleSystem>();
    if (!system || system->sprites.empty()) return;
    const int frames = int(system->sprites.size());
    for (const Particle& particle : system->Particles()) {
        const float part = particle.age / particle.lifetime, chance = particle.random;
        // The curve's value is a fraction of the sprite list: with 4 sprites, 0.5 picks index 2,
        // and 1 would give 4, which is clamped to 3.
        const Sprite* sprite = system->sprites[std::size_t(std::clamp(int(system->frame.Evaluate(part, chance) * float(frames)), 0, frames - 1))].Get();
        const Color color = particle.startColor * system->colorOverLife.Evaluate(part, chance) * tint;
        if (!sprite || color.a <= 0) continue;
        const Vec2 pixels = sprite->Size();
        // Makes the longer side of the sprite as long as the particle's size: 64 x 32 pixels at
        // size 16 are scaled by 0.25 to 16 x 8. The 1 prevents a division by zero.
        const float scale = particle.startSize * system->sizeOverLife.Evaluate(part, chance) / std::max({pixels.x, pixels.y, 1.0f});
        const float angle = particle.rotation * RadiansPerDegree;
        const Vec2 right = Vec2(std::cos(angle), std::sin(angle)) * scale, up(-right.y, right.x);

        // The texture may lack the transparent edges of the sprite's picture. `low` and `high` are the corners of what it has.
        const Vec2 low = sprite->offset - pixels / 2.0f, high = low + sprite->rect.Size();
        const Rect uv = sprite->TextureRect();
        const auto corner = [&](float x, float y, float u, float v) {
            return PaintVertex{particle.position + right * x + up * y, {uv.x + uv.width * u, uv.y + uv.height * v}, color};
        };
        PaintVertex* quad = mesh.Add(sprite->texture.Get(), 0, std::bit_cast<std::uint32_t>(chance));
        quad[0] = corner(low.x, low.y, 0, 0);
        quad[1] = corner(high.x, low.y, 1, 0);
        quad[2] = corner(high.x, high.y, 1, 1);
        quad[3] = corner(low.x, high.y, 0, 1);
    }
}

float ParticleImage::Margin() const {
    float reach = 0;
    if (auto* system = object->Get<ParticleSystem>())
        for (const Particle& particle : system->Particles()) reach = std::max(reach, glm::length(particle.position) + particle.startSize);
    return reach;
}

} // namespace engine

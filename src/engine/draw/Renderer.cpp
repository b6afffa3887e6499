/*
 * Lists renderers with Visibility while they are active, numbers them in order of creation, and
 * gives one its own material on request.
 */
#include "engine/draw/Renderer.h"

#include "engine/draw/Visibility.h"
#include "engine/object/Fields.h"

namespace engine {

FIELDS(Renderer, Component, sortingLayer, sortingOrder, material)

namespace {

std::uint32_t made = 0;

} // namespace

Renderer::Renderer() : serial(made++) {}

Renderer::~Renderer() { Visibility::Remove(*this); }

// The copy is returned again while `material` still points to it. If another material was assigned
// since, that one is copied anew; from null, a default material is made.
Material& Renderer::OwnMaterial() {
    if (own && material.Get() == own.get()) return *own;
    own = std::make_unique<Material>();
    if (const Material* shared = material.Get()) {
        own->path = shared->path;
        own->shader = shared->shader;
        own->texture = shared->texture;
        own->textureScale = shared->textureScale;
        own->textureOffset = shared->textureOffset;
        own->parameters = shared->parameters;
    }
    material = own.get();
    return *own;
}

bool Renderer::IsVisible() const { return IsOn() && Visibility::WasSeen(*this); }

void Renderer::OnActivated() { Visibility::Add(*this); }
void Renderer::OnDeactivated() { Visibility::Remove(*this); }

} // namespace engine

/*
 * Holds plain data without any methods: empty marker components, two components with lists of
 * objects or renderers, and an asset with nested records of particle colours.
 */
#pragma once

#include "core/types/ComponentTypes.h"
#include "engine/base/Gradient.h"
#include "engine/object/Asset.h"

#include <string>
#include <vector>

namespace engine {
class Material;
class SpriteRenderer;
}

// Notes that artists may leave on effects. The game reads none of them.
namespace Vask {

class AnimationFXHelper : public Component {};
class ParticleSystemCleanupHelper : public Component {};
class SortingLayerExposed : public Component {};
class SortingLayerExposedAll : public Component {};
class SortingLayerSwapHelper : public Component {};
class SpriteRendererModHelper : public Component {};

class MoveSortingOrders : public Component {
public:
    std::vector<Ref<SceneObject>> toMove;
    int value = 0;
};

class MaterialSwapHelper : public Component {
public:
    // Pairs one renderer with one material of its own, while swapMaterial is a single material for
    // the whole list.
    struct MyRenderer {
        Ref<engine::SpriteRenderer> spriteRenderer;
        Ref<engine::Material> originalMaterial;
    };

    Ref<engine::Material> swapMaterial;
    std::vector<MyRenderer> materialRenderers;
};

/// Lists the colours of effects that have several versions.
class ParticleVersionAsset : public engine::Asset {
public:
    // Colours come in two groups, at the start and over the lifetime. Each group has room for a
    // single value and for a minimum and maximum, both as gradients and as plain colours.
    struct ParticleSystemEntries {
        std::string particleSystemName;
        engine::Gradient startColorGradient, startColorGradientMin, startColorGradientMax;
        Color startColorColor, startColorMaxColor, startColorMinColor;
        engine::Gradient colorOverTimeGradient, colorOverTimeGradientMin, colorOverTimeGradientMax;
        Color colorOverTimeColor, colorOverTimeMaxColor, colorOverTimeMinColor;
    };
    struct ParticleSystemInfo {
        std::string rootSystemName, rootSystemPath;
        std::vector<std::string> childSystemNames;
        std::vector<ParticleSystemEntries> systemEntries;
    };
    // The top of the nesting: a version holds systems, and each system holds the entries with the
    // colours. New versions share the same default ID until one is changed.
    struct ParticleSystemVersion {
        std::string particleVersionID = "Version A";
        std::vector<ParticleSystemInfo> systemInfos;
    };

    std::vector<ParticleSystemVersion> particleSystemVersions;
};

} // namespace Vask

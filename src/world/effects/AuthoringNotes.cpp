/*
 * Lists the types of the header for the FIELDS macro, each with its base type and the names of its
 * members. The plain structs have void in place of a base, and the empty helpers name no members.
 */
#include "world/effects/AuthoringNotes.h"

#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Fields.h"
#include "engine/object/SceneObject.h"

namespace Vask {

// The names repeat those in the header, so a member that is renamed, added or removed there needs
// the same change here. Each nested struct stands before the type that holds it.
FIELDS(AnimationFXHelper, Component)
FIELDS(ParticleSystemCleanupHelper, Component)
FIELDS(SortingLayerExposed, Component)
FIELDS(SortingLayerExposedAll, Component)
FIELDS(SortingLayerSwapHelper, Component)
FIELDS(SpriteRendererModHelper, Component)
FIELDS(MoveSortingOrders, Component, toMove, value)
FIELDS(MaterialSwapHelper::MyRenderer, void, spriteRenderer, originalMaterial)
FIELDS(MaterialSwapHelper, Component, swapMaterial, materialRenderers)
FIELDS(ParticleVersionAsset::ParticleSystemEntries, void, particleSystemName, startColorGradient, startColorGradientMin,
       startColorGradientMax, startColorColor, startColorMaxColor, startColorMinColor, colorOverTimeGradient, colorOverTimeGradientMin,
       colorOverTimeGradientMax, colorOverTimeColor, colorOverTimeMaxColor, colorOverTimeMinColor)
FIELDS(ParticleVersionAsset::ParticleSystemInfo, void, rootSystemName, rootSystemPath, childSystemNames, systemEntries)
FIELDS(ParticleVersionAsset::ParticleSystemVersion, void, particleVersionID, systemInfos)
FIELDS(ParticleVersionAsset, engine::Asset, particleSystemVersions)

} // namespace Vask

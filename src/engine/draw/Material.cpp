/*
 * Prepares a material that has been loaded by entering its named numbers and colours under the ids
 * of their names.
 */
#include "engine/draw/Material.h"

#include "engine/content/AssetKind.h"
#include "engine/draw/Texture.h"
#include "engine/object/Fields.h"

namespace engine {

FIELDS(Material, Asset, shader, texture, textureScale, textureOffset, numbers, colors)
ASSET_KIND(Material, &Material::Read, ".mat")

bool Material::Read(AssetSource&) {
    for (const auto& [name, value] : numbers) parameters.Set(ParameterId(name), value);
    // Colours come second, so they win over a number of the same name.
    for (const auto& [name, value] : colors) parameters.Set(ParameterId(name), value);
    return true;
}

} // namespace engine

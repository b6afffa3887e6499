#pragma once

#include "core/types/EngineTypes.h"
#include "engine/base/OrderedMap.h"
#include "engine/object/Asset.h"
#include "engine/object/Enum.h"

#include <vector>

namespace engine {
class Material;
class ParticleSystem;
class Template;
}

namespace Vask {

ENUM(NightLightType, TILE, OBJECT)
ENUM(LightColorTag, DEFAULT, NO_COLORIZATION, YELLOW_COLORIZATION)

/// A lamp on the map.
struct LightObject {
    std::string lightIdentity;
    Ref<engine::Asset> lightSpriteObject;           // a sprite or a template
    Vec3 lightPosition;                             // relative to the thing that it is on
    Color lightColor;
    Vec3 lightSize{1};
    LightColorTag lightColorTag = LightColorTag::DEFAULT;
};

/// The lamps that one particle system shows, a particle each.
struct NightLightFxSystem {
    Ref<engine::ParticleSystem> fxSystem;
    std::vector<LightObject> lightObjects;
    std::vector<Color> lightColors;                 // one per lamp, instead of the lamps' own; may be empty

    /// Emits a particle for each lamp, and freezes them. `spread` is a factor on the distance between them.
    void Freeze(float spread = 1) const;
};

/// The lamps on all tiles with the same sprite, or on all objects with the same name.
struct NightLightInfo {
    std::string objectReferenceName;
    NightLightType objectType = NightLightType::TILE;
    float pixelToUnits = 100;
    std::vector<LightObject> lightObjects;
    std::vector<LightObject> newlyAddedLightObjects;    // has no effect; CleanUpNewlyAddedLights empties it
};

/// Lists the lamps that tiles and objects, such as houses, get when the content builder makes a map.
class NightLightSettings : public engine::Asset {
public:
    Ref<engine::Template> lightFxTemplate;                      // shows lamps as particles
    std::vector<Ref<engine::Material>> nightLightFxMaterials;   // the first for lamps whose sprite is named "…1", and so on
    // The keys and values of nightLightDictionary, as they are stored.
    std::vector<std::string> nightLightDictionaryKeys;
    std::vector<NightLightInfo> nightLightDictionaryValues;

    engine::OrderedMap<std::string, NightLightInfo> nightLightDictionary;   // by the name of an object, or of a tile's sprite

    void SerializeDictionary();
    void DeserializeDictionary();
    void CleanUpNewlyAddedLights();
};

} // namespace Vask

/*
 * Decides which textures and sounds stay in memory, from what the components of the scenes refer
 * to. NamedAssets goes through the fields of each component, also inside records and containers,
 * and follows sprites and materials to their textures. FitToScenes collects from all scenes before
 * it frees anything, because a texture or sound unused in one scene may be needed by another.
 */
#include "engine/content/Holdings.h"

#include "engine/draw/Material.h"
#include "engine/draw/Sprite.h"
#include "engine/draw/TextureStore.h"
#include "engine/object/Fields.h"
#include "engine/object/Scene.h"
#include "engine/object/SceneObject.h"
#include "engine/sound/AudioClip.h"
#include "engine/ui/RectTransform.h"

#include <unordered_set>

namespace engine {

namespace {

/// Collects the textures and sounds that components refer to, also through sprites and materials. Templates and records are left
/// out, because they name more than is used.
class NamedAssets {
public:
    std::vector<const Texture*> textures;
    std::unordered_set<const AudioClip*> clips;

    void AddAll(Scene& scene) {
        // Inactive objects are visited too. Those without a RectTransform count like active ones,
        // because only closed screens are left out. The cast to void* gives the start of the whole
        // object, from which the offsets of fields are measured.
        for (SceneObject& root : scene.Roots())
            for (Component* component : root.GetAllInChildren<Component>(WithInactive))
                if (!IsClosedScreen(*component->object)) AddFields(component->Class(), dynamic_cast<void*>(component));
    }

private:
    // The textures of a closed menu are loaded when the menu opens, where nobody minds a delay of a frame or two.
    static bool IsClosedScreen(const SceneObject& object) { return !object.IsActive() && object.Get<RectTransform>(); }

    void AddFields(const ClassInfo& type, void* object) {
        type.EachField([&](const Field& field, std::ptrdiff_t offset) { AddValue(*field.type, static_cast<char*>(object) + offset); });
    }

    void AddValue(const FieldType& type, void* value) {
        if (type.isPlain) return;
        switch (type.kind) {
            // References to objects and components end in the default case below. They aren't
            // followed, since components of the scenes are visited anyway.
            case FieldKind::AssetReference: return Add(static_cast<const AnyRef*>(value)->Owner());
            case FieldKind::Record: return AddFields(type.record(), value);
            case FieldKind::List:
            case FieldKind::Array:
                // Elements without an address are truth values, which refer to nothing.
                for (std::size_t i = 0; type.at && i < type.count(value); ++i) AddValue(*type.element(), type.at(value, i));
                return;
            case FieldKind::Map: return type.walk(value, [&](const void*, void* inner) { AddValue(*type.element(), inner); });
            case FieldKind::Optional:
            case FieldKind::Shared:
                if (void* held = type.value(value)) AddValue(*type.element(), held);
                return;
            default: return;
        }
    }

    void Add(const Living* asset) {
        // Many components share an asset, so each is handled once. This also keeps `textures` free
        // of duplicates and ends the search at a sprite or material without a texture.
        if (!asset || !seen.insert(asset).second) return;
        if (auto* sprite = dynamic_cast<const Sprite*>(asset)) Add(sprite->texture.Get());
        else if (auto* material = dynamic_cast<const Material*>(asset)) Add(material->texture.Get());
        else if (auto* texture = dynamic_cast<const Texture*>(asset)) textures.push_back(texture);
        else if (auto* clip = dynamic_cast<const AudioClip*>(asset)) clips.insert(clip);
    }

    std::unordered_set<const Living*> seen;
};

} // namespace

void Holdings::FitToScenes() {
    NamedAssets named;
    named.AddAll(Scene::Kept());
    for (Scene* scene : Scene::All()) named.AddAll(*scene);
    // Only `textures` is moved away; `clips` is still needed below.
    TextureStore::HoldOnly(std::move(named.textures));
    for (AudioClip* clip : AudioClip::All())
        if (!named.clips.contains(clip)) clip->LetGoUnlessAskedFor();
}

} // namespace engine

/*
 * Keeps an asset's data until Root first needs the objects, then builds them from it and drops the
 * data. After LetGo, the next Root gets the data again through readAgain.
 */
#include "engine/content/Template.h"

#include "engine/content/AssetKind.h"
#include "engine/content/ObjectBuilder.h"

#include "engine/object/Fields.h"

namespace engine {

FIELDS(Template, Asset)
ASSET_KIND(Template, &Template::Read, ".prefab")

Template::Template() = default;
Template::~Template() = default;

bool Template::Read(AssetSource& from) {
    source = std::make_unique<Data>(std::move(from.data));
    readAgain = std::move(from.readDataAgain);
    return true;
}

void Template::LetGo() {
    // Without a way to read again, the objects stay, as Root could then build only from an empty
    // map.
    if (readAgain) pattern.reset();
}

SceneObject* Template::Root() const {
    if (!pattern) {
        pattern = Scene::MakePattern(path);
        Data object = source ? std::move(*source) : readAgain ? readAgain() : Data::EmptyMap();
        source.reset();
        if (!object.Find("name")) object.Set("name", Name());
        ObjectBuilder(*pattern).Build({&object, 1});
    }
    return pattern->Roots().First();
}

} // namespace engine

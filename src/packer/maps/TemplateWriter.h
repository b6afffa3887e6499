#pragma once

#include "engine/content/Data.h"

namespace engine {
class SceneObject;
}

namespace packer {

/// Returns an object and all below it as the data of a template, without fields that have their default. Renames objects that
/// others refer to, and those above them, if a sibling has the same name.
engine::Data WriteTemplate(engine::SceneObject& top);

} // namespace packer

#pragma once

#include "engine/content/Data.h"

namespace engine {
class SceneObject;
}

namespace packer {

/// An object and all below it as a template's text, without what is as in a new one. Objects that others refer to are
/// renamed where a sibling has their name.
engine::Data WriteTemplate(engine::SceneObject& top);

} // namespace packer

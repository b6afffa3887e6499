#pragma once

#include "engine/object/Living.h"

#include <string>

namespace engine {

/// Anything that bundles contain: pictures, sounds, animation clips, materials, templates, and the game's own records.
/// Hold assets as Ref, because closing a bundle can destroy them.
class Asset : public Living {
public:
    std::string path;       // the whole path in the project, such as "Assets/Resource/Weapons/Cannon.prefab"
    std::string guid;       // 36 characters, or empty

    /// The path's last part without its ending.
    std::string Name() const;
    std::string Describe() const override;
};

/// A text of any kind, as it stands in content.
class TextAsset : public Asset {
public:
    std::string text;
};

} // namespace engine

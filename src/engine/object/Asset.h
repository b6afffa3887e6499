#pragma once

#include "engine/object/Living.h"

#include <string>

namespace engine {

/// Whatever comes out of content: pictures, sounds, clips, materials, templates, and the game's own records.
/// Classes derived from it are held as Ref, and read as none once their bundle was closed together with them.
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

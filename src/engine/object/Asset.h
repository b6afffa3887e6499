#pragma once

#include "engine/object/Living.h"

#include <string>

namespace engine {

/// A piece of the game's content: a picture, sound, animation clip, material, template, or one of the game's own records.
/// Assets are read from bundles, the files of packed content. Hold them as Ref, because closing a bundle can destroy them.
class Asset : public Living {
public:
    std::string path;       // the whole path in the project, such as "Assets/Resource/Weapons/Cannon.prefab"
    std::string guid;       // 36 characters, or empty

    /// The path's last part without its ending.
    std::string Name() const;
    std::string Describe() const override;
};

/// The text of a file of content, such as a table of translations.
class TextAsset : public Asset {
public:
    std::string text;
};

} // namespace engine

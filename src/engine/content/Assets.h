#pragma once

#include "engine/object/Asset.h"

#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

namespace engine {

/// Finds assets in all open bundles. An asset is read when it is first asked for, and is the same object from then on.
class Assets {
public:
    /// Finds an asset by its path in the project, "Assets/Resource/Weapons/Cannon.prefab"; null if there is none of this type.
    /// Bundles are searched in the order in which they were opened, the built-in one first.
    template<class T>
    static T* Load(std::string_view path) { return dynamic_cast<T*>(Load(path, typeid(T))); }
    static Asset* Load(std::string_view path, const std::type_info& type);

    /// Finds all assets of a type whose paths begin with `prefix`, in the order of the bundles.
    template<class T>
    static std::vector<T*> LoadAll(std::string_view prefix = {}) {
        std::vector<T*> all;
        for (Asset* asset : LoadAll(prefix, typeid(T)))
            if (T* wanted = dynamic_cast<T*>(asset)) all.push_back(wanted);
        return all;
    }
    static std::vector<Asset*> LoadAll(std::string_view prefix, const std::type_info& type);

    /// The bundle with texts, fonts and the start-up scene. It is opened before any other.
    static constexpr std::string_view builtInBundle = "builtin";
};

} // namespace engine

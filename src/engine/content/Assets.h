#pragma once

#include "engine/object/Asset.h"

#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

namespace engine {

/// Content of all open bundles, and what is built in. An asset is read when it is first asked for, and is the same
/// object from then on.
class Assets {
public:
    /// By its whole path in the project, "Assets/Resource/Weapons/Cannon.prefab". Null when there is none of this type.
    /// Bundles are asked in the order in which they were opened, the built-in one first.
    template<class T>
    static T* Load(std::string_view path) { return dynamic_cast<T*>(Load(path, typeid(T))); }
    static Asset* Load(std::string_view path, const std::type_info& type);

    /// All of a type whose paths begin with this text, in the order of the bundles and within them.
    template<class T>
    static std::vector<T*> LoadAll(std::string_view prefix = {}) {
        std::vector<T*> all;
        for (Asset* asset : LoadAll(prefix, typeid(T)))
            if (T* wanted = dynamic_cast<T*>(asset)) all.push_back(wanted);
        return all;
    }
    static std::vector<Asset*> LoadAll(std::string_view prefix, const std::type_info& type);

    /// Texts, fonts and the start-up scene, readable before anything else is opened.
    static constexpr std::string_view builtInBundle = "builtin";
};

} // namespace engine

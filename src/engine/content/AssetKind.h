#pragma once

#include "engine/content/Data.h"
#include "engine/object/Asset.h"

#include <functional>
#include <initializer_list>
#include <memory>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

namespace engine {

/// What an asset is made of.
struct AssetSource {
    std::string_view path;      // in the project, "Assets/Resource/Sounds/Cannon.wav"
    Data data;                  // its settings; the asset's fields have been read from them already
    std::string bytes;          // of the asset's file, such as a picture; empty if that is YAML. AssetKind::read may keep them
    // These read the bytes and the data again, for assets that don't keep them. Empty if the asset is not from a bundle.
    std::function<std::string()> readAgain = {};
    std::function<Data()> readDataAgain = {};
};

/// A kind of asset, registered in the source file of its class:
///
///     FIELDS(Texture, Asset, repeats, isSmooth, hasMargin)
///     ASSET_KIND(Texture, &Texture::Read, ".png", ".jpg", ".jpeg")    // bool Read(AssetSource& source)
///     ASSET_KIND(Sprite, nullptr, ".sprite")                          // consists of fields alone
///
/// A new asset gets its path and fields first, then `read` finishes it. If it can't, it logs why and returns false, and the
/// asset counts as missing. Don't trust the bytes: the file may be damaged or of another format.
/// Records of the game need no kind: ".asset" files name their class.
class AssetKind {
public:
    using Make = std::unique_ptr<Asset> (*)();
    using Read = bool (*)(Asset& asset, AssetSource& source);

    AssetKind(std::string_view name, const std::type_info& type, Make make, Read read,
              std::initializer_list<std::string_view> endings);

    std::string_view name;                      // of the class
    const std::type_info& type;
    Make make;
    Read read;                                  // never null; does nothing if the asset consists of fields alone
    std::vector<std::string_view> endings;      // of the files that become such an asset, with their dot

    static const AssetKind* Find(std::string_view className);
    /// Makes an empty asset of any class, with or without a kind. Returns null if there is no such class of assets.
    static std::unique_ptr<Asset> MakeAsset(std::string_view className);
    static const AssetKind* ForEnding(std::string_view ending);
    static const std::vector<const AssetKind*>& All();

    template<class T, auto method>
    static bool Call(Asset& asset, AssetSource& source) {
        if constexpr (std::is_null_pointer_v<decltype(method)>) return true;
        else if constexpr (std::is_pointer_v<decltype(method)>) return method(static_cast<T&>(asset), source);
        else return (static_cast<T&>(asset).*method)(source);
    }
};

} // namespace engine

#define ASSET_KIND(Class, method, ...)                                                                        \
    static const ::engine::AssetKind kindOf##Class(                                                           \
        #Class, typeid(Class), []() -> std::unique_ptr<::engine::Asset> { return std::make_unique<Class>(); }, \
        &::engine::AssetKind::Call<Class, method>, {__VA_ARGS__});

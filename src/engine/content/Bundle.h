#pragma once

#include "engine/object/Asset.h"
#include "engine/object/Ref.h"

#include <memory>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

namespace engine {

/// An open file of assets. Opening it reads only the index; each asset is read when it is asked for.
class Bundle final : public Living {
public:
    /// Returns null, and logs why, if the file is absent, incomplete or no bundle, or if its index is damaged. A damaged asset is
    /// noticed only when it is read. The same file opened twice gives two bundles with assets of their own.
    static Bundle* Open(const std::string& file);
    static Bundle* OpenBytes(std::string bytes, std::string_view name);

    /// The file's path, or the name given to OpenBytes.
    const std::string& Name() const;
    bool Contains(std::string_view path) const;
    /// Returns the paths of all assets in the file.
    std::vector<std::string_view> Paths() const;

    /// Finds an asset by its whole path; null if there is none of this type.
    template<class T>
    T* Load(std::string_view path) { return dynamic_cast<T*>(Load(path, typeid(T))); }
    Asset* Load(std::string_view path, const std::type_info& type);
    /// Finds all assets of a type whose paths begin with `prefix`, in the order of the file.
    template<class T>
    std::vector<T*> LoadAll(std::string_view prefix = {}) {
        std::vector<T*> all;
        for (Asset* asset : LoadAll(prefix, typeid(T)))
            if (T* wanted = dynamic_cast<T*>(asset)) all.push_back(wanted);
        return all;
    }
    std::vector<Asset*> LoadAll(std::string_view prefix, const std::type_info& type);

    /// Adds an asset that was made while the game runs. From then on it is found by its path, like those of the file.
    void Add(std::unique_ptr<Asset> asset);

    /// Deletes the bundle. The assets that it has read live on, unless `destroyObjects`.
    void Close(bool destroyObjects);

    /// All open bundles in the order of opening; the built-in one first, if there is one.
    static const std::vector<Bundle*>& All();

private:
    struct Content;
    explicit Bundle(std::unique_ptr<Content> content);
    ~Bundle() override;
    static Bundle* Open(std::unique_ptr<class BundleFile> file);

    std::unique_ptr<Content> content;
};

} // namespace engine

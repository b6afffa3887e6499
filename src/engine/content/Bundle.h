#pragma once

#include "engine/object/Asset.h"
#include "engine/object/Routine.h"

#include <memory>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

namespace engine {

/// A file of assets, opened. Only its index is read at once; assets follow when they are asked for.
class Bundle final : public Living {
public:
    /// Null, with a message, when the file is absent, damaged or something else. The same file opened twice gives two
    /// bundles with assets of their own.
    static Bundle* Open(const std::string& file);
    static Bundle* OpenBytes(std::string bytes, std::string_view name);

    /// Opens between two frames. `Result` is null when it failed.
    class Opening;
    static std::shared_ptr<Opening> OpenAsync(const std::string& file);
    static std::shared_ptr<Opening> OpenBytesAsync(std::string bytes, std::string_view name);

    const std::string& Name() const;
    bool Contains(std::string_view path) const;

    /// By whole path; null when there is none of this type.
    template<class T>
    T* Load(std::string_view path) { return dynamic_cast<T*>(Load(path, typeid(T))); }
    Asset* Load(std::string_view path, const std::type_info& type);
    /// In the order of the bundle.
    template<class T>
    std::vector<T*> LoadAll(std::string_view prefix = {}) {
        std::vector<T*> all;
        for (Asset* asset : LoadAll(prefix, typeid(T))) all.push_back(dynamic_cast<T*>(asset));
        return all;
    }
    std::vector<Asset*> LoadAll(std::string_view prefix, const std::type_info& type);

    /// Nothing more can be asked of it. Assets that it gave live on, unless they are to be destroyed with it.
    void Close(bool destroyObjects);

    /// The open ones, in the order of opening.
    static const std::vector<Bundle*>& All();

private:
    struct Content;
    explicit Bundle(std::unique_ptr<Content> content);
    ~Bundle() override;

    std::unique_ptr<Content> content;
};

class Bundle::Opening : public AsyncOp {
public:
    Bundle* Result() const { return result; }

private:
    friend class Bundle;
    friend class Loading;
    Bundle* result = nullptr;
};

} // namespace engine

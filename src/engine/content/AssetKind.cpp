/*
 * Keeps a list of asset kinds, which each `AssetKind` joins in its constructor, and looks them up
 * by class name or file ending. `MakeAsset` falls back to `ClassInfo` for classes without a kind.
 */
#include "engine/content/AssetKind.h"

#include "engine/object/ClassInfo.h"

#include <algorithm>

namespace engine {

namespace {

std::vector<const AssetKind*>& Kinds() {
    // Made at the first call, so it exists even when a static `AssetKind` in another source file
    // is constructed first.
    static std::vector<const AssetKind*> kinds;
    return kinds;
}

} // namespace

AssetKind::AssetKind(std::string_view name, const std::type_info& type, Make make, Read read,
                     std::initializer_list<std::string_view> endings)
    : name(name), type(type), make(make), read(read), endings(endings) {
    // The address is kept, so a kind must stay where it is for as long as lookups happen.
    Kinds().push_back(this);
}

const AssetKind* AssetKind::Find(std::string_view className) {
    for (const AssetKind* kind : Kinds())
        if (kind->name == className) return kind;
    return nullptr;
}

std::unique_ptr<Asset> AssetKind::MakeAsset(std::string_view className) {
    if (const AssetKind* kind = Find(className)) return kind->make();
    const ClassInfo* type = ClassInfo::Find(className);
    if (!type || !type->construct || !type->Is(ClassInfo::Of<Asset>())) return nullptr;
    char* object = static_cast<char*>(type->construct(::operator new(type->size)));
    // The `Living` part need not lie at the start of the object, hence the offset before the cast
    // down to `Asset`.
    return std::unique_ptr<Asset>(static_cast<Asset*>(reinterpret_cast<Living*>(object + type->livingOffset)));
}

const AssetKind* AssetKind::ForEnding(std::string_view ending) {
    // Compares exactly, so ".PNG" doesn't match ".png". If two kinds share an ending, the one
    // registered first wins.
    for (const AssetKind* kind : Kinds())
        if (std::find(kind->endings.begin(), kind->endings.end(), ending) != kind->endings.end()) return kind;
    return nullptr;
}

const std::vector<const AssetKind*>& AssetKind::All() { return Kinds(); }

} // namespace engine

#include "engine/content/Bundle.h"

#include "engine/content/AssetKind.h"
#include "engine/content/BundleFile.h"
#include "engine/content/FieldData.h"
#include "engine/content/Assets.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Static.h"
#include "engine/object/ClassInfo.h"

#include <deque>

namespace engine {

namespace {

/// The list of open bundles. Never destroyed, because the destructors of assets use statics that may be gone by then.
class OpenBundles : StaticBase {
public:
    static OpenBundles& Get() {
        static auto* bundles = new OpenBundles;
        return *bundles;
    }

    /// Called before bundles are opened or listed. Opens the built-in one, unless that is done.
    void OpenBuiltIn() {
        std::string file = JoinPath(ContentFolder(), Assets::builtInBundle);
        if (builtIn == file) return;
        builtIn = file;
        if (FileExists(file)) Bundle::Open(file);
    }

    std::vector<Bundle*> list;
    std::vector<std::unique_ptr<Asset>> leftOver;       // assets of closed bundles

private:
    void Reset() override {
        while (!list.empty()) list.back()->Close(true);
        leftOver.clear();
        builtIn.clear();
    }

    std::string builtIn;        // where OpenBuiltIn has looked for the built-in bundle, so that it looks only once
};

} // namespace

struct Bundle::Content {
    struct Entry {
        const BundleEntry* source;
        const AssetKind* kind;          // null for records and unknown classes
        const ClassInfo* type;          // null for classes without fields
        Ref<Asset> asset;
        bool isRead = false;            // also true if reading has failed
    };

    explicit Content(std::unique_ptr<BundleFile> opened) : file(std::move(opened)) {
        for (const BundleEntry& source : file->Entries()) {
            byPath.emplace(source.path, entries.size());
            entries.push_back({&source, AssetKind::Find(source.className), ClassInfo::Find(source.className), {}});
        }
    }

    /// Returns null, without reading the asset, if its class is not `wanted`. Interfaces have no ClassInfo: for them `wanted` is
    /// null, and `Load<T>` tells by a cast whether the asset fits.
    Asset* Get(Entry& entry, const ClassInfo* wanted) {
        if (wanted && entry.type && !entry.type->Is(*wanted)) return nullptr;
        if (!std::exchange(entry.isRead, true)) Read(entry);
        return entry.asset.Get();
    }

    void Read(Entry& entry) {
        std::unique_ptr<Asset> asset = AssetKind::MakeAsset(entry.source->className);
        if (!asset) return LogError(entry.source->path, ": there is no class ", entry.source->className);
        std::optional<BundleFile::Piece> piece = file->Read(*entry.source);
        if (!piece) return;
        asset->path = entry.source->path;
        asset->guid = entry.source->guid;
        entry.asset = asset.get();      // now, so that two assets may refer to each other
        AssetSource source{asset->path, std::move(piece->data), std::move(piece->bytes)};
        source.readDataAgain = [file = file, place = entry.source] { return file->Read(*place).value_or(BundleFile::Piece()).data; };
        source.readAgain = [file = file, place = entry.source] { return file->Read(*place).value_or(BundleFile::Piece()).bytes; };
        if (entry.type && source.data.IsMap()) FieldReader().Read(source.data, *entry.type, dynamic_cast<void*>(asset.get()));
        if (entry.kind && entry.kind->read && !entry.kind->read(*asset, source)) return;
        assets.push_back(std::move(asset));
    }

    std::shared_ptr<BundleFile> file;   // shared with the assets that read from it again
    std::deque<BundleEntry> added;      // for assets that are not in the file
    std::vector<Entry> entries;
    std::unordered_multimap<std::string_view, std::size_t> byPath;
    std::vector<std::unique_ptr<Asset>> assets;
};

Bundle::Bundle(std::unique_ptr<Content> content) : content(std::move(content)) {}
Bundle::~Bundle() = default;

const std::vector<Bundle*>& Bundle::All() {
    OpenBundles::Get().OpenBuiltIn();
    return OpenBundles::Get().list;
}

Bundle* Bundle::Open(std::unique_ptr<BundleFile> file) {
    if (!file) return nullptr;
    OpenBundles::Get().OpenBuiltIn();
    return OpenBundles::Get().list.emplace_back(new Bundle(std::make_unique<Content>(std::move(file))));
}

Bundle* Bundle::Open(const std::string& file) { return Open(BundleFile::Open(file)); }

Bundle* Bundle::OpenBytes(std::string bytes, std::string_view name) {
    return Open(BundleFile::OpenBytes(std::move(bytes), name));
}

void Bundle::Close(bool destroyObjects) {
    OpenBundles& bundles = OpenBundles::Get();
    std::erase(bundles.list, this);
    if (!destroyObjects) std::move(content->assets.begin(), content->assets.end(), std::back_inserter(bundles.leftOver));
    Die();
    delete this;
}

const std::string& Bundle::Name() const { return content->file->Name(); }

bool Bundle::Contains(std::string_view path) const { return content->byPath.contains(path); }

std::vector<std::string_view> Bundle::Paths() const {
    std::vector<std::string_view> paths;
    for (const BundleEntry& entry : content->file->Entries()) paths.push_back(entry.path);
    return paths;
}

Asset* Bundle::Load(std::string_view path, const std::type_info& type) {
    const ClassInfo* wanted = ClassInfo::Find(type);
    auto [from, to] = content->byPath.equal_range(path);
    for (; from != to; ++from)
        if (Asset* asset = content->Get(content->entries[from->second], wanted)) return asset;
    return nullptr;
}

void Bundle::Add(std::unique_ptr<Asset> asset) {
    BundleEntry& source = content->added.emplace_back();
    source.path = asset->path;
    content->byPath.emplace(source.path, content->entries.size());
    content->entries.push_back({&source, nullptr, ClassInfo::Find(typeid(*asset)), asset.get(), true});
    content->assets.push_back(std::move(asset));
}

std::vector<Asset*> Bundle::LoadAll(std::string_view prefix, const std::type_info& type) {
    const ClassInfo* wanted = ClassInfo::Find(type);
    std::vector<Asset*> all;
    for (Content::Entry& entry : content->entries)
        if (entry.source->path.starts_with(prefix))
            if (Asset* asset = content->Get(entry, wanted)) all.push_back(asset);
    return all;
}

Asset* Assets::Load(std::string_view path, const std::type_info& type) {
    for (Bundle* bundle : Bundle::All())
        if (Asset* asset = bundle->Load(path, type)) return asset;
    return nullptr;
}

std::vector<Asset*> Assets::LoadAll(std::string_view prefix, const std::type_info& type) {
    std::vector<Asset*> all;
    for (Bundle* bundle : Bundle::All())
        for (Asset* asset : bundle->LoadAll(prefix, type)) all.push_back(asset);
    return all;
}

} // namespace engine

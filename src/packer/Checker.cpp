#include "packer/Checker.h"

#include "engine/animation/Animator.h"
#include "engine/base/Files.h"
#include "engine/base/Text.h"
#include "engine/content/AssetKind.h"
#include "engine/content/ObjectBuilder.h"
#include "engine/content/Template.h"
#include "engine/object/Fields.h"

namespace packer {

using engine::ToText;

namespace {

std::string_view NameOf(const std::type_info& type) {
    const engine::ClassInfo* info = engine::ClassInfo::Find(type);
    return info ? info->name : "asset";
}

/// Follows references among the items of the build, where the game would load the assets.
template<class Reader>
class Checking : public Reader {
public:
    template<class... Args>
    Checking(Items& items, Item& item, Args&&... args) : Reader(std::forward<Args>(args)...), items(items), item(item) {}

protected:
    void ReadAsset(const engine::Data& data, const engine::FieldType& type, void*) override { Follow(data, *type.target); }

    void ReadTemplate(const engine::Data& data, const engine::FieldType& type, void*) override {
        const Item* found = Follow(data, typeid(engine::Template));
        const engine::ClassInfo* wanted = engine::ClassInfo::Find(*type.target);
        if (!found || !wanted) return;
        for (const engine::Data& component : found->data["components"]) {
            std::string_view name = component.IsText() ? component.Text() : component.Members()[0].key.Text();
            const engine::ClassInfo* has = engine::ClassInfo::Find(name);
            if (has && has->Is(*wanted)) return;
        }
        this->Report(data, ToText("\"", found->path, "\" has no ", wanted->name, " at its top"));
    }

    const Item* Follow(const engine::Data& data, const std::type_info& type) {
        if (!data.IsText()) return this->Report(data, "the path of an asset is expected"), nullptr;
        Items::Search search = items.Find(data.Text(), type, item.package);
        if (search.found.size() == 1) {
            const_cast<engine::Data&>(data) = Replaced(data, search.found[0]->path);      // the item's own data
            item.uses.insert(search.found[0]);
            return search.found[0];
        }
        if (search.found.empty()) {
            this->Report(data, ToText("there is no ", NameOf(type), " \"", data.Text(), "\"", engine::Suggest(engine::PathName(data.Text()), search.others)));
        } else {
            this->Report(data, ToText("\"", data.Text(), "\" may be ", search.found[0]->path, " or ", search.found[1]->path, "; write more of its path"));
        }
        return nullptr;
    }

    Items& items;
    Item& item;

private:
    static engine::Data Replaced(const engine::Data& data, const std::string& path) {
        engine::Data whole = path;
        whole.file = data.file;
        whole.line = data.line;
        return whole;
    }
};

/// Reads an animator's clips, and those of its controller, without the pictures in them.
class ClipReader : public engine::FieldReader {
public:
    ClipReader(Items& items, const Item& asker) : items(items), asker(asker) {}

    void ReadFrom(const Item& item) {
        if (item.className == "AnimationClip") {
            found.emplace_back(&item, std::make_unique<engine::AnimationClip>());
            Read(item.data, *found.back().second);
        } else if (item.className == "AnimatorController") {
            engine::AnimatorController controller;
            Read(item.data, controller);
        }
    }

    std::vector<std::pair<const Item*, std::unique_ptr<engine::AnimationClip>>> found;

protected:
    void ReadAsset(const engine::Data& data, const engine::FieldType& type, void*) override {
        if (*type.target != typeid(engine::AnimationClip)) return;
        Items::Search search = items.Find(data.Text(), *type.target, asker.package);
        if (search.found.size() == 1) ReadFrom(*search.found[0]);
    }

private:
    Items& items;
    const Item& asker;
};

/// Knows the tree around a reference: what a clip moves has to be there.
class CheckingObjects : public Checking<engine::ObjectBuilder> {
public:
    using Checking::Checking;

protected:
    void ReadAsset(const engine::Data& data, const engine::FieldType& type, void*) override {
        const Item* asset = Follow(data, *type.target);
        if (!asset || !current || !dynamic_cast<engine::Animator*>(current)) return;
        ClipReader reader(items, item);
        reader.ReadFrom(*asset);
        for (const auto& [clip, content] : reader.found)
            for (const engine::ClipTrack& track : content->tracks.list) {
                const engine::ClipTrack::Place place = track.FindBelow(*current->object);
                if (!place.object) Report(data, ToText("\"", clip->path, "\" moves \"", track.object, "\", which is not there"));
                else if (track.component && !place.component)
                    Report(data, ToText("\"", clip->path, "\" needs a ", track.component->name, track.object.empty() ? "" : " on ", track.object));
            }
    }
};

} // namespace

void Checker::Check(Item& item) {
    if (item.className == "Template") CheckObjects(item, {&item.data, 1});
    else if (item.className == "SceneAsset") CheckObjects(item, item.data["objects"].Items());
    else if (item.Class() && !item.data.IsNone()) CheckFields(item);
}

void Checker::CheckObjects(Item& item, std::span<const engine::Data> objects) {
    std::unique_ptr<engine::Scene> scene = engine::Scene::MakePattern(item.path);
    CheckingObjects(items, item, *scene, &problems).Build(objects);
}

void Checker::CheckFields(Item& item) {
    std::unique_ptr<engine::Asset> asset = engine::AssetKind::MakeAsset(item.className);
    if (!asset) return problems.Add(item.data, ToText(item.className, " is abstract or no asset"));
    asset->path = item.path;
    Checking<engine::FieldReader>(items, item, &problems).Read(item.data, *asset);
}

} // namespace packer

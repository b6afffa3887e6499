#include "packer/Checker.h"

#include "database/DatabaseItem.h"
#include "database/Needs.h"
#include "engine/base/Files.h"
#include "engine/base/Text.h"
#include "engine/content/AssetKind.h"
#include "engine/content/ObjectBuilder.h"
#include "engine/content/Template.h"
#include "engine/object/Fields.h"
#include "packer/ClipCheck.h"
#include "packer/Composer.h"
#include "packer/MapCheck.h"
#include "packer/Specimen.h"
#include "packer/Survey.h"

namespace packer {

using engine::ToText;

namespace {

std::string_view NameOf(const std::type_info& type) {
    const engine::ClassInfo* info = engine::ClassInfo::Find(type);
    return info ? info->name : "asset";
}

/// Reads as `Reader` does, but looks references up among the items of the build instead of loading assets.
template<class Reader>
class Checking : public Reader {
public:
    template<class... Args>
    Checking(Items& items, const Translations& translations, Item& item, Args&&... args)
        : Reader(std::forward<Args>(args)...), items(items), translations(translations), item(item) {}

    engine::Problems* lacking = nullptr;
    Survey* survey = nullptr;
    bool isRecord = false;

protected:
    void Prepare(const engine::Data& data, const engine::ClassInfo& type) override {
        // The cast is allowed because `data` is part of `item`, which is not const.
        if (type.prepareSource) type.prepareSource(const_cast<engine::Data&>(data), *this);
        if (survey) survey->See(data, type, isRecord);
        if (lacking) DemandNeeds(data, type);
    }

    void ReadEnum(const engine::Data& data, const engine::FieldType& type, void* value) override {
        Reader::ReadEnum(data, type, value);
        if (survey) survey->Choose(type.enumeration(), *static_cast<std::int32_t*>(value));
    }

    void ReadName(const engine::Data& data, const engine::FieldType& type, std::string&) override {
        if (type.names == engine::TextKey::kind) {
            if (std::string missing = translations.Missing(data.Text()); !missing.empty())
                this->Report(data, ToText("the text \"", data.Text(), "\" is missing in ", missing));
        } else if (type.names == "PuppetMotion") {
            CheckListed(data, "puppet motion", "puppetMotions", "motionID");
        } else if (type.names == "DropBag") {
            CheckListed(data, "drop bag", "dropBags", "dropBagID");
        } else if (type.names == "ScrollingText") {
            CheckListed(data, "scrolling text", "scrollTextData", "scrollTextID");
        } else if (const engine::ClassInfo* record = engine::ClassInfo::Find(type.names)) {
            Follow(data, *record->type, &Item::guid);
        }
    }

    void ReadAsset(const engine::Data& data, const engine::FieldType& type, void*) override {
        const Item* found = Follow(data, *type.target);
        // Templates and scenes have animators. An animator's clips have to fit the objects below the animator.
        if constexpr (requires { this->current; })
            if (found && this->current)
                for (const std::string& problem : ClipProblems(items, *found, *this->current)) this->Report(data, problem);
    }

    void ReadTemplate(const engine::Data& data, const engine::FieldType& type, void*) override {
        const Item* found = Follow(data, typeid(engine::Template));
        const engine::ClassInfo* wanted = engine::ClassInfo::Find(*type.target);
        if (found && wanted && !HasOnTop(*found, *wanted))
            this->Report(data, ToText("\"", found->path, "\" has no ", wanted->name, " on its top object"));
    }

private:
    void DemandNeeds(const engine::Data& data, const engine::ClassInfo& type) {
        for (const engine::ClassInfo* part = &type; part; part = part->base) {
            const Vask::AskForNeeds ask = Vask::NeedsOf(*part->type);
            if (!ask) continue;
            const Specimen record(*part);
            ValueReader().Read(data, *part, record.Get());
            for (const std::string_view field : ask(record.Get())) {
                if (data.Find(field)) continue;
                item.lacks.insert(field);
                if (!IsMissingInBase(field))
                    lacking->Add(data.line > 0 ? data : item.data, ToText(type.name, ": the field ", field, " is missing; write it even if it is 0, null or []"));
            }
        }
    }

    bool IsMissingInBase(std::string_view field) const {
        return std::ranges::any_of(item.bases, [&](const std::string& path) {
            const Item* base = items.Find(path);
            return base && base->lacks.contains(field);
        });
    }

    /// Returns whether the top object of a template has a component of the class `wanted`. A template that is not composed yet can
    /// have it from those that it uses. Returns true if one of these does not exist or uses itself, because that is reported anyway.
    bool HasOnTop(const Item& prefab, const engine::ClassInfo& wanted) const {
        std::set<const Item*> seen;
        for (const Item* part = &prefab; part && seen.insert(part).second;) {
            for (const engine::Data& component : part->data["components"])
                if (const engine::ClassInfo* has = engine::ClassInfo::Find(ComponentName(component)); has && has->Is(wanted)) return true;
            const engine::Data* use = part->data.Find("use");
            if (!use) return false;
            const Items::Search search = items.Find(use->Text(), typeid(engine::Template), part->package);
            part = search.found.size() == 1 ? search.found[0] : nullptr;
        }
        return true;
    }

    /// Finds the asset that `data` names, and replaces the name by the asset's path or GUID. Returns null if none or several fit.
    const Item* Follow(const engine::Data& data, const std::type_info& type, std::string Item::*written = &Item::path) {
        if (!data.IsText()) return this->Report(data, "the path of an asset is expected"), nullptr;
        Items::Search search = items.Find(data.Text(), type, item.package);
        if (search.found.size() == 1) {
            CheckName(data, *search.found[0]);
            // The cast is allowed because `data` is part of `item`, which is not const.
            const_cast<engine::Data&>(data) = Replaced(data, search.found[0]->*written);
            if (written == &Item::path) item.uses.insert(search.found[0]);
            return search.found[0];
        }
        this->Report(data, search.Complaint(NameOf(type), data.Text()));
        return nullptr;
    }

    /// Checks a name that stands for an entry in a list of the GlobalData record, not for an asset.
    void CheckListed(const engine::Data& data, std::string_view what, std::string_view list, std::string_view field) {
        std::vector<std::string_view> known;
        for (const Item& global : items.All())
            if (global.className == "GlobalData")
                for (const engine::Data& entry : global.data[list]) known.push_back(entry[field].Text());
        if (std::ranges::find(known, data.Text()) == known.end())
            this->Report(data, ToText("there is no ", what, " \"", data.Text(), "\"", engine::Suggest(data.Text(), known)));
    }

    void CheckName(const engine::Data& data, const Item& found) {
        const std::string_view name = engine::PathName(found.Stem());
        // A bare name would become ambiguous as soon as somebody draws another picture of that name.
        if ((found.className == "Sprite" || found.className == "Texture") && data.Text().starts_with(name) &&
            data.Text().find('/') == std::string::npos)
            this->Report(data, ToText("a picture is named with its folder: \"", engine::PathName(engine::PathFolder(found.path)),
                                      "/", name, "\""));
        if (&found == &item && item.className == "Template")
            this->Report(data, ToText("\"", data.Text(), "\" is the file of this template itself; to refer to its top object, "
                                      "give that object the name, \"name: ", name, "\""));
    }

    static engine::Data Replaced(const engine::Data& data, const std::string& text) {
        engine::Data whole = text;
        whole.file = data.file;
        whole.line = data.line;
        return whole;
    }

    Items& items;
    const Translations& translations;
    Item& item;
};

} // namespace

/// Returns null for the parades, which are test levels: players never see what only parades use.
Survey* Checker::SurveyOf(const Item& item) const { return item.path.find("/LEVEL_PARADE") == std::string::npos ? survey : nullptr; }

void Checker::Check(Item& item) {
    if (item.className == "Template") CheckObjects(item, {&item.data, 1});
    else if (item.className == "SceneAsset") CheckScene(item);
    else if (item.Class() && !item.data.IsNone()) CheckFields(item);
}

void Checker::CheckScene(Item& item) {
    if (!item.data.IsMap() && !item.data.IsNone()) return problems.Add(item.data, "a scene begins with \"objects:\", and lists them below");
    for (const auto& [key, value] : item.data.Members())
        if (key.Text() != "objects") problems.Add(value, ToText("a scene has no \"", key.Text(), "\", only objects"));
    CheckObjects(item, item.data["objects"].Items());
}

void Checker::CheckObjects(Item& item, std::span<const engine::Data> objects) {
    std::unique_ptr<engine::Scene> scene = engine::Scene::MakePattern(item.path);
    Checking<engine::ObjectBuilder> checking(items, translations, item, *scene, &problems);
    checking.survey = SurveyOf(item);
    checking.Build(objects);
    if (checking.survey)
        for (const engine::SceneObject& root : scene->Roots())
            for (const engine::Component* component : root.GetAllInChildren<engine::Component>(engine::WithInactive)) checking.survey->See({}, component->Class(), false);
    std::size_t index = 0;
    for (const engine::SceneObject& root : scene->Roots())
        if (index < objects.size()) CheckMapHeight(root, objects[index++], problems);
}

void Checker::CheckFields(Item& item) {
    std::unique_ptr<engine::Asset> asset = engine::AssetKind::MakeAsset(item.className);
    if (!asset) return problems.Add(item.data, ToText(item.className, " is abstract or no asset"));
    asset->path = item.path;
    Checking<engine::FieldReader> checking(items, translations, item, &problems);
    checking.lacking = lacking;
    checking.survey = SurveyOf(item);
    checking.isRecord = dynamic_cast<Vask::DatabaseItem*>(asset.get());
    if (lacking && checking.isRecord && item.path.find("/Resource/Database/") == item.path.npos)
        problems.AddAt(item.source, "the game does not find this record; it belongs below Resource/Database/");
    checking.Read(item.data, *asset);
}

} // namespace packer

#include "support/game/Authored.h"

#include "engine/base/Files.h"
#include "engine/content/Bundle.h"
#include "engine/content/FieldData.h"
#include "engine/content/Template.h"

#include <gtest/gtest.h>

using engine::Data;

engine::Asset* FindByEndOfPath(std::string_view name, const std::type_info& type) {
    const std::string end = engine::ToText("/", name);
    for (engine::Bundle* bundle : engine::Bundle::All())
        for (std::string_view path : bundle->Paths())
            if (path == name || path.ends_with(end) || path.substr(0, path.rfind('.')).ends_with(end))
                if (engine::Asset* asset = bundle->Load(path, type)) return asset;
    return nullptr;
}

namespace {

/// Reads a record as the content builder does, but looks for the assets that it names in the built content.
class AuthoredReader : public engine::FieldReader {
public:
    using FieldReader::FieldReader;

protected:
    void Prepare(const Data& data, const engine::ClassInfo& type) override {
        if (type.prepareSource) type.prepareSource(const_cast<Data&>(data), *this);
    }
    void ReadName(const Data& data, const engine::FieldType& type, std::string& name) override {
        const auto* record = engine::ClassInfo::Find(type.names);
        if (record && record->Is(engine::ClassInfo::Of<engine::Asset>())) Follow(data, *record->type, &engine::Asset::guid);
        FieldReader::ReadName(data, type, name);
    }
    void ReadAsset(const Data& data, const engine::FieldType& type, void* reference) override {
        if (Follow(data, *type.target, &engine::Asset::path)) FieldReader::ReadAsset(data, type, reference);
    }
    void ReadTemplate(const Data& data, const engine::FieldType& type, void* reference) override {
        if (Follow(data, typeid(engine::Template), &engine::Asset::path)) FieldReader::ReadTemplate(data, type, reference);
    }

private:
    // Finds the asset whose path ends like this, and replaces the text in the data by the asset's whole path or GUID, because
    // events are read from the same data a second time.
    bool Follow(const Data& data, const std::type_info& type, std::string engine::Asset::*written) {
        const engine::Asset* asset = FindByEndOfPath(data.Text(), type);
        if (asset) const_cast<Data&>(data) = asset->*written;
        else Report(data, engine::ToText("the content has no \"", data.Text(), "\""));
        return asset;
    }
};

} // namespace

void ReadAuthored(std::string_view yaml, const engine::ClassInfo& type, void* record) {
    engine::Problems problems;
    std::optional<Data> data = engine::ParseYaml(yaml, "the test's YAML", problems);
    if (data && !data->IsNone()) AuthoredReader(&problems).Read(*data, type, record);
    for (const std::string& problem : problems.Lines()) ADD_FAILURE() << problem;
}

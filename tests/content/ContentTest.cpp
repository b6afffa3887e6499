/*
 * Gives a test its own content folder, filled with real bundle files and an index that fits them.
 * WriteBundles has to come before the first question that reads the index. The manager is made on
 * first use, and routines run on throwaway objects.
 */
#include "content/ContentTest.h"

#include "engine/base/Files.h"
#include "engine/base/Static.h"
#include "engine/content/BundleFile.h"
#include "engine/object/Fields.h"

FIELDS(Note, engine::Asset, text)
FIELDS(LoudNote, Note)

namespace {

struct Host : engine::Component {};
FIELDS(Host, engine::Component)

} // namespace

ContentTest::ContentTest() : folder(std::filesystem::path(testing::TempDir()) / "content") {
    // An earlier run that was broken off may have left files here, which would count as content.
    std::filesystem::remove_all(folder);
    engine::SetContentFolder(folder.string());
    engine::SetDataFolder((folder / "data").string());
}

ContentTest::~ContentTest() {
    // Statics may still hold bundles from this folder, so they go before the files do.
    engine::ResetStatics();
    std::filesystem::remove_all(folder);
}

std::string ContentTest::FolderOf(const std::string& bundle) const {
    const std::map<std::string, std::string> folders = {
        {"basegame", "BaseGame"}, {"axiscampaign", "AxisCampaign"}, {"aircraftpack01", "AircraftPack01"}};
    // The part before the first underscore picks the folder: "axiscampaign_music" leads to
    // AssetBundles/AxisCampaign. An unknown beginning makes at() throw.
    return (folder / "AssetBundles" / folders.at(bundle.substr(0, bundle.find('_')))).string();
}

void ContentTest::WriteBundles(const std::map<std::string, File>& bundles) {
    using engine::Data;
    Data manifests = Data::EmptyMap();
    for (const auto& [name, file] : bundles) {
        engine::BundleWriter writer;
        Data assets = Data::EmptyList(), guids = Data::EmptyList(), dependencies = Data::EmptyList();
        for (const std::string& path : file.assets) {
            // ".loud.asset" must be tried before the fallback, as such a path also ends with
            // ".asset".
            const char* type = path.ends_with(".loud.asset") ? "LoudNote" : path.ends_with(".prefab") ? "Template" : "Note";
            writer.Add(path, "", type, type == std::string("Template") ? Data() : Data::Map{{"text", name}}, "");
            assets.Add(path);
            guids.Add("guid of " + path);
        }
        // Dependencies are not checked against the written bundles, so a test can name one that
        // does not exist.
        for (const std::string& needed : file.dependencies) dependencies.Add(needed);
        engine::CreateFolder(FolderOf(name));
        engine::WriteFileWhole(engine::JoinPath(FolderOf(name), name), writer.Finish());
        manifests.Set(name, Data::Map{{"Assets", assets}, {"Guids", guids}, {"Dependencies", dependencies}});
    }
    engine::WriteFileWhole((folder / "AssetBundles/BundleContent.yaml").string(),
                           engine::ToYaml(Data::Map{{"manifests", manifests}}));
}

engine::RoutineHandle ContentTest::Run(engine::Routine routine) { return Make<Host>()->Start(std::move(routine)); }

Vask::AssetBundleManager& ContentTest::Manager() {
    // Later calls return this same manager, so its open bundles and references last for the whole
    // test.
    if (!Vask::AssetBundleManager::Instance()) Make<Vask::AssetBundleManager>();
    return *Vask::AssetBundleManager::Instance();
}

int ContentTest::CountOpen() { return int(engine::Bundle::All().size()); }

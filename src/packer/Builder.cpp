/*
 * Turns a folder of assets into bundles, unless the last good build still fits. Run compares the
 * state of the assets with the noted one, reads the sources, gives the items their class and GUID,
 * checks and composes them, and writes the result. The stages build on each other, so problems in
 * one end the run or hold back later ones. The state of the new build is noted only if there were
 * no problems at all.
 */
#include "packer/Builder.h"

#include "packer/BossCheck.h"
#include "packer/Bundles.h"
#include "packer/Checker.h"
#include "packer/Composer.h"
#include "packer/DamageCheck.h"
#include "packer/FileLock.h"
#include "packer/FillIn.h"
#include "packer/Inheritance.h"
#include "packer/LevelCheck.h"
#include "packer/LooseFiles.h"
#include "packer/MapCheck.h"
#include "packer/MissionCheck.h"
#include "packer/Plan.h"
#include "packer/Sources.h"
#include "packer/Translations.h"
#include "packer/maps/Maps.h"

#include "engine/base/Files.h"
#include "engine/base/Text.h"
#include "engine/content/AssetKind.h"
#include "engine/content/BundleFile.h"
#include "engine/content/FieldData.h"
#include "engine/object/ClassInfo.h"

#include <fstream>
#include <map>

#include <unistd.h>

namespace packer {

namespace fs = std::filesystem;
using engine::Data;
using engine::ToText;

namespace {

constexpr std::string_view stateFile = "state";

/// The files of a build, each with its size.
using Outputs = std::map<std::string, std::string>;

// Splits each line at its last space, so that names may contain spaces themselves: "a b.bin 120"
// gives "a b.bin" and "120". Lines without a space, such as the digest at the top, are passed
// over, and so is a last line without a line break.
Outputs OutputsOf(std::string_view lastState) {
    Outputs outputs;
    for (std::size_t end; (end = lastState.find('\n')) != lastState.npos; lastState.remove_prefix(end + 1))
        if (std::size_t space = lastState.substr(0, end).rfind(' '); space != lastState.npos)
            outputs.emplace(lastState.substr(0, space), lastState.substr(space + 1, end - space - 1));
    return outputs;
}

/// Returns a digest of the names, sizes and dates of all assets, and of this program, because its code shapes the bundles too.
std::string StateOf(const fs::path& assets) {
    std::vector<std::string> lines;
    auto add = [&](const fs::path& file) {
        // With an error code, a file that vanishes in the meantime puts an error value into its
        // line instead of throwing.
        std::error_code ignored;
        lines.push_back(ToText(file.string(), " ", fs::file_size(file, ignored), " ",
                               fs::last_write_time(file, ignored).time_since_epoch().count()));
    };
    add(fs::read_symlink("/proc/self/exe"));
    if (fs::is_directory(assets))
        for (const fs::directory_entry& entry : fs::recursive_directory_iterator(assets))
            if (entry.is_regular_file()) add(entry.path());
    // The file system lists files in no particular order. Without sorting, the same assets could
    // give different digests.
    std::sort(lines.begin(), lines.end());
    Digest digest;
    for (const std::string& line : lines) digest.Add(line);
    return digest.Text();
}

/// Returns whether the last good build is up to date. `lastState` is what that build has noted: what StateOf returned, then a
/// line with name and size for each file that it made.
bool IsCurrent(const fs::path& out, const std::string& state, const std::string& lastState) {
    // The line break makes sure that the whole first line is compared. Without a last build the
    // text is empty, and the build counts as outdated.
    if (!lastState.starts_with(state + "\n")) return false;
    std::error_code ignored;
    // The size of a missing file comes back as the largest possible number, which does not match
    // the noted one.
    for (const auto& [file, size] : OutputsOf(lastState))
        if (ToText(fs::file_size(out / file, ignored)) != size) return false;
    return true;
}

// Bundles are large. So they are compared and written piece by piece, without a copy of all pieces in one string.

bool Holds(const fs::path& file, const std::vector<std::string_view>& pieces) {
    std::ifstream in(file, std::ios::binary);
    std::string there;
    for (std::string_view piece : pieces) {
        there.resize(piece.size());
        // The read fails if the file is shorter than the pieces.
        if (!in.read(there.data(), std::streamsize(there.size())) || there != piece) return false;
    }
    // The file must end here, too, or a longer one that merely begins with the same bytes would
    // pass.
    return in.peek() == EOF;
}

bool Replace(const fs::path& file, const std::vector<std::string_view>& pieces) {
    // The new content goes into a file next to the old one and takes its name at the end, so the
    // old file stays whole if writing fails.
    const std::string fresh = file.string() + ".new";
    const std::unique_ptr<std::FILE, int (*)(std::FILE*)> out(std::fopen(fresh.c_str(), "wb"), &std::fclose);
    const auto write = [&](std::string_view piece) { return std::fwrite(piece.data(), 1, piece.size(), out.get()) == piece.size(); };
    // The order matters, and each step runs only if the one before succeeded. The flush hands the
    // buffered bytes to the system, fsync brings them to the disk, and only then does the file get
    // its final name. If it could not be opened, nothing is written.
    return out && std::ranges::all_of(pieces, write) && std::fflush(out.get()) == 0 && fsync(fileno(out.get())) == 0 &&
           engine::RenameFile(fresh, file.string());
}

/// Returns a GUID that depends on the path alone, so that every build gives an asset the same one.
std::string GuidOf(const std::string& path) {
    std::string guid = Digest().Add(path).Text();
    // Goes from the back to the front, so that a dash does not shift the places of those still to
    // come. The result has groups of 8, 4, 4 and 4 characters and then the rest.
    for (int dash : {20, 16, 12, 8}) guid.insert(dash, "-");
    return guid;
}

/// Fills in the item's class and GUID, and removes them from its data; a GUID stays if the class has a field for it.
void Identify(Item& item, engine::Problems& problems) {
    if (item.className.empty()) {
        std::size_t dot = item.path.rfind('.');
        std::string_view ending = dot == std::string::npos ? std::string_view() : std::string_view(item.path).substr(dot);
        // The ending decides the class, except for .asset, where the data has to name it.
        if (const engine::AssetKind* kind = engine::AssetKind::ForEnding(ending)) {
            item.className = kind->name;
        } else if (ending == ".asset") {
            const Data& name = item.data["class"];
            const engine::ClassInfo* type = engine::ClassInfo::Find(name.Text());
            if (type) item.className = type->name;
            else if (name.IsNone()) problems.AddAt(item.source, "its class is missing, \"class: …\"");
            else {
                std::vector<std::string_view> names;
                for (const engine::ClassInfo* known : engine::ClassInfo::Of<engine::Asset>().Family())
                    names.push_back(known->name);
                problems.Add(name, ToText("there is no class \"", name.Text(), "\"", engine::Suggest(name.Text(), names)));
            }
            // Removed only here, because `name` refers to this entry until now.
            item.data.Remove("class");
        } else {
            problems.AddAt(item.source, ToText("the builder knows no assets that end in \"", ending, "\"; the file of a record ends in .asset.yaml or .records.yaml"));
        }
    }
    // The GUID is copied before the entry may be removed from the data.
    item.guid = item.data["guid"].Text();
    const engine::ClassInfo* type = item.Class();
    if (!type || !type->FindField("guid")) item.data.Remove("guid");
    // Such a GUID changes when the file is moved or renamed; one written into the file stays.
    if (item.guid.empty()) item.guid = GuidOf(item.path);
}

void CheckKeysOfCode(Items& items, engine::Problems& problems) {
    // The included file lists its keys as KEY or SPARE. KEY turns a name into a text for this
    // array, and SPARE into nothing, so spare keys may lack a text.
    constexpr std::string_view keys[] = {
#define KEY(name) #name,
#define SPARE(name)
#include "story/text/Keys.inc"
#undef SPARE
#undef KEY
    };
    const Translations translations(items);
    for (const std::string_view key : keys)
        if (const std::string missing = translations.Missing(key); !missing.empty()) problems.AddAt("Keys.inc", ToText(key, " has no text in ", missing));
}

void FindDoubles(Items& items, engine::Problems& problems) {
    std::unordered_map<std::string_view, const Item*> known;
    // The first item with a GUID stays in the map, and each later one with the same GUID is
    // reported against it. The map holds views of the GUIDs, so the items must not change during
    // the loop.
    for (const Item& item : items.All())
        if (auto [other, isNew] = known.emplace(item.guid, &item); !isNew)
            problems.AddAt(item.source, ToText("guid ", item.guid, " belongs to ", other->second->source,
                                               ", too; write another into the newer file"));
}

} // namespace

void Build::Run() {
    // Held until Run returns. A survey needs no lock, because it ends before any output is
    // written.
    std::optional<FileLock> lock;
    if (!survey) {
        std::error_code ignored;
        // The lock file lies beside the output folder, so the folder above must exist first.
        fs::create_directories(out.parent_path(), ignored);
        lock.emplace(out.string() + ".lock");       // two builders at once would spoil each other's files
    }
    // Taken before the sources are read: if a file changes during the build, the noted digest no
    // longer fits, and the next run builds again.
    const std::string state = StateOf(assets);
    // Read after the lock is taken, so that no other builder replaces it in between.
    const std::string lastState = engine::ReadFile((out / stateFile).string()).value_or("");
    isUpToDate = !survey && IsCurrent(out, state, lastState);
    if (isUpToDate) return;

    Cache cache(cacheFolder.empty() ? fs::path(out.string() + ".cache") : cacheFolder);
    Plan plan(assets / "bundles.yaml", problems);
    if (!problems.IsEmpty()) return;
    Items items;
    Sources sources(assets, plan, cache, items, problems);
    sources.Read();
    if (problems.IsEmpty()) InheritRecords(items, problems);
    if (!problems.IsEmpty()) return;        // every mention of what is missing now would seem a mistake, too
    sources.ReadTexts();
    if (isWholeGame) CheckKeysOfCode(items, problems);
    Maps maps(assets, plan.packages.front(), items, problems);
    maps.PaintGrounds(cache);
    // Problems from the texts and maps do not stop the run yet; only new ones do. If 2 were told
    // so far, the run goes on while there are 2 and stops at 3.
    const std::size_t told = problems.Lines().size();
    for (Item& item : items.All()) Identify(item, problems);
    FindDoubles(items, problems);
    if (problems.Lines().size() > told) return;
    // By now each item has its class and a GUID that no other item shares.
    items.Index();
    engine::Problems missing;       // told once all fields are right, because a single misspelt one can cause many of them
    CheckNames(items, missing);
    CheckTrees(items, missing);
    if (isWholeGame) CheckCourses(items, missing);
    // Set up before Compose works on the items, but run only once the bosses fit.
    const MissionChecks missions(items);
    Checker checker(items, problems);
    if (isWholeGame) checker.lacking = &missing;
    checker.survey = survey;
    Composer composer(items, checker, problems);
    for (Item& item : items.All()) composer.Compose(item);
    // If the fields are wrong, what is missing stays untold. Otherwise it now joins the problems
    // and so holds back the stages below.
    if (problems.Lines().size() == told) {
        for (const std::string& line : missing.Lines()) problems.AddAt("", line);
        CheckWays(items, problems);
        if (isWholeGame) CheckLand(items, problems);
    }
    if (survey) return;
    // From here on, any problem counts, even one told before the items were identified. Each check
    // may rely on those above it having found nothing.
    if (problems.IsEmpty()) CheckBosses(items, problems);
    if (problems.IsEmpty()) missions.Run(problems);
    if (problems.IsEmpty()) CheckDamage(items, problems);
    if (problems.IsEmpty()) FillIn(items, checker);
    if (problems.IsEmpty()) maps.Furnish(checker);
    if (problems.IsEmpty()) CheckMapTops(items, problems);
    const LooseFiles looseFiles = ReadLooseFiles(assets / "files", cache, problems);
    cache.Trim();
    // Called even if there are problems: it still distributes the items, which can bring up
    // further ones, and then returns before it writes.
    WriteAll(items, plan, looseFiles);
    if (!problems.IsEmpty()) return;

    // Removes what the last build made and this one did not. Files that were left as they are
    // count as made, because Write notes them as well.
    for (const auto& [file, size] : OutputsOf(lastState))
        if (!outputs.contains(out / file)) engine::RemovePath((out / file).string());
    std::string newState = state + "\n";
    // Names are noted relative to the output folder, as IsCurrent joins them to it again.
    for (const fs::path& file : outputs)
        newState += ToText(file.lexically_relative(out).string(), " ", fs::file_size(file), "\n");
    // Comes last, so that a run which stops earlier leaves no note that this state is built.
    engine::WriteFileWhole((out / stateFile).string(), newState);
}

void Build::WriteAll(Items& items, const Plan& plan, const LooseFiles& looseFiles) {
    std::vector<BundleContents> bundles = Distribute(items, plan, problems);
    if (!problems.IsEmpty()) return;
    Data ofPackages = Data::EmptyMap(), manifests = Data::EmptyMap();
    // Each package gets a list, even if it has no bundles. The loop below relies on finding it
    // there.
    for (const Package& package : plan.packages) ofPackages.Set(ToText(package.number), Data::EmptyList());
    for (const BundleContents& bundle : bundles) {
        engine::BundleWriter writer;
        for (const Item* item : bundle.items) writer.Refer(item->path, item->guid, item->className, item->data, item->bytes);
        // The pieces are mere views, so the writer has to live until they are written and the
        // manifest is made.
        const std::vector<std::string_view> packed = writer.FinishInPieces();
        // Built-in bundles go directly into the output folder and do not appear in the index.
        if (bundle.IsBuiltIn()) {
            Write(out / bundle.name, packed);
            continue;
        }
        Write(out / "AssetBundles" / bundle.package->name / bundle.name, packed);
        ofPackages.Find(ToText(bundle.package->number))->Add(bundle.name);
        manifests.Set(bundle.name, bundle.Manifest(packed));
    }
    for (const auto& [place, content] : looseFiles) Write(out / place, {content});
    const Data index = Data::Map{{"dlcToBundleMapping", ofPackages}, {"manifests", manifests}};
    Write(out / "AssetBundles/BundleContent.yaml", {ToYaml(index)});
}

void Build::Write(const fs::path& file, const std::vector<std::string_view>& pieces) {
    ++files;
    outputs.insert(file);
    // An unchanged file keeps its date. It is counted in `files` and noted in `outputs`, but not
    // counted in `written`.
    if (Holds(file, pieces)) return;
    engine::CreateFolder(file.parent_path().string());
    if (Replace(file, pieces)) ++written;
    else problems.AddAt(file.string(), "cannot be written");
}

} // namespace packer

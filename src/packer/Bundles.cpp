#include "packer/Bundles.h"

#include "packer/Plan.h"

#include "engine/base/Text.h"
#include "engine/content/Assets.h"
#include "engine/content/BundleFile.h"

#include <map>

namespace packer {

using engine::Data;
using engine::ToText;

namespace {

/// Why one bundle needs another: the asset `from` uses the asset `to`.
struct Link {
    const Item* from;
    const Item* to;
};

/// For each bundle, the bundles that it needs directly, each with the reason.
using Links = std::map<std::string, std::map<std::string, Link>>;

/// Adds all bundles that `name` needs, directly or not. `way` holds the chain of bundles that led to `name`.
void CollectNeeds(const Links& links, const std::string& name, std::vector<std::string>& way, std::vector<std::string>& needs,
                  engine::Problems& problems) {
    way.push_back(name);
    for (const auto& [needed, link] : links.at(name)) {
        if (std::find(needs.begin(), needs.end(), needed) != needs.end()) continue;
        if (std::find(way.begin(), way.end(), needed) != way.end()) {
            // Bundles that need each other in a circle are found once for each of them, but reported only once.
            if (needed == way.front() && needed == *std::min_element(way.begin(), way.end()))
                problems.AddAt(link.from->source, ToText("bundle ", name, " needs ", needed, " for ", link.to->path, ", and ", needed,
                                                         " in turn needs ", name, "; put them into one bundle in bundles.yaml"));
            continue;
        }
        CollectNeeds(links, needed, way, needs, problems);
        needs.push_back(needed);
    }
    way.pop_back();
}

Links FindLinks(const Items& items, engine::Problems& problems) {
    Links links;
    for (const Item& item : items.All()) {
        auto& own = links[item.bundle];
        for (const Item* used : item.uses) {
            if (used->bundle == item.bundle || used->bundle == engine::Assets::builtInBundle) continue;
            if (item.bundle != engine::Assets::builtInBundle) own.try_emplace(used->bundle, Link{&item, used});
            else problems.AddAt(item.source, ToText("it is built into the game, but needs ", used->path, " of bundle ", used->bundle));
        }
    }
    return links;
}

} // namespace

std::vector<BundleContents> Distribute(Items& items, const Plan& plan, engine::Problems& problems) {
    std::map<std::string, BundleContents> byName;
    for (Item& item : items.All()) {
        item.bundle = plan.BundleOf(item.path, *item.package);
        if (item.bundle.empty()) problems.AddAt(item.source, ToText("no line of bundles.yaml fits ", item.path));
        BundleContents& bundle = byName[item.bundle];
        bundle.name = item.bundle;
        bundle.package = item.package;
        bundle.items.push_back(&item);
    }
    const Links links = FindLinks(items, problems);
    std::vector<BundleContents> bundles;
    for (auto& [name, bundle] : byName) {
        std::sort(bundle.items.begin(), bundle.items.end(), [](const Item* a, const Item* b) { return a->path < b->path; });
        std::vector<std::string> way;
        CollectNeeds(links, name, way, bundle.needs, problems);
        bundles.push_back(std::move(bundle));
    }
    return bundles;
}

bool BundleContents::IsBuiltIn() const { return name == engine::Assets::builtInBundle; }

Data BundleContents::Manifest(const std::vector<std::string_view>& packed) const {
    std::uint32_t checksum = 0;
    for (std::string_view piece : packed) checksum = engine::Checksum(piece, checksum);
    Data paths = Data::EmptyList(), guids = Data::EmptyList(), dependencies = Data::EmptyList();
    for (const Item* item : items) {
        paths.Add(item->path);
        guids.Add(item->guid);
    }
    for (const std::string& need : needs) dependencies.Add(need);
    return Data::Map{{"CRC", checksum}, {"Assets", paths}, {"Guids", guids}, {"Dependencies", dependencies}};
}

} // namespace packer

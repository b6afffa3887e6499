#pragma once

#include "packer/Item.h"

#include <string>
#include <vector>

namespace packer {

class Plan;

/// One bundle: the assets in it, and the bundles that must be open before it.
struct BundleContents {
    std::string name;
    const Package* package = nullptr;
    std::vector<const Item*> items;         // sorted by path
    std::vector<std::string> needs;         // names of the bundles to open before this one, in this order

    bool IsBuiltIn() const;
    /// Returns the bundle's entry in the game's index. `packed` is the bundle's finished file.
    engine::Data Manifest(const std::vector<std::string_view>& packed) const;
};

/// Puts every asset into the bundle that the plan names. Reports bundles that need each other.
std::vector<BundleContents> Distribute(Items& items, const Plan& plan, engine::Problems& problems);

} // namespace packer

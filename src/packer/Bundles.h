#pragma once

#include "packer/Item.h"

#include <string>
#include <vector>

namespace packer {

class Plan;

/// What goes into one file, and what must be open before it.
struct BundleContents {
    std::string name;
    const Package* package = nullptr;
    std::vector<const Item*> items;         // by path
    std::vector<std::string> needs;         // with all that those need in turn, the innermost first

    bool IsBuiltIn() const;
    /// As the game's index describes it.
    engine::Data Manifest(const std::vector<std::string_view>& packed) const;
};

/// Gives every asset its bundle. Bundles that need each other are a problem.
std::vector<BundleContents> Distribute(Items& items, const Plan& plan, engine::Problems& problems);

} // namespace packer

#pragma once

#include "packer/Item.h"

namespace packer {

class Checker;

/// Puts templates and scenes together that build on other templates:
///
///     use: Aircrafts/Fighter          # everything of that template; what stands here is changed or added
///     components:
///       - Gun: {rate: 3}              # the template's gun keeps its other fields
///     children:
///       - {change: Wing/Flap, angle: 10}
///       - {name: Banner}              # a new object
///
/// `change` works in scenes too. A scene can consist of several files, so one file can add to an object of another file.
class Composer {
public:
    Composer(Items& items, Checker& checker, engine::Problems& problems) : items(items), checker(checker), problems(problems) {}

    /// Composes the asset and checks it, after those that it builds on.
    void Compose(Item& item);

private:
    void ComposeObject(engine::Data& object, Item& item);
    void ComposeList(engine::Data& objects, Item& item);
    void Merge(engine::Data& base, engine::Data change);
    void Add(engine::Data& objects, engine::Data object);

    Items& items;
    Checker& checker;
    engine::Problems& problems;
    std::unordered_map<const Item*, bool> isDone;       // false while it is being composed
};

} // namespace packer

#pragma once

#include "packer/Item.h"

namespace packer {

class Checker;

/// Returns the name of a component, which is written as `Name` or `{Name: {fields}}`. Empty if `component` is neither.
std::string_view ComponentName(const engine::Data& component);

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

    /// Composes the asset and checks it, after those that it builds on. An asset with a wrong `use` is not checked, and neither are
    /// those that build on it: they lack objects, so much that is right in them would seem wrong.
    void Compose(Item& item);

private:
    enum class State { BEGUN, DONE, INCOMPLETE };       // INCOMPLETE because of a wrong `use`

    void ComposeObject(engine::Data& object, Item& item);
    void ComposeList(engine::Data& objects, Item& item);
    void Merge(engine::Data& base, engine::Data change, const Item& item);
    void Add(engine::Data& objects, engine::Data object, const Item& item);

    Items& items;
    Checker& checker;
    engine::Problems& problems;
    std::unordered_map<const Item*, State> states;
};

} // namespace packer

/*
 * Names the stored fields of drops, makes items with a fixed amount, and checks written items when
 * content is built. The check looks at the written type first, because the type decides what
 * `itemID` has to name.
 */
#include "database/units/DropData.h"

#include "engine/content/FieldData.h"
#include "engine/object/Fields.h"

namespace Vask {

// The name alone is enough for the Guid below.
class AircraftData;

// `dropBagDropChance` and `dropBagData` are missing from DropConfiguration's names on purpose:
// they are set at run time.
FIELDS(DropItem, void, dropType, itemID, itemQuality, dropAmountMin, dropAmountMax, dropChance)
FIELDS(DropBag, void, dropBagID, dropBagName, dropItems, dropBagBaseChance, dropQuality, useIndividualChances,
       stopDroppingAfterFirstDrop)
FIELDS(DropConfiguration, void, gameDifficulty, dropBagID, dropBagDropModifier)

std::pair<std::shared_ptr<DropItem>, int> DropItem::Some(DropType type, int amount) {
    // Equal limits leave no room for chance; quality and drop chance keep their defaults.
    return {std::make_shared<DropItem>(DropItem{.dropType = type, .dropAmountMin = amount, .dropAmountMax = amount}), amount};
}

template<class Named>
static void CheckItemID(const engine::Data& item, engine::FieldReader& reader) {
    // Only a target for the reading: the value is dropped, and `item` stays as written.
    Named named{};
    if (const engine::Data* id = item.Find("itemID")) reader.ReadValue(*id, engine::FieldTypeOf<Named>(), &named);
    else reader.Report(item, engine::ToText("a ", item["dropType"].Text(), " needs an itemID"));
}

void DropItem::PrepareSource(engine::Data& source, engine::FieldReader& reader) {
    // Types other than the three below may go without an `itemID`.
    const std::string& type = source["dropType"].Text();
    if (type == "QUALITY_CRATE") CheckItemID<Guid<DropBag>>(source, reader);
    if (type == "AIRCRAFT_BLUEPRINT") CheckItemID<Guid<AircraftData>>(source, reader);
    if (type == "DIFFICULTY") CheckItemID<GameDifficulty>(source, reader);
}

} // namespace Vask

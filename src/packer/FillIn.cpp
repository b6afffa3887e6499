/*
 * Loads each asset whose class has a `pack` function, calls that function, and takes the changed
 * fields back into the item's data, which is then checked again. The bundle for this is built in
 * memory from all items without bytes of their own, so that assets can reach each other.
 */
#include "packer/FillIn.h"

#include "packer/Checker.h"
#include "packer/Item.h"

#include "engine/content/Bundle.h"
#include "engine/content/BundleFile.h"
#include "engine/content/FieldData.h"

namespace packer {

void FillIn(Items& items, Checker& checker) {
    std::vector<Item*> open;
    for (Item& item : items.All())
        if (item.Class() && item.Class()->pack) open.push_back(&item);
    if (open.empty()) return;

    std::vector<const Item*> inOrder;
    for (const Item& item : items.All())
        if (item.bytes.empty()) inOrder.push_back(&item);
    std::sort(inOrder.begin(), inOrder.end(), [](const Item* a, const Item* b) { return a->path < b->path; });
    engine::BundleWriter writer;
    for (const Item* item : inOrder) writer.Add(item->path, item->guid, item->className, item->data, "");
    engine::Bundle* all = engine::Bundle::OpenBytes(writer.Finish(), "packer");
    for (Item* item : open) {
        auto* asset = all->Load<engine::Asset>(item->path);
        if (!asset) continue;
        // The cast yields the address of the whole object, which can differ from that of its Asset
        // part.
        item->Class()->pack(dynamic_cast<void*>(asset));
        item->data = engine::WriteFields(*asset);
        checker.Check(*item);
    }
    all->Close(true);
}

} // namespace packer

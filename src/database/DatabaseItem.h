#pragma once

#include "core/types/EngineTypes.h"
#include "engine/object/Asset.h"

namespace Vask {

/// Base of all content records. Records name one another by their GUIDs, see Database::FindItem.
class DatabaseItem : public engine::Asset {
public:
    bool locked = false;            // only for editing content; the game ignores it
    std::string DBItemID;           // the record's GUID; a new record has a fresh one
    std::string DBItemName;
    std::string DBItemSubFolder;

    DatabaseItem();

    static std::string GenerateDBItemID();

    /// Sets the ID to the asset's GUID. If the record has no name or subfolder, takes them from the asset's path.
    void OnAfterDeserialize();
};

} // namespace Vask

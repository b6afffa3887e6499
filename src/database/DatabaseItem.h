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

    /// Takes the ID from the asset's GUID, and name and subfolder from its path unless content gives them.
    void OnAfterDeserialize();
};

} // namespace Vask

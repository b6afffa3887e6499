#pragma once

#include "core/types/EngineTypes.h"
#include "engine/object/Asset.h"

namespace Vask {

/// Base of all content records. Records name one another by their GUIDs, see Database::FindItem.
class DatabaseItem : public engine::Asset {
public:
    bool locked = false;            // for those who edit content
    std::string DBItemID;           // its GUID; a new record has a fresh one
    std::string DBItemName;
    std::string DBItemSubFolder;

    DatabaseItem();

    static std::string GenerateDBItemID();

    /// What content does not say stands in the asset's own GUID and path.
    void OnAfterDeserialize();
};

} // namespace Vask

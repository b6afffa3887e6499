/*
 * Keeps the first GlobalData record of the database at hand, or null if there is none, whatever
 * the level.
 */
#include "level/EventDataPreloader.h"

#include "database/Database.h"
#include "database/GlobalData.h"
#include "database/LevelData.h"
#include "engine/object/Fields.h"

namespace Vask {

FIELDS(EventDataPreloader, UpdateBaseMono)

void EventDataPreloader::Initialize(Ref<LevelData>) {
    const auto all = Database::FindItems<GlobalData>();
    globalData = all.empty() ? nullptr : all.front();
}

} // namespace Vask

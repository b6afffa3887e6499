#include "frontend/skins/CampaignSpriteDictionary.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(CampaignSpriteDictionary, engine::Asset)

} // namespace Vask

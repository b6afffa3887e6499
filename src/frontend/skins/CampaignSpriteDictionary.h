#pragma once

#include "engine/object/Asset.h"

namespace Vask {

/// Pictures and materials that the front end exchanges with the campaign.
class CampaignSpriteDictionary : public engine::Asset {};

} // namespace Vask

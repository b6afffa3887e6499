#include "frontend/skins/CampaignSwappers.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(CampaignSpriteSwapper, Component)
FIELDS(CampaignTextSwapper, Component)
FIELDS(CampaignParticleSwapper, Component)

} // namespace Vask

#pragma once

#include "core/types/ComponentTypes.h"
#include "core/types/CoreTypes.h"

namespace Vask {

class CampaignSpriteDictionary;

/// Shows the campaign's own picture. The first campaign has those that content gives.
class CampaignSpriteSwapper : public Component {
public:
    void SetupSprite(CampaignSpriteDictionary& /*dictionary*/, CampaignFaction /*campaign*/) {}
};

/// Gives a text the campaign's colours.
class CampaignTextSwapper : public Component {
public:
    void SetupText(CampaignFaction /*campaign*/) {}
};

/// Gives an effect the campaign's colours and materials.
class CampaignParticleSwapper : public Component {
public:
    void SetupParticleSystem(CampaignFaction /*campaign*/) {}
    void SetupMaterial(CampaignSpriteDictionary& /*dictionary*/, CampaignFaction /*campaign*/) {}
};

} // namespace Vask

#pragma once

#include "core/types/CoreTypes.h"

namespace Vask {

class OptionsValueContainer;
struct SaveProfile;

/// Null as long as no profile is selected.
SaveProfile* CurrentProfile();
OptionsValueContainer* CurrentOptions();
CampaignFaction CurrentCampaign();
GameDifficulty CurrentDifficulty();

} // namespace Vask

#pragma once

#include "core/types/CoreTypes.h"

namespace Vask {

class OptionsValueContainer;
struct SaveProfile;

// Without a selected profile, the first two return null, the others ALLIES and NORMAL.
SaveProfile* CurrentProfile();
OptionsValueContainer* CurrentOptions();
CampaignFaction CurrentCampaign();
GameDifficulty CurrentDifficulty();

} // namespace Vask

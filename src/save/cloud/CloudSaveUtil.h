#pragma once

#include "core/types/CoreTypes.h"
#include "save/cloud/CloudSave.h"

namespace Vask {

struct SaveProfile;

/// The summary by which a player tells two saves apart.
namespace CloudSaveUtil {

inline constexpr std::string_view PLAYTIME = "Playtime", LEVEL = "Level", LEVEL_PERCENTAGE = "Level_Percentage", UPGRADE_COINS = "Upgrade_Coins",
                                  EASY_MEDALS = "Easy_Medals", NORMAL_MEDALS = "Normal_Medals", GOLD_MEDALS = "Hard_Medals";

/// Returns the summary's key for a value of one side, such as "ALLIES_Level". PLAYTIME stays as it is, as it counts for both.
std::string GetFactionKey(CampaignFaction faction, std::string_view key);
/// Returns a profile's summary, with zeros for a side that it does not have.
CloudSave::MetaData GenerateMetaSavegame(const SaveProfile& profile);

} // namespace CloudSaveUtil
} // namespace Vask

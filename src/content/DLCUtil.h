#pragma once

#include "core/types/ContentTypes.h"

#include <string>
#include <string_view>
#include <vector>

namespace Vask {

/// Names and folders of the base game and its DLCs. Calls with a DLC that does not exist throw.
namespace DLCUtil {

/// Returns the DLCs in the order of their values.
const std::vector<DLC>& DLCs(bool includeBaseGame);
bool IsDLCInstalled(DLC dlc, DLCInstallationType installationType = DLCInstallationType::ANY);

const std::string& DLCName(DLC dlc);            // such as "AxisCampaign"; the names of its bundles begin with it in lower case
const std::string& DLCDisplayName(DLC dlc);
const std::string& DLCAssetPath(DLC dlc);       // such as "Assets/DLC/AxisCampaign"
const std::string& DLCResourcePath(DLC dlc);    // such as "Assets/DLC/AxisCampaign/Resource"

/// Returns the path of the folder with the DLC's bundles, or an empty text if the DLC is not installed. PREINSTALLED
/// always gives a path.
std::string DLCStreamingAssetsPath(DLC dlc, DLCInstallationType installationType = DLCInstallationType::ANY);
/// The folder of all content that comes with the game.
const std::string& StreamingAssetsPath();

std::string ResourceToAssetPath(std::string_view resourcePath, DLC dlc);
/// Returns the path below the resource folder, without ".prefab" or ".asset", such as "Database/WeaponData/FlakGun".
std::string AssetToResourcePath(std::string_view assetPath);

} // namespace DLCUtil

/// What the store calls a DLC, and whether it comes with the game.
namespace DLCStoreMapping {

const std::string& GetDlcIdentifier(DLC dlc);
bool IsDlcPreinstalled(DLC dlc);
/// Makes the DLC count as not installed until the game is closed.
void LeaveOut(DLC dlc);
bool IsLeftOut(DLC dlc);
/// Leaves out every preinstalled DLC whose folder is missing or empty.
void LeaveOutMissing();

} // namespace DLCStoreMapping

} // namespace Vask

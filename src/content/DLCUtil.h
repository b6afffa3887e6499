#pragma once

#include "core/types/ContentTypes.h"

#include <string>
#include <string_view>
#include <vector>

namespace Vask {

/// The contents that the game knows, the base game being one of them: their names and where their files lie.
/// A number that is no content throws.
namespace DLCUtil {

/// In the order of their values.
const std::vector<DLC>& DLCs(bool includeBaseGame);
bool IsDLCInstalled(DLC dlc, DLCInstallationType installationType = DLCInstallationType::ANY);

const std::string& DLCName(DLC dlc);            // "AxisCampaign"; bundles begin with it in lower case
const std::string& DLCDisplayName(DLC dlc);
const std::string& DLCAssetPath(DLC dlc);       // "Assets/DLC/AxisCampaign"
const std::string& DLCResourcePath(DLC dlc);    // "Assets/DLC/AxisCampaign/Resource"

/// The folder of the content's bundles; empty while it is not installed in this way.
std::string DLCStreamingAssetsPath(DLC dlc, DLCInstallationType installationType = DLCInstallationType::ANY);
/// Where the files lie that come with the game.
const std::string& StreamingAssetsPath();

std::string ResourceToAssetPath(std::string_view resourcePath, DLC dlc);
/// The short path, without folder and ending.
std::string AssetToResourcePath(std::string_view assetPath);

} // namespace DLCUtil

/// What the store calls a content, and whether it comes with the game.
namespace DLCStoreMapping {

const std::string& GetDlcIdentifier(DLC dlc);
bool IsDlcPreinstalled(DLC dlc);
/// This copy of the game goes without it, as if it were not installed.
void LeaveOut(DLC dlc);
bool IsLeftOut(DLC dlc);
/// The same for each whose folder is not there.
void LeaveOutMissing();

} // namespace DLCStoreMapping

} // namespace Vask

#pragma once

#include <memory>
#include <string>

namespace Vask {

struct SaveProfile;

/// Reads saves of the game's previous version, whose save file has the same name but contains a binary object stream.
namespace VOldUpdater {

bool IsOldSaveData(std::string_view saveData);
/// Returns null, and the reason, if the data cannot be read.
std::shared_ptr<SaveProfile> UpgradeSaveData(std::string_view oldData, std::string& reason);

} // namespace VOldUpdater
} // namespace Vask

#pragma once

#include "engine/app/Display.h"

#include <string>
#include <vector>

namespace Vask {

/// The resolution and window mode that the player has chosen. They can differ from those in use until they are applied.
namespace ResolutionInfo {

using Resolution = engine::Display::Size;

struct Settings {
    Resolution resolution;
    engine::WindowMode mode = engine::WindowMode::WINDOWED;
    bool operator==(const Settings&) const = default;
};

/// 16:9, and at least 640 pixels wide.
bool IsLegalResolution(Resolution resolution);
/// "1920 x 1080"
std::string TextOf(Resolution resolution);

/// Keeps the legal ones of the sizes that the display offers. Runs by itself when the settings are first used. If the current
/// size is illegal, applies the next smaller legal one.
void Initialize(std::vector<Resolution> offered);
/// The legal ones, from small to large.
const std::vector<Resolution>& AvailableResolutions();
/// The player's choice. The options write into it.
Settings& Chosen();
/// Forgets a choice that was never applied.
void ChooseCurrent();
bool IsDirty();

/// Puts the chosen settings into effect. Takes a second, even if the options close meanwhile.
void ApplySettings();
void RevertSettings();
/// Stores the chosen settings. At the next start RestoreKept applies them.
void KeepSettings();
void RestoreKept();

} // namespace ResolutionInfo

} // namespace Vask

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

/// Whether the size is 16:9, and at least 640 pixels wide.
bool IsLegalResolution(Resolution resolution);
/// Returns a text like "1920 x 1080".
std::string TextOf(Resolution resolution);

/// Stores which of the `offered` sizes are legal. If the current size is not, applies the next smaller legal one. Without this
/// call, the sizes of the display are offered when the settings are first used.
void Initialize(std::vector<Resolution> offered);
/// Returns the legal sizes, from small to large.
const std::vector<Resolution>& AvailableResolutions();
/// Returns the player's choice, into which the options write.
Settings& Chosen();
/// Forgets a choice that was never applied.
void ChooseCurrent();
bool IsDirty();

/// Puts the chosen settings into effect. This takes a second, and goes on if the options close meanwhile.
void ApplySettings();
void RevertSettings();
/// Stores the chosen settings. At the next start RestoreKept applies them.
void KeepSettings();
void RestoreKept();

} // namespace ResolutionInfo

} // namespace Vask

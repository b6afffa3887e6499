#pragma once

#include "engine/app/Display.h"

#include <string>
#include <vector>

namespace Vask {

/// The size and window mode that the player has chosen, apart from those that the screen has, and the way back.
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

/// With what the display offers; the first question does it by itself. A picture of another shape gets the next smaller size.
void Initialize(std::vector<Resolution> offered);
/// The legal ones, from small to large.
const std::vector<Resolution>& AvailableResolutions();
/// The options write it.
Settings& Chosen();
/// Forgets a choice that was never applied.
void ChooseCurrent();
bool IsDirty();

/// It takes a second, and outlives the options.
void ApplySettings();
void RevertSettings();
/// What is chosen is there again at the next start, by RestoreKept.
void KeepSettings();
void RestoreKept();

} // namespace ResolutionInfo

} // namespace Vask

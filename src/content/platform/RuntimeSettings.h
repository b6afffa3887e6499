#pragma once

#include "content/platform/IPlatform.h"

namespace Vask {

namespace RuntimeSettings {

/// The system that this build is made for.
const IPlatform& Platform();

} // namespace RuntimeSettings

namespace RuntimeSettingsAndroid {

inline constexpr bool UseGooglePlayServices = true;
inline constexpr int MainObbFileVersion = 20425;        // as the build's revision
inline constexpr int PatchObbFileVersion = -1;          // there is none

} // namespace RuntimeSettingsAndroid

} // namespace Vask

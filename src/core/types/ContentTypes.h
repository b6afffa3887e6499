#pragma once

#include "engine/object/Enum.h"

namespace Vask {

ENUM(DLC, BASE_GAME, AXIS_DLC, AIRCRAFTPACK01 = 3)

/// How a DLC was installed.
ENUM(DLCInstallationType, ANY, PREINSTALLED, DOWNLOADED)

ENUM(DlcInstallState, UNKNOWN = -1, NOT_INSTALLED, DOWNLOADING, INSTALLED)

ENUM(DlcLoadState, UNKNOWN = -1, NOT_LOADED, LOADED, LOADING, UNLOADING)

/// Whether a bundle stays open until it is unloaded by hand, or as long as something needs it.
ENUM(AssetBundleLifecycleMode, MANUAL, REFERENCE_COUNTED)

ENUM(MediaType, IMAGE, VIDEO)

} // namespace Vask

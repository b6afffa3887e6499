#pragma once

#include "engine/object/Enum.h"

namespace Vask {

ENUM(DLC, BASE_GAME, AXIS_DLC, AIRCRAFTPACK01 = 3)

/// How a DLC was installed.
ENUM(DLCInstallationType, ANY, PREINSTALLED, DOWNLOADED)

ENUM(DlcInstallState, UNKNOWN = -1, NOT_INSTALLED, DOWNLOADING, INSTALLED)

ENUM(DlcLoadState, UNKNOWN = -1, NOT_LOADED, LOADED, LOADING, UNLOADING)

/// How long a bundle stays open. MANUAL: until UnloadAssetBundle is called for it, or longer while something needs it.
/// REFERENCE_COUNTED: until UnloadAssetBundle is called for another bundle while nothing needs this one.
ENUM(AssetBundleLifecycleMode, MANUAL, REFERENCE_COUNTED)

ENUM(MediaType, IMAGE, VIDEO)

} // namespace Vask

#pragma once

#include "frontend/widgets/CanvasManager.h"

namespace Vask {

/// The copy of the profile in the cloud. So far it is empty.
class CloudSaveScreenManager : public CanvasManager {
public:
    void Download() {}
    void Upload() {}
};

} // namespace Vask

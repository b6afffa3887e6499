#pragma once

#include "input/pads/GamePadController.h"

#include <vector>

namespace engine {
class Pad;
}

namespace Vask {

class GamePadDeviceMapped;

/// The pads that are connected to the computer, phone or tablet on which the game runs. They come and go only in Update, so that
/// loops over them are safe.
class GamePadControllerMapped final : public GamePadController {
public:
    GamePadControllerMapped();

    void Update() override;

private:
    void OnDeviceAttached(engine::Pad* device) { additions.push_back(device); }
    void OnDeviceDetached(engine::Pad* device);
    GamePadDeviceMapped* GetGamePadDevice(const engine::Pad* device) const;

    void Rebind();
    void RemoveDevice(const engine::Pad* device);
    void AddNewDevice(engine::Pad* device);

    // What has happened since the last update, in order.
    std::vector<engine::Pad*> additions;
    std::vector<engine::Pad*> removals;             // only pads that have a slot
};

} // namespace Vask

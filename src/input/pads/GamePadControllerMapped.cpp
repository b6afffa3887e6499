#include "input/pads/GamePadControllerMapped.h"

#include "engine/base/Log.h"
#include "engine/input/Pad.h"
#include "input/pads/GamePadDeviceMapped.h"

#include <algorithm>

namespace Vask {

GamePadControllerMapped::GamePadControllerMapped() : additions(engine::Pad::All()) {
    engine::Pad::attached.Add(this, &GamePadControllerMapped::OnDeviceAttached);
    engine::Pad::detached.Add(this, &GamePadControllerMapped::OnDeviceDetached);
}

void GamePadControllerMapped::OnDeviceDetached(engine::Pad* device) {
    if (GetGamePadDevice(device)) removals.push_back(device);
    else std::erase(additions, device);
}

void GamePadControllerMapped::Update() {
    GamePadController::Update();
    if (!removals.empty() && additions.size() > removals.size()) Rebind();
    for (const engine::Pad* device : removals) RemoveDevice(device);
    removals.clear();
    for (engine::Pad* device : additions) AddNewDevice(device);
    additions.clear();
}

// Called if pads were unplugged since the last update, and even more were plugged in. Puts a new pad into the game for each
// unplugged one, without raising events. The new pads take the first slots. Pads that had these slots and are still plugged in
// move to the slots of the unplugged ones.
void GamePadControllerMapped::Rebind() {
    std::vector<engine::Pad*> waiting(additions.begin(), additions.begin() + std::ptrdiff_t(removals.size()));
    additions.erase(additions.begin(), additions.begin() + std::ptrdiff_t(removals.size()));
    std::size_t next = 0;
    for (const Pad& pad : GetGamePads()) {
        auto* mapped = dynamic_cast<GamePadDeviceMapped*>(pad.get());
        if (!mapped) continue;
        const bool hasLeft = std::ranges::count(removals, mapped->device) > 0;
        if (next >= removals.size() && !hasLeft) continue;
        engine::Pad* former = std::exchange(mapped->device, waiting[next++]);
        if (!hasLeft) waiting.push_back(former);
    }
    removals.clear();
}

GamePadDeviceMapped* GamePadControllerMapped::GetGamePadDevice(const engine::Pad* device) const {
    for (const Pad& pad : GetGamePads())
        if (auto* mapped = dynamic_cast<GamePadDeviceMapped*>(pad.get()); mapped && mapped->device == device) return mapped;
    return nullptr;
}

void GamePadControllerMapped::RemoveDevice(const engine::Pad* device) {
    const Pad pad = std::exchange(gamePads[std::size_t(GetGamePadDevice(device)->Index())], nullptr);
    (*GamePadDisconnected)(pad);
    engine::LogInfo("Disconnected");
}

void GamePadControllerMapped::AddNewDevice(engine::Pad* device) {
    const auto slot = std::ranges::find(gamePads, nullptr);
    if (slot == gamePads.end()) return;
    *slot = std::make_shared<GamePadDeviceMapped>(int(slot - gamePads.begin()), device);
    (*GamePadConnected)(Pad(*slot));
}

} // namespace Vask

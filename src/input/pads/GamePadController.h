#pragma once

#include "engine/base/Static.h"
#include "engine/object/Event.h"
#include "input/pads/GamePadDevice.h"

#include <array>
#include <memory>
#include <ranges>

namespace Vask {

/// The game's pads: up to four, each in a slot of its own.
class GamePadController : public engine::Living {
public:
    using Pad = std::shared_ptr<GamePadDevice>;
    static constexpr int MAX_GAMEPADS = 4;

    std::array<Pad, MAX_GAMEPADS> gamePads;         // by slot; null where there is none

    /// Raised when a pad has taken its slot, or has left it.
    static inline engine::Static<engine::Event<const Pad&>> GamePadConnected, GamePadDisconnected;

    /// Null for an empty slot, and for an index out of range.
    Pad GetGamePad(int index) const { return index >= 0 && index < MAX_GAMEPADS ? gamePads[std::size_t(index)] : nullptr; }
    /// Returns all pads in the order of their slots.
    auto GetGamePads() const {
        return gamePads | std::views::filter([](const Pad& pad) { return pad != nullptr; });
    }
    /// Returns the pads that nobody plays with.
    auto GetUnusedGamePads() const {
        return gamePads | std::views::filter([](const Pad& pad) { return pad && !pad->InUse; });
    }

    /// Exchanges the slots of this pad and the first one.
    void MakeFirst(const Pad& pad);

    /// Once a frame: tells every pad how to rumble.
    virtual void Update();
};

} // namespace Vask

#pragma once

#include "core/types/ComponentTypes.h"

namespace Vask {

class VaskTimeInformation;

/// Stretches a barrel out and back. Each move begins at the barrel's current length.
class ExtendGunBarrel : public Component {
public:
    enum class ExtendState : std::uint8_t { INACTIVE, EXTEND, RETRACT };

    Ref<SceneObject> barrel;
    float finalExtension = 1, initialExtension = 0;         // the barrel's y scale
    float extensionTime = 0.5f;                             // seconds
    ExtendState state = ExtendState::INACTIVE;

    void Extend(const VaskTimeInformation* clock) { Begin(ExtendState::EXTEND, clock); }
    void Retract(const VaskTimeInformation* clock) { Begin(ExtendState::RETRACT, clock); }

    void OnCreate() override;
    void Tick() override;

private:
    void Begin(ExtendState move, const VaskTimeInformation* clock);

    const VaskTimeInformation* timeRef = nullptr;
    float extensionTimer = 0, startExtension = 0;
};

} // namespace Vask

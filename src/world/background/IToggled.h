#pragma once

namespace Vask {

/// Something on the map that becomes active and inactive as the view passes.
class IToggled {
public:
    virtual ~IToggled() = default;

    virtual void Activate() = 0;
    /// Takes the object out of play, and with `disableGraphic` out of sight.
    virtual void Deactivate(bool disableGraphic) = 0;
    /// Ends the object's part in a mission, and with `includeFx` stops the object's particle effect.
    virtual void RemoveMissionProperty(bool includeFx) = 0;
};

} // namespace Vask

#pragma once

namespace Vask {

/// What stands on the map and is switched on and off as the picture passes.
class IToggled {
public:
    virtual ~IToggled() = default;

    virtual void Activate() = 0;
    /// Out of play, and with `disableGraphic` out of sight.
    virtual void Deactivate(bool disableGraphic) = 0;
    /// No mission counts it any more.
    virtual void RemoveMissionProperty(bool includeFx) = 0;
};

} // namespace Vask

#pragma once

#include "core/types/ComponentTypes.h"
#include "engine/object/Enum.h"

namespace Vask {

ENUM(MobileOS, IOS, ANDROID)

/// Gives its object one scale on phones and another on tablets.
class TabletScaler : public Component {
public:
    Vec3 mobileScale{1};
    Vec3 tabletScale{1};

    void OnCreate() override;
};

/// Sets its object's scale like TabletScaler, but later: in the first frame, after other components have set the object up.
class MobileScaler : public Component {
public:
    Vec3 TabletScale{1};
    Vec3 PhoneScale{1};

    void OnFirstTick() override;
};

/// For an object that is meant for a single operating system, `m_OS`. The game counts as an Android game on every device, so
/// objects for ANDROID stay active, and those for IOS are deactivated.
class MobileOsSpecific : public Component {
public:
    MobileOS m_OS = MobileOS::IOS;

    void OnCreate() override;
};

/// Moves its object to the right, so that a notch at the display's left edge does not cover it.
class NotchMover : public Component {
public:
    /// Returns how far to the right a widget has to move to clear the notch, in canvas units.
    static float Inset(const SceneObject& widget);

    void OnCreate() override;
};

} // namespace Vask

#pragma once

#include "core/types/ComponentTypes.h"
#include "core/types/SaveTypes.h"
#include "hud/devices/HardwareProfile.h"

namespace Vask {

/// A value for each kind of device. 4:3 tablets and television sets take `landscape`, unless their own value overwrites it.
template<class Value>
struct UIAdjustment {
    bool useAdjuster = false;
    Value portrait, landscape;
    bool overwriteIpad = false;
    Value ipad;
    bool overwriteTv = false;
    Value tv;

    UIAdjustment(Value value = {}) : portrait(value), landscape(value), ipad(value), tv(value) {}
    const Value& For(AspectType aspect) const {
        if (aspect == AspectType::PORTRAIT) return portrait;
        if (aspect == AspectType::LANDSCAPE_4_3 && overwriteIpad) return ipad;
        if (aspect == AspectType::LANDSCAPE_TV && overwriteTv) return tv;
        return landscape;
    }
};

struct UIAdjustPosition : UIAdjustment<Vec2> {};                // the anchored position, in canvas units
struct UIAdjustRotation : UIAdjustment<Vec3> {};                // degrees
struct UIAdjustScaling : UIAdjustment<Vec3> {
    UIAdjustScaling() : UIAdjustment(Vec3(1)) {}
};
struct UIAdjustAnchor : UIAdjustment<Vec2> {                    // one point for both anchors and the pivot
    UIAdjustAnchor() : UIAdjustment(Vec2(0.5f)) {}
};
struct UIAdjustTextSize : UIAdjustment<float> {                 // factors for the original sizes
    UIAdjustTextSize() : UIAdjustment(1.0f) {}
    int originalFontSize = 1, originalMinSize = 1, originalMaxSize = 1;
};

/// Shows the widget only on devices of one of these types.
struct UIAdjustDependency {
    bool useAdjuster = false;
    std::vector<VersionType> versionTypes;
};

/// Shows the widget only in this version of the game, and there even on devices that the UIAdjustDependency leaves out.
struct UIAdjustGameplayDependency {
    bool useAdjuster = false;
    GameplayVersion gamePlayVersion = GameplayVersion::MOBILE_VERSION;
};

/// Says where a widget stands, how large it is, and whether it is shown, for each kind of device.
class UIAdjuster : public Component {
public:
    UIAdjustPosition uiAdjustPosition;
    UIAdjustRotation uiAdjustRotation;
    UIAdjustScaling uiAdjustScaling;
    UIAdjustTextSize uiAdjustText;
    UIAdjustDependency uiAdjustDependency;
    UIAdjustGameplayDependency uiAdjustGameplayDependency;
    UIAdjustAnchor uiAdjustAnchor;

    void Adjust(AspectType aspect) const;

private:
    void AdjustText(AspectType aspect) const;
};

} // namespace Vask

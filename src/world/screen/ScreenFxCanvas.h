#pragma once

#include "core/types/ComponentTypes.h"

#include <vector>

namespace Vask {

/// Of tints: the highest one shows.
ENUM(ScreenFxPriority, LOW = 100, MIDDLE = 200, HIGH = 300)

/// Effects that fill the screen between the battle and the interface.
class ScreenFxCanvas : public Component {
public:
    /// Tints the background within `lerpTime` seconds; for ever with a negative `removeTime`. Its id is never 0.
    int ColorizeFXBackground(ScreenFxPriority priority, float lerpTime, float removeTime, Color color);
    /// At once. False when there is no such tint.
    bool EndColorizeFXBackground(int colorizationID) { return std::erase(tints, colorizationID) > 0; }
    /// Takes a copy of an effect and returns it, switched off until it is shown. Null for null.
    SceneObject* SetFxObject(const SceneObject* fxObject);

private:
    std::vector<int> tints;
    int lastTint = 0;
};

} // namespace Vask

#pragma once

#include "core/types/EngineTypes.h"

namespace engine {
class Sprite;
}

namespace Vask {

/// A skill that a player triggers with a button.
class PilotActiveSkill : public engine::Living {
public:
    /// The button's icon as it is now; and the same without colours. Null for none.
    virtual engine::Sprite* GetCurrentButtonSprite() const { return nullptr; }
    virtual engine::Sprite* GetCurrentButtonSpriteBw() const { return nullptr; }
};

} // namespace Vask

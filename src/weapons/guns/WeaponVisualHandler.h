#pragma once

#include "core/types/ComponentTypes.h"
#include "core/types/UnitTypes.h"

#include <vector>

namespace engine {
class Sprite;
class SpriteRenderer;
}

namespace Vask {

class FrameAnimator;

/// Gives a weapon the pictures of its unit's side, or of the side that an aircraft's record names as `spriteFaction`. Hides the
/// weapon if `isInvisible` is set.
class WeaponVisualHandler : public Component {
public:
    struct WeaponVisualInfo {
        FACTION weaponFaction = FACTION::ALLIES;
        std::vector<Ref<engine::Sprite>> weaponSprites;                 // for the weapon's sprite renderers, in hierarchy order
        std::vector<Ref<engine::Sprite>> weaponFrameAnimationSprites;
    };

    Ref<FrameAnimator> weaponFrameAnimator;
    bool isInvisible = false;
    std::vector<WeaponVisualInfo> weaponVisualInfos;

    void SetSprites(FACTION aircraftFaction);
    void DisableSprites();
};

} // namespace Vask

#pragma once

#include "core/types/ComponentTypes.h"
#include "core/types/WingmanTypes.h"

namespace Vask {

class Wingman;

/// A pilot's weakness, which the level switches on for a while.
class Hindrance : public Component {
public:
    HINDRANCE_TYPE type = HINDRANCE_TYPE::POISONED;
    bool active = false;

    /// That of the wingman's pilot; null for who has none.
    static Hindrance* AddWingmanSpecificHindrance(Wingman& wingman);

    bool GetIsActive() const { return active; }
    bool Is(HINDRANCE_TYPE which) const { return active && type == which; }
    /// The formation closes up as if this pilot's place were free.
    virtual bool blockWingmanAnchorUpdate() const { return active; }
    virtual void DeActivate() { active = false; }
    /// Does nothing for none, and for one that does not hinder.
    static void End(const Ref<Hindrance>& hindrance) {
        if (hindrance && hindrance->GetIsActive()) hindrance->DeActivate();
    }
};

} // namespace Vask

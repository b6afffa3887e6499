#pragma once

#include "core/ComponentTypes.h"
#include "wingmen/WingmanTypes.h"

namespace Vask {

/// A pilot's weakness, which the level switches on for a while.
class Hindrance : public Component {
public:
    HINDRANCE_TYPE type = HINDRANCE_TYPE::POISONED;
    bool active = false;

    bool GetIsActive() const { return active; }
    virtual void DeActivate() { active = false; }
    /// Does nothing for none, and for one that does not hinder.
    static void End(const Ref<Hindrance>& hindrance) {
        if (hindrance && hindrance->GetIsActive()) hindrance->DeActivate();
    }
};

} // namespace Vask

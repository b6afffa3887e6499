#include "bosses/helicopter/Boss_Helicopter.h"
#include "engine/object/Fields.h"

namespace Vask {

/// Stands beside the animator of the helicopter's return, and passes the event of its clip on to the bosses.
class HelicopterAnimatorHelper : public Component {
public:
    std::vector<Ref<Boss_Helicopter>> bossReference;        // the template's boss components, one or more

    void TriggerSingleRotorStart() {
        for (const Ref<Boss_Helicopter>& boss : bossReference)
            if (boss && boss->IsEnabled()) boss->StartSingleRotor();
    }
};
FIELDS(HelicopterAnimatorHelper, Component, bossReference)
METHODS(HelicopterAnimatorHelper, TriggerSingleRotorStart)

} // namespace Vask

#include "bosses/helicopter/Boss_Helicopter.h"
#include "engine/object/Fields.h"

namespace Vask {

/// Beside the animator of the helicopter's return: passes the event of its clip on to the bosses.
class HelicopterAnimatorHelper : public Component {
public:
    std::vector<Ref<Boss_Helicopter>> bossReference;        // one for each difficulty, if there are several

    void TriggerSingleRotorStart() {
        for (const Ref<Boss_Helicopter>& boss : bossReference)
            if (boss && boss->IsEnabled()) boss->StartSingleRotor();
    }
};
FIELDS(HelicopterAnimatorHelper, Component, bossReference)
METHODS(HelicopterAnimatorHelper, TriggerSingleRotorStart)

} // namespace Vask

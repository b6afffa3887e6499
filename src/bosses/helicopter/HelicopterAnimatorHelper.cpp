#include "bosses/helicopter/Boss_Helicopter.h"
#include "engine/object/Fields.h"

namespace Vask {

/// A component of the object whose animator plays the helicopter's return. It passes the event of that clip on to the boss.
class HelicopterAnimatorHelper : public Component {
public:
    /// The template's boss components: a single one, or one for each difficulty, of which only the current one is enabled.
    std::vector<Ref<Boss_Helicopter>> bossReference;

    void TriggerSingleRotorStart() {
        for (const Ref<Boss_Helicopter>& boss : bossReference)
            if (boss && boss->IsEnabled()) boss->StartSingleRotor();
    }
};
FIELDS(HelicopterAnimatorHelper, Component, bossReference)
METHODS(HelicopterAnimatorHelper, TriggerSingleRotorStart)

} // namespace Vask

/*
 * Numbers elements on first request, counting up from 1; 0 marks an unnumbered one.
 */
#include "database/levels/LevelBlockElement.h"

#include "engine/base/Static.h"

namespace Vask {

int ILevelBlockElement::GetInstanceID() const {
    static engine::Static<int> lastNumber = 0;
    if (hashCode == 0) hashCode = ++*lastNumber;
    return hashCode;
}

} // namespace Vask

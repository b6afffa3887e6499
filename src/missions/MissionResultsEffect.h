#pragma once

#include "core/types/ComponentTypes.h"

namespace Vask {

/// The stamp that says whether the mission was solved.
class MissionResultsEffect : public Component {
public:
    /// Once a level. It is not seen until the mission ends.
    void Initialize();
};

} // namespace Vask

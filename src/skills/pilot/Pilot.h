#pragma once

#include "engine/object/Living.h"

namespace Vask {

/// Who flies a friendly aircraft, with the skills they have learned. So far nobody has learned any.
class Pilot : public engine::Living {
public:
    bool skillsBlocked = false;

    void EnableSkills() {}
    void DisableSkills(int /*forcedDeathType*/) {}
};

} // namespace Vask

#pragma once

#include "core/types/EngineTypes.h"

#include <vector>

namespace Vask {

class Wingman;
enum class HINDRANCE_TYPE : std::int32_t;
enum class SkillLabel : std::int32_t;

/// What a skill reports to the statistics when it goes off. A skill sends the same object every time.
struct SkillLogInfo {
    SkillLabel skillLabel{};
    float skillValue = 0;                       // the first of the numbers that the skill's record gives for its rank
    Ref<Wingman> skilledPilot;
    std::vector<Ref<Wingman>> affectedWingmen;  // by its latest trigger
};

/// What a hindrance reports to the statistics when it begins.
struct HindranceLogInfo {
    HINDRANCE_TYPE hindranceType{};
    float hindranceValue = 0;
    Ref<Wingman> pilot;
};

} // namespace Vask

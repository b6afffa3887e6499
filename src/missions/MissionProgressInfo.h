#pragma once

#include <cstdint>
#include <string>

namespace Vask {

/// The progress of a mission, in numbers and as the parts of its label. MissionManager::SetMissionProgress changes only the parts
/// that it uses.
struct MissionProgressInfo {
    enum class ProgressInfoType : std::int32_t { Amount, Percent, Distance, Text };

    ProgressInfoType progressInfoType = ProgressInfoType::Amount;
    float currentValue = 0;         // a count, a distance or, for Percent, a fraction from 0 to 1
    float targetValue = 0;
    std::string labelPrefix, labelProgress1, labelSeparator, labelProgress2, labelSuffix;

    std::string LabelWith(const std::string& value) const { return labelPrefix + value + labelSeparator + labelProgress2 + labelSuffix; }
};

} // namespace Vask

#pragma once

#include "core/Singleton.h"

namespace Vask {

/// Counts the score of a run.
class ScoreCalculator : public Singleton<ScoreCalculator> {
public:
    void Initialize() {}
};

} // namespace Vask

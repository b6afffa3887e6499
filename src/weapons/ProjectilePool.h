#pragma once

#include "core/Singleton.h"

#include <vector>

namespace Vask {

class GroundUnitData;

/// Shots that are made before a level starts and used again and again.
class ProjectilePool : public Singleton<ProjectilePool> {
public:
    void Initialize() {}
    Routine GenerateWingmanProjectilesAsync();
    Routine GeneratePlayerProjectilesAsync();
    void InitializeGroundUnits(const std::vector<GroundUnitData*>& /*levelGroundUnits*/) {}
};

} // namespace Vask

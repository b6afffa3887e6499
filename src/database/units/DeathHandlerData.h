#pragma once

#include "engine/object/Asset.h"

namespace Vask {

/// How an aircraft of some size goes down. The game does not read this record, but the same fields of DeathHandler.
struct DeathHandlerPresetInfo {
    float simpleExplosion = 1;      // weights: how often each of these four ways to die is chosen
    float circling = 0;
    float fallDown = 0;
    float rotating = 0;
    float timeForCrashDownMin = 1;  // seconds
    float timeForCrashDownMax = 2;
    float initialExplosionsTime = 0.2f;
    int initialExplosionsMin = 1;
    int initialExplosionsMax = 2;
    int crashdownExplosionsMin = 1;
    int crashdownExplosionsMax = 3;
    float tiltFactor = 1;
    float finalCrashingSpeed = 3;
    float accelarationFactor = 2;
    float turningSpeed = 666;
    float sizeToEllipseFactor = 2;
    float ellipseHeightFactor = 0.5f;
    float slowDownFactor = 1;
    float finalRotationSpeed = 666;
    float rotationAccelerationFactor = 1;
    float crashDownDurationfactor = 0.5f;
    float finalScaleMin = 0.2f;
    float finalScaleMax = 0.4f;
};

class DeathHandlerData : public engine::Asset {
public:
    using DeathHandlerPresetInfo = Vask::DeathHandlerPresetInfo;

    DeathHandlerPresetInfo m_SmallPreset;
    DeathHandlerPresetInfo m_MediumPreset;
    DeathHandlerPresetInfo m_BigPreset;
    DeathHandlerPresetInfo m_CustomPreset;
};

} // namespace Vask

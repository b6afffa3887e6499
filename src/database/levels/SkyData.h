#pragma once

#include "core/types/EngineTypes.h"
#include "core/types/WorldTypes.h"

#include <vector>

namespace Vask {

/// The clouds of a level at one altitude.
struct CloudLayerSettings {
    ALTITUDE_ENUM m_Altitude = ALTITUDE_ENUM::HIGH;
    float m_InitialDensity = 0;             // 0 to 100
    int m_AnchorCount = 250;                // clouds in a patch of sky (CloudSpace) at full density; the patches overlap
    float m_OrthographicSize = 8;           // about half the height of such a patch, in units
    float m_ParalaxSpeed = 1;               // units a second, on top of the level's scrolling
    float m_PercentageCloudsBig = 20;
    float m_PercentageCloudsMedium = 30;
    float m_PercentageCloudsSmall = 30;
    float m_PercentageCloudsTiny = 20;
    float m_MinAlpha = 0.4f;
    float m_MaxAlpha = 0.9f;
    float m_MinSize = 0.8f;                 // scale of the smallest clouds, in percent: 0.8 is a scale of 0.008
    float m_MaxSize = 1.2f;
    Color m_CloudColor;

    CloudLayerSettings() = default;
    explicit CloudLayerSettings(ALTITUDE_ENUM altitude);
};

/// The light on the ground, which shows the time of day. Aircraft keep their colours.
struct SkyLight {
    float saturation = 1;
    Vec3 rgb{0.5f};                         // 0.5 leaves a colour as it is
    Color sunGlow{0, 0, 0, 0};              // shines over the ground from the upper left
    bool nightLights = false;
};

/// The weather of a level.
struct WeatherData {
    bool useWeather = false;                // if false, there is no weather, whatever the fields below say
    bool useRain = false;
    float rainStrength = 1;
    bool useThunder = false;
    Vec2 thunderRate{1, 10};                // seconds between series of flashes, at least and at most
    Vec2 thunderAmount{1, 4};               // flashes in a series, at least and at most
    bool useSnow = false;
    bool useBlizzard = false;
    float snowStrength = 1;
    Color snowColor;                        // multiplied by the flakes' own colour; a sandstorm is snow in another colour
    bool useStorm = false;
    float stormStrength = 0;
    bool useFog = false;
    float fogDensity = 1;
    std::vector<Color> fogColors{{1, 1, 1, 0.25f}, {1, 1, 1, 0.25f}};       // each fog cloud has a colour between these two
};

} // namespace Vask

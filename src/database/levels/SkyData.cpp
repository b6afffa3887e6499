/*
 * Lists the stored fields of clouds, light and weather, and gives each cloud layer starting values
 * that suit its altitude.
 */
#include "database/levels/SkyData.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(CloudLayerSettings, void, m_Altitude, m_InitialDensity, m_AnchorCount, m_OrthographicSize, m_ParalaxSpeed,
       m_PercentageCloudsBig, m_PercentageCloudsMedium, m_PercentageCloudsSmall, m_PercentageCloudsTiny, m_MinAlpha,
       m_MaxAlpha, m_MinSize, m_MaxSize, m_CloudColor)
FIELDS(SkyLight, void, saturation, rgb, sunGlow, nightLights)
FIELDS(WeatherData, void, useWeather, useRain, rainStrength, useThunder, thunderRate, thunderAmount, useSnow,
       useBlizzard, snowStrength, snowColor, useStorm, stormStrength, useFog, fogDensity, fogColors)

CloudLayerSettings::CloudLayerSettings(ALTITUDE_ENUM altitude) : m_Altitude(altitude) {
    // HIGH keeps the member defaults, 250 anchors and size 8. The comma joins both assignments
    // into one statement, so both depend on the condition.
    if (altitude == ALTITUDE_ENUM::MIDDLE) m_AnchorCount = 200, m_OrthographicSize = 5.6f;
    if (altitude == ALTITUDE_ENUM::LOW) m_AnchorCount = 100, m_OrthographicSize = 4;
}

} // namespace Vask

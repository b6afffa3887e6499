#pragma once

#include "core/update/InitializableBehaviour.h"
#include "database/levels/SkyData.h"
#include "engine/object/Event.h"
#include "engine/sound/PlayedSound.h"
#include "world/weather/FogBanks.h"
#include "world/weather/Precipitation.h"
#include "world/weather/Thunder.h"

#include <optional>

namespace engine {
class SpriteRenderer;
class Template;
}

namespace Vask {

enum class SoundFxLabel : std::int32_t;

/// The weather of a level, as its record has it: rain or snow, a storm that drives them, thunder and fog. Times are seconds.
class WeatherManager : public InitializableBehaviour<> {
public:
    Ref<engine::Template> rainPrefab, fogPrefab;
    Ref<engine::Template> snowPrefab;                   // with the children "SnowFx" and "SnowFxBlizzard"
    Ref<engine::SpriteRenderer> weatherBackground;      // the flash of thunder
    Color thunderColor;
    Vec2 thunderAlphaMinMax{0.25f, 0.75f};

    /// Raised when a change by ModifyWeather is complete, which is at once while the weather is off.
    engine::Event<> onWeatherChanged;

    /// Fades rain and snow in or out within a second, and their sound within `toggleTime`. If that is 0, they vanish at once, but
    /// still fade in. Hiding them without `withSound` leaves the sound on. There is no thunder until they are fully shown.
    void ToggleWeather(bool show, float toggleTime, bool withSound);
    /// Changes the weather within `duration` seconds to `newMod` times the strength in its template. The current strength does
    /// not matter. For thunder, `newMod` multiplies the pauses. Weather that the level lacks does not begin.
    ///
    /// `absolute`, a misleading name, first divides `newMod` by the strength in the level's record: if that is 0.5, 0.1 gives 0.2
    /// times the template's strength. Pass false for `changeColor`, because only the function below takes the new colour.
    void ModifyWeather(WeatherType weatherType, float newMod, float duration, bool changeColor, bool absolute);
    /// The same, and fades snow or fog to `newColor`. Rain keeps its colour.
    void ModifyWeather(WeatherType weatherType, float newMod, Color newColor, float duration, bool absoluteValue);
    /// Turns rain, snow and thunder off for good: no skill brings them back. Fog stays.
    void TurnOff();
    /// Turns thunder off for good. Does nothing for other types.
    void TurnOffbyType(WeatherType weatherType);
    /// Fits the fog to a new speed of the ground within `duration` seconds.
    void UpdateFogSpeed(float newSpeed, float duration) { fog.ChangeSpeed(newSpeed, duration); }
    void SetFogSpeed(int particleIndex, Vec2 speedValues) const { fog.SetSpeed(std::size_t(particleIndex), speedValues); }
    /// With `stop`, drops and flakes stand still in the air, without a sound.
    void SetTime(bool stop);

    void Tick() override;
    void OnTeardown() override;

protected:
    Routine InitializeInternalAsync() override;

private:
    struct Change {
        WeatherType type = WeatherType::RAIN;
        float value = 1;
        bool changesColor = false;
        float duration = 0;
        float timer = 0;
    };

    void SetUpPrecipitation();
    void SetUpFog();
    float InitialStrength(WeatherType weatherType) const;
    void UpdateChange(float step);
    void ModifyWeatherValues(float progress);
    void FinishChange();
    void UpdateThunder(float step);
    void ShowFlash(float alpha) const;
    void UpdateToggle();
    void Disable();

    void UpdateSound(float step, bool isLevelOver);
    void ChooseRainSound(float strength);
    void StartSound();
    void FadeSoundTo(float part, float seconds) const;

    WeatherData weather;                // a copy, because the next flight needs the record unchanged
    Precipitation precipitation;
    FogBanks fog;
    Thunder thunder;

    bool systemEnabled = false;
    bool visibility = true;
    float toggleTimer = 1;              // below 1 while the weather fades in or out
    std::optional<Change> change;
    Color weatherNewColor;

    std::optional<SoundFxLabel> weatherSoundLabel;
    engine::PlayedSound weatherFxSound;
    float weatherFxSoundDelayTimer = 3.5f;
    bool isSoundDue = false;
    bool isSoundLooping = false;
    bool soundStopped = false;
};

} // namespace Vask

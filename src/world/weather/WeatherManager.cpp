/*
 * Runs the weather of a level from its own copy of the record. Initialization builds the particle
 * effects and sets systemEnabled, without which Tick does nothing. Tick then advances the sound, a
 * pending change, thunder, the fade in or out and the fog. ModifyWeather stores its request in
 * `change`, which UpdateChange plays out over the next ticks and FinishChange completes. While the
 * weather is disabled no tick would do this, so the change is completed at once.
 */
#include "world/weather/WeatherManager.h"

#include "audio/SoundFxHandler.h"
#include "audio/Sounds.h"
#include "core/time/VaskTime.h"
#include "core/types/SoundFxLabel.h"
#include "database/levels/LevelData.h"
#include "engine/content/Template.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Fields.h"
#include "engine/sound/Sound.h"
#include "engine/sound/SoundBus.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "frontend/popups/PopupManager.h"
#include "world/camera/CameraSystem.h"
#include "world/layers/VisibilityManager.h"
#include "world/screen/ScreenEffects.h"
#include "world/screen/ScreenFxCanvas.h"

#include <algorithm>

namespace Vask {

FIELDS(WeatherManager, InitializableBehaviourBase, rainPrefab, snowPrefab, fogPrefab, weatherBackground, thunderColor, thunderAlphaMinMax)

Routine WeatherManager::InitializeInternalAsync() {
    ShowFlash(0);
    const Ref<LevelData> level = GameController::Instance()->currentLevelData;
    if (!level || !level->weatherData.useWeather) co_return;
    weather = level->weatherData;
    if (Ref sounds = SoundFxHandler::Instance()) co_await sounds->LoadSoundGroup(SoundGroup::WEATHER, false);

    SetUpPrecipitation();
    SetUpFog();
    thunder.pauseMinMax = weather.thunderRate;
    // The first series waits for the upper end of the range. Later pauses are drawn at random.
    thunder.pause = weather.thunderRate.y;
    thunder.flashesMinMax = weather.thunderAmount;
    thunder.alphaMinMax = thunderAlphaMinMax;
    if (weather.useRain) ChooseRainSound(weather.rainStrength);
    // Comes after the rain, so that the blizzard's sound wins if a level has both.
    if (weather.useSnow && weather.useStorm) weatherSoundLabel = SoundFxLabel::WeatherBlizzard;
    isSoundDue = weatherSoundLabel.has_value();
    systemEnabled = true;
}

void WeatherManager::SetUpPrecipitation() {
    SceneObject* effect = nullptr;
    // Snow takes precedence if the level has both. The effect is then one child of the template,
    // so switching the precipitation on or off affects that child alone.
    if (weather.useSnow && snowPrefab) effect = engine::Instantiate(snowPrefab->Root(), object)->Find(weather.useBlizzard ? "SnowFxBlizzard" : "SnowFx");
    else if (weather.useRain && rainPrefab) effect = engine::Instantiate(rainPrefab->Root(), object);
    if (!effect) return;
    Ref players = VisibilityManager::Instance();
    precipitation = Precipitation(*effect, weather.useSnow ? weather.snowColor : Color(), players ? players->GetWeatherAlphaMod() : 1);
    precipitation.SetStrength(weather.useRain ? weather.rainStrength : weather.snowStrength);
    // Without a storm, the factor 0 also removes the wind that the template has.
    precipitation.SetStorm(weather.useStorm ? weather.stormStrength : 0);
    // Comes last, so that the particles run ahead with the level's strength and wind.
    precipitation.Begin();
}

void WeatherManager::SetUpFog() {
    if (!weather.useFog || !fogPrefab) return;
    Ref camera = CameraSystem::Instance();
    const float scrollSpeed = camera ? camera->GetLevelScrollSpeed() : 0;
    SceneObject* effect = engine::Instantiate(fogPrefab->Root(), object);
    effect->name = "Fog";
    effect->SetLocalPosition({0, scrollSpeed, 0});
    fog = FogBanks(*effect, weather.fogDensity, weather.fogColors, scrollSpeed);
}

// Restores the volume of the sound bus, because storybooks and levels without weather use it too.
void WeatherManager::OnTeardown() {
    weatherFxSound.Stop();
    if (engine::SoundBus* bus = engine::Sound::FindBus("Weather")) bus->SetVolume(1);
}

void WeatherManager::Tick() {
    Ref game = GameController::Instance();
    if (!systemEnabled || !game || VaskTime::isPaused) return;
    const GameState state = game->currentGameState();
    if (state == GameState::INBETWEEN_LEVEL) return;
    const float step = VaskTime::gameplayAndFX.deltaTime;
    UpdateSound(step, state == GameState::LEVEL_SUCCESS || state == GameState::GAME_OVER);
    if (change) UpdateChange(step);
    UpdateThunder(step);
    if (toggleTimer < 1) UpdateToggle();
    // The fog follows the clock of the level's execution, while sound, changes and thunder use the
    // gameplay clock.
    fog.Update(VaskTime::levelExecution.deltaTime);
}

void WeatherManager::SetTime(bool stop) {
    precipitation.SetFrozen(stop);
    // When time goes on, the sound returns only if the weather is shown.
    FadeSoundTo(stop || !visibility ? 0 : 1, 1);
}

// ---- thunder

// There is no lightning while a skill flashes, because more than three flashes in a second can cause an epileptic fit.
static bool SkillFlashes() {
    Ref screen = ScreenEffects::Instance();
    const FxColorOverlay* flashes = screen && screen->backgroundFx ? screen->backgroundFx->GetFxOverlay(FxColorOverlayID::ADDITIONAL_FX) : nullptr;
    return flashes && flashes->IsRunning();
}

void WeatherManager::UpdateThunder(float step) {
    if (!weather.useThunder) return;
    const auto& popups = GameController::Instance()->popupManager;
    const bool rests = (popups && popups->introductionIsActive) || SkillFlashes(), isHeld = !visibility || toggleTimer < 1 || rests;
    // Reset on every tick keeps the pause at zero, so a full pause follows an introduction or a
    // skill's flashes. Hidden or fading weather merely loses its running series. Its pause stands
    // still, because Update is not called, and goes on later.
    if (rests) thunder.Reset();
    else if (isHeld) thunder.Interrupt();
    // A rate of 0 at either end means that there is no thunder.
    ShowFlash(!isHeld && weather.thunderRate.x > 0 && weather.thunderRate.y > 0 ? thunder.Update(step) : 0);
}

void WeatherManager::ShowFlash(float alpha) const {
    if (!weatherBackground) return;
    weatherBackground->color = thunderColor.WithAlpha(alpha);
    weatherBackground->SetEnabled(alpha > 0);
}

void WeatherManager::TurnOffbyType(WeatherType weatherType) {
    if (weatherType != WeatherType::THUNDER) return;
    weather.useThunder = false;
    ShowFlash(0);
}

// ---- switching the weather on and off

void WeatherManager::ToggleWeather(bool show, float toggleTime, bool withSound) {
    if (!weather.useWeather || visibility == show) return;
    visibility = show;
    // Hiding at 0.3 of a fade in sets the timer to 0.7, and UpdateToggle shows 1 - 0.7 = 0.3, so
    // the opacity does not jump. A finished timer can lie a little above 1, hence the max.
    toggleTimer = std::max(0.0f, 1 - toggleTimer);      // an unfinished fade turns back from where it is
    if (show || withSound) FadeSoundTo(show ? 1 : 0, toggleTime);
    if (show) {
        // Disable has stopped the ticks, and the fade in needs them.
        systemEnabled = true;
        precipitation.SetActive(true);
    } else if (toggleTime == 0) {
        Disable();
    }
}

void WeatherManager::TurnOff() {
    // Has to come before the flag is cleared, because ToggleWeather returns early without
    // useWeather. The cleared flag then blocks later attempts to show the weather.
    ToggleWeather(false, 1, true);
    weather.useWeather = false;
}

void WeatherManager::UpdateToggle() {
    toggleTimer += VaskTime::generalUITimeInfo.deltaTime;
    precipitation.SetOpacity(engine::Clamp01(visibility ? toggleTimer : 1 - toggleTimer));
    if (toggleTimer >= 1 && !visibility) Disable();
}

void WeatherManager::Disable() {
    systemEnabled = false;
    // Marks the fade as finished. After hiding at once the timer would otherwise stand at 0, and
    // the next ToggleWeather would turn that into 1 and skip the fade in.
    toggleTimer = 1;
    precipitation.SetActive(false);
    ShowFlash(0);
    // No more ticks will play the change out, so its final values are set now and the event is
    // raised.
    if (change) FinishChange();
}

// ---- changing the weather

float WeatherManager::InitialStrength(WeatherType weatherType) const {
    switch (weatherType) {
        case WeatherType::RAIN: return weather.rainStrength;
        case WeatherType::SNOW: return weather.snowStrength;
        case WeatherType::STORM: return weather.stormStrength;
        case WeatherType::FOG: return weather.fogDensity;
        // Dividing by 1 leaves newMod as it is for types without a strength of their own, such as
        // thunder.
        default: return 1;
    }
}

void WeatherManager::ModifyWeather(WeatherType weatherType, float newMod, Color newColor, float duration, bool absoluteValue) {
    // The colour and the fog's former colours must be in place before the call below, which
    // applies the whole change at once if the weather is off.
    weatherNewColor = newColor;
    if (weatherType == WeatherType::FOG || weatherType == WeatherType::ALL) fog.BeginRecoloring();
    ModifyWeather(weatherType, newMod, duration, true, absoluteValue);
}

void WeatherManager::ModifyWeather(WeatherType weatherType, float newMod, float duration, bool changeColor, bool absolute) {
    // A recorded strength of 0 cannot be divided by, so newMod then stays a plain factor.
    if (const float initial = InitialStrength(weatherType); absolute && initial != 0) newMod /= initial;
    // Replaces a change that is still running, without raising onWeatherChanged for it. The
    // duration is at least one tick.
    change = {weatherType, newMod, changeColor, std::max(VaskTime::gameplayAndFX.deltaTime, duration)};
    if (weatherType == WeatherType::RAIN && weather.useRain) {
        ChooseRainSound(newMod);
        isSoundDue = true;
    }
    if (weatherType == WeatherType::STORM) precipitation.MakeWindy();
    // UpdateThunder shows no flash while the rate is 0, so the level gets pauses that newMod can
    // scale: 0.1 makes them 1 to 10 seconds.
    if (weatherType == WeatherType::THUNDER && weather.thunderRate == Vec2(0)) weather.thunderRate = {10, 100};
    if (!systemEnabled) FinishChange();
}

void WeatherManager::UpdateChange(float step) {
    // The end is a step of its own, so the last progress is exactly 1 even if the timer has
    // overshot.
    if (change->timer >= change->duration) return FinishChange();
    ModifyWeatherValues(change->timer / change->duration);
    change->timer += step;
}

void WeatherManager::ModifyWeatherValues(float progress) {
    using enum WeatherType;
    const auto changes = [&](WeatherType type) { return change->type == type || change->type == ALL; };
    // Begins at 1, the template's strength: a value of 0.4 gives 0.7 halfway.
    const float factor = engine::Lerp(1, change->value, progress);
    // A storm change also scales the amount of rain or snow, whereas a change of rain or snow
    // alone leaves the wind as it is.
    if (changes(RAIN) || changes(SNOW) || changes(STORM)) {
        precipitation.SetStrength(factor);
        if (change->changesColor && weather.useSnow) precipitation.Recolor(weatherNewColor, progress);
    }
    if (changes(STORM) && weather.useStorm) precipitation.SetStorm(factor);
    if (changes(THUNDER)) {
        thunder.pauseMinMax = weather.thunderRate * factor;
        // The running pause came from the old range, so a new one is drawn when the final range is
        // set.
        if (progress >= 1) thunder.DrawPause();
    }
    if (changes(FOG)) {
        // Begins at the level's own density, unlike `factor`: from 0.6 to 1, halfway gives 0.8.
        fog.SetDensity(engine::Lerp(weather.fogDensity, change->value, progress));
        if (change->changesColor) fog.Recolor(weatherNewColor, progress);
        // Comes after Recolor, because it shows the colours mixed there. The opacity aims at 0.5
        // at most: a value of 2 doubles the density but still gives 0.5.
        fog.BlendOpacity(std::min(0.5f, change->value), progress);
    }
}

void WeatherManager::FinishChange() {
    ModifyWeatherValues(1);
    // Cleared before the event is raised, so that a handler can call ModifyWeather without losing
    // its new change.
    change.reset();
    if (weather.useRain) {
        ChooseRainSound(weather.rainStrength);
        isSoundDue = true;
    }
    if (weather.useSnow && weather.useStorm && (weather.snowStrength == 0 || weather.stormStrength == 0)) {
        weatherFxSound.FadeOut(0.1f);
        // Otherwise UpdateSound would start the sound again once it has faded out.
        isSoundLooping = false;
    }
    onWeatherChanged();
}

// ---- the sound of the weather

void WeatherManager::ChooseRainSound(float strength) {
    // A strength of 0 keeps the former label, and exactly 0.5 still counts as light rain.
    if (strength > 0) weatherSoundLabel = strength > 0.5f ? SoundFxLabel::WeatherRainHeavy : SoundFxLabel::WeatherRainLight;
}

void WeatherManager::UpdateSound(float step, bool isLevelOver) {
    engine::SoundBus* bus = engine::Sound::FindBus("Weather");
    if (!bus || !weatherSoundLabel || !visibility) return;
    // Delays the first sound, and counts only while the weather is shown. Afterwards it stays
    // below 0, so a sound that falls due later starts on the next update.
    weatherFxSoundDelayTimer -= step;
    if (isSoundDue && weatherFxSoundDelayTimer <= 0) {
        isSoundDue = false;
        // The bus fades in from silence only if no weather sound is looping. A change from light
        // to heavy rain keeps the bus at its volume.
        if (!isSoundLooping) {
            bus->SetVolume(0);
            bus->FadeTo(1, 0.5f);
        }
        StartSound();
    } else if (isSoundLooping && !weatherFxSound && !GlobalController::GameIsPaused) {
        // The last start succeeded but its sound has ended, so it begins anew.
        StartSound();
    }
    // The exchange lets the fade begin once, although this line runs on every tick after the level
    // is over.
    if (isLevelOver && isSoundLooping && !std::exchange(soundStopped, true)) bus->FadeTo(0.1f, 3);
}

void WeatherManager::StartSound() {
    weatherFxSound.FadeOut(0.1f);
    const SoundInstanceRef started = Sounds::Play(*weatherSoundLabel);
    weatherFxSound = started ? started->currentSoundVariation : engine::PlayedSound();
    // A failed start leaves this false, so UpdateSound does not try again on each tick.
    isSoundLooping = bool(weatherFxSound);
}

void WeatherManager::FadeSoundTo(float part, float seconds) const { weatherFxSound.FadeTo(part * weatherFxSound.BaseVolume(), seconds); }

} // namespace Vask
